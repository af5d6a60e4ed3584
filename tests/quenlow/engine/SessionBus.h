/*
 * Starts a private bus daemon, reads the address it prints as its first line, and hands out two
 * named connections to it, one for each side of a conversation.
 */
#pragma once

#include <QDBusConnection>
#include <QProcess>

namespace Quenlow::Engine {

/// A desktop session's bus of the test's own, on which it plays the desktop.
class SessionBus {
public:
    SessionBus() {
        _daemon.start("dbus-daemon", {"--session", "--nofork", "--print-address"});
        _daemon.waitForReadyRead();
        _address = QString::fromUtf8(_daemon.readLine()).trimmed();
    }
    ~SessionBus() {
        // Connection names hold for the whole process, so a later bus would otherwise get these
        // connections to a dead daemon.
        QDBusConnection::disconnectFromBus("desktop");
        QDBusConnection::disconnectFromBus("program");
        _daemon.kill();
        _daemon.waitForFinished();
    }

    QDBusConnection Desktop() const { return QDBusConnection::connectToBus(_address, "desktop"); }
    QDBusConnection Program() const { return QDBusConnection::connectToBus(_address, "program"); }

private:
    QProcess _daemon;
    QString _address;
};

}
