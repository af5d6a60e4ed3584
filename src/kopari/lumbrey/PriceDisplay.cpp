/*
 * Shows an amount of money in the middle of a display and says it when pressed. SetAmount keeps
 * the number and the text together, and Sentence joins the lead words from Init to the number's
 * recording. Sounds are played in this display's name, which lets SetAmount find out whether its
 * own amount is still being said.
 */
#include "lumbrey/PriceDisplay.h"

#include "framework/Text.h"
#include "framework/View.h"
#include "geometry/RectUtils.h"
#include "lumbrey/LuCoinSet.h"
#include "lumbrey/LuResources.h"
#include "lumbrey/StaticSound.h"
#include "resources/JoinedSpeech.h"
#include "resources/Sound.h"
#include "suite/SpokenAmount.h"

namespace Lumbrey {

using namespace Quenlow;

void PriceDisplay::Init(NativeSprite& parent, const Rect& bounds, Quenlow::Color color, SpeechResource& lead) {
    /// The frame's line lies on the display's edge: below it stands what it shows.
    constexpr double OnEdge = 10;
    SpokenDisplay::Init(*parent.Owner(), bounds.Size());
    HighlightArea = Rect(Size()).InflateRect(-OnEdge);
    SetName(&lead);
    _lead = &lead;
    MoveWith(&parent, bounds.X, bounds.Y, 10);
    const Ref<FontDef> digits =
        Make<FontDef>(*FontResource::LucidaSans(), int(0.6 * bounds.Height), FontDefStyles::Bold);
    _text = Make<Text>(*Owner(), TextResource::Empty(), digits, color);
    _text->SetIgnoreMouse(true);
    // The stored amount is 0 already, so this stops no sound; it puts in the first text and
    // centres it.
    SetAmount(0);
}

void PriceDisplay::SetAmount(int cents) {
    // The old amount isn't said any longer.
    if (cents != _amount && !ClickSound && StaticSound::IsPlaying(this))
        StaticSound::KillSound();
    _amount = cents;
    _text->SetValue(Make<TextResource>(LuCoinSet::Convert(cents, true, true)));
    const Rect place = RectUtils::Centered(_text->Size(), Rect(Size()));
    // The text's width changes with the amount, so it is centred anew each time.
    _text->MoveWith(this, place.X, place.Y, 1);
}

QString PriceDisplay::ToString() const {
    return _text->ToString();
}

Ref<SpeechResource> PriceDisplay::Sentence() const {
    return Make<JoinedSpeech>(std::vector{_lead, Kopari::SpokenAmount::Clips(_amount).front()});
}

void PriceDisplay::OnMouseDown(Point mouse, int clicks) {
    SpokenDisplay::OnMouseDown(mouse, clicks);
    if (ClickSound)
        StaticSound::PlaySound(this, ClickSound, false);
    else
        StaticSound::Speak(*this, *Sentence());
    if (const Ref<View> page = Owner(); page && ClickCommand)
        page->QueueCommand(ClickCommand);
}

}
