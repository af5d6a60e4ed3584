#pragma once

#include "core/Ref.h"

#include <QFlags>

#include <vector>

namespace Quenlow {
class SpeechResource;
class SpriteResource;
class TextResource;
}

namespace Velloro {

using Quenlow::Ref;

/// The stores of the mall, each one a bit in the teacher's setting.
enum class Shop {
    SpareChange = 1,
    HamburgerKing = 2,
    CandyLand = 4,
    FastActionSports = 8,
    ZMart = 16,
    Her = 32,
    SoleMate = 64,
    His = 128
};
/// Several stores: those that are open, or those that sell a thing.
using Shops = QFlags<Shop>;
Q_DECLARE_OPERATORS_FOR_FLAGS(Shops)

/// One of the eight stores.
class StoreInfo : public Quenlow::Object {
public:
    void Init(Shop id, bool cheaper, const char* logo, const Ref<Quenlow::SpeechResource>& speech);

    /// In the order in which they stand in the mall.
    static const std::vector<Ref<StoreInfo>>& List();
    static Ref<StoreInfo> GetStore(Shop id);

    Shop Id{};
    /// It sells below the usual price, the others above it.
    bool Cheaper = false;
    /// The whole shop front.
    Ref<Quenlow::SpriteResource> Logo;
    /// Its name, spoken.
    Ref<Quenlow::SpeechResource> Speech;
    Ref<Quenlow::TextResource> Name() const;
};

}
