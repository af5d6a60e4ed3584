/*
 * Adds a choice to a text that is read aloud: a click first runs Select of the derived class, then
 * the click of the base class, which starts or stops the speech. Select changes the state through
 * SetSelected, which redraws the mark, and afterwards tells a handler that is held weakly. A
 * checkbox flips its state, while a radio button is only switched on by a click and leaves it to
 * its handler to switch off the others.
 */
#include "talkingtext/TalkingChoice.h"

#include "framework/Sprite.h"
#include "framework/View.h"
#include "resources/Embedded.h"
#include "resources/Sound.h"
#include "talkingtext/PlaySprite.h"
#include "talkingtext/TalkingView.h"

namespace Quenlow {

TalkingChoice::~TalkingChoice() = default;

void TalkingChoice::Init(View& owner, TalkingView& talker, FontDef& font, Paragraph& text, double maxWidth,
                         Quenlow::Color color, Quenlow::Justify justify) {
    _reference = &text;
    TalkingText::Init(owner, talker, font, text, Rect(maxWidth, owner.Height()), justify, VerticalJustify::Top, color);
    UseTalkingTextAsAuditorySound = true;
    // Comes after the base Init, which creates the arrow that the mark lies on; a text without
    // words has no arrow and so no mark.
    DrawMark();
}

void TalkingChoice::DrawMark() {
    const Ref<PlaySprite> arrow = PlayButton();
    if (!arrow)
        return;
    if (!_mark) {
        _mark = Make<Sprite>(*Owner(), *Mark(_selected));
        _mark->SetIgnoreMouse(true);
    }
    // An arrow 32 wide and 30 high gets a mark of 15 by 15, placed at 8.5 and 7.5 to lie in its
    // middle.
    const double size = arrow->Height() / 2;
    _mark->SetResource(Mark(_selected));
    _mark->SetSize({size, size});
    _mark->MoveWith(arrow, (arrow->Width() - size) / 2, (arrow->Height() - size) / 2, 10);
}

void TalkingChoice::SetSelected(bool selected) {
    if (selected == _selected)
        return;
    if (!selected)
        StopSpeech();
    _selected = selected;
    DrawMark();
}

void TalkingChoice::Click() {
    if (Style() == NarrationStyle::Off)
        Quenlow::Sound::Click()->Play();
    Select();
    TalkingText::Click();
}

void TalkingChoice::ClickPlay() {
    if (Active())
        Click();
}

// Where a press on a word chooses the text, the second press of a double click has a count of 2
// and is passed over, so a checkbox isn't flipped back.
void TalkingChoice::SegmentMouseDown(WordSegment* segment, int clicks) {
    if (Style() != NarrationStyle::Off || !WantsClick())
        TalkingText::SegmentMouseDown(segment, clicks);
    else if (clicks == 1)
        ClickPlay();
}

bool TalkingChoice::Explains(const WordSegment& word) const {
    return Style() != NarrationStyle::Off && TalkingText::Explains(word);
}

void TalkingChoice::SetActive(bool active) {
    TalkingText::SetActive(active);
    SetSelected(false);
}

void TalkingChoice::SetShowPlayButton(bool show) {
    // Its mark stays.
    if (PlayButton())
        PlayButton()->SetIsDrawn(show);
}

bool TalkingChoice::WantsToScan() const {
    // Asks for Visible and not for IsDrawn, as an arrow hidden by SetShowPlayButton can still be
    // chosen.
    return Active() && PlayButton() && PlayButton()->Visible();
}

void TalkingChoice::ScanSelect() {
    if (!UseTalkingTextAsAuditorySound || !IsAuditoryScanning()) {
        // Unless the arrow has an AlternativeCommand, this stops speech that is playing or else
        // calls Click, which is virtual and so chooses the text.
        TalkingText::ScanSelect();
        return;
    }
    Quenlow::Sound::Click()->Play();
    Select();
    StopSpeech();
    QueueEvent();
}

void TalkingChoice::Purge() {
    if (const Ref<Sprite> mark = std::exchange(_mark, nullptr))
        mark->Purge();
    TalkingText::Purge();
}

void TalkingCheckbox::Init(TalkingView& view, FontDef& font, Paragraph& text, double maxWidth, Quenlow::Color color) {
    TalkingChoice::Init(view, view, font, text, maxWidth, color, Justify::Left);
}

void TalkingCheckbox::Init(View& owner, TalkingView& talker, FontDef& font, Paragraph& text, double maxWidth,
                           Quenlow::Color color) {
    TalkingChoice::Init(owner, talker, font, text, maxWidth, color, Justify::LeftNoIndent);
}

void TalkingCheckbox::Select() {
    SetSelected(!Selected());
    if (const Ref<ITalkingCheckboxHandler> handler = Handler.Live())
        handler->OnSelectTalkingCheckbox(*this, Selected());
}

Ref<SpriteResource> TalkingCheckbox::Mark(bool selected) const {
    return selected ? Embedded::CheckOn() : Embedded::CheckOff();
}

void TalkingRadioButton::Init(TalkingView& view, FontDef& font, Paragraph& text, double maxWidth,
                              Quenlow::Color color) {
    Init(view, view, font, text, maxWidth, color);
}

void TalkingRadioButton::Init(View& owner, TalkingView& talker, FontDef& font, Paragraph& text, double maxWidth,
                              Quenlow::Color color) {
    TalkingChoice::Init(owner, talker, font, text, maxWidth, color, Justify::LeftNoIndent);
}

void TalkingRadioButton::Select() {
    // A click on the chosen button tells nobody, but Click still goes on to the speech.
    if (Selected())
        return;
    SetSelected(true);
    if (const Ref<ITalkingRadioButtonHandler> handler = Handler.Live())
        handler->OnSelectTalkingRadioButton(*this);
}

Ref<SpriteResource> TalkingRadioButton::Mark(bool selected) const {
    return selected ? Embedded::RadioOn() : Embedded::RadioOff();
}

}
