#include "engine/FolderLock.h"

#include <QFile>
#include <QRegularExpression>
#include <QStringList>
#include <QSysInfo>
#include <QWindow>

#include <cerrno>
#include <csignal>
#include <fcntl.h>
#include <optional>
#include <sys/stat.h>
#include <thread>
#include <unistd.h>

namespace Quenlow::Engine {

namespace {

using namespace std::chrono_literals;

/// A program on another screen or computer needs so long to store what it has when it is closed.
constexpr std::chrono::milliseconds TimeToClose = 1s;

volatile std::sig_atomic_t isAsked = false;

struct flock WholeFile() {
    struct flock lock {};
    lock.l_type = F_WRLCK;
    return lock;
}

void AskOwner(int file) {
    struct flock lock = WholeFile();
    // One on another computer has no number here.
    if (fcntl(file, F_GETLK, &lock) == 0 && lock.l_type != F_UNLCK && lock.l_pid > 0)
        kill(lock.l_pid, SIGUSR1);
}

// The owner answers by the time of the file, which no full disk prevents.

void ForgetAnswer(int file) {
    const timespec never[2]{};
    futimens(file, never);
}

void Answer(int file) {
    futimens(file, nullptr);
}

bool HasAnswered(int file) {
    struct stat status {};
    return fstat(file, &status) != 0 || status.st_mtim.tv_sec != 0;
}

/// A screen on which people see each other's windows. The file of the lock tells that of its owner.
struct Place {
    QString computer, start, screen;

    static Place Here() {
        // Some desktops start programs on ":0.0", others on ":0".
        static const QRegularExpression monitor("\\.\\d+$");
        const QString wayland = qEnvironmentVariable("WAYLAND_DISPLAY");
        return {QSysInfo::machineHostName(), QSysInfo::bootUniqueId(),
                wayland.isEmpty() ? qEnvironmentVariable("DISPLAY").remove(monitor) : wayland};
    }
    /// Nothing when the owner hasn't told or couldn't.
    static std::optional<Place> Read(int file) {
        char text[1000];
        const ssize_t size = pread(file, text, sizeof text, 0);
        const QStringList lines = QString::fromUtf8(text, std::max<ssize_t>(0, size)).split('\n');
        return lines.size() == 3 ? std::optional(Place{lines[0], lines[1], lines[2]}) : std::nullopt;
    }
    void Write(int file) const {
        const QByteArray text = QStringList{computer, start, screen}.join('\n').toUtf8();
        // Another computer sees only what has reached the disk.
        if (ftruncate(file, 0) == 0 && pwrite(file, text.data(), size_t(text.size()), 0) == text.size())
            fdatasync(file);
    }
};

void BringToFront(QWindow& window) {
    window.setWindowStates(window.windowStates() & ~Qt::WindowMinimized);
    window.raise();
    window.requestActivate();
}

}

FolderLock::FolderLock(const QString& folder, std::chrono::milliseconds patience) {
    // Comes first: whoever is asked without a handler ends.
    std::signal(SIGUSR1, [](int) { isAsked = true; });
    _file = open(QFile::encodeName(folder + "/lock"), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    _isOurs = Take();
    if (!_isOurs)
        MeetOwner(patience);
}

void FolderLock::MeetOwner(std::chrono::milliseconds patience) {
    const Place here = Place::Here(), owner = Place::Read(_file).value_or(here);
    const bool isSameComputer = owner.start == here.start, isSameScreen = isSameComputer && owner.screen == here.screen;
    ForgetAnswer(_file);
    const auto end = std::chrono::steady_clock::now() + (isSameScreen ? patience : std::min(patience, TimeToClose));
    while (!_isOurs && std::chrono::steady_clock::now() < end) {
        if (isSameScreen)
            AskOwner(_file);
        std::this_thread::sleep_for(100ms);
        if (isSameScreen && HasAnswered(_file))
            return;
        _isOurs = Take();
    }
    if (!_isOurs)
        _openAt = isSameScreen     ? "this computer, but doesn't answer"
                  : isSameComputer ? "another screen of this computer"
                                   : owner.computer;
}

FolderLock::~FolderLock() {
    if (_file >= 0)
        close(_file);
}

/// The system itself lets go of a lock when its program ends or is killed, so that none is ever left behind. Computers
/// that share the folder respect each other's, too.
bool FolderLock::Take() {
    struct flock lock = WholeFile();
    // Students can also work from a disk that is full or knows no locks.
    if (_file >= 0 && fcntl(_file, F_SETLK, &lock) != 0 && (errno == EACCES || errno == EAGAIN))
        return false;
    Place::Here().Write(_file);
    return true;
}

void FolderLock::ShowWhenAsked(QWindow& window) {
    _watch.callOnTimeout([this, &window] {
        if (!std::exchange(isAsked, false))
            return;
        BringToFront(window);
        Answer(_file);
    });
    _watch.start(100ms);
}

}
