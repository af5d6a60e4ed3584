#pragma once

#include "host/CommandInfo.h"
#include "resources/PrintPage.h"

#include <functional>

namespace Quenlow {

class TextResource;
class Window;

enum class PrintMode { Portrait = 0, Landscape = 1 };

/// Draws one page, counted from 0.
using PrintingDelegate = std::function<void(PrintPage& page, int index)>;
using PrintFinishDelegate = std::function<void()>;

/// A report on paper: its pages are drawn one after another into a document, which the device's own program for such
/// documents then shows and prints.
class Print : public Object {
public:
    /// `onFinish` is queued on the window, which also tells the teacher when it couldn't be printed.
    void Init(Window* owner, TextResource* title, PrintMode mode, const PrintingDelegate& handler,
              const CommandInfo& onFinish, int numberOfPages);
    void Init(const QString& title, PrintMode mode, const PrintingDelegate& handler,
              const PrintFinishDelegate& onFinish, int numberOfPages);

    /// False when it couldn't be printed: the error log tells why, and nothing was finished.
    bool IsOk() const { return _isOk; }

private:
    bool _isOk = false;
};

}
