/*
 * Shows a text or a drawing with one or two answer buttons and turns the pressed one into the
 * caller's command. Both full forms of Init build the dialog, keep the commands and end in Open,
 * which beeps and leaves the rest to Main. Main may move the focus to the first button and then
 * starts the speech through AskAgain. An answer comes back through HandleCommand to Finish.
 * Whether _cancel is null tells the other methods if the box has one answer or two, so it must be
 * settled before Open.
 */
#include "controls/MessageBox.h"

#include "controls/Button.h"
#include "framework/CanvasSprite.h"
#include "framework/LookAndFeel.h"
#include "framework/PlacementUtils.h"
#include "framework/Text.h"
#include "geometry/RectUtils.h"
#include "host/EventManager.h"
#include "host/KeyEvent.h"
#include "host/ScanGroup.h"
#include "host/Window.h"
#include "resources/Embedded.h"
#include "resources/Sound.h"
#include "resources/SpeechResource.h"
#include "resources/SystemLanguage.h"

#include <algorithm>

namespace Quenlow {

namespace {

constexpr int PromptZ = 32666;
// One above the prompt, so that a text reaching down to the buttons doesn't cover them.
constexpr int ButtonZ = 32667;
/// From the right edge of the inner area to the left edge of the OK button.
constexpr double OkFromRight = 218;
constexpr double ButtonSpacing = 52;
constexpr double ButtonMargin = 20;
constexpr double PromptMargin = 32;
// Used both to measure the message and to wrap it, so the height reckoned beforehand fits the text
// that is shown.
constexpr double PromptWidth = 628;
/// The title bar, the buttons, and all the room around the message.
constexpr double HeightWithoutPrompt = 208;

using Wording = MessageBox::Wording;

bool AsksYesOrNo(Wording wording) {
    return wording == Wording::Yes || wording == Wording::YesNo;
}

/// A long message makes the box higher.
double HeightFor(TextResource* prompt, const FontDef& font) {
    // A message up to 100 high fits the normal box, since 208 + 100 = 308. One of 150 needs 358
    // and makes the box grow.
    return HeightWithoutPrompt + font.MeasureString(prompt, PromptWidth, TextJustify::Center).Height;
}

/// Students get large letters, unless the box would outgrow the screen.
Ref<FontDef> FontFor(TextResource* title, TextResource* prompt) {
    const Ref<FontDef> large = LookAndFeel::Fonts::DialogsTitle();
    // The title alone decides whether the box is for a teacher; the language of the prompt isn't
    // looked at.
    const bool isLarge = !ModalDialog::IsForTeacher(title) && HeightFor(prompt, *large) < Window::DefaultSize().Height;
    return isLarge ? large : LookAndFeel::Fonts::DialogText();
}

bool HasTwoAnswers(Wording wording) {
    return wording == Wording::YesNo || wording == Wording::OkCancel;
}

}

void MessageBox::Init(Quenlow::Window& window, TextResource* title, TextResource* prompt, const CommandInfo& ok,
                      const CommandInfo& cancel, Wording wording, int extraHeight) {
    const Ref<FontDef> font = FontFor(title, prompt);
    // The buttons must stay in reach.
    const double height = std::min(HeightFor(prompt, *font), Window::DefaultSize().Height);
    // The extra height raises the least height and isn't added to a long message. With 50 extra
    // the least is 358, and a message that needs 400 still gets 400.
    ModalDialog::Init(window, title, MessageBoxWidth, std::max(MessageBoxHeight + extraHeight, height));
    _cmdOk = ok;
    _cmdCancel = cancel;

    const Rect client = ClientBounds();
    _ok = CreateAnswerButton(AsksYesOrNo(wording) ? Answer::Yes : Answer::Ok);
    Scanning()->Add(_ok);
    const double y = client.Bottom() - ButtonMargin - _ok->Height();
    _ok->Place(client.Right() - OkFromRight, y, ButtonZ);

    _text = Make<Text>(*this, prompt, font);
    // A narrower text keeps its own width and is centred as a whole by the placement below.
    if (_text->Width() > PromptWidth)
        _text->SetMaxWidth(PromptWidth, TextJustify::Center);
    PlacementUtils::PlaceXCentered(*_text, client, client.Top() + PromptMargin, PromptZ);

    // Both are needed, a wording with two answers and a command for the second. Otherwise _cancel
    // stays null and the box has a single answer.
    if (cancel && HasTwoAnswers(wording)) {
        _cancel = CreateAnswerButton(AsksYesOrNo(wording) ? Answer::No : Answer::Cancel);
        Scanning()->Add(_cancel);
        _cancel->Place(_ok->X() - _cancel->Width() - ButtonSpacing, y, ButtonZ);
        SetCloseButton(true);
    }
    if (const Ref<SpeechResource> speech = SpeechOf(prompt))
        SetStartupSpeech(speech);
    Open();
}

void MessageBox::Init(Quenlow::Window& window, TextResource* title, Canvas& prompt, SpeechResource* speech,
                      const CommandInfo& ok, Wording wording) {
    ModalDialog::Init(window, title, prompt.Width() + 175, prompt.Height() + 160);
    _cmdOk = ok;
    _ok = CreateAnswerButton(AsksYesOrNo(wording) ? Answer::Yes : Answer::Ok);
    Scanning()->Add(_ok);
    _ok->Place(Width() - OkFromRight, Height() - 45 - _ok->Height(), ButtonZ);

    const Rect client = ClientBounds();
    const Ref<CanvasSprite> picture = Make<CanvasSprite>(*this, prompt);
    // Centred in the room between the top of the inner area and the top of the button, so the
    // button has to be placed before.
    const double y = RectUtils::Centered(picture->Height(), client.Top(), _ok->Y() - client.Top());
    PlacementUtils::PlaceXCentered(*picture, client, y, PromptZ);

    if (speech)
        SetStartupSpeech(speech);
    Open();
}

// Must come last in Init, because it looks at whether a second button was made. Enter for a single
// button is dealt with in HandleKeyDown.
void MessageBox::Open() {
    // Where there is one answer, every way out gives it.
    if (!_cancel)
        _ok->SetKeyCommand(KeyInfo::Escape());
    Sound::Beep()->Play();
    // The speech starts in Main and not here, so a caller can still exchange the sound after Init.
    SetMainFunction([this] { Main(); });
}

void MessageBox::Main() {
    if (Window()->EventManager()->IsKeyAtWork() && _ok->WantsClicks()) {
        // Remembered before the button takes the focus; afterwards it would be the button itself
        // that is remembered. Purge gives the focus back.
        _focusBefore = NativeControl::RememberFocus();
        _ok->Focus();
        NativeControl::ShowFocus();
    }
    AskAgain();
}

// Serves for the first time as well as for repeats, with the same silence in front. A box without
// a sound stays quiet.
void MessageBox::AskAgain() {
    if (!_sound)
        return;
    _sound->SetSilenceBefore(BeforeSpeech);
    _sound->Play();
}

Ref<SpeechResource> MessageBox::SpeechOf(const TextResource* message) {
    using Texts = SystemLanguage::Teacher;
    const auto speech = [](const char* clip, const Ref<TextResource>& text) {
        return Make<SpeechResource>(Embedded::Instance(), "Messages", clip, text);
    };
    static const std::vector<Ref<SpeechResource>> messages{
        speech("invalidPassword.mp3", Texts::InvalidPassword()),
        speech("logOut.mp3", Texts::AreYouSureYouWantToLogout()),
        speech("guestLook.mp3", Texts::ThisGuestMostResembles()),
        speech("saveError.mp3", Texts::UserSettingsSaveError()),
        speech("workNotSaved.mp3", SystemLanguage::User::WorkNotSaved()),
        speech("classIsFull.mp3", Texts::YouAlreadyHaveMaximumClassSize()),
        speech("unsentResults.mp3", Texts::ResultsMayBeUnsent()),
    };
    // Compares the addresses of the resources, not their words. A message with the same wording in
    // another TextResource finds no recording.
    const auto found = std::ranges::find(messages, message, [](const auto& clip) { return clip->Text().Get(); });
    return found == messages.end() ? nullptr : *found;
}

void MessageBox::SetStartupSpeech(SpeechResource* speech) {
    _sound = Make<Sound>(this, speech);
}

// The box purges this sound in its own Purge, just like one that it has made itself.
void MessageBox::SetStartupSound(Sound* speech) {
    _sound = speech;
}

// A box with a drawing has no text, and then this does nothing.
void MessageBox::SetTextColor(Color color) {
    if (_text)
        _text->SetColor(color);
}

void MessageBox::SetOkCaption(TextResource* caption) {
    _ok->SetText(*caption);
}

void MessageBox::SetCancelCaption(TextResource* caption) {
    if (_cancel)
        _cancel->SetText(*caption);
}

// Init has already added the buttons to the scan group, so this has to be called after it.
void MessageBox::RemoveButtonsFromScanning() {
    Scanning()->Remove(_ok);
    if (_cancel)
        Scanning()->Remove(_cancel);
}

void MessageBox::Finish(const CommandInfo& command) {
    QueueCommand(command);
    Close();
}

// The buttons carry commands of their own, and these are exchanged here for the ones the caller
// gave. Everything else, such as the cross, goes on to ModalDialog.
bool MessageBox::HandleCommand(const CommandInfo& info) {
    if (info == _ok->Command())
        Finish(_cmdOk);
    else if (_cancel && info == _cancel->Command())
        Finish(_cmdCancel);
    else
        return ModalDialog::HandleCommand(info);
    return true;
}

bool MessageBox::HandleKeyDown(KeyDownEvent& key) {
    // With two answers Enter is left to the buttons' own keys. Repeats don't count, so a key still
    // held down from opening the box can't answer it at once.
    if (_cancel || !key.IsEnter() || key.IsRepeat() || !Window()->CanViewAcceptKeydown(*this))
        return false;
    _ok->Click(false);
    return true;
}

void MessageBox::Purge() {
    // Filled only if Main took the focus. Emptying it first keeps a second call from restoring the
    // focus again.
    if (const auto before = std::exchange(_focusBefore, std::nullopt))
        NativeControl::RestoreFocus(*before);
    if (const Ref<Sound> speech = std::exchange(_sound, nullptr))
        speech->Purge();
    ModalDialog::Purge();
}

}
