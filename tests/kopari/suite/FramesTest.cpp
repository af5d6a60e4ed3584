/*
 * Lets scanning with one switch move over a page and takes a picture at each new stop. Words
 * collects the places of the texts from the scene's tree, and CaptionOf adds one that is part of a
 * picture. Both give pixels of the picture, so the test can count the yellow ones inside each
 * place; a single one is a failure.
 */
#include "ActivityTest.h"
#include "engine/TextGraphic.h"
#include "lumbrey/PriceDisplay.h"
#include "suite/Screens.h"
#include "velloro/ShopScreen.h"
#include "velloro/Trip.h"

#include <set>

namespace Kopari {

namespace {

class FramesTest : public ActivityTest, public testing::WithParamInterface<Screen> {
public:
    KopWindow::Activities Activities() const override { return AllActivities(); }

    /// All that is written on the page, and where, in the picture of the screen.
    std::vector<std::pair<QString, QRect>> Words(const Engine::Node& node) const {
        std::vector<std::pair<QString, QRect>> words;
        // Leaves out the whole branch, since the children of such a node are not visited either.
        if (!node.Active() || node.Destroyed())
            return words;
        const Ref<Engine::TextGraphic> text = node.Shown().As<Engine::TextGraphic>();
        if (text && !text->Look().text.isEmpty()) {
            // A quarter of the height is cut off above and below, because the box of a text is
            // higher than its letters. Of a box 40 units high the middle 20 remain, and a frame
            // may touch the rest.
            const QRectF place = node.ToCanvas().mapRect(QRectF({0, 0}, node.Size()));
            const double scale = stage->Scene().PixelsPerUnit(), letters = place.height() / 4;
            words.emplace_back(text->Look().text, QRectF(place.topLeft() * scale, place.size() * scale)
                                                      .adjusted(0, letters * scale, 0, -letters * scale)
                                                      .toRect());
        }
        for (const Ref<Engine::Node>& child : node.Children())
            for (const auto& each : Words(*child))
                words.push_back(each);
        return words;
    }
    /// The machine's picture says below each display what it shows.
    QRect CaptionOf(const IScannable& display) const {
        // A display whose lower edge is at 100 has its caption from 109 to 129. The left edge of
        // the visible part is subtracted before the scale turns units into pixels.
        constexpr double Gap = 9, Height = 20;
        const Rect place = display.ActualBounds();
        const QRectF caption(place.X - window->VisibleBounds().X, place.Bottom() + Gap, place.Width, Height);
        const double scale = stage->Scene().PixelsPerUnit();
        return QRectF(caption.topLeft() * scale, caption.size() * scale).toRect();
    }
};

/// Where students work; behind the log-in come dialogs.
std::vector<Screen> Pages() {
    std::vector<Screen> pages = StudentScreens();
    // The list has to hold a screen of this name, since erase() doesn't accept the end that find()
    // returns otherwise.
    pages.erase(std::ranges::find(pages, QString("LogIn"), &Screen::name), pages.end());
    return pages;
}

}

/// The frame of scanning runs through no words: a price under it can't be read.
TEST_P(FramesTest, CoverNoWords) {
    // Compared exactly: a pixel where the frame is blended with another colour doesn't count as
    // covered.
    const QRgb yellow = qRgb(255, 255, 0);
    Prepare([](KopPreferences& settings) { settings.SetScanType(ScanType::SingleSwitch); });
    LogInAsAnn();
    GetParam().open(*window);
    stage->Run(3s);
    if (const Ref<Velloro::ShopScreen> mall = Page<Velloro::ShopScreen>()) {
        // A thing that is chosen has its price above it.
        const Velloro::Trip& trip = *mall->CurrentTrip();
        for (const Velloro::StoreInv& thing : trip.Inventory(*trip.CurrentStore()))
            Choose(thing.Item->Description);
    }
    std::set<const IScannable*> seen;
    for (int step = 0; step < 100; ++step) {
        stage->Run(500ms);
        const Ref<IScannable> item = window->ScanManager()->CurrentScannable();
        // An item that was met before is skipped, so scanning may go round several times within
        // the hundred steps without a second picture of it.
        if (!item || !seen.insert(item.Get()).second)
            continue;
        stage->Run(300ms);
        const QImage picture = stage->Picture();
        auto written = Words(*window->TopView()->SceneObject());
        if (item.As<Lumbrey::PriceDisplay>())
            written.emplace_back("its caption", CaptionOf(*item));
        for (const auto& [words, place] : written) {
            int covered = 0;
            // Places may reach beyond the picture, and pixel() accepts no coordinates outside of
            // it.
            for (int x = std::max(0, place.left()); x < std::min(picture.width(), place.right()); ++x)
                for (int y = std::max(0, place.top()); y < std::min(picture.height(), place.bottom()); ++y)
                    covered += picture.pixel(x, y) == yellow;
            EXPECT_EQ(covered, 0) << qPrintable(words) << " beside " << seen.size();
            // The number in the file's name is that of the stop, the same as in the message above.
            if (covered)
                stage->Save(QStringLiteral("frame-%1-%2.png").arg(GetParam().name).arg(seen.size()));
        }
    }
    // Without two different stops the loop would have proved nothing, as it passes when nothing is
    // scanned.
    EXPECT_GT(seen.size(), 1);
}

INSTANTIATE_TEST_SUITE_P(Pages, FramesTest, testing::ValuesIn(Pages()),
                         [](const auto& test) { return test.param.name; });

}
