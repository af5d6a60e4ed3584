#include "controls/FileChooser.h"
#include "engine/CrashReports.h"
#include "engine/Desktop.h"
#include "engine/FileDialog.h"
#include "engine/FolderLock.h"
#include "engine/Notice.h"
#include "lumbrey/LuActivity.h"
#include "resources/TextResource.h"
#include "suite/ActivityWindow.h"
#include "tezzaro/TzActivity.h"
#include "velloro/VlActivity.h"

#include <QGuiApplication>
#include <QIcon>
#include <QTimer>

#include <csignal>
#include <iostream>

namespace {

using namespace Quenlow;

volatile std::sig_atomic_t sessionEnds = false;

/// Closes the program when the computer shuts down or the user logs off, so that it can store what it would lose.
void CloseWithSession(QTimer& watch) {
    for (const int signal : {SIGTERM, SIGHUP, SIGINT})
        std::signal(signal, [](int) { sessionEnds = true; });
    watch.callOnTimeout([] {
        if (sessionEnds)
            QCoreApplication::quit();
    });
    watch.start(std::chrono::milliseconds(200));
}

/// The suite, or the activity that the command line names; null when there is no such activity.
Ref<Kopari::KopWindow> OpenProgram(const Kopari::KopWindow::Activities& activities, const QString& name) {
    if (name.isEmpty())
        return Make<Kopari::KopWindow>(activities);
    for (const Ref<Kopari::Activity>& activity : activities)
        if (activity->Id().toLower() == name)
            return Make<Kopari::ActivityWindow>(activities, *activity);
    return nullptr;
}

int TellWhereItIsOpen(Engine::Platform& platform, const QString& place) {
    const QString text = "Kopari is already open on " + place + ". Close it there first.";
    std::cerr << text.toStdString() << '\n';
    // Only a scene has voices.
    const Ref<Engine::Scene> scene = Make<Engine::Scene>(platform, QSizeF(1368, 768));
    Engine::Notice notice(text, "Embedded/already open");
    notice.show();
    return QGuiApplication::exec();
}

}

int main(int argc, char** argv) {
    QGuiApplication::setApplicationName("kopari");
    QGuiApplication::setApplicationDisplayName("Kopari");
    QGuiApplication::setDesktopFileName("kopari");
    // On Wayland nobody tells a window that it was minimised, and it can't come to the front when it is asked to.
    if (qEnvironmentVariableIsEmpty("QT_QPA_PLATFORM"))
        qputenv("QT_QPA_PLATFORM", "xcb;wayland");
    // The other one that Qt brings along needs plugins that aren't there on every machine.
    qputenv("QT_MEDIA_BACKEND", "ffmpeg");
    QGuiApplication application(argc, argv);
    QGuiApplication::setWindowIcon(QIcon::fromTheme("kopari"));

    const Ref<Engine::DesktopPlatform> platform = Make<Engine::DesktopPlatform>();
    Engine::FolderLock folder(platform->DataFolder());
    if (!folder.IsOurs())
        return folder.OpenAt().isEmpty() ? 0 : TellWhereItIsOpen(*platform, folder.OpenAt());
    Engine::CrashReports::Watch(platform->DataFolder());
    Engine::FileDialog files(QDBusConnection::sessionBus());
    FileChooser::UseSystemDialog(files);
    const Ref<Engine::Scene> scene = Make<Engine::Scene>(*platform, QSizeF(1368, 768));
    const Kopari::KopWindow::Activities activities{Make<Lumbrey::LuActivity>(), Make<Velloro::VlActivity>(),
                                                   Make<Tezzaro::TzActivity>()};
    const Ref<Kopari::KopWindow> program = OpenProgram(activities, application.arguments().value(1).toLower());
    if (!program) {
        std::cerr << "usage: kopari [activity], which may be:\n";
        for (const Ref<Kopari::Activity>& activity : activities)
            std::cerr << "  " << activity->Id().toLower().toStdString() << '\n';
        return 2;
    }
    QGuiApplication::setApplicationDisplayName(program->ProgramTitle()->Text());
    Engine::DesktopWindow window(*scene, "Kopari");
    window.RestWithScreen(QDBusConnection::sessionBus());
    window.showMaximized();
    folder.ShowWhenAsked(window);
    QTimer watch;
    CloseWithSession(watch);
    const int result = application.exec();
    scene->Close();
    return result;
}
