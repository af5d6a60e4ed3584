#pragma once

#include "controls/GelButton.h"
#include "controls/Popup.h"
#include "host/ICommandHandler.h"

namespace Quenlow {

class SpriteResource;
class Text;
class TextResource;

/// A window with a title bar that must be answered before anything below it reacts again. It can be dragged by its
/// title bar and may have a cross that closes it.
class ModalDialog : public Popup, public ICommandHandler {
public:
    static constexpr double TitleBarHeight = 65;

    void Init(Quenlow::Window& window, TextResource* title, const Rect& bounds, DialogResource& frame, Color backColor,
              Color clientColor, Color defaultFontColor);
    void Init(Quenlow::Window& window, TextResource* title, const Rect& bounds);
    /// In the middle of the window.
    void Init(Quenlow::Window& window, TextResource* title, double width, double height);

    Ref<TextResource> Title() const;
    void SetTitle(TextResource* title);
    bool CantMoveWindow() const { return _cantMoveWindow; }
    void SetCantMoveWindow(bool cant) { _cantMoveWindow = cant; }

    /// The cross in the title bar. It closes the dialog without an answer.
    bool CloseButton() const { return bool(_close); }
    void SetCloseButton(bool close);
    /// Adds a small button to the title bar: 0 is the cross's place, 1, 2 and 5 stand at the left, 3 and 4 at the
    /// right.
    Ref<Button> CreateSystemButton(SpriteResource* icon, Color color, int position);

    enum class Answer { Ok, Cancel, Yes, No };
    /// Makes one of the usual buttons, green or red, with its word in the language of the dialog.
    Ref<GelButton> CreateAnswerButton(Answer answer);

    /// The dialog speaks to the teacher, in the teacher's language.
    bool ForTeacher() const { return _forTeacher; }
    static bool IsForTeacher(TextResource* text);
    /// What pictures and lists inside the dialog take as their background.
    Color ClientColor() const { return _forTeacher ? Color(93, 110, 126) : Colors::White(); }

    /// The cross, so that nobody with a switch is stuck in a dialog that offers nothing else.
    Ref<IScannable> WayOut() const override;

    /// Dialogs handle their own commands first and leave the others to this.
    bool HandleCommand(const CommandInfo& info) override;

    void OnLayoutView(const Rect& visibleBounds) override;
    void OnMouseDown(Point mouse, int clicks) override;
    void OnMouseUp(Point mouse) override;
    void OnMouseMove(Point mouse) override;

protected:
    /// The cross itself, for dialogs that offer it to switches; null when there is none.
    const Ref<Button>& Cross() const { return _close; }
    /// Asked before the cross closes the dialog.
    virtual bool OnClosing() { return true; }
    /// The cross was pressed.
    virtual void OnCloseButton();
    /// Another dialog has opened.
    virtual void OnNewModal(ModalDialog&) {}

private:
    /// Tells all open dialogs about a new one.
    static const CommandInfo& NewModal();

    Ref<Text> _title;
    Ref<Button> _close;
    /// Holds nothing but the cross.
    Ref<ScanGroup> _wayOut;
    bool _forTeacher = false;
    bool _cantMoveWindow = false;
    /// Where the title bar was pressed, while it is being dragged.
    std::optional<Point> _dragStart;
};

}
