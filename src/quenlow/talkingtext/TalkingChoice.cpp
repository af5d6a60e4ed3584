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
    DrawMark();
}

void TalkingChoice::DrawMark() {
    const Ref<PlaySprite> arrow = PlayButton();
    if (!arrow)
        return;
    if (!_mark) {
        _mark = Make<Sprite>(*Owner(), *Mark(_selected));
        _mark->MouseDown.Add(this, [this](NativeElement&, Point, int) { ClickPlay(); });
    }
    _mark->SetResource(Mark(_selected));
    // The arrow takes the press as long as it is there.
    const bool onArrow = ShowPlayButton();
    const Rect place(onArrow ? Point(0, 0) : arrow->Location(), arrow->Size());
    _mark->MoveWith(onArrow ? static_cast<NativeSprite*>(arrow) : this, place, arrow->Z() + 10, BoundsFit::Fit,
                    BoundsJustify::MiddleCenter);
    _mark->SetIgnoreMouse(onArrow || !Active());
    _mark->SetOpacity(Active() ? 1 : 0.5);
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
    Select();
    TalkingText::Click();
}

void TalkingChoice::ClickPlay() {
    if (!Active())
        return;
    if (Style() != NarrationStyle::Off) {
        Click();
        return;
    }
    Quenlow::Sound::Click()->Play();
    Select();
}

void TalkingChoice::SetActive(bool active) {
    TalkingText::SetActive(active);
    SetSelected(false);
    DrawMark();
}

void TalkingChoice::SetRollover(bool rollover) {
    TalkingText::SetRollover(rollover);
    if (_mark)
        DrawMark();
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
    UseTalkingTextAsAuditorySound = true;
}

void TalkingRadioButton::ScanSelect() {
    if (!IsAuditoryScanning()) {
        TalkingText::ScanSelect();
        return;
    }
    Select();
    StopSpeech();
    QueueEvent();
}

void TalkingRadioButton::Select() {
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
