/*
 * Checks a tab control: where its buttons stand, which page is visible, and in which order pages
 * are told of changes. Each TestTab writes its callbacks into the fixture's one shared log, and
 * Log() hands that over and empties it, so every expectation covers only the steps since the
 * previous call. Shown() asks the pages themselves for their visibility, independently of the log.
 */
#include "DialogTest.h"

#include "controls/TabControl.h"
#include "framework/LookAndFeel.h"
#include "framework/Text.h"

namespace Quenlow {

namespace {

class TestTab : public TabView {
public:
    void Init(Quenlow::TabControl& tabs, const QString& name, QStringList& log) {
        TabView::Init(tabs);
        _name = name;
        _log = &log;
    }
    void OnSelected() override { _log->push_back(_name + " selected"); }
    void OnUnselected() override { _log->push_back(_name + " left"); }
    // Logs before answering, so a page that refuses still appears in the log.
    bool OnOk() override {
        _log->push_back(_name + " asked");
        return agrees;
    }
    bool agrees = true;

private:
    QString _name;
    QStringList* _log = nullptr;
};

struct TabsTest : DialogTest {
    // `before` inserts the new tab in front of an existing one; null appends it.
    Ref<TabButton> Add(const QString& name, TabButton* before = nullptr) {
        const Ref<TestTab> tab = Make<TestTab>(*tabs, name, log);
        return tabs->AddTab(*Make<TextResource>(name), *tab, nullptr, before);
    }
    QStringList Log() { return std::exchange(log, {}); }
    /// The pages that can be seen.
    QStringList Shown() const {
        QStringList shown;
        for (const Ref<TabButton>& tab : tabs->GetTabs())
            if (tab->TabView()->Visible())
                shown.push_back(tab->Caption()->Text->Text());
        return shown;
    }

    // Declared ahead of `tabs`, since the pages keep a pointer to it and members are destroyed in
    // reverse order.
    QStringList log;
    Ref<TabControl> tabs = Make<TabControl>(*page, LookAndFeel::Fonts::DialogText(), 800, 400);
};

}

TEST_F(TabsTest, TabsStandSideBySide) {
    const Ref<TabButton> first = Add("One"), last = Add("Three"), middle = Add("Two", last);
    EXPECT_EQ(first->X(), 0);
    EXPECT_EQ(middle->X(), first->Width() + 1);
    EXPECT_EQ(last->X(), middle->X() + middle->Width() + 1);
    EXPECT_EQ(first->Height(), 48);
    // The first tab added is selected by itself, and the selected button is raised to 100 above
    // its neighbours.
    EXPECT_EQ((std::vector{first->Z(), middle->Z(), last->Z()}), (std::vector{100, 3, 3}));
    // The page gets what the 48 high buttons leave: 400 - 48 = 352.
    EXPECT_EQ(last->TabView()->Bounds(), Rect(0, 48, 800, 352));
    EXPECT_EQ(Shown(), QStringList{"One"});
}

TEST_F(TabsTest, TheNameOfEachTabCanBeReadWhereverThePointerIs) {
    const Ref<TabButton> one = Add("One"), two = Add("Two");
    const auto unreadable = [&] {
        QStringList names;
        for (const Ref<TabButton>& tab : {one, two})
            if (tab->CaptionText()->Color() == tab->BackColor())
                names += tab->Caption()->Text->Text();
        return names;
    };
    // "One" comes twice: first while it is already selected, then on returning from "Two".
    for (const Ref<TabButton>& tab : {one, two, one}) {
        Press(*tab);
        stage.Run(600ms);
        EXPECT_EQ(unreadable(), QStringList());
        // Tries the pointer over the tab and then at 900, beyond the 800 wide control.
        for (const double x : {tab->ActualBounds().X + 5, 900.0}) {
            stage.MouseMove(x, tab->ActualBounds().Y + 5);
            stage.Run(100ms);
            EXPECT_EQ(unreadable(), QStringList());
        }
    }
}

TEST_F(TabsTest, ClickingATabTurnsToItsPage) {
    const Ref<TabButton> one = Add("One"), two = Add("Two");
    stage.Frame(2);
    Press(*two);
    stage.Run(600ms);
    // The old page is told before the new one. The log has no "One selected", as the first tab's
    // own selection on being added is not reported.
    EXPECT_EQ(Log(), (QStringList{"One left", "Two selected"}));
    EXPECT_EQ(Shown(), QStringList{"Two"});
    EXPECT_EQ(page->Count(two->Command()), 1);
    EXPECT_EQ(tabs->Selected(), two);
    Press(*two);
    stage.Run(600ms);
    EXPECT_EQ(Log(), QStringList());

    tabs->SetSelectedPos(0);
    EXPECT_EQ(Log(), QStringList{"Two left"});
    EXPECT_EQ(Shown(), QStringList{"One"});
    tabs->SetSelected(nullptr);
    EXPECT_EQ(tabs->SelectedPos(), -1);
    EXPECT_EQ(Shown(), QStringList());
}

TEST_F(TabsTest, APageCanRefuse) {
    Add("One");
    const Ref<TabButton> two = Add("Two");
    Add("Three");
    EXPECT_TRUE(tabs->OnOk());
    // Pages are asked from last to first, and the first refusal ends the round: once "Two"
    // refuses, "One" is not asked.
    EXPECT_EQ(Log(), (QStringList{"Three asked", "Two asked", "One asked"}));
    two->TabView().As<TestTab>()->agrees = false;
    EXPECT_FALSE(tabs->OnOk());
    EXPECT_EQ(Log(), (QStringList{"Three asked", "Two asked"}));
}

}
