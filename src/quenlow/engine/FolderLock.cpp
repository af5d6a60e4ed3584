#include "engine/FolderLock.h"

#include <QFile>
#include <QWindow>

#include <cerrno>
#include <chrono>
#include <csignal>
#include <fcntl.h>
#include <thread>
#include <unistd.h>

namespace Quenlow::Engine {

namespace {

using namespace std::chrono_literals;

volatile std::sig_atomic_t isAsked = false;

struct flock WholeFile() {
    struct flock lock {};
    lock.l_type = F_WRLCK;
    return lock;
}

/// The system itself lets go of a lock when its program ends or is killed, so that none is ever left behind. Computers
/// that share the folder respect each other's, too.
bool Take(int file) {
    struct flock lock = WholeFile();
    // Students can also work from a disk that is full or knows no locks.
    return file < 0 || fcntl(file, F_SETLK, &lock) == 0 || (errno != EACCES && errno != EAGAIN);
}

void AskOwner(int file) {
    struct flock lock = WholeFile();
    // One on another computer has no number here.
    if (fcntl(file, F_GETLK, &lock) == 0 && lock.l_type != F_UNLCK && lock.l_pid > 0)
        kill(lock.l_pid, SIGUSR1);
}

void BringToFront(QWindow& window) {
    window.setWindowStates(window.windowStates() & ~Qt::WindowMinimized);
    window.raise();
    window.requestActivate();
}

}

FolderLock::FolderLock(const QString& folder) {
    // Comes first: whoever is asked without a handler ends.
    std::signal(SIGUSR1, [](int) { isAsked = true; });
    _file = open(QFile::encodeName(folder + "/lock"), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    _isOurs = Take(_file);
    if (_isOurs)
        return;
    AskOwner(_file);
    _isOurs = TakeFromClosing();
}

FolderLock::~FolderLock() {
    if (_file >= 0)
        close(_file);
}

bool FolderLock::TakeFromClosing() const {
    for (int i = 0; i < 10; ++i) {
        std::this_thread::sleep_for(100ms);
        if (Take(_file))
            return true;
    }
    return false;
}

void FolderLock::ShowWhenAsked(QWindow& window) {
    _watch.callOnTimeout([&window] {
        if (std::exchange(isAsked, false))
            BringToFront(window);
    });
    _watch.start(100ms);
}

}
