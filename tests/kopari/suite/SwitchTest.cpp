/*
 * Plays students who work the program with one or two switches. One part presses in unsteady ways
 * and compares what the program chose with what was highlighted at that moment. Another visits the
 * student screens and requires that whatever can be scanned is reached, has a name to say and
 * carries a visible frame. The last part presses on displays of amounts and looks for the spoken
 * sentence among the texts. All of them depend on the scan manager of the current window, so the
 * switch has to be set up before a screen is opened.
 */
#include "ActivityTest.h"
#include "core/Random.h"
#include "suite/Screens.h"
#include "suite/SpokenDisplay.h"
#include "users/SilentItems.h"

namespace Kopari {

namespace {

/// Notes what is chosen by switch.
class SwitchWindow : public KopWindow {
public:
    // Notes the item first and then passes the command on, so the program reacts as it does
    // without the notes.
    bool HandleCommand(const CommandInfo& command) override {
        if (command == ScanManager::ScanSelectCommand())
            chosen.push_back(command.As<IScannable>());
        return KopWindow::HandleCommand(command);
    }
    std::vector<Ref<IScannable>> chosen;
};

/// A student whose hand presses in its own way, and who tries whatever lights up.
struct Hand {
    const char* name;
    ScanType switches;
    // How long the switch stays down, for the first press and for the unmeant one alike.
    TimeSpan held;
    /// Until the press that wasn't meant; none for 0.
    TimeSpan again;
};

class SwitchTest : public ActivityTest, public testing::WithParamInterface<Hand> {
public:
    KopWindow::Activities Activities() const override { return AllActivities(); }
    // Null while nothing is lit, which is what the waiting loops below test for.
    Ref<IScannable> Highlighted() const { return window->ScanManager()->CurrentScannable(); }
    /// Waits until something is highlighted; with two switches the student brings that about.
    bool SeeNext() {
        // Space moves the highlight on when there are two switches. With one switch it moves by
        // itself, and a second has to pass.
        if (GetParam().switches == ScanType::DoubleSwitch)
            stage->Press(Engine::KeySpace);
        else
            stage->Run(1s);
        return stage->RunUntil([this] {
            // The condition also acts: as long as nothing is lit, each time it is checked it
            // presses Space once more.
            if (!Highlighted() && GetParam().switches == ScanType::DoubleSwitch)
                stage->Press(Engine::KeySpace);
            return bool(Highlighted());
        });
    }
    void PressSwitch() {
        // For the hand called Twice this means 48 ms down, 100 ms of rest and 48 ms down again.
        // With no second press meant, it ends after the first.
        stage->Press(Engine::KeyReturn, GetParam().held);
        if (GetParam().again > TimeSpan()) {
            stage->Run(GetParam().again);
            stage->Press(Engine::KeyReturn, GetParam().held);
        }
        // Gives the program two frames to handle the choice before the caller reads what was
        // chosen.
        stage->Frame(2);
    }
};

}

/// However it is pressed, the switch chooses what the student meant and nothing else, and something always comes next.
TEST_P(SwitchTest, ChoosesOnlyWhatWasMeant) {
    Prepare([](KopPreferences& settings) {
        settings.SetScanType(GetParam().switches);
        settings.SetScanningDevice(ScanDevice::AbleNet);
        // Two problems keep a quiz short, so that the five minutes below get past its end.
        settings.StoredQuizProblems()->SetValue(2);
    });
    // The old stage has to be gone before the new one opens the same folder. Assigning directly
    // would build the new stage while the old one still existed.
    stage = nullptr;
    stage = std::make_unique<Stage>(folder.path());
    const Ref<SwitchWindow> program = stage->Start<SwitchWindow>(Activities());
    // The helpers of the fixture work on this window, so it must be the one that takes the notes.
    window = program;
    stage->Run(1s);
    for (const TimeSpan end = Window::Now() + 5min; Window::Now() < end;) {
        ASSERT_TRUE(SeeNext()) << "nothing lights up in " << qPrintable(ClassName(*window->TopView()));
        // Lets most highlights pass and presses at about one in four, so that later items in the
        // order get their turn too.
        if (Random::Next(4) != 0)
            continue;
        // Item and page are noted before the press, which may change both.
        const Ref<IScannable> meant = Highlighted();
        const QString page = ClassName(*window->TopView());
        program->chosen.clear();
        PressSwitch();
        // Choosing a group may go straight on to one of its members, so an item whose parent is
        // the highlighted group counts as meant.
        for (const Ref<IScannable>& item : program->chosen)
            EXPECT_TRUE(item == meant || item->ScanParent() == meant.As<ScanGroup>())
                << "another press in " << qPrintable(page);
    }
    EXPECT_EQ(stage->ErrorLog(), "");
}

namespace {

/// One switch and all that a student can have on the screen.
class EveryScreenTest : public ActivityTest, public testing::WithParamInterface<Screen> {
public:
    KopWindow::Activities Activities() const override { return AllActivities(); }
    Ref<IScannable> Highlighted() const { return window->ScanManager()->CurrentScannable(); }
    // Joins the last parts of the paths of the item's sounds: one ending in /log and one ending in
    // /out would give "log out".
    static QString Name(const IScannable& item) {
        QStringList words;
        for (const Ref<SoundResource>& word : item.ScanSpeakSounds())
            words += word->AssetPath().section('/', -1);
        return words.join(' ');
    }
    // A group is replaced by its members at any depth and never appears in the result itself.
    // Single items count only if they want to be scanned.
    static void AddItems(const ScanGroup& group, std::vector<Ref<IScannable>>& items) {
        for (const Ref<IScannable>& item : group.List())
            if (const Ref<ScanGroup> nested = item.As<ScanGroup>())
                AddItems(*nested, items);
            else if (item->WantsToScan())
                items.push_back(item);
    }
    // Compares the whole name, including case, so a longer name that merely contains "exit"
    // doesn't count.
    static bool LeadsOut(const IScannable& item) {
        return QStringList({"exit", "close", "logOut"}).contains(Name(item));
    }
    /// What can be scanned, and what should be: each button that has a name.
    std::vector<Ref<IScannable>> All() const {
        std::vector<Ref<IScannable>> items;
        AddItems(*window->TopView()->Scanning(), items);
        // Adds buttons that can speak but are missing from the scan order. Since the scan never
        // gets to them, they stay in the list and are reported at the end. Those that lead out are
        // exempt here.
        for (const Ref<Button>& button : Buttons())
            if (button->WantsToScan() && !button->ScanSpeakSounds().empty() && !LeadsOut(*button) &&
                !std::ranges::count(items, button))
                items.push_back(button);
        return items;
    }
    /// Where the frame is to be seen: around the item, or a part of it that it names. Of a group whose members have
    /// frames of their own it is the first one.
    static Rect FramedPart(const Ref<IScannable>& item) {
        const Ref<ScanGroup> group = item.As<ScanGroup>();
        // Goes down into such groups until it meets something with a frame of its own. If no
        // member wants to be scanned, the bounds of the group are used.
        if (group && group->Style == ScanGroupStyle::ShowAll)
            for (const Ref<IScannable>& member : group->List())
                if (member->WantsToScan())
                    return FramedPart(member);
        const Rect place = item->ActualBounds();
        const Ref<NativeSprite> sprite = item.As<NativeSprite>();
        if (!sprite || !sprite->HighlightArea)
            return place;
        // The area is given in the sprite's own units. If a sprite 100 wide is shown 200 wide, the
        // scale is 2 and an area starting at 10 begins 20 to the right of the item's edge.
        const double scale = place.Width / sprite->Width();
        const Rect& area = *sprite->HighlightArea;
        return {place.X + area.X * scale, place.Y + area.Y * scale, area.Width * scale, area.Height * scale};
    }
    /// The sides of the item on which less is seen of its frame than a thin line, around their middle.
    QString SidesWithoutFrame(IScannable& item) {
        // Each side is searched in a strip from 45 outside the edge to 25 inside, but never past
        // the middle of the item, and only along the central fifth. For an item 200 wide and 100
        // high the upper strip is 40 wide and 70 high, and it needs 5 * 40 = 200 colored pixels to
        // count as framed.
        constexpr double Reach = 45, Inside = 25, Middle = 0.1, ThinnestLine = 5;
        const QRgb color = window->ProgramPreferences()->GetHighlightInformation().Native().rgb();
        // The order matters: first the picture with the frame, then the one without. Afterwards
        // the highlight is put back, so that the scan finds things as they were.
        const QImage framed = stage->Picture();
        window->ScanManager()->ClearHighlights();
        stage->Frame(2);
        const QImage plain = stage->Picture();
        window->ScanManager()->SetHighlight(&item, true);
        const Rect place = FramedPart(&item);
        const double x = place.X + place.Width * (0.5 - Middle), y = place.Y + place.Height * (0.5 - Middle);
        const double width = place.Width * 2 * Middle, height = place.Height * 2 * Middle;
        // Frames that are drawn for one picture lie within its edges.
        const double across = std::min(Inside, place.Width / 2), down = std::min(Inside, place.Height / 2);
        QString missing;
        for (const auto& [side, area, length] :
             {std::tuple("left ", Rect(place.X - Reach, y, Reach + across, height), height),
              {"right ", Rect(place.Right() - across, y, Reach + across, height), height},
              {"upper ", Rect(x, place.Y - Reach, width, Reach + down), width},
              {"lower ", Rect(x, place.Bottom() - down, width, Reach + down), width}}) {
            // Cuts the strip to the picture, since reading pixels outside it is invalid. A strip
            // that lies wholly outside has no pixels and its side is reported.
            const QRect pixels = area.Native().toAlignedRect() & plain.rect();
            int colored = 0;
            for (int row = pixels.top(); row <= pixels.bottom(); ++row)
                for (int column = pixels.left(); column <= pixels.right(); ++column)
                    colored += framed.pixel(column, row) == color && plain.pixel(column, row) != color;
            if (colored < ThinnestLine * length)
                missing += side;
        }
        return missing;
    }
};

}

TEST_P(EveryScreenTest, ShowsSaysAndReachesAllByOneSwitch) {
    const auto useSwitch = [](KopPreferences& settings) {
        settings.SetScanType(ScanType::SingleSwitch);
        settings.SetAutoScanDelay(1);
    };
    // Settings belong to whoever is logged in. They are changed once for nobody, which matters on
    // screens such as LogIn, and once more for the students through Prepare().
    window->SetUser(nullptr);
    useSwitch(*window->Settings());
    window->SavePreferences();
    Prepare(useSwitch);
    LogInAsAnn();
    GetParam().open(*window);
    stage->Run(500ms);
    ASSERT_TRUE(stage->RunUntil([this] { return bool(Highlighted()); }));
    std::vector<Ref<IScannable>> left = All();
    // Where there is at most one item, an exit may well be the first to light up.
    EXPECT_TRUE(left.size() <= 1 || !LeadsOut(*Highlighted())) << "whoever presses at once is led out";

    std::vector<Ref<IScannable>> seen;
    // The frame is part of the loop header, so time also moves on when the body is left early by
    // continue.
    for (const TimeSpan end = Window::Now() + 3min; !left.empty() && Window::Now() < end; stage->Frame()) {
        const Ref<IScannable> item = Highlighted();
        if (!item || std::ranges::count(seen, item))
            continue;
        seen.push_back(item);
        // A group isn't in this list, so erasing one changes nothing; only its members count as
        // reached.
        std::erase(left, item);
        // Gives the frame time to be drawn before its picture is taken.
        stage->Run(200ms);
        EXPECT_STREQ(qPrintable(SidesWithoutFrame(*item)), "") << qPrintable(Name(*item));
        EXPECT_FALSE(IsSilent(*item)) << qPrintable(Name(*item));
        // The press enters the group. Without it the scan would pass by, and its members would
        // remain in the list.
        if (item.As<ScanGroup>())
            stage->Press(Engine::KeySpace);
    }
    for (const Ref<IScannable>& item : left)
        ADD_FAILURE() << "never reached: " << qPrintable(Name(*item));
}

namespace {

/// A page, and what a switch that is pressed on one of its displays has said.
struct Shown {
    const char *page, *name, *said;
};

class SpokenDisplayTest : public ActivityTest, public testing::WithParamInterface<Shown> {
public:
    KopWindow::Activities Activities() const override { return AllActivities(); }
};

}

/// Who can't read the amounts gets to them with a switch.
TEST_P(SpokenDisplayTest, SaysItsAmountToASwitch) {
    Prepare([](KopPreferences& settings) { settings.SetScanType(ScanType::SingleSwitch); });
    LogInAsAnn();
    const std::vector<Screen> screens = StudentScreens();
    // The name is compared as a std::string, because two char pointers would be compared by
    // address. The page has to be in the list, as the result is used unchecked.
    std::ranges::find(screens, std::string(GetParam().page), &Screen::name)->open(*window);
    ASSERT_TRUE(RunUntil([&] {
        const Ref<SpokenDisplay> display = window->ScanManager()->CurrentScannable().As<SpokenDisplay>();
        return display && Words(display->ScanSpeakSounds()) == GetParam().name;
    }));
    // The sentence must be absent before the press, or finding it later would prove nothing. Its
    // dollar sign sets it apart from the bare name of the display.
    EXPECT_FALSE(stage->Texts().join('|').contains(GetParam().said));
    stage->Press(Engine::KeySpace);
    stage->Run(500ms);
    EXPECT_TRUE(stage->Texts().join('|').contains(GetParam().said));
}

INSTANTIATE_TEST_SUITE_P(Pages, SpokenDisplayTest,
                         testing::Values(Shown{"Mall", "You have", "You have $"},
                                         Shown{"MallQuiz", "You owe", "You owe $"},
                                         Shown{"Register", "The customer owes", "The customer owes $"},
                                         Shown{"RegisterQuiz", "You owe", "You owe $"}),
                         [](const auto& test) { return test.param.page; });

INSTANTIATE_TEST_SUITE_P(Screens, EveryScreenTest, testing::ValuesIn(StudentScreens()),
                         [](const auto& test) { return test.param.name; });

// The first time is how long the switch is held, the second how long until the extra press. Both
// kinds of trouble are tried with one switch and with two.
INSTANTIATE_TEST_SUITE_P(Hands, SwitchTest,
                         testing::Values(Hand{"Long", ScanType::SingleSwitch, 700ms, 0ms},
                                         Hand{"Twice", ScanType::SingleSwitch, 48ms, 100ms},
                                         Hand{"TwiceSlowly", ScanType::SingleSwitch, 48ms, 700ms},
                                         Hand{"LongWithTwoSwitches", ScanType::DoubleSwitch, 700ms, 0ms},
                                         Hand{"TwiceWithTwoSwitches", ScanType::DoubleSwitch, 48ms, 300ms}),
                         [](const auto& test) { return test.param.name; });

}
