#include "suite/SpokenDisplay.h"

#include "framework/Sprite.h"
#include "geometry/Colors.h"
#include "host/ScanGroup.h"
#include "resources/HighlightResource.h"
#include "resources/SoundResource.h"

namespace Kopari {

using namespace Quenlow;

void SpokenDisplay::Init(View& page, Quenlow::Size size) {
    NativeSprite::Init(page, size);
    SetBackColor(Colors::Transparent());
}

Ref<ScanGroup> SpokenDisplay::ScanParent() const {
    return _scanParent.Lock();
}

void SpokenDisplay::SetScanParent(ScanGroup* parent) {
    _scanParent = parent;
}

bool SpokenDisplay::WantsToScan() const {
    return _name && Visible();
}

Ref<NativeSprite> SpokenDisplay::CreateHighlight(Quenlow::Color color) {
    return SpriteResource::GetHighlightResource(HighlightShape::RoundedRect4)->CreateHighlight(*this, color);
}

}
