#include "engine/FolderLock.h"

#include <gtest/gtest.h>

#include <QTemporaryDir>

#include <csignal>
#include <sys/wait.h>
#include <unistd.h>

namespace Quenlow::Engine {

namespace {

/// Another program that works with the folder until it is killed.
class OtherProgram {
public:
    explicit OtherProgram(const QString& folder) {
        int ready[2];
        EXPECT_EQ(pipe(ready), 0);
        _process = fork();
        if (_process == 0) {
            const FolderLock lock(folder);
            const char isFirst = lock.IsOurs();
            while (write(ready[1], &isFirst, 1) == 1)
                pause();
        }
        EXPECT_EQ(read(ready[0], &_isFirst, 1), 1);
    }
    ~OtherProgram() { Kill(); }

    bool IsFirst() const { return _isFirst; }
    void Kill() {
        if (_process <= 0)
            return;
        kill(_process, SIGKILL);
        waitpid(_process, nullptr, 0);
        _process = 0;
    }

private:
    pid_t _process = 0;
    char _isFirst = false;
};

}

TEST(FolderLock, OneProgramAtATimeWorksWithAFolder) {
    const QTemporaryDir folder, another;
    OtherProgram first(folder.path());
    EXPECT_TRUE(first.IsFirst());
    EXPECT_FALSE(OtherProgram(folder.path()).IsFirst());
    EXPECT_TRUE(OtherProgram(another.path()).IsFirst());
    EXPECT_FALSE(FolderLock(folder.path()).IsOurs()) << "the first was only asked to show itself, and goes on";
    first.Kill();
    EXPECT_TRUE(FolderLock(folder.path()).IsOurs()) << "nothing is left of one that was killed";
}

TEST(FolderLock, KeepsNobodyOutOfAFolderThatCantBeWritten) {
    EXPECT_TRUE(FolderLock("/nowhere").IsOurs());
}

}
