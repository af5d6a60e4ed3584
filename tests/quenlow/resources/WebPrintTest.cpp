/*
 * Draws on two pages and searches the HTML that WebPrint hands to the device. FinishAndPrint()
 * writes the document and opens its address, which leads the test to the file. Each expected piece
 * must occur exactly once.
 */
#include "resources/WebPrint.h"
#include "Stage.h"
#include "engine/Texture.h"
#include "geometry/Colors.h"
#include "host/TestWindow.h"

#include <QFile>

#include <gtest/gtest.h>

namespace Quenlow {

/// A text can't break out of the document, whatever it says.
TEST(WebPrint, WritesOneDocument) {
    Stage stage;
    const Ref<TestWindow> window = stage.Start<TestWindow>();
    WebPrint print("Ann & <Ben>", 750, 1000, 7.5, 10, 2);
    print.DrawString("</script>\"\\\n", 10, 20.5, "Arial", 16, false, Color(255, 128, 0));
    // Pages count from 0 here and from 1 in the document, hence "page2".
    print.SetPage(1);
    print.TranslateTransform(100, 0);
    print.RotateTransform(90);
    print.DrawPolygon({{0, 0}, {10, 0}, {10, 10}}, true, Colors::Black(), 2, Colors::Yellow());
    print.DrawEllipse({100, 100, 60, 40}, Colors::Transparent(), 1, Colors::Red());
    // Keeping its proportions, 200 x 100 becomes 100 x 50 in the square, centred with 25 above it.
    EXPECT_TRUE(print.DrawImage(*Make<Engine::Texture>(200, 100), {0, 0, 100, 100}, true));
    print.FinishAndPrint(true);

    ASSERT_EQ(stage.Device().opened.size(), 1u);
    QFile file(stage.Device().opened[0].mid(7));
    ASSERT_TRUE(file.open(QIODevice::ReadOnly));
    const QString document = file.readAll();
    file.remove();
    EXPECT_TRUE(file.fileName().endsWith(".html"));
    for (const char* once :
         {"<title>Ann &amp; &lt;Ben&gt;</title>", "</script>", "<canvas id=\"page2\" width=\"750\" height=\"1000\"",
          R"(drawText(ctx, 10, 20.5, "\u003c/script>\"\\\u000a", "16px Arial", "#FF8000");)",
          "ctx.rotate(1.570796327);", "ctx.lineTo(10, 10);",
          "drawEllipse(ctx, 100, 100, 30, 20, null, 1, \"#FF0000\");", "\", 0, 25, 100, 50);"})
        EXPECT_EQ(document.count(once), 1) << once;
    EXPECT_EQ(document.count('{'), document.count('}'));
    EXPECT_TRUE(document.endsWith("</script>\n"));
}

}
