/*
 * Tests the helpers around the games: placing sprites, loading resource sets, copying and saving
 * options, and muting sound. Each test gets its own stage and window from the fixture. The
 * resource test builds a small package of files in memory and loads it through MoneySets, whose
 * names decide where the sets are looked for.
 */
#include "Stage.h"
#include "framework/View.h"
#include "lumbrey/Extensions.h"
#include "lumbrey/LuActivity.h"
#include "lumbrey/MoneyOptions.h"
#include "lumbrey/ResourceManager.h"
#include "lumbrey/StaticSound.h"
#include "resources/AssetFolder.h"
#include "resources/Sound.h"
#include "suite/KopResources.h"

#include <gtest/gtest.h>

namespace Lumbrey {

using namespace Quenlow;

namespace {

/// What stands ready beside the games.
class HelpersTest : public testing::Test {
public:
    // The stage has to be declared before the window, since members are initialised in this order
    // and the window is started from the stage.
    Stage stage;
    Ref<Kopari::KopWindow> window = stage.Start<Kopari::KopWindow>(Kopari::KopWindow::Activities{Make<LuActivity>()});
};

class MoneySets : public ResourceManager {
protected:
    // These values form the paths used below: the name old leads to the folder Sets/old.set, with
    // its data in Data/coins.xml.
    void InializeResourceFilenames() override {
        DataFile = "Data/coins.xml";
        ResourcePath = "Sets";
        ResourceExtension = "set";
    }
};

}

TEST_F(HelpersTest, PlacesSpritesInTheirArea) {
    using enum HorizontalAlignment;
    const Rect area(100, 100, 200, 100);
    struct Case {
        Quenlow::Size size;
        HorizontalAlignment across;
        VerticalAlignment down;
        bool upScale;
        Rect seen;
    };
    // The scale is the smaller of the two ratios, so the proportions are kept. In the third case
    // min(200/50, 100/50) = 2 gives 100 by 100, centred at x = 100 + (200 - 100) / 2 = 150. The
    // last case is halved to 200 by 50 even with upScale false, which only rules out enlarging.
    for (const Case& each : {Case{{50, 50}, Left, VerticalAlignment::Top, false, {100, 100, 50, 50}},
                             Case{{50, 50}, Right, VerticalAlignment::Bottom, false, {250, 150, 50, 50}},
                             Case{{50, 50}, Center, VerticalAlignment::Center, true, {150, 100, 100, 100}},
                             Case{{400, 100}, Right, VerticalAlignment::Bottom, false, {100, 150, 200, 50}}}) {
        const Ref<NativeSprite> sprite = Make<NativeSprite>(*window->Page(), each.size);
        Extensions::Place(*sprite, area, each.across, each.down, each.upScale);
        stage.Frame();
        const QRectF seen = sprite->SceneObject()->ToCanvas().mapRect(QRectF({0, 0}, sprite->SceneObject()->Size()));
        EXPECT_EQ(seen, QRectF(each.seen.X, each.seen.Y, each.seen.Width, each.seen.Height));
    }
}

TEST_F(HelpersTest, ChoosesAmongCatalogues) {
    AssetFolder package;
    for (const char* name : {"Default", "Sets/old.set"})
        package.Add(QString(name) + "/Data/coins.xml", "<coins/>");
    package.Add("Sets/broken.set/Data/coins.xml", "<coins");
    package.Add("Default/Sets.xml", R"(<sets><set file="old"/><set file="none"/><set file="broken"/></sets>)");
    package.Open();
    const Ref<MoneySets> sets = Make<MoneySets>();
    // Without a readable default there is nothing to fall back on, so Load throws. The same object
    // can still be loaded afterwards.
    EXPECT_THROW(sets->Load(*Make<ResourceFile>("Nowhere")), std::runtime_error);
    sets->Load(*Make<ResourceFile>("Default"));
    EXPECT_EQ(sets->FindResource("old")->Folder(), "Sets/old.set");
    // A set without a folder and one whose XML is cut off both end up as the default instead of
    // failing.
    EXPECT_EQ(sets->FindResource("none"), sets->DefaultResource());
    EXPECT_EQ(sets->FindResource("broken"), sets->DefaultResource());
    EXPECT_EQ(sets->ListResources().size(), 2u);
}

/// Options can be tried out without changing the student's, and come back to them when they are saved.
TEST_F(HelpersTest, OptionsBelongToTheStudentUnlessTheyAreCopied) {
    const Ref<LuPreferences> prefs = LuActivity::Preferences(*window);
    prefs->MatchLevel()->SetValue(3);
    MoneyOptions options(PageId::Match);
    options.SetFromPreferences(*window->Settings(), *prefs);
    MoneyOptions copy = options.Copy();
    EXPECT_EQ(copy.Level, 3);
    // Both get a level that differs from the stored 3, so a write by either Save would show.
    copy.Level = options.Level = 5;
    copy.Save();
    EXPECT_EQ(prefs->MatchLevel()->Value(), 3);
    options.Save();
    EXPECT_EQ(prefs->MatchLevel()->Value(), 5);
    // The options were made for PageId::Match, so saving them leaves the level for sorting alone.
    EXPECT_EQ(prefs->SortLevel()->Value(), 0);
}

TEST_F(HelpersTest, WhoIsMuteSaysNothing) {
    const auto play = [&] {
        StaticSound::PlaySound(nullptr, Make<Sound>(window, Kopari::KopResources::Sounds::Penny()), true);
        return StaticSound::IsPlaying();
    };
    EXPECT_TRUE(play());
    StaticSound::SetMute(true);
    // Muting also stops a sound that is already playing, not just later ones.
    EXPECT_FALSE(StaticSound::IsPlaying());
    EXPECT_FALSE(play());
    // The mute state is static and outlives this test, so it has to be switched off again for
    // whatever runs next.
    StaticSound::SetMute(false);
    EXPECT_TRUE(play());
}

}
