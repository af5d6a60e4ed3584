#include "Stage.h"
#include "host/TestWindow.h"
#include "resources/AssetFolder.h"

#include "framework/Video.h"
#include "framework/View.h"
#include "resources/VideoResource.h"

#include <gtest/gtest.h>

#include <QCoreApplication>

namespace Quenlow {
namespace {

/// White pictures of 16 x 16 pixels, as they are, with the colours of every second line or of all.
QByteArray Film(int frames, bool hasAllColors = false) {
    QByteArray film = "YUV4MPEG2 W16 H16 F25:1 Ip " + QByteArray(hasAllColors ? "C422\n" : "C420jpeg\n");
    for (int frame = 0; frame < frames; ++frame)
        film += "FRAME\n" + QByteArray(256, char(255)) + QByteArray(hasAllColors ? 256 : 128, char(128));
    return film;
}

TEST(Video, PlaysToItsEndAndReportsWhatItCannotPlay) {
    AssetFolder assets;
    assets.Add("film.mp4", Film(10));
    assets.Add("colors.mp4", Film(10, true));
    assets.Add("letter.mp4", "This is no film.");
    assets.Open();
    Stage stage;
    const Ref<TestWindow> window = stage.Start<TestWindow>();
    const Ref<View> page = Make<View>(*window);
    const struct {
        const char* file;
        bool plays;
    } cases[] = {{"film.mp4", true}, {"colors.mp4", true}, {"letter.mp4", false}, {"missing.mp4", false}};
    for (const auto& c : cases) {
        const Ref<Video> video =
            Make<Video>(*page, *Make<VideoResource>(c.file, 16, 16), Rect(100, 100, 160, 160), true);
        int ends = 0;
        video->Ended.Add(page, [&ends] { ++ends; });
        video->Play();
        EXPECT_TRUE(video->IsPlaying());
        bool white = false;
        while (!video->Finished()) {
            QCoreApplication::processEvents(QEventLoop::AllEvents, 10);
            stage.Frame();
            white |= stage.Picture().pixelColor(180, 180).lightness() > 250;
        }
        EXPECT_EQ(ends, 1);
        EXPECT_EQ(white, c.plays) << c.file;
        EXPECT_EQ(stage.ErrorLog().contains("Video.Play"), !c.plays) << c.file;
        video->Purge();
    }
}

}
}
