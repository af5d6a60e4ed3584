#pragma once

#include <QString>
#include <QTimer>

#include <chrono>

class QWindow;

namespace Quenlow::Engine {

/// Lets one program at a time work with a data folder: each keeps the files there in memory, and would write over what
/// another one has changed. Whoever starts the program again gets to see the window that is open.
class FolderLock {
public:
    /// Takes the folder for as long as this program runs, however it ends. Another program that has it already is
    /// asked to show its window; it has some seconds to do so, or to end.
    explicit FolderLock(const QString& folder, std::chrono::milliseconds patience = std::chrono::seconds(10));
    ~FolderLock();
    FolderLock(const FolderLock&) = delete;

    /// False when another program has the folder and goes on with it.
    bool IsOurs() const { return _isOurs; }
    /// Where that program is open, when its window can't be seen from here: "another screen of this computer". Empty
    /// when it has shown itself.
    const QString& OpenAt() const { return _openAt; }
    /// Brings the window to the front whenever the program is started again, or has been already.
    void ShowWhenAsked(QWindow& window);

private:
    bool Take();
    /// Waits until the other program has shown itself or let go of the folder.
    void MeetOwner(std::chrono::milliseconds patience);

    int _file;
    bool _isOurs;
    QString _openAt;
    QTimer _watch;
};

}
