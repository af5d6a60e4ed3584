#pragma once

#include "Stage.h"
#include "host/TestWindow.h"

#include "controls/Keyboard.h"
#include "controls/KeyboardKey.h"
#include "controls/ModalDialog.h"
#include "controls/TextBox.h"

#include <gtest/gtest.h>

namespace Quenlow {

/// A dialog with text boxes, high enough on the screen to be seen above the keyboard.
struct TypingTest : testing::Test {
    Ref<TextBox> AddBox(TextBoxType type, double y = 100, int lines = 1) {
        const Ref<TextBox> box = Make<TextBox>(*dialog, 250, lines, type);
        box->Place(60, y);
        stage.Frame(2);
        return box;
    }
    void Touch(TextBox& box, double x = 20) {
        const Rect bounds = box.ActualBounds();
        stage.Click(bounds.X + x, bounds.Y + bounds.Height / 2);
    }
    /// Makes a box, touches it and waits for the keyboard.
    Ref<TextBox> Open(TextBoxType type, double y = 100) {
        const Ref<TextBox> box = AddBox(type, y);
        Touch(*box);
        stage.Run(600ms);
        return box;
    }
    void Press(std::initializer_list<int> keys) {
        for (const int key : keys)
            stage.Press(key);
    }
    void PressWith(int modifier, int key) {
        stage.KeyDown(modifier);
        stage.Press(key);
        stage.KeyUp(modifier);
    }

    Stage stage;
    Ref<TestWindow> window = stage.Start<TestWindow>();
    Ref<ModalDialog> dialog = Make<ModalDialog>(*window, Make<TextResource>("Typing"), Rect(300, 20, 768, 340));
};

}
