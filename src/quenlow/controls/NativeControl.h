#pragma once

#include "framework/NativeSprite.h"
#include "host/IActive.h"
#include "host/IKeyDownHandler.h"

namespace Quenlow {

class FontDef;
class IScannable;

/// Everything in a dialog that can hold the keyboard: buttons, text boxes, lists. One control of the program has the
/// focus, hears the keys, and passes it on when Tab is pressed. It goes hand in hand with the engine's selection, so a
/// press on a control gives it the focus, too.
class NativeControl : public NativeSprite, public IActive, public IKeyDownHandler, public Engine::SelectionHandler {
public:
    /// Where controls lie in their view unless they are placed elsewhere.
    static constexpr int DefaultZ = 1500;

    /// Without a font it takes that of the view.
    void Init(View& owner, Engine::Graphic& native, FontDef* font = nullptr);

    virtual Ref<FontDef> Font() const { return _font; }

    /// The control that has the focus; null while nobody has it.
    static Ref<NativeControl> FocusControl();
    /// Asks for the focus and tells whether it was given.
    virtual bool Focus();
    static void ClearFocus();
    /// The control of a page or dialog that had the focus last.
    static Ref<NativeControl> LastFocusOf(const View& page);
    /// The control that has the focus wears a frame from now on, until the pointer is used.
    static void ShowFocus();
    /// The control that has the focus so that everybody sees it; null when the keys belong to the page.
    static Ref<NativeControl> VisibleFocus();
    /// Who has the focus and whether it wears its frame, to be given back by whoever takes it for a while.
    struct FocusMemory {
        Weak<NativeControl> Holder;
        bool IsShown = false;
    };
    static FocusMemory RememberFocus();
    static void RestoreFocus(const FocusMemory& memory);
    /// Gives the focus up. Tab comes back here, or goes on behind it when the user has finished with it.
    void RemoveFocus(bool finished = false);
    bool Finished() const { return _finished; }
    /// For the on-screen keyboard: whether this is still the control it types into.
    bool KeyboardCheckFocus();
    /// The engine has selected this control.
    bool HasFocused() const;
    /// It has the focus, and no dialog lies above it.
    bool HearsKeys() const;

    /// Whether Tab stops here.
    bool WantsFocus() const { return _wantsFocus; }
    void SetWantsFocus(bool wants) { _wantsFocus = wants; }
    /// Queued on the view when the control gets or loses the focus.
    const CommandInfo& GotFocusCommand() const { return _gotFocus; }
    void SetGotFocusCommand(const CommandInfo& command) { _gotFocus = command; }
    const CommandInfo& LostFocusCommand() const { return _lostFocus; }
    void SetLostFocusCommand(const CommandInfo& command) { _lostFocus = command; }

    bool HandleKeyDown(KeyDownEvent& key) override;
    /// A key for the control that has the focus; true when it was of use.
    virtual bool OnFocusedKeyDown(KeyDownEvent&) { return false; }

    /// An inactive control is shown, but takes neither pointer nor keys.
    bool Active() const override { return !IgnoreMouse(); }
    void SetActive(bool active) override;

    /// The frame by which switch scanning shows the control; null when it has none.
    virtual Ref<NativeSprite> CreateHighlight(Quenlow::Color color);

    void OnFrame() override;

protected:
    virtual void OnGetFocus();
    virtual void OnLoseFocus();
    /// What is named when the keys come here; null when there is nothing to say.
    virtual Ref<IScannable> SpokenItem();
    /// As the mouse does where it rests.
    void SayName();
    /// Whoever looks at the control knows that it has the focus. Blank and Enter press nothing else.
    virtual bool ShowsFocus() const;
    /// What the frame of the focus lies around.
    virtual Rect FocusArea() const;

private:
    void TakeFocus();
    void UpdateFocusFrame();

    Ref<FontDef> _font;
    CommandInfo _gotFocus = CommandInfo::Create();
    CommandInfo _lostFocus = CommandInfo::Create();
    bool _wantsFocus = true;
    bool _finished = false;
    Ref<NativeSprite> _focusFrame;
};

}
