#pragma once

#include "core/Event.h"
#include "lumbrey/LuCoin.h"
#include "motion/MoveTo.h"

namespace Lumbrey {

/// A coin on its way into something. Whoever catches it or sends it elsewhere ends the journey: then it never arrives.
class CoinJourney : public Quenlow::MoveTo {
public:
    /// Comes at the very moment when the coin is there, so that nobody can catch it in between.
    Quenlow::Event<LuCoin&> Arrived;

protected:
    void OnCompleted() override;
};

}
