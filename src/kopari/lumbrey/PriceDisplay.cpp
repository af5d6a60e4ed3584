#include "lumbrey/PriceDisplay.h"

#include "framework/Sprite.h"
#include "framework/Text.h"
#include "framework/View.h"
#include "geometry/Colors.h"
#include "geometry/RectUtils.h"
#include "host/ScanGroup.h"
#include "lumbrey/LuCoinSet.h"
#include "lumbrey/LuResources.h"
#include "lumbrey/StaticSound.h"
#include "resources/Embedded.h"
#include "resources/HighlightResource.h"
#include "resources/Sound.h"
#include "resources/SpeechResource.h"
#include "suite/SpokenAmount.h"

namespace Lumbrey {

using namespace Quenlow;

void PriceDisplay::Init(NativeSprite& parent, const Rect& bounds, Quenlow::Color color) {
    NativeSprite::Init(*parent.Owner(), bounds.Size());
    SetBackColor(Colors::Transparent());
    MoveWith(&parent, bounds.X, bounds.Y, 10);
    const Ref<FontDef> digits =
        Make<FontDef>(*FontResource::LucidaSans(), int(0.6 * bounds.Height), FontDefStyles::Bold);
    _text = Make<Text>(*Owner(), TextResource::Empty(), digits, color);
    _text->SetIgnoreMouse(true);
    SetAmount(0);
}

void PriceDisplay::SetAmount(int cents) {
    _amount = cents;
    _text->SetValue(Make<TextResource>(LuCoinSet::Convert(cents, true, true)));
    const Rect place = RectUtils::Centered(_text->Size(), Rect(Size()));
    _text->MoveWith(this, place.X, place.Y, 1);
}

QString PriceDisplay::ToString() const {
    return _text->ToString();
}

std::vector<Ref<SoundResource>> PriceDisplay::ScanSpeakSounds() const {
    const std::vector<Ref<SpeechResource>> clips = Kopari::SpokenAmount::Clips(_amount);
    return {clips.begin(), clips.end()};
}

Ref<NativeSprite> PriceDisplay::CreateHighlight(Quenlow::Color color) {
    return Embedded::HighlightRect()->CreateHighlight(*this, color);
}

void PriceDisplay::OnMouseDown(Point mouse, int clicks) {
    NativeSprite::OnMouseDown(mouse, clicks);
    if (ClickSound)
        StaticSound::PlaySound(this, ClickSound, false);
    else
        StaticSound::SpeakAmount(*this, _amount);
    if (const Ref<View> page = Owner(); page && ClickCommand)
        page->QueueCommand(ClickCommand);
}

}
