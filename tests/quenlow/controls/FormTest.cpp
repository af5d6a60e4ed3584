/*
 * Fills in the same small form in three ways and expects the same result: a name, a checked box, a
 * chosen drink and one press of OK. SetUp builds the dialog and hands its four controls to
 * scanning; each test then works through them in that order, and ExpectFilledIn reads the controls
 * and waits for OK's command on the page. The waits between steps give the keyboard, the list and
 * the scanning time to react.
 */
#include "DialogTest.h"

#include "controls/CheckBox.h"
#include "controls/DropList.h"
#include "controls/ModalDialog.h"
#include "controls/TextBox.h"
#include "framework/Text.h"
#include "host/ScanGroup.h"
#include "host/ScanManager.h"
#include "users/Preferences.h"

namespace Quenlow {

namespace {

/// A dialog with one control of each kind, filled in by one student after another: with a finger, on a keyboard, with
/// one switch.
struct FormTest : DialogTest {
    void SetUp() override {
        dialog = Make<ModalDialog>(*window, Make<TextResource>("Form"), Rect(300, 20, 768, 330));
        name = Make<TextBox>(*dialog, 250, 1, TextBoxType::Full);
        name->Place(60, 90);
        lunch = Make<CheckBox>(*dialog, Make<TextResource>("Lunch"));
        lunch->Place(60, 160);
        drink = Make<DropList>(*dialog, std::vector<DropListItem>{QString("Milk"), QString("Juice"), QString("Water")},
                               200, 300);
        drink->Place(60, 210);
        ok = dialog->CreateAnswerButton(ModalDialog::Answer::Ok);
        ok->Place(550, 210);
        done = CommandInfo::Create();
        // Lets the page count presses of this OK by a command of its own.
        ok->SetCommand(done);
        for (IScannable* item : std::initializer_list<IScannable*>{name, lunch, drink, ok})
            dialog->Scanning()->Add(item);
        page->commands.clear();
        stage.Run(1s);
    }

    void ExpectFilledIn() {
        EXPECT_EQ(name->Text(), "Al");
        EXPECT_TRUE(lunch->Selected());
        EXPECT_EQ(drink->SelectionText(), "Juice");
        EXPECT_TRUE(stage.RunUntil([&] { return page->Count(done) == 1; }, 3s)) << "OK was pressed once";
    }

    Ref<ModalDialog> dialog;
    Ref<TextBox> name;
    Ref<CheckBox> lunch;
    Ref<DropList> drink;
    Ref<Button> ok;
    CommandInfo done;
};

}

TEST_F(FormTest, ByTouch) {
    Press(*name);
    stage.Run(1s);
    stage.Save("form-keyboard.png");
    for (const char* key : {"A", "l", "Done"}) {
        stage.Click(key);
        stage.Run(600ms);
    }
    stage.Run(1s);
    Press(*lunch);
    stage.Run(600ms);
    Press(*drink);
    stage.Run(600ms);
    stage.Save("form-list.png");
    stage.Click("Juice");
    stage.Run(600ms);
    Press(*ok);
    ExpectFilledIn();
}

TEST_F(FormTest, ByKeyboardAlone) {
    const auto goTo = [&](const NativeControl* control) {
        // Four controls take the focus, so four Tabs make a full round; more would only hide that
        // one can't be reached.
        for (int i = 0; i < 4 && NativeControl::FocusControl().Get() != control; ++i)
            stage.Press(Engine::KeyTab);
        EXPECT_EQ(NativeControl::FocusControl().Get(), control);
        stage.Run(600ms);
    };
    goTo(name);
    stage.Type("Al");
    goTo(lunch);
    stage.Press(Engine::KeySpace);
    goTo(drink);
    // One step down from Milk, the first item, is Juice.
    stage.Press(Engine::KeyDown);
    goTo(ok);
    stage.Press(Engine::KeyReturn);
    ExpectFilledIn();
}

TEST_F(FormTest, ByOneSwitchAlone) {
    window->ProgramPreferences()->SetScanType(ScanType::SingleSwitch);
    window->ProgramPreferences()->SetAutoScanDelay(1);
    // Scanning takes up the changed preferences here.
    window->ScanManager()->ReloadSettings(window->ProgramPreferences());
    // A student presses when the frame is where it should be.
    const auto choose = [&](const std::function<bool(IScannable*)>& wanted) {
        const bool reached = stage.RunUntil([&] { return wanted(window->ScanManager()->CurrentScannable()); }, 120s);
        EXPECT_TRUE(reached) << "scanning never got there";
        stage.Press(Engine::KeySpace);
        stage.Run(600ms);
    };
    const auto isControl = [](const Object* control) {
        // The cast leads from the interface to the Object part of the control, whose address may
        // be another one, before the two are compared. item is null while nothing is framed.
        return [control](IScannable* item) { return item && dynamic_cast<Object*>(item) == control; };
    };
    const auto isKey = [](const QString& caption) {
        // Captures caption by value, as it is asked long after isKey has returned.
        return [caption](IScannable* item) {
            const auto* key = dynamic_cast<Button*>(item);
            return key && key->CaptionText() && key->CaptionText()->ToString() == caption;
        };
    };
    choose(isControl(name));
    stage.Run(1s);
    for (const char* key : {"A", "l", "Done"})
        choose(isKey(key));
    stage.Run(1s);
    choose(isControl(lunch));
    choose(isControl(drink));
    // Choosing the list may open it or change the selection straight away; in both cases Juice has
    // to be the result.
    if (drink->IsOpen())
        choose(isKey("Juice"));
    choose(isControl(ok));
    ExpectFilledIn();
}

}
