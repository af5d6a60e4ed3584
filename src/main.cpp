#include "engine/CrashReports.h"
#include "engine/Desktop.h"
#include "lumbrey/LuActivity.h"
#include "suite/KopWindow.h"
#include "tezzaro/TzActivity.h"
#include "velloro/VlActivity.h"

#include <QGuiApplication>

int main(int argc, char** argv) {
    using namespace Quenlow;
    QGuiApplication::setApplicationName("kopari");
    QGuiApplication::setApplicationDisplayName("Kopari");
    QGuiApplication::setDesktopFileName("kopari");
    QGuiApplication application(argc, argv);

    const Ref<Engine::DesktopPlatform> platform = Make<Engine::DesktopPlatform>();
    Engine::CrashReports::Watch(platform->DataFolder());
    const Ref<Engine::Scene> scene = Make<Engine::Scene>(*platform, QSizeF(1368, 768));
    const Ref<Kopari::KopWindow> program = Make<Kopari::KopWindow>(Kopari::KopWindow::Activities{
        Make<Lumbrey::LuActivity>(), Make<Velloro::VlActivity>(), Make<Tezzaro::TzActivity>()});
    Engine::DesktopWindow window(*scene, "Kopari");
    window.showMaximized();
    const int result = application.exec();
    scene->Close();
    return result;
}
