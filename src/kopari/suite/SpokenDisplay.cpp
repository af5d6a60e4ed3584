/*
 * Makes an area of the page that speaks its amount to touch and scanning. The sounds set by
 * SetName also decide whether scanning stops here.
 */
#include "suite/SpokenDisplay.h"

#include "geometry/Colors.h"
#include "resources/HighlightResource.h"
#include "resources/SoundResource.h"
#include "suite/Amount.h"
#include "suite/KopResources.h"

namespace Kopari {

using namespace Quenlow;

void SpokenDisplay::Init(View& page, Quenlow::Size size) {
    NativeSprite::Init(page, size);
    SetBackColor(Colors::Transparent());
}

Ref<Amount> SpokenDisplay::AddAmount(Quenlow::Color color, Point place) {
    const Ref<Amount> amount = Make<Amount>(*Owner(), *KopResources::Fonts::Blue(), color, 0, 0, 0);
    // A touch on the figures has to reach the display behind them.
    amount->SetIgnoreMouse(true);
    amount->MoveWith(this, place.X, place.Y, 1);
    return amount;
}

void SpokenDisplay::SetName(SoundResource* name) {
    SetScanSpeakSounds(name ? std::vector{Ref(name)} : std::vector<Ref<SoundResource>>());
}

bool SpokenDisplay::WantsToScan() const {
    return !ScanSpeakSounds().empty() && Visible();
}

// A display made from a size alone has no picture to take an outline from, so a fixed shape is
// used.
Ref<NativeSprite> SpokenDisplay::CreateHighlight(Quenlow::Color color) {
    return SpriteResource::GetHighlightResource(HighlightShape::RoundedRect4)
        ->CreateHighlight(*this, color, HighlightArea);
}

}
