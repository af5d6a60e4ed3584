#pragma once

#include "Stage.h"
#include "controls/DropList.h"
#include "controls/KeyboardKey.h"
#include "controls/TextBox.h"
#include "framework/Text.h"
#include "host/ScanGroup.h"
#include "host/ScanManager.h"
#include "host/Window.h"

namespace Quenlow {

/// A student who has nothing but one switch.
struct OneSwitch {
    Stage& stage;
    Window& window;
    int key = Engine::KeySpace;

    /// Whether the highlight is on a button or key with these words, or on a group with it. A text box is called
    /// "text" and a list "names".
    bool IsAt(const QString& what) const { return Shows(window.ScanManager()->CurrentScannable(), what); }

    /// Waits for the highlight, and presses the switch.
    bool Choose(const QString& what) {
        for (bool isGroup = true; isGroup;) {
            if (!stage.RunUntil([&] { return IsAt(what); }, 120s))
                return false;
            isGroup = bool(window.ScanManager()->CurrentScannable().As<ScanGroup>());
            stage.Press(key);
            stage.Run(100ms);
        }
        return true;
    }

private:
    static bool Shows(const Ref<IScannable>& item, const QString& what) {
        if (const Ref<ScanGroup> group = item.As<ScanGroup>())
            return std::ranges::any_of(group->List(), [&](const auto& member) { return Shows(member, what); });
        const Ref<Button> button = item.As<Button>();
        const Ref<KeyboardKey> key = item.As<KeyboardKey>();
        return key      ? key->Text() == what
               : button ? button->CaptionText() && button->CaptionText()->ToString() == what
                        : what == (item.As<TextBox>()    ? "text"
                                   : item.As<DropList>() ? "names"
                                                         : "");
    }
};

}
