/*
 * Rolls credits up a black field in a dialog and closes it when they have run through, or earlier
 * on a click or a key. All lines hang on the first one, so a single movement carries them; its end
 * comes back to HandleCommand as _finished.
 */
#include "suite/KopAbout.h"

#include "controls/Button.h"
#include "framework/Text.h"
#include "host/KeyEvent.h"
#include "host/ScanGroup.h"
#include "host/Window.h"
#include "motion/MoveTo.h"
#include "resources/Sound.h"
#include "suite/KopResources.h"

namespace Kopari {

using namespace Quenlow;

void KopAbout::Init(Quenlow::Window& owner, TextResource* title, const Credits& credits, Kind kind) {
    ModalDialog::Init(owner, title, 520, 360);
    SetCloseButton(true);
    Cross()->SetScanSpeakSound(KopResources::Sounds::Buttons::Exit());
    Scanning()->Add(Cross());
    const Ref<View> field = Make<View>(*this, ClientBounds());
    field->SetBackColor(Colors::Black());
    if (kind == Kind::Activity)
        AddBand(*field);
    Roll(*field, credits, kind);
}

// Covers the lowest 50 of the field, in front of the lines. The first line starts 10 above the
// bottom, so it comes into sight only after rising 40.
void KopAbout::AddBand(View& field) {
    constexpr double Height = 50;
    constexpr int AboveLines = 1000;
    const Ref<NativeSprite> band = Make<NativeSprite>(field, Quenlow::Size(field.Width(), Height));
    band->SetBackColor(Colors::Black());
    band->Place(0, field.Height() - Height, AboveLines);
}

// Needs at least one credit, the title. The second gets the program's version added, unless it is
// an empty one. Empty credits only leave room, and the line after one is a heading.
void KopAbout::Roll(View& field, const Credits& credits, Kind kind) {
    using Fonts = KopResources::Fonts;
    const double gap = kind == Kind::Suite ? 20 : 0;
    const Quenlow::Color heading = kind == Kind::Suite ? Colors::White() : Fonts::LcdGreen;
    constexpr double Speed = 1.5;
    const Ref<Text> first = Make<Text>(field, credits.front(), Fonts::AboutTitle(), Colors::White());
    first->Place((field.Width() - first->Width()) / 2, field.Height() - 10, 100);
    double y = first->Height();
    for (size_t i = 1; i < credits.size(); ++i) {
        if (credits[i] == TextResource::Empty()) {
            y += Fonts::AboutCredit()->Height() + gap;
            continue;
        }
        const bool isVersion = i == 1, isHeading = credits[i - 1] == TextResource::Empty();
        const Ref<TextResource> line =
            isVersion ? Make<TextResource>(credits[i]->Text() + ' ' + Quenlow::Window::ProgramVersion()) : credits[i];
        const Ref<Text> text = Make<Text>(field, line, isHeading ? Fonts::AboutHeading() : Fonts::AboutCredit(),
                                          isHeading ? heading : Colors::Yellow());
        // Centred on the first line, not on the field: under a title 200 wide, a line of 300 is
        // shifted by -50.
        text->MoveWith(first, (first->Width() - text->Width()) / 2, y, 0);
        y += text->Height();
    }
    // y is the height of all lines together. With a title of 30 and y at 300 the movement ends at
    // -330, where even the last line is 30 above the field.
    first->MoveTo(first->X(), -y - first->Height(), Speed, _finished);
}

void KopAbout::CloseWithClick() {
    Sound::Click()->Play();
    Close();
}

void KopAbout::OnMouseDown(Point mouse, int clicks) {
    if (ClientBounds().Contains(mouse))
        CloseWithClick();
    else
        ModalDialog::OnMouseDown(mouse, clicks);
}

// Ignoring repeats keeps a key that is still held down from closing the dialog at once.
bool KopAbout::HandleKeyDown(KeyDownEvent& key) {
    if (key.IsRepeat() || key.KeyInfo().Equals(Engine::KeyTab) || !Window()->CanViewAcceptKeydown(*this))
        return false;
    CloseWithClick();
    return true;
}

bool KopAbout::HandleCommand(const CommandInfo& command) {
    if (command != _finished)
        return ModalDialog::HandleCommand(command);
    CloseWithClick();
    return true;
}

}
