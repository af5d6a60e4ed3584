/*
 * Checks how a program claims a folder for itself and what it learns of another that holds it. The
 * other is a real process: OtherProgram forks, the child tries the lock and lives on as its Life
 * says, and the parent continues once the child has reported through a pipe. Screen changes
 * DISPLAY while it exists, and children forked meanwhile inherit that.
 */
#include "engine/FolderLock.h"

#include <gtest/gtest.h>

#include <QCoreApplication>
#include <QFile>
#include <QTemporaryDir>
#include <QWindow>

#include <csignal>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

namespace Quenlow::Engine {

namespace {

using namespace std::chrono_literals;

/// Another program that works with the folder until it is killed.
class OtherProgram {
public:
    /// How it lives: it hangs, it shows its window when it's asked, or it is being closed and needs a while.
    enum class Life { Hangs, Works, Ends };

    explicit OtherProgram(const QString& folder, Life life = Life::Hangs) {
        int ready[2];
        EXPECT_EQ(pipe(ready), 0);
        _process = fork();
        if (_process == 0) {
            FolderLock lock(folder, 200ms);
            const char isFirst = lock.IsOurs();
            EXPECT_EQ(write(ready[1], &isFirst, 1), 1);
            // Doesn't return, so the child never runs on into the parent's tests.
            Live(lock, life);
        }
        // Blocks until the child has tried the lock, so the outcome is settled when the
        // constructor ends.
        EXPECT_EQ(read(ready[0], &_isFirst, 1), 1);
    }
    ~OtherProgram() { Kill(); }

    bool IsFirst() const { return _isFirst; }
    void Kill() {
        // The destructor calls this again after a test has, and kill with 0 or -1 would reach more
        // than one process.
        if (_process <= 0)
            return;
        kill(_process, SIGKILL);
        waitpid(_process, nullptr, 0);
        _process = 0;
    }

private:
    [[noreturn]] static void Live(FolderLock& lock, Life life) {
        QWindow window;
        if (life == Life::Works)
            lock.ShowWhenAsked(window);
        if (life == Life::Ends) {
            std::this_thread::sleep_for(2s);
            _exit(0);
        }
        while (true) {
            std::this_thread::sleep_for(10ms);
            if (life == Life::Works)
                QCoreApplication::processEvents();
        }
    }

    pid_t _process = 0;
    char _isFirst = false;
};

/// Starts the program on another screen than before.
class Screen {
public:
    explicit Screen(const char* name) { qputenv("DISPLAY", name); }
    ~Screen() { _before.isNull() ? qunsetenv("DISPLAY") : qputenv("DISPLAY", _before); }

private:
    // Read before the constructor's body sets the new name. Null means that there was no such
    // variable, so it is removed again.
    QByteArray _before = qgetenv("DISPLAY");
};

}

TEST(FolderLock, OneProgramAtATimeWorksWithAFolder) {
    const QTemporaryDir folder, another;
    OtherProgram first(folder.path());
    EXPECT_TRUE(first.IsFirst());
    // This one is killed at the end of the statement.
    EXPECT_FALSE(OtherProgram(folder.path()).IsFirst());
    EXPECT_TRUE(OtherProgram(another.path()).IsFirst());
    EXPECT_FALSE(FolderLock(folder.path(), 200ms).IsOurs()) << "the first was only asked to show itself, and goes on";
    first.Kill();
    EXPECT_TRUE(FolderLock(folder.path()).IsOurs()) << "nothing is left of one that was killed";
}

TEST(FolderLock, TellsWhereTheOtherProgramIsOpenUnlessItShowsItself) {
    using enum OtherProgram::Life;
    const auto start = [](const QTemporaryDir& folder, std::chrono::milliseconds patience) {
        const FolderLock lock(folder.path(), patience);
        return lock.IsOurs() ? QString("ours") : lock.OpenAt();
    };
    const QTemporaryDir working, hanging, closing;
    // The closing program ends after 2s, well within the minute's patience, and leaves the folder
    // to us. The hanging one stays silent for the full 200ms.
    const OtherProgram works(working.path(), Works), hangs(hanging.path(), Hangs), ends(closing.path(), Ends);
    EXPECT_EQ(start(working, 1min), "");
    EXPECT_EQ(start(hanging, 200ms), "this computer, but doesn't answer");
    EXPECT_EQ(start(closing, 1min), "ours");
    {
        const Screen other(":5");
        EXPECT_EQ(start(working, 200ms), "another screen of this computer");
    }
    QFile lock(working.path() + "/lock");
    ASSERT_TRUE(lock.open(QIODevice::WriteOnly | QIODevice::Truncate));
    // The holder still runs, but its file now begins with room-7, and that is what is told.
    lock.write("room-7\nanother start\n:0");
    lock.flush();
    EXPECT_EQ(start(working, 200ms), "room-7");
}

TEST(FolderLock, KnowsAScreenByBothOfItsNames) {
    const QTemporaryDir folder;
    const Screen screen(":5");
    const OtherProgram works(folder.path(), OtherProgram::Life::Works);
    // The number after the dot is the screen of that display, 0 if left out, so both names mean
    // the same.
    const Screen same(":5.0");
    EXPECT_EQ(FolderLock(folder.path(), 1min).OpenAt(), "");
}

TEST(FolderLock, KeepsNobodyOutOfAFolderThatCantBeWritten) {
    EXPECT_TRUE(FolderLock("/nowhere").IsOurs());
}

}
