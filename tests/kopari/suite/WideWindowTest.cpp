/*
 * Opens student pages in a window with a magenta background, takes the window through a list of
 * sizes and looks for magenta in each picture. ActivityPages supplies the parameters, so each page
 * is a test of its own, named after its screen.
 */
#include "ActivityTest.h"
#include "suite/Screens.h"

namespace Kopari {

namespace {

constexpr QSize Windows[] = {{1024, 768},  {1366, 690},  {1920, 1010}, {2560, 1080},
                             {2560, 1000}, {3440, 1440}, {3840, 2160}};

/// A page of an activity in windows of all shapes.
class WideWindowTest : public ActivityTest, public testing::WithParamInterface<Screen> {
public:
    KopWindow::Activities Activities() const override { return AllActivities(); }
};

// Screens from "LogIn" onward are left out, so the order of StudentScreens() decides what is
// tested.
std::vector<Screen> ActivityPages() {
    // The front page is as plain as the window behind it.
    const QStringList others{"FrontPage", "MallMap"};
    std::vector<Screen> pages;
    for (const Screen& screen : StudentScreens()) {
        if (QString(screen.name) == "LogIn")
            break;
        if (!others.contains(screen.name))
            pages.push_back(screen);
    }
    return pages;
}

}

/// Nowhere beside a page does the window itself show.
TEST_P(WideWindowTest, IsFilledByThePage) {
    const QRgb strange = qRgb(255, 0, 255);
    LogInAsAnn();
    window->SetBackground(Quenlow::Color(255, 0, 255));
    GetParam().open(*window);
    stage->Run(1s);
    for (const QSize& size : Windows) {
        stage->Scene().SetScreenPixels(size);
        stage->Run(100ms);
        const QImage picture = stage->Picture();
        EXPECT_EQ(picture.size(), size);
        // Two columns at each edge and two between are read over the full height: for a width of
        // 1366 these are 0, 1, 341, 1024, 1364 and 1365.
        for (const int x : {0, 1, size.width() / 4, size.width() * 3 / 4, size.width() - 2, size.width() - 1})
            for (int y = 0; y < size.height(); ++y)
                ASSERT_NE(picture.pixel(x, y), strange) << size.width() << " x " << size.height() << " at " << x;
        // The file name holds only the width, so just one of the two sizes that are 2560 wide is
        // saved.
        if (size.width() == 1366 || size == QSize(2560, 1080))
            stage->Save(QStringLiteral("window-%1-%2.png").arg(size.width()).arg(GetParam().name));
    }
}

INSTANTIATE_TEST_SUITE_P(Pages, WideWindowTest, testing::ValuesIn(ActivityPages()),
                         [](const auto& test) { return test.param.name; });

}
