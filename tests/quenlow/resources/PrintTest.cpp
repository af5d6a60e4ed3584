/*
 * Prints a report of two pages through Print and checks the PDF handed to the device. The
 * callbacks add to one string, so it shows both which of them ran and in what order.
 */
#include "Stage.h"

#include "files/FilePath.h"
#include "framework/FontDef.h"
#include "host/TestWindow.h"
#include "resources/Embedded.h"
#include "resources/Print.h"

#include <QUrl>

#include <gtest/gtest.h>

namespace Quenlow {

class PrintTest : public testing::Test {
protected:
    /// A report of two pages; answers whether it was printed.
    bool PrintReport() {
        // Drawing is done by the time IsOk answers, so the steps can be compared right after the
        // call.
        return Make<Print>(
                   "Results", PrintMode::Landscape, [this](PrintPage& page, int index) { DrawPage(page, index); },
                   [this] { steps += "done"; }, 2)
            ->IsOk();
    }

    void DrawPage(PrintPage& page, int index) {
        steps += QString::number(index);
        // Landscape must already hold when the page is drawn, as the drawing relies on its size.
        EXPECT_GT(page.Width(), page.Height());
        const Ref<FontDef> font = FontDef::ItcStone28B();
        page.DrawString("Results of Zoë", *font, Colors::DarkBlue(), Rect(0, 0, page.Width(), 60));
        page.DrawRectangle(Rect(0, 0, page.Width(), 60), Colors::Black(), 2.0);
        page.DrawRectangle(Rect(100, 400, 60, 200), Colors::Black(), Colors::Green());
        page.DrawLine(50, 600, page.Width(), 600, Colors::Red(), 3);
        page.DrawEllipse(Rect(400, 300, 100, 100), Colors::Black(), 1, Colors::Yellow());
        page.DrawString("In a typeface of the device", "Andika", 20, true, Colors::Black(), 100, 250);
        page.DrawImage(*Embedded::IconHelp(), Rect(600, 300, 200, 100), true);
    }

    Stage stage;
    Ref<TestWindow> window = stage.Start<TestWindow>();
    QString steps;
};

TEST_F(PrintTest, ShowsTheDocument) {
    EXPECT_TRUE(PrintReport());
    EXPECT_EQ(steps, "01done");
    ASSERT_EQ(stage.Device().opened.size(), 1u);
    const QByteArray document = FilePath::Read(QUrl(stage.Device().opened[0]).toLocalFile());
    EXPECT_TRUE(document.startsWith("%PDF"));
    // The line break keeps "/Type /Pages", the node above the pages, from being counted.
    EXPECT_EQ(document.count("/Type /Page\n"), 2);
    // Keeps a copy to look at when the variable names a folder.
    if (const QString folder = qEnvironmentVariable("KOPARI_PICTURES"); !folder.isEmpty())
        FilePath::Write(folder + "/report.pdf", document);
}

TEST_F(PrintTest, TellsWhenItFails) {
    stage.Device().opensUrls = false;
    EXPECT_FALSE(PrintReport());
    // Both pages are drawn before the device refuses the document; the final callback is left out.
    EXPECT_EQ(steps, "01");
    EXPECT_TRUE(stage.ErrorLog().contains("Print failed"));
}

}
