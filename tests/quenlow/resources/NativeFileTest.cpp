/*
 * Checks loading photos from the home folder and handing files to the device. Photos come through
 * a callback during later frames, so the tests run frames before they look at the results; what is
 * opened is noted by the device of the stage.
 */
#include "Stage.h"

#include "host/TestWindow.h"
#include "resources/AssetFolder.h"
#include "resources/NativeFile.h"

#include <QUrl>

#include <gtest/gtest.h>

namespace Quenlow {

TEST(NativeFile, BringsPhotosAPageAtATime) {
    AssetFolder home;
    for (int photo = 0; photo < 5; ++photo)
        home.AddPicture(QString("Pictures/%1.png").arg(photo), 1000, 500);
    // The photos are looked for under HOME, so it points to the test's folder until the end and is
    // then put back.
    const QByteArray before = qgetenv("HOME");
    qputenv("HOME", home.Path("").toUtf8());
    Stage stage;
    const Ref<TestWindow> window = stage.Start<TestWindow>();

    QStringList got;
    const auto note = [&](int page, int pos, int pageTotal, int totalPhotos, Engine::Texture& photo) {
        got += QString("%1-%2 %3/%4 %5x%6")
                   .arg(page)
                   .arg(pos)
                   .arg(pageTotal)
                   .arg(totalPhotos)
                   .arg(photo.Width())
                   .arg(photo.Height());
    };
    NativeFile::PhotoLoader(0, 3, window, note);
    // Replaces the request for page 0, which therefore brings nothing. Five photos at three a page
    // leave two for page 1, and 1000 by 500 arrives as 512 by 256.
    NativeFile::PhotoLoader(1, 3, window, note);
    stage.Frame(5);
    EXPECT_EQ(got, (QStringList{"1-0 2/5 512x256", "1-1 2/5 512x256"}));

    // Nobody waits for these.
    NativeFile::PhotoLoader(0, 3, Make<TextResource>(""), note);
    stage.Frame(5);
    EXPECT_EQ(got.size(), 2);
    qputenv("HOME", before);
}

TEST(NativeFile, SharesThroughTheDevice) {
    Stage stage;
    // The percent sign and the spaces must survive the way into a URL and back.
    EXPECT_TRUE(NativeFile::NativeShare("/data/50% of it.pdf", "Results"));
    EXPECT_EQ(QUrl(stage.Device().opened.at(0)).toLocalFile(), "/data/50% of it.pdf");
    stage.Device().opensUrls = false;
    EXPECT_FALSE(NativeFile::FileLaunch("/data/report.pdf"));
}

}
