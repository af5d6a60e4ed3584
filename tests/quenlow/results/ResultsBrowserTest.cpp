#include "Stage.h"
#include "controls/Button.h"
#include "controls/CheckBox.h"
#include "controls/ScrollList.h"
#include "controls/ScrollListItem.h"
#include "framework/View.h"
#include "resources/SystemLanguage.h"
#include "results/Results.h"
#include "results/XmlDataRepository.h"
#include "suite/KopWindow.h"
#include "users/UserManager.h"

#include <gtest/gtest.h>

namespace Quenlow {

namespace {

/// What Ann did in two weeks, as her teacher finds it.
class ResultsBrowserTest : public testing::Test {
protected:
    void SetUp() override {
        stage.Run(1s);
        ann = window->UserManager()->AddUser("Ann");
        window->OnLogin(ann);
        stage.Run(1s);
    }
    void Add(const QString& activity, const QString& category, const char* time, int right, int problems) {
        stage.Device().start = QDateTime::fromString(time, "yyyy-MM-dd HH:mm").addMSecs(-Milliseconds());
        const Ref<Results> results = Make<Results>(ann, "Kopari", activity, category);
        for (int problem = 0; problem < problems; ++problem)
            results->AddResponse("$1.25", problem < right);
        ASSERT_TRUE(results->Store());
    }
    void AddAll() {
        Add("Sort", "Coins", "2026-03-02 09:05", 3, 4);
        Add("Sort", "Coins", "2026-03-04 13:30", 4, 4);
        Add("Sort", "Coins/Level 2", "2026-03-03 10:00", 1, 3);
        Add("Match", "", "2026-03-04 09:00", 2, 4);
    }
    qint64 Milliseconds() { return std::chrono::duration_cast<std::chrono::milliseconds>(stage.Device().now).count(); }
    void Open() {
        window->Dialogs().ResultsBrowser(*window);
        stage.Run(1s);
    }
    void Click(const QString& text) {
        stage.Click(text);
        stage.Run(700ms);
    }
    /// The list of the page that is shown.
    Ref<ScrollList> List() { return ListIn(*window->TopView()); }
    static Ref<ScrollList> ListIn(const View& view) {
        for (const Ref<NativeSprite>& sprite : view.GetSprites())
            if (const Ref<ScrollList> list = sprite.As<ScrollList>())
                return list;
        for (const Ref<View>& part : view.GetViews())
            if (const Ref<ScrollList> list = part->Visible() ? ListIn(*part) : nullptr)
                return list;
        return nullptr;
    }
    /// The list's rows, indented.
    std::string Rows() {
        QStringList rows;
        for (const Ref<ScrollListItem>& row : List()->Items())
            rows += QString(row->TreeLevel() - 1, '.') + row->Display();
        return rows.join(" | ").toStdString();
    }
    void Select(int row) {
        const Rect bounds = List()->GetItem(row)->ActualBounds();
        stage.Click(bounds.X + 100, bounds.Y + bounds.Height / 2);
        stage.Run(700ms);
    }
    /// What can be pressed beside the list.
    std::string Usable() {
        QStringList captions;
        for (const Ref<NativeSprite>& sprite : List()->Owner()->GetSprites()) {
            const Ref<Button> button = sprite.As<Button>();
            const Ref<CheckBox> box = sprite.As<CheckBox>();
            if (button && button->Active())
                captions += button->Caption()->Text->Text();
            else if (box && box->Active())
                captions += box->Text()->Text();
        }
        return captions.join(", ").toStdString();
    }
    size_t Stored() { return XmlDataRepository::GetResults(*ann).size(); }

    Stage stage;
    Ref<Kopari::KopWindow> window = stage.Start<Kopari::KopWindow>(Kopari::KopWindow::Activities{});
    Ref<UserIcon> ann;
};

}

TEST_F(ResultsBrowserTest, ListsByActivityOrDate) {
    AddAll();
    Open();
    stage.Save("results.png");
    EXPECT_EQ(Rows(), "Match | .3/4/26 9:00 AM | Sort | .Coins | ..3/4/26 1:30 PM | ..3/2/26 9:05 AM | ..Level 2 | "
                      "...3/3/26 10:00 AM");
    Click("Sort by date");
    stage.Save("results-by-date.png");
    EXPECT_EQ(Rows(), "3/4/26 | .1:30 PM | .9:00 AM | 3/3/26 | .10:00 AM | 3/2/26 | .9:05 AM");
    Select(1);
    Click("Delete");
    EXPECT_TRUE(stage.Shows("Are you sure you want to delete: Sort - Coins - 3/4/26 1:30 PM?"));
}

TEST_F(ResultsBrowserTest, OpensOne) {
    AddAll();
    Open();
    Select(1);
    stage.Save("results-selected.png");
    Click("View");
    stage.Save("results-view.png");
    EXPECT_TRUE(stage.Shows("Score: 50%"));
    Click("OK");
    Select(1);
    EXPECT_TRUE(stage.Shows("Score: 50%")) << "a second press opens it";
}

TEST_F(ResultsBrowserTest, PrintsOne) {
    AddAll();
    Open();
    Select(1);
    Click("Print");
    Click("View");
    Click("Print");
    EXPECT_EQ(stage.Device().opened.size(), 2u);
    stage.Device().opensUrls = false;
    Click("Print");
    EXPECT_TRUE(stage.Shows(SystemLanguage::Teacher::PrintFailed()->Text()));
}

TEST_F(ResultsBrowserTest, WithoutResultsOnlyOkReacts) {
    const auto check = [this] {
        Select(0);
        EXPECT_EQ(Rows(), "No Results");
        EXPECT_EQ(Usable(), "OK");
    };
    Open();
    check();
    Click("OK");
    Add("Match", "", "2026-03-04 09:00", 2, 4);
    Open();
    Select(0);
    EXPECT_EQ(Usable(), "OK, Delete All, Sort by date");
    Select(1);
    EXPECT_EQ(Usable(), "OK, Delete, View, Print, Sort by date");
    for (const char* button : {"Delete", "OK"})
        Click(button);
    check();
}

TEST_F(ResultsBrowserTest, DeletesOneOrAGroup) {
    AddAll();
    Open();
    Select(1);
    Click("Delete");
    EXPECT_TRUE(stage.Shows("Are you sure you want to delete: 3/4/26 9:00 AM?"));
    stage.Save("results-delete.png");
    Click("Cancel");
    EXPECT_EQ(Stored(), 4);
    Click("Delete");
    Click("OK");
    EXPECT_EQ(Stored(), 3);
    EXPECT_EQ(Rows(), "Sort | .Coins | ..3/4/26 1:30 PM | ..3/2/26 9:05 AM | ..Level 2 | ...3/3/26 10:00 AM");

    Select(0);
    Click("Delete All");
    EXPECT_TRUE(stage.Shows("Are you sure you want to delete all the results in this group?"));
    Click("OK");
    EXPECT_EQ(Stored(), 0);
    EXPECT_EQ(Rows(), "No Results");
    stage.Save("results-none.png");
    EXPECT_EQ(stage.ErrorLog(), "");
}

}
