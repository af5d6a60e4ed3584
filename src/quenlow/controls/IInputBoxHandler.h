#pragma once

#include "core/Ref.h"

#include <QString>

namespace Quenlow {

class TextResource;

/// Judges what is typed into an input box and takes the result.
class IInputBoxHandler {
public:
    virtual ~IInputBoxHandler() = default;
    virtual void OnInputText(const QString& input) = 0;
    virtual void OnCancelInput() = 0;
    /// Whether the text may be accepted; `message` tells the user what is wrong with it.
    virtual bool VerifyInput(const QString& input, Ref<TextResource>& message) = 0;
};

}
