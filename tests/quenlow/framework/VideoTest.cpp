/*
 * Plays short films that are written here byte by byte and looks at one pixel of the stage to
 * learn what is shown. Films go into the asset folder first, then Open starts the stage, and Show
 * puts a video on the page. From there Frame lets real time, Qt's events and the stage go on
 * together until the film has finished or the expected light appears.
 */
#include "Stage.h"
#include "host/TestWindow.h"
#include "resources/AssetFolder.h"

#include "controls/Button.h"
#include "engine/VideoPicture.h"
#include "framework/Video.h"
#include "framework/View.h"
#include "resources/VideoResource.h"

#include <gtest/gtest.h>

#include <QCoreApplication>
#include <QVideoFrame>

#include <thread>

namespace Quenlow {
namespace {

/// How a film stores its pictures: with the colours of every second line or of all, with 8 bits or with 10.
struct Format {
    const char* name;
    int linesPerColor, bytes;
};
constexpr Format HalfTheColors{"C420jpeg", 2, 1}, AllColors{"C422", 1, 1}, DeepColors{"C420p10", 2, 2};

/// White pictures, 25 in a second.
QByteArray Film(int frames, const Format& format = HalfTheColors, QSize size = {16, 16}) {
    // The header line of a YUV4MPEG2 stream is followed by frames of raw planes, where 255 is the
    // brightest and 128 means no colour.
    QByteArray film =
        QString("YUV4MPEG2 W%1 H%2 F25:1 Ip %3\n").arg(size.width()).arg(size.height()).arg(format.name).toLatin1();
    // Two planes of colours at half the width, rounded up: 17 x 17 with linesPerColor 2 has 9 * 9
    // * 2 = 162 samples. A wrong count would shift every frame after the first.
    const int colors = (size.width() + 1) / 2 * ((size.height() + format.linesPerColor - 1) / format.linesPerColor) * 2;
    for (int frame = 0; frame < frames; ++frame)
        film += "FRAME\n" + QByteArray(size.width() * size.height() * format.bytes, char(255)) +
                QByteArray(colors * format.bytes, char(128));
    return film;
}

class VideoTest : public testing::Test {
protected:
    void Open() {
        // The folder is opened before the stage starts, so tests add their films before they call
        // Open.
        assets.Open();
        window = stage.Start<TestWindow>();
        page = Make<View>(*window);
    }
    Ref<Video> Show(const char* file) {
        return Make<Video>(*page, *Make<VideoResource>(file, 16, 16), Rect(100, 100, 160, 160), true);
    }
    /// A film plays in its own time, which the stage's clock follows here.
    void Frame() {
        // The player reports through Qt's event loop, so the wait and the events come before the
        // frame that shows their result.
        std::this_thread::sleep_for(16ms);
        QCoreApplication::processEvents();
        stage.Frame();
    }
    /// How light the film is now, beside a message.
    int Light() { return stage.Picture().pixelColor(110, 110).lightness(); }
    /// Whether it has shown something white until its end.
    bool Watch(const Video& video) {
        bool white = false;
        // A video that can't play must finish too, or this would never end. The last Frame comes
        // after the loop's last look, hence one more look below.
        for (; !video.Finished(); Frame())
            white |= Light() > 250;
        return white || Light() > 250;
    }

    AssetFolder assets;
    Stage stage;
    Ref<TestWindow> window;
    Ref<View> page;
};

TEST_F(VideoTest, PlaysToItsEndAndReportsWhatItCannotPlay) {
    assets.Add("film.mp4", Film(10));
    assets.Add("colors.mp4", Film(10, AllColors));
    assets.Add("odd.mp4", Film(3, HalfTheColors, {17, 17}));
    assets.Add("odd-colors.mp4", Film(3, AllColors, {576, 607}));
    assets.Add("deep.mp4", Film(10, DeepColors));
    assets.Add("letter.mp4", "This is no film.");
    Open();
    const struct {
        const char* file;
        bool plays;
    } cases[] = {{"film.mp4", true},  {"colors.mp4", true},  {"odd.mp4", true},     {"odd-colors.mp4", true},
                 {"deep.mp4", false}, {"letter.mp4", false}, {"missing.mp4", false}};
    for (const auto& c : cases) {
        const Ref<Video> video = Show(c.file);
        int ends = 0;
        video->Ended.Add(page, [&ends] { ++ends; });
        // The log keeps growing over the cases, so what counts is what this one adds: nothing when
        // it plays, else one entry for each Play. The end is reported once for each Play in either
        // case.
        const qsizetype problems = stage.ErrorLog().count("Video.Play");
        for (int time = 1; time <= 2; ++time) {
            video->Play();
            EXPECT_TRUE(video->IsPlaying());
            EXPECT_EQ(Watch(*video), c.plays) << c.file << time;
            EXPECT_EQ(ends, time);
            EXPECT_EQ(stage.ErrorLog().count("Video.Play"), problems + (c.plays ? 0 : time)) << c.file;
        }
        video->Purge();
    }
}

/// As cameras and hardware decoders send them.
TEST(VideoPicture, IsMadeOfAnySize) {
    for (const QSize size : {QSize(1920, 1080), QSize(496, 3), QSize(17, 17)}) {
        QVideoFrame frame(QVideoFrameFormat(size, QVideoFrameFormat::Format_NV12));
        ASSERT_TRUE(frame.map(QVideoFrame::WriteOnly));
        // NV12 has one plane of brightness and one with both colours. Their rows may be padded, so
        // the mapped size is filled and not width times height.
        std::fill_n(frame.bits(0), frame.mappedBytes(0), uchar(255));
        std::fill_n(frame.bits(1), frame.mappedBytes(1), uchar(128));
        frame.unmap();
        const QImage picture = Engine::PictureOf(frame);
        // Odd sides lose their last line: 17 becomes 16 and 3 becomes 2. The last pixel is where a
        // wrong row length would show.
        EXPECT_EQ(picture.size(), QSize(size.width() & ~1, size.height() & ~1));
        EXPECT_GT(picture.pixelColor(picture.width() - 1, picture.height() - 1).lightness(), 250);
    }
}

TEST_F(VideoTest, PlaysAgainAfterItWasStopped) {
    assets.Add("film.mp4", Film(20));
    Open();
    const Ref<Video> video = Show("film.mp4");
    video->Play();
    for (int frame = 0; frame < 3; ++frame)
        Frame();
    // The middle of the video, which is 160 units wide and high and begins at 100; a click there
    // stops it.
    stage.Click(180, 180);
    EXPECT_FALSE(video->IsPlaying());
    stage.Run(11s);
    video->Play();
    EXPECT_TRUE(Watch(*video));
    EXPECT_FALSE(stage.ErrorLog().contains("Video.Play"));
}

TEST_F(VideoTest, ShowsItsEndToWhoLooksBeyondIt) {
    // One frame of 16 x 16: 256 samples of brightness, where 16 is black, and 128 of neutral
    // colour.
    const QByteArray black = "FRAME\n" + QByteArray(256, 16) + QByteArray(128, char(128));
    assets.Add("film.mp4", Film(248) + black + black);
    Open();
    const Ref<Video> video = Show("film.mp4");
    video->Play();
    while (!video->IsVideoReadyToSeek() || Light() < 250)
        Frame();
    video->Pause();
    // 248 white and 2 black pictures last 10 seconds, so a minute is far beyond the end and has to
    // land on the black ones.
    video->SetPosition(1min);
    while (Light() > 100) // Newer versions of Qt show the last picture but one.
        Frame();
    EXPECT_TRUE(video->IsPaused());
    video->Resume();
    Watch(*video);
}

TEST_F(VideoTest, LeavesTheKeysAloneUnlessTheyStopIt) {
    assets.Add("film.mp4", Film(50));
    Open();
    const Ref<Button> button = Make<Button>(*page, Size(50, 50), nullptr);
    const Ref<Video> video = Show("film.mp4");
    const auto tabReaches = [&] {
        stage.Press(Engine::KeyTab);
        return NativeControl::FocusControl() == button;
    };
    video->Play();
    // The first Tab stops the video and goes no further; the second, with nothing playing, moves
    // the focus to the button.
    EXPECT_FALSE(tabReaches());
    EXPECT_FALSE(video->IsPlaying());
    EXPECT_TRUE(tabReaches());
}

}
}
