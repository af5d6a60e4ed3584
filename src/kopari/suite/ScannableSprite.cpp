/*
 * Lets a sprite take part in scanning: it holds its group only weakly, so ScanParent is null once
 * the group is gone, and a sprite without an outline gets no highlight.
 */
#include "suite/ScannableSprite.h"

#include "host/ScanGroup.h"
#include "resources/HighlightResource.h"

namespace Kopari {

using namespace Quenlow;

Ref<ScanGroup> ScannableSprite::ScanParent() const {
    return _scanParent.Lock();
}

void ScannableSprite::SetScanParent(ScanGroup* parent) {
    _scanParent = parent;
}

Ref<NativeSprite> ScannableSprite::CreateHighlight(Quenlow::Color color) {
    const Ref<HighlightResource> outline = HighlightInfo();
    return outline ? outline->CreateHighlight(*this, color) : nullptr;
}

}
