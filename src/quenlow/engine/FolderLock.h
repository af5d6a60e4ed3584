#pragma once

#include <QTimer>

class QString;
class QWindow;

namespace Quenlow::Engine {

/// Lets one program at a time work with a data folder: each keeps the files there in memory, and would write over what
/// another one has changed. Whoever starts the program again gets to see the window that is open.
class FolderLock {
public:
    /// Takes the folder for as long as this program runs, however it ends. Another program that has it already is
    /// asked to show its window.
    explicit FolderLock(const QString& folder);
    ~FolderLock();
    FolderLock(const FolderLock&) = delete;

    /// False when another program has the folder and goes on with it.
    bool IsOurs() const { return _isOurs; }
    /// Brings the window to the front whenever the program is started again, or has been already.
    void ShowWhenAsked(QWindow& window);

private:
    /// Waits a moment for a program that was closed just now and still stores something.
    bool TakeFromClosing() const;

    int _file;
    bool _isOurs;
    QTimer _watch;
};

}
