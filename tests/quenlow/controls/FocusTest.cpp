/*
 * Follows the keyboard focus among controls on a page: by Focus(), by Tab and by a press. Every
 * test starts with three controls side by side that write down the keys they hear, while the page
 * collects the commands that focus changes and buttons queue. Focus changes can be read at once
 * from FocusControl(), but commands are looked at only after some frames or a Run.
 */
#include "DialogTest.h"

#include "controls/KeyNavigation.h"
#include "controls/ModalDialog.h"
#include "host/KeyEvent.h"

namespace Quenlow {

namespace {

/// Notes the keys it hears.
class TestControl : public NativeControl {
public:
    // Make passes what follows its type on to Init; x alone sets the controls apart, all at the
    // same height.
    void Init(View& view, double x) {
        NativeControl::Init(view, *CreateImage());
        SetBounds({x, 100, 50, 50});
    }
    bool OnFocusedKeyDown(KeyDownEvent& key) override {
        keys.push_back(key.KeyInfo());
        return true;
    }
    std::vector<KeyInfo> keys;
};

struct FocusTest : DialogTest {
    Ref<TestControl> first = Make<TestControl>(*page, 100), second = Make<TestControl>(*page, 200),
                     third = Make<TestControl>(*page, 300);
    void PressTab(bool back) {
        if (back)
            stage.KeyDown(Engine::KeyLeftShift);
        stage.Press(Engine::KeyTab);
        if (back)
            stage.KeyUp(Engine::KeyLeftShift);
    }
};

}

TEST_F(FocusTest, TheFocusPassesFromOneControlToTheNext) {
    EXPECT_TRUE(first->Focus());
    EXPECT_TRUE(second->Focus());
    stage.Frame(2);
    // first is told of both changes although it has lost the focus again before a frame has
    // passed.
    EXPECT_EQ(page->commands,
              (std::vector{first->GotFocusCommand(), first->LostFocusCommand(), second->GotFocusCommand()}));
    EXPECT_EQ(NativeControl::FocusControl(), second);
    stage.Press('x');
    EXPECT_TRUE(first->keys.empty());
    EXPECT_EQ(second->keys, std::vector{KeyInfo('x')});

    // Who is put out of use loses the focus without a word.
    page->commands.clear();
    second->SetActive(false);
    EXPECT_FALSE(NativeControl::FocusControl());
    stage.Frame(2);
    EXPECT_TRUE(page->commands.empty());

    third->Focus();
    third->Purge();
    EXPECT_FALSE(NativeControl::FocusControl());
}

TEST_F(FocusTest, TabGoesRoundAndSkipsWhatTakesNoKeys) {
    second->SetActive(false);
    first->Focus();
    // With second out of use the round is third, first, and back again to third.
    PressTab(false);
    EXPECT_EQ(NativeControl::FocusControl(), third);
    PressTab(false);
    EXPECT_EQ(NativeControl::FocusControl(), first);
    PressTab(true);
    EXPECT_EQ(NativeControl::FocusControl(), third);
    first->SetWantsFocus(false);
    PressTab(false);
    EXPECT_EQ(NativeControl::FocusControl(), third);
    // Nobody else takes keys now, so this Tab stays with third and is heard as a key; the earlier
    // ones moved the focus and weren't.
    EXPECT_EQ(third->keys, std::vector{KeyInfo::Tab()});
}

TEST_F(FocusTest, APressGivesTheFocusAndADialogTakesTheKeys) {
    stage.Frame(2);
    Press(*second);
    stage.Frame();
    EXPECT_EQ(NativeControl::FocusControl(), second);
    const Ref<ModalDialog> dialog = Make<ModalDialog>(*window, Make<TextResource>("Above"), 400, 300);
    stage.Frame(2);
    stage.Press('x');
    // second had the focus when the dialog came; the key must not get past the dialog to it. Once
    // the dialog is purged, the same key arrives.
    EXPECT_TRUE(second->keys.empty());
    dialog->Purge();
    stage.Frame(2);
    stage.Press('x');
    EXPECT_EQ(second->keys.size(), 1u);
}

TEST_F(FocusTest, EnterPressesTheButtonThatTabHasReached) {
    const Ref<Button> button = AddButton(400);
    third->Focus();
    PressTab(false);
    EXPECT_EQ(NativeControl::FocusControl(), button);
    stage.Press(Engine::KeyReturn);
    stage.Run(100ms);
    EXPECT_EQ(page->Count(button->Command()), 1);
}

/// Quick hands are no trembling ones.
TEST_F(FocusTest, TabAndEnterMayFollowEachOtherQuickly) {
    const Ref<Button> buttons[] = {AddButton(400), AddButton(600), AddButton(800)};
    third->Focus();
    for (int i = 0; i < 3; ++i) {
        stage.Press(Engine::KeyTab);
        stage.Press(Engine::KeyReturn);
        stage.Run(50ms);
        // A second Enter 50 ms after the first is taken for trembling and counts for nothing, but
        // the Enter that follows the next Tab counts at once, as it goes to another button.
        stage.Press(Engine::KeyReturn);
    }
    stage.Run(100ms);
    for (const Ref<Button>& button : buttons)
        EXPECT_EQ(page->Count(button->Command()), 1);
}

/// Nobody sees that a button was pressed last, so Enter doesn't press it again.
TEST_F(FocusTest, EnterPressesOnlyWhatVisiblyHasTheFocus) {
    const Ref<Button> one = AddButton(400), other = AddButton(600);
    const auto pressed = [&](int key) {
        // The touch on one has queued a command too, which would be counted otherwise.
        page->commands.clear();
        stage.Press(key);
        stage.Run(600ms);
        return std::pair(page->Count(one->Command()), page->Count(other->Command()));
    };
    for (const int key : {int(Engine::KeyReturn), int(Engine::KeyPadEnter), int(Engine::KeySpace)}) {
        Press(*one);
        stage.Run(600ms);
        EXPECT_EQ(pressed(key), std::pair(0, 0));
        PressTab(false);
        EXPECT_EQ(NativeControl::FocusControl(), other) << "Tab goes on from there";
        EXPECT_EQ(pressed(key), std::pair(0, 1));
    }
}

TEST_F(FocusTest, TabGoesInTheOrderOfReading) {
    struct {
        const char* what;
        // In the order in which they should be read. On the shelf the first three have different
        // tops but end at 420 (300 + 120, 380 + 40, 340 + 80), so they make one row; in the rows,
        // tops that are 5 apart still belong together.
        std::vector<Rect> places;
    } const cases[] = {
        {"rows", {{100, 300, 90, 50}, {200, 305, 90, 50}, {100, 400, 90, 50}, {200, 395, 90, 50}}},
        {"a list beside buttons", {{100, 300, 90, 200}, {200, 300, 90, 50}, {200, 360, 90, 50}, {200, 420, 90, 50}}},
        {"a drawer beside keys", {{100, 300, 90, 50}, {100, 370, 90, 50}, {600, 260, 90, 50}, {600, 315, 90, 50}}},
        {"on a shelf", {{100, 300, 60, 120}, {170, 380, 60, 40}, {240, 340, 60, 80}, {100, 430, 60, 50}}},
    };
    // Controls() would list them as well.
    for (const Ref<TestControl>& control : {first, second, third})
        control->Purge();
    for (const auto& [what, places] : cases) {
        std::vector<Ref<NativeControl>> expected(places.size());
        // Made in another order.
        for (const size_t i : {2, 0, 3, 1}) {
            expected[i] = Make<TestControl>(*page, 0);
            expected[i]->SetBounds(places[i]);
        }
        stage.Frame(2);
        EXPECT_EQ(KeyNavigation::Controls(*page), expected) << what;
        for (const Ref<NativeControl>& control : expected)
            control->Purge();
    }
}

}
