/*
 * Checks how modal dialogs are laid out, stacked, dragged, closed and coloured, by sending input
 * to a simulated stage and reading the state back. Open() puts a TestDialog on the shared window
 * and runs a few frames; a further one lands above it and takes over the active state. TestDialog
 * records the dialogs opened over it and can refuse to close, while Veil() reads the colour of the
 * ModalBlock node. Frames or time must pass after input before its result is read.
 */
#include "DialogTest.h"

#include "controls/Alert.h"
#include "controls/ModalBlock.h"
#include "framework/LookAndFeel.h"
#include "framework/Text.h"
#include "resources/SystemLanguage.h"

namespace Quenlow {

namespace {

class TestDialog : public ModalDialog {
public:
    std::vector<Ref<ModalDialog>> opened;
    bool mayClose = true;

protected:
    void OnNewModal(ModalDialog& dialog) override { opened.push_back(&dialog); }
    bool OnClosing() override { return mayClose; }
};

struct ModalDialogTest : DialogTest {
    Ref<TestDialog> Open(double width = 704, double height = 308) {
        const Ref<TestDialog> dialog = Make<TestDialog>(*window, Make<TextResource>("Hello"), width, height);
        stage.Frame(3);
        return dialog;
    }
    /// The veil's colour; transparent while there is none.
    Color Veil() const {
        const Ref<Engine::Node> veil = stage.Find("ModalBlock");
        return veil ? Color::FromNative(veil->Shown()->Color()) : Colors::Transparent();
    }
};

}

TEST_F(ModalDialogTest, DialogsStandInTheMiddleAndAboveEachOther) {
    const Ref<TestDialog> first = Open(), second = Open();
    // Equal margins on both sides mean a stage of 1368 by 768: 2 * 332 + 704 and 2 * 230 + 308.
    EXPECT_EQ(first->Bounds(), Rect(332, 230, 704, 308));
    // The frame takes 18 at the left, right and bottom and 66 at the top, so 704 - 36 = 668 and
    // 308 - 84 = 224.
    EXPECT_EQ(first->ClientBounds(), Rect(18, 66, 668, 224));
    EXPECT_EQ(second->Z(), first->Z() + 1);
    EXPECT_EQ(first->opened, std::vector<Ref<ModalDialog>>{second});
    EXPECT_TRUE(second->opened.empty());
    EXPECT_FALSE(first->IsActive());
    EXPECT_TRUE(second->IsActive());
    first->opened.clear();

    second->SetHeight(400);
    stage.Frame(3);
    EXPECT_EQ(stage.Find("client")->Size(), QSizeF(668, 316));
}

TEST_F(ModalDialogTest, TheTitleBarDragsTheDialogWithinTheScreen) {
    const Ref<TestDialog> dialog = Open();
    // Puts the dialog back before each drag, so that results do not add up. `fromY` counts from
    // the dialog's top edge: 30 is in the title bar, 66 is already the client area.
    const auto drag = [&](double fromY, Point by) {
        dialog->Place(332, 230);
        stage.Frame(2);
        stage.Drag({400, 230 + fromY}, {400 + by.X, 230 + fromY + by.Y});
        return dialog->Location();
    };
    const Rect visible = window->VisibleBounds();
    EXPECT_EQ(drag(30, {50, 40}), Point(382, 270));
    EXPECT_EQ(drag(66, {50, 40}), Point(332, 230));
    // 230 - 250 would give -20, so the top edge stops at 0.
    EXPECT_EQ(drag(30, {-399, -250}), Point(visible.Left(), 0));
    EXPECT_EQ(drag(30, {900, 500}), Point(visible.Right() - 704, visible.Bottom() - 308));
    dialog->SetCantMoveWindow(true);
    EXPECT_EQ(drag(30, {50, 40}), Point(332, 230));
    dialog->SetCantMoveWindow(false);

    // Below another dialog it stays where it is.
    dialog->Place(332, 230);
    // Centred, this one covers 534 to 834 across and 334 to 434 down, so the press at (400, 250)
    // misses it and meets the lower dialog's title bar.
    Open(300, 100);
    stage.Drag({400, 250}, {500, 300});
    EXPECT_EQ(dialog->Location(), Point(332, 230));
}

TEST_F(ModalDialogTest, TheCrossClosesTheDialogUnlessItRefuses) {
    const Ref<TestDialog> dialog = Open();
    dialog->SetCloseButton(true);
    dialog->SetCloseButton(true);
    stage.Frame(2);
    dialog->mayClose = false;
    // The middle of the cross, 18 + 21 from the right edge and 11 + 21 from the top: (997, 262).
    stage.Click(332 + 704 - 18 - 21, 230 + 11 + 21);
    stage.Run(1s);
    EXPECT_FALSE(dialog->Destroyed());
    dialog->mayClose = true;
    stage.Click(332 + 704 - 18 - 21, 230 + 11 + 21);
    stage.Run(1s);
    EXPECT_TRUE(dialog->Destroyed());
}

TEST_F(ModalDialogTest, OnlyTheTopDialogReacts) {
    const Ref<Button> below = AddButton(10);
    EXPECT_EQ(Veil(), Colors::Transparent());
    const Ref<TestDialog> dialog = Open();
    EXPECT_EQ(Veil(), LookAndFeel::Colors::ModalBlock());
    Press(*below);
    stage.Run(200ms);
    EXPECT_EQ(page->Count(below->Command()), 0);

    const Ref<Alert> alert = Make<Alert>(*window, Make<TextResource>("Look"), Make<TextResource>("Out"), CommandInfo(),
                                         CommandInfo(), MessageBox::Wording::Ok);
    stage.Frame(3);
    EXPECT_EQ(Veil(), LookAndFeel::Colors::ModalAlert());
    alert->Close();
    stage.Frame(3);
    EXPECT_EQ(Veil(), LookAndFeel::Colors::ModalBlock());
    dialog->Close();
    stage.Frame(3);
    EXPECT_EQ(Veil(), Colors::Transparent());
    stage.Run(600ms);
    Press(*below);
    stage.Run(200ms);
    EXPECT_EQ(page->Count(below->Command()), 1);
}

TEST_F(ModalDialogTest, TeachersAreToldFromStudents) {
    // Only the title resource differs in kind between the two dialogs, so it alone decides the
    // answer and the client colour.
    const Ref<ModalDialog> forTeacher = Make<ModalDialog>(*window, SystemLanguage::Teacher::Close(), 400, 300);
    EXPECT_TRUE(forTeacher->ForTeacher());
    EXPECT_EQ(forTeacher->ClientColor(), Color(93, 110, 126));
    const Ref<ModalDialog> forStudent = Make<ModalDialog>(*window, SystemLanguage::User::Results(), 400, 300);
    EXPECT_FALSE(forStudent->ForTeacher());
    EXPECT_EQ(forStudent->ClientColor(), Colors::White());
}

}
