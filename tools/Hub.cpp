// A hub on this machine to try the program with, until Ctrl-C: hub [port]

#include "hub/TestHub.h"

#include <QCoreApplication>

#include <csignal>
#include <iostream>

using Quenlow::TestHub;

namespace {

constexpr char Welcome[] = R"(
Log in as        name or address                password
the teacher      smith or smith@example.org     teacher
Ann's family     %1 or ann@example.org    family

The teacher's students are Ann, Ben, Carla and O'Neil. The program finds the hub when it starts with this line:

    KOPARI_HUB=%2 XDG_DATA_HOME=/tmp/device1 ./run

Another folder is another device. Ctrl-C ends the hub, and everything on it is forgotten.
)";

/// Gives the eight characters by which Ann's family logs in.
QString AddAccounts(TestHub& hub) {
    const QString account = hub.AddTeacher("smith", "teacher", "smith@example.org");
    const QString ann = hub.AddStudent(account, "Ann");
    hub.AddFamily(ann, "family", "ann@example.org");
    for (const QString name : {"Ben", "Carla", "O'Neil"})
        hub.AddStudent(account, name);
    return ann.left(8);
}

}

int main(int argc, char** argv) {
    // Blocked before the hub starts its thread, so that they wait for `sigwait`.
    sigset_t ends;
    sigemptyset(&ends);
    for (const int signal : {SIGINT, SIGTERM, SIGHUP})
        sigaddset(&ends, signal);
    pthread_sigmask(SIG_BLOCK, &ends, nullptr);

    const QCoreApplication application(argc, argv);
    try {
        TestHub hub(argc > 1 ? atoi(argv[1]) : 8088);
        std::cout << QString(Welcome).arg(AddAccounts(hub), hub.Address()).toStdString() << std::flush;
        int signal;
        sigwait(&ends, &signal);
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
}
