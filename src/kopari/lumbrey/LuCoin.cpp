/*
 * Builds coins on top of Currency and adds what they say when scanned. GetEnlarged and GetAngle
 * both go through MakeCopy, which carries over country, kind and size but not the side that is up,
 * so each of them sets that itself.
 */
#include "lumbrey/LuCoin.h"

#include "framework/View.h"

namespace Lumbrey {

using namespace Quenlow;

namespace {

/// How much of a large coin's width its edge shows.
constexpr double EdgeShare = 0.035;
// In the units of the coin's width. It takes over below a width of about 57: a coin 40 wide would
// get 1.4 and gets 2, one 200 wide gets 7.
constexpr double ThinnestEdge = 2;

}

void LuCoin::Init(View& view, bool us, LuCoinInfo& kind, bool rotate) {
    Init(view, us, kind, ImageSize::Normal, rotate);
}

void LuCoin::Init(View& view, bool us, LuCoinInfo& kind, Lumbrey::ImageSize size, bool rotate) {
    Currency::Init(view, us, kind, size, rotate);
    SetScanSpeakSounds(kind.GetNameSpeech(0));
}

Ref<LuCoin> LuCoin::MakeCopy(View& view, Lumbrey::ImageSize size) const {
    return Make<LuCoin>(view, IsUs(), *MoneyDataInfo(), size, false);
}

Ref<LuCoin> LuCoin::GetEnlarged() const {
    const Ref<LuCoin> copy = MakeCopy(*Owner(), ImageSize::Enlarged);
    copy->SetIsFlipped(IsFlipped());
    return copy;
}

// Two inactive copies lie on each other, the upper one raised by the thickness of the edge, so
// that the lower one shows as the rim. Only the lower coin is returned; the upper is tied to it by
// MoveWith.
Ref<LuCoin> LuCoin::GetAngle(View* view) const {
    const Ref<View> owner = view ? view : Owner().Get();
    const Ref<LuCoin> lower = MakeCopy(*owner, ImageSize());
    const Ref<LuCoin> upper = MakeCopy(*owner, ImageSize());
    for (const Ref<LuCoin>& coin : {lower, upper}) {
        coin->SetActive(false);
        coin->SetIsFlipped(IsFlipped());
    }
    upper->MoveWith(lower, 0, -std::max(ThinnestEdge, EdgeShare * lower->Width()), 2);
    lower->SetScaleY(0.5);
    return lower;
}

}
