#pragma once

#include "controls/ModalDialog.h"
#include "host/IKeyDownHandler.h"

namespace Quenlow {

class Canvas;
class Sound;
class SpeechResource;

/// Tells something or asks a question. Each answer queues the command that the caller has given for it and closes the
/// box; the cross closes it without an answer. Whoever has opened the box with a key finds the focus on its first
/// button, and an only button always takes Enter.
class MessageBox : public ModalDialog, public IKeyDownHandler {
public:
    /// Which words stand on the buttons. A second button needs a command for it, too.
    enum class Wording { Yes, YesNo, Ok, OkCancel };

    static constexpr double MessageBoxWidth = 704;
    static constexpr double MessageBoxHeight = 308;
    /// So that the first word doesn't go under in the beep.
    static constexpr TimeSpan BeforeSpeech = std::chrono::milliseconds(750);

    void Init(Quenlow::Window& window, TextResource* title, TextResource* prompt, const CommandInfo& ok,
              const CommandInfo& cancel, Wording wording, int extraHeight = 0);
    /// Only tells something.
    void Init(Quenlow::Window& window, TextResource* title, TextResource* message) {
        Init(window, title, message, CommandInfo(), CommandInfo(), Wording::Ok);
    }
    /// Shows a drawing instead of a text, and speaks when it opens.
    void Init(Quenlow::Window& window, TextResource* title, Canvas& prompt, SpeechResource* speech,
              const CommandInfo& ok, Wording wording);

    /// The recording of a message of the framework that a student may meet; null for what only teachers read. Boxes
    /// with such a message say it by themselves.
    static Ref<SpeechResource> SpeechOf(const TextResource* message);

    Ref<Button> Ok() const { return _ok; }
    /// Null in a box with one button.
    Ref<Button> Cancel() const { return _cancel; }
    void SetOkCaption(TextResource* caption);
    void SetCancelCaption(TextResource* caption);
    void SetTextColor(Color color);
    void SetStartupSpeech(SpeechResource* speech);
    /// The same with a sound of the box, which others may follow.
    void SetStartupSound(Sound* speech);
    /// For callers who have other things scanned first.
    void RemoveButtonsFromScanning();

    bool HandleCommand(const CommandInfo& info) override;
    void AskAgain() override;
    bool HandleKeyDown(KeyDownEvent& key) override;
    void Purge() override;

private:
    void Open();
    /// The box is on the screen.
    void Main();
    void Finish(const CommandInfo& command);

    Ref<GelButton> _ok, _cancel;
    Ref<Text> _text;
    CommandInfo _cmdOk, _cmdCancel;
    Ref<Sound> _sound;
    /// Who had the focus before the box took it.
    std::optional<NativeControl::FocusMemory> _focusBefore;
};

}
