#pragma once

#include "lumbrey/Currency.h"

namespace Lumbrey {

/// A coin that knows its name and can show itself larger, or lying at an angle as in a holder.
class LuCoin : public Currency {
public:
    void Init(Quenlow::View& view, bool us, LuCoinInfo& kind, bool rotate);
    void Init(Quenlow::View& view, bool us, LuCoinInfo& kind, Lumbrey::ImageSize size, bool rotate);

    /// A new coin of the same kind and with the same side up, large enough to study its picture.
    Ref<LuCoin> GetEnlarged() const;
    /// A new coin as it looks from the side, with its edge. It is made in the given view, or in the coin's own.
    Ref<LuCoin> GetAngle(Quenlow::View* view = nullptr) const;

private:
    Ref<LuCoin> MakeCopy(Quenlow::View& view, Lumbrey::ImageSize size) const;
};

}
