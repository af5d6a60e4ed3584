/*
 * Times a scroll list in two ways: ScrollFrame moves a finished list a little and paints it in
 * each pass, and FillScrollList builds the list anew, runs a frame and takes it away. The first
 * keeps the building out of the measured loop, the second measures just that.
 */
#include "Stage.h"
#include "controls/ScrollList.h"
#include "controls/ScrollListItem.h"
#include "framework/View.h"
#include "host/TestWindow.h"

#include <benchmark/benchmark.h>

using namespace Quenlow;

namespace {

/// One frame of a list that is being scrolled, with so many rows.
void ScrollFrame(benchmark::State& state) {
    Stage stage;
    const Ref<TestWindow> window = stage.Start<TestWindow>();
    const Ref<View> page = Make<View>(*window);
    const Ref<ScrollList> list = Make<ScrollList>(*page, 600.0, 700.0);
    for (int i = 0; i < state.range(0); ++i)
        Make<ScrollListItem>(*list, Make<TextResource>(QString("Student number %1").arg(i)));
    stage.Frame(3);

    QImage picture(1368, 768, QImage::Format_RGB32);
    double offset = 0, step = 15;
    for (auto _ : state) {
        // The list is asked for 15 units more each time. Once it reports another offset than the
        // one asked for, the direction turns: if it stops at 100, then 105 is refused and the next
        // pass asks for 90. Multiples of 15 are exact in a double, so the comparison is reliable.
        list->SetScrollOffset({0, offset += step});
        if (list->ScrollOffset().Y != offset)
            step = -step;
        stage.Frame();
        QPainter painter(&picture);
        stage.Scene().Paint(painter);
    }
}
BENCHMARK(ScrollFrame)->Arg(50)->Arg(1000)->Unit(benchmark::kMillisecond);

/// Fills a list and shows it.
void FillScrollList(benchmark::State& state) {
    Stage stage;
    const Ref<TestWindow> window = stage.Start<TestWindow>();
    const Ref<View> page = Make<View>(*window);
    for (auto _ : state) {
        const Ref<ScrollList> list = Make<ScrollList>(*page, 600.0, 700.0);
        for (int i = 0; i < state.range(0); ++i)
            Make<ScrollListItem>(*list, Make<TextResource>(QString("Student number %1").arg(i)));
        stage.Frame();
        // Removal counts here too, and keeps the lists from piling up on the page.
        list->Purge();
        stage.Frame();
    }
}
BENCHMARK(FillScrollList)->Arg(1000)->Unit(benchmark::kMillisecond);

}
