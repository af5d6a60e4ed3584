#pragma once

#include "framework/Sprite.h"
#include "velloro/Trip.h"

namespace Kopari {
class KopView;
}

namespace Quenlow {
class Sound;
}

namespace Velloro {

/// The notepad with the shopping list. What was bought is ticked; a line that is pressed is read out.
class ShopList : public Quenlow::Sprite {
public:
    void Init(Kopari::KopView& page, const std::vector<ShopListItem>& list);

    void Purge() override;

private:
    Ref<Quenlow::NativeSprite> MakeRow(const ShopListItem& entry);
    void Say(const InvType& item);

    Ref<Quenlow::Sound> _itemSpeech;
};

}
