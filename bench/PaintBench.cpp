/*
 * Times the painting of whole pages into an image in memory. PaintPage fills a scene by hand with
 * pictures and texts, while PaintMall starts a real window and brings it to its Shop page. Both
 * build everything before the loop, because the benchmark library counts only what runs inside it.
 * The main function sets up Qt and then runs the registered benchmarks.
 */
#include "Stage.h"
#include "engine/Assets.h"
#include "engine/Image.h"
#include "engine/TextGraphic.h"
#include "framework/View.h"
#include "suite/KopWindow.h"
#include "velloro/VlActivity.h"
#include "velloro/VlCommand.h"

#include <benchmark/benchmark.h>

#include <QGuiApplication>

using namespace Quenlow;
using namespace Quenlow::Engine;

namespace {

Placement At(double x, double y) {
    Placement placement;
    placement.point = {x, y};
    return placement;
}

/// A full page: 60 coins and notes, 15 lines of text.
void FillPage(Stage& stage) {
    Node& root = stage.Scene().Root();
    const char* coins[] = {"UsaC01", "UsaC05", "UsaC10", "UsaC25", "UsaC100", "UsaD05"};
    for (int i = 0; i < 60; ++i) {
        const Ref<Node> node = Make<Node>("coin", &root);
        const Ref<Image> image = Make<Image>();
        // The six names take turns, so each comes ten times. front() needs at least one picture
        // for the name.
        image->SetSource(Assets::Pictures(QString("KopGraphics/Money/") + coins[i % 6]).front());
        node->Show(image);
        // Twelve to a row, five rows: the last coin, i = 59, stands at x = 11 * 110 + 10 = 1220
        // and y = 4 * 130 + 10 = 530.
        node->SetPlacement(At(i % 12 * 110 + 10, i / 12 * 130 + 10));
    }
    for (int i = 0; i < 15; ++i) {
        const Ref<Node> node = Make<Node>("text", &root);
        const Ref<TextGraphic> text = Make<TextGraphic>();
        TextLook look;
        look.text = "Give the customer the change";
        look.font = Make<Font>("Andika");
        look.size = 24;
        text->SetLook(look);
        node->Show(text);
        // Three columns below the coins: i = 14 gives x = 820 and y = 720.
        node->SetPlacement(At(i % 3 * 400 + 20, i / 3 * 40 + 560));
    }
}

void PaintPage(benchmark::State& state) {
    const QSize screen(int(state.range(0)), int(state.range(1)));
    Stage stage;
    stage.Scene().SetScreenPixels(screen);
    FillPage(stage);
    stage.Frame();
    QImage picture(screen, QImage::Format_RGB32);
    for (auto _ : state) {
        // The painter ends with each pass, since an image can have only one active painter. Its
        // setup is therefore part of the measured time.
        QPainter painter(&picture);
        stage.Scene().Paint(painter);
    }
}
BENCHMARK(PaintPage)->Args({1368, 768})->Args({1920, 1200})->Unit(benchmark::kMillisecond);

/// The mall: behind it lies the largest picture of the program, which fills the widest windows.
void PaintMall(benchmark::State& state) {
    const QSize screen(int(state.range(0)), int(state.range(1)));
    Stage stage;
    stage.Scene().SetScreenPixels(screen);
    const auto window = stage.Start<Kopari::KopWindow>(Kopari::KopWindow::Activities{Make<Velloro::VlActivity>()});
    stage.Run(1s);
    window->TopView()->Purge();
    // The command is only queued here; the second run that follows gives the window time to handle
    // it before the timing starts.
    window->QueueCommand(Velloro::VlCommand::LoadPage(Velloro::Page::Shop));
    stage.Run(1s);
    QImage picture(screen, QImage::Format_RGB32);
    for (auto _ : state) {
        QPainter painter(&picture);
        stage.Scene().Paint(painter);
    }
}
BENCHMARK(PaintMall)->Args({1368, 768})->Args({1920, 1200})->Args({3440, 1440})->Unit(benchmark::kMillisecond);

}

int main(int argc, char** argv) {
    // Qt picks its platform when the application object is made, so this must come first. The
    // benchmarks then need no display.
    qputenv("QT_QPA_PLATFORM", "offscreen");
    QGuiApplication application(argc, argv);
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
}
