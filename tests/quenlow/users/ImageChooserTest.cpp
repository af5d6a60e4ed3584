/*
 * Feeds the image chooser with plain squares, and checks how it turns pages and hands over a
 * picture. SquareChooser notes each page that it loads, so the tests can compare that list with
 * what the stage shows. Both tests go through Open, which lets the dialog settle for a second
 * before anything is clicked.
 */
#include "controls/DialogTest.h"
#include "controls/Slider.h"
#include "resources/SpriteResource.h"
#include "resources/SystemLanguage.h"
#include "users/ImageChooserBase.h"

namespace Quenlow {

namespace {

/// Squares whose colour and size tell the page and the place.
class SquareChooser : public ImageChooserBase {
public:
    void Init(Quenlow::Window& window, int pictures) {
        _pictures = pictures;
        ImageChooserBase::Init(window, SystemLanguage::Teacher::PhotoPicker(), false);
        Reload();
    }
    std::vector<int> loaded;

protected:
    void LoadPage(int page) override {
        ImageChooserBase::LoadPage(page);
        loaded.push_back(page);
        // Rounds up, so a page that is only partly filled counts too. Without pictures it is 0,
        // and the loop below has -1 as its limit and doesn't run, so no page is announced and
        // "Page 1 of 1" isn't shown.
        const int pages = (_pictures + ThumbCount() - 1) / ThumbCount();
        // One more than there is room for.
        for (int position = 0; position <= std::min(ThumbCount(), _pictures - page * ThumbCount() - 1); ++position) {
            OnPageLoad(page, pages);
            QImage square(20 + 30 * position, 300, QImage::Format_RGB32);
            square.fill(QColor::fromHsv(page * 100, 40 + 5 * position, 220));
            AddImage(*Make<SpriteResource>(*Make<Engine::Texture>(square), QString::number(position)), position);
        }
    }

private:
    int _pictures = 0;
};

struct ImageChooserTest : DialogTest {
    Ref<SquareChooser> Open(int pictures) {
        const Ref<SquareChooser> chooser = Make<SquareChooser>(*window, pictures);
        stage.Run(1s);
        return chooser;
    }
    /// The button with the arrow to the next page.
    void NextPage() {
        stage.Click(868, 722);
        stage.Run(700ms);
    }
};

}

TEST_F(ImageChooserTest, TurnsPages) {
    Ref<SquareChooser> chooser = Open(0);
    EXPECT_FALSE(stage.Shows("Page 1 of 1"));
    chooser->Close();
    chooser = Open(40);
    EXPECT_TRUE(stage.Shows("Page 1 of 1"));
    chooser->Close();
    chooser = Open(100);
    EXPECT_TRUE(stage.Shows("Page 1 of 3"));
    stage.Save("chooser.png");
    NextPage();
    NextPage();
    EXPECT_TRUE(stage.Shows("Page 3 of 3"));
    stage.Save("chooser-last.png");
    // On the last page the arrow loads nothing more.
    NextPage();
    EXPECT_EQ(chooser->loaded, std::vector<int>({0, 1, 2}));

    for (const Ref<NativeSprite>& sprite : chooser->GetSprites())
        if (const Ref<Slider> slider = sprite.As<Slider>())
            for (const int page : {1, 0, 1}) {
                // Each value follows 100 ms after the one before, too soon to load its page. Only
                // the last 1 is left alone for a second, so the list grows by a single entry.
                slider->SetValue(page);
                stage.Run(100ms);
            }
    stage.Run(1s);
    EXPECT_EQ(chooser->loaded, std::vector<int>({0, 1, 2, 1})) << "only where the slider came to rest";
}

TEST_F(ImageChooserTest, TakesAPictureThatWasSeenLarge) {
    const Ref<SquareChooser> chooser = Open(40);
    Ref<SpriteResource> chosen;
    chooser->Chosen.Add(page, [&](SpriteResource& picture) { chosen = &picture; });
    const auto pressSecondPicture = [this] {
        stage.Click(400, 130);
        stage.Run(1s);
    };
    pressSecondPicture();
    stage.Save("chooser-large.png");
    stage.Click("Cancel");
    stage.Run(1s);
    EXPECT_FALSE(chosen);
    pressSecondPicture();
    stage.Click("OK");
    stage.Run(1s);
    ASSERT_TRUE(chosen);
    // Positions count from zero, so the second picture bears the name "1".
    EXPECT_EQ(chosen->Filename(), "1");
    EXPECT_TRUE(chooser->Destroyed());
}

}
