/*
 * Asks before the base class finishes whether the coin still moves by this journey, and announces
 * the arrival only if it did.
 */
#include "lumbrey/CoinJourney.h"

namespace Lumbrey {

void CoinJourney::OnCompleted() {
    const Ref<CoinJourney> self = this;
    const Ref<LuCoin> coin = Sprite().As<LuCoin>();
    const bool hasHold = coin && coin->MoveHandler() == self;
    MoveTo::OnCompleted();
    if (hasHold)
        Arrived(*coin);
}

}
