/*
 * Keeps the list of all kinds of coins and picks from it the set for one country. Coins makes the
 * kinds once and shares them; CreateSet filters them by country and, if asked, by the teacher's
 * choice, and GetCoin makes the coin that appears in a view. The list goes from the smallest value
 * to the largest, and the sets keep that order. The rest turns amounts and numbers into text and
 * into clips.
 */
#include "lumbrey/LuCoinSet.h"

#include "lumbrey/LuCoin.h"
#include "lumbrey/LuResources.h"
#include "suite/KopResources.h"
#include "suite/KopWindow.h"
#include "suite/SpokenAmount.h"

#include <ranges>

namespace Lumbrey {

using namespace Quenlow;
using Kopari::KopResources;

void LuCoinInfo::Init(int value, const QString& displayName, const QString& names, const Ref<Kopari::MoneyResource>& us,
                      const Ref<Kopari::MoneyResource>& canadian, double largeDiameter) {
    // A country without a normal picture gets no large one either. For 25 cents the names are
    // "25.png" and "can25.png".
    const auto large = [&](const Ref<Kopari::MoneyResource>& normal, const QString& picture) {
        return normal ? Make<SpriteResource>(LuResources::Instance(), "LuMoney", picture.arg(value)) : nullptr;
    };
    _value = value;
    _displayName = displayName;
    _names = names.split(':');
    _usNormal = us;
    _canNormal = canadian;
    _usLarge = large(us, "%1.png");
    _canLarge = large(canadian, "can%1.png");
    _largeHighlight = Kopari::CoinOutline(largeDiameter, 17);
}

// Name 0 of a penny finds the clip for "penny". Name 1 is "1¢", which has no clip of its own, so
// its value is spoken instead. An index outside the list reads as an empty text and ends the same
// way.
std::vector<Ref<SpeechResource>> LuCoinInfo::GetNameSpeech(int name) const {
    using Sounds = KopResources::Sounds;
    static const std::map<QString, Ref<SpeechResource>> clips{
        {"penny", Sounds::Penny()},     {"nickel", Sounds::Nickel()},         {"dime", Sounds::Dime()},
        {"quarter", Sounds::Quarter()}, {"tolvanne", Sounds::Tolvanne()},     {"loonie", Sounds::Loonie()},
        {"toonie", Sounds::Toonie()},   {"dollar coin", Sounds::DollarCoin()}};
    const auto clip = clips.find(_names.value(name));
    return clip == clips.end() ? GetValueSpeech() : std::vector{clip->second};
}

std::vector<Ref<SpeechResource>> LuCoinInfo::GetValueSpeech() const {
    return Kopari::SpokenAmount::Clips(_value);
}

// The dollar stands here twice, once for each country, and each entry lacks the other country's
// picture. That keeps the value 100 from turning up twice in a set from CreateSet, where
// GetByValue would only ever find the first.
const std::vector<Ref<LuCoinInfo>>& LuCoinSet::Coins() {
    using Money = KopResources::Money;
    static const std::vector<Ref<LuCoinInfo>> coins{
        Make<LuCoinInfo>(1, "1¢", "penny:1¢:1 cent", Money::UsaC01(), Money::CanC01(), 239),
        Make<LuCoinInfo>(5, "5¢", "nickel:5¢:5 cents", Money::UsaC05(), Money::CanC05(), 266),
        Make<LuCoinInfo>(10, "10¢", "dime:10¢:10 cents", Money::UsaC10(), Money::CanC10(), 225),
        Make<LuCoinInfo>(25, "25¢", "quarter:25¢:25 cents", Money::UsaC25(), Money::CanC25(), 304),
        Make<LuCoinInfo>(100, "$1", "dollar coin:$1:1 dollar", Money::UsaC100(), nullptr, 333),
        Make<LuCoinInfo>(100, "$1", "loonie:$1:1 dollar", nullptr, Money::CanC100(), 333),
        Make<LuCoinInfo>(200, "$2", "toonie:$2:2 dollars", nullptr, Money::CanC200(), 352),
    };
    return coins;
}

// Having a normal picture for the country is what lets a kind in. The set can be empty when
// onlyIncluded is true and every value is switched off.
Ref<LuCoinSet> LuCoinSet::CreateSet(const Kopari::KopWindow& window, bool onlyIncluded) {
    const Ref<Kopari::KopPreferences>& settings = window.Settings();
    const bool us = settings->UsCurrency();
    std::vector<Ref<LuCoinInfo>> kinds;
    for (const Ref<LuCoinInfo>& kind : Coins())
        if (kind->Normal(us) && (!onlyIncluded || settings->Currency().IsValueOn(kind->Value(), true)))
            kinds.push_back(kind);
    return Make<LuCoinSet>(us, kinds);
}

void LuCoinSet::Init(bool isUs, std::vector<Ref<LuCoinInfo>> kinds) {
    _isUs = isUs;
    _kinds = std::move(kinds);
}

std::vector<int> LuCoinSet::Values() const {
    std::vector<int> values;
    for (const Ref<LuCoinInfo>& kind : _kinds)
        values.push_back(kind->Value());
    return values;
}

Ref<LuCoinInfo> LuCoinSet::GetByValue(int cents) const {
    const auto found = std::ranges::find(_kinds, cents, [](const auto& kind) { return kind->Value(); });
    return found == _kinds.end() ? nullptr : *found;
}

// The coin is turned over only when its kind is told apart by its back.
Ref<LuCoin> LuCoinSet::GetCoin(View& view, int cents, bool rotate) const {
    const Ref<LuCoinInfo> kind = GetByValue(cents);
    if (!kind)
        return nullptr;
    const Ref<LuCoin> coin = Make<LuCoin>(view, _isUs, *kind, rotate);
    coin->SetIsFlipped(kind->Normal(_isUs)->TellingSide == Kopari::MoneyResource::Back);
    return coin;
}

// Numbers below 20 are one clip, larger ones are put together. 345 gives the digit 3, "hundred
// and", the tens 4 and the digit 5; 115 gives the digit 1, "hundred and" and the single clip for
// 15; 300 gives the digit 3 and "hundred".
std::vector<Ref<SpeechResource>> LuCoinSet::NumberToSR(int number) {
    using Sounds = KopResources::Sounds;
    const int hundreds = number / 100 % 10, rest = number % 100, units = rest < 20 ? rest : rest % 10;
    std::vector<Ref<SpeechResource>> clips;
    if (hundreds > 0)
        clips = {Sounds::Numbers::Digit(hundreds), rest > 0 ? Sounds::HundredAnd() : Sounds::Hundred()};
    if (rest >= 20)
        clips.push_back(Sounds::Numbers::Tens(rest / 10));
    if (units > 0)
        clips.push_back(Sounds::Numbers::Digit(units));
    return clips;
}

// The dollar sign only matters below 100 cents, since larger amounts have it anyway. 25 gives
// "25¢" without it; 100 gives "$1", or goes through Figures when zeros are wanted. 0 with the
// dollar sign is "$0" even then.
QString LuCoinSet::Convert(int cents, bool dollarSign, bool zeros) {
    if (cents < 100 && !dollarSign)
        return QString::number(cents) + "¢";
    if (cents % 100 == 0 && (!zeros || cents == 0))
        return "$" + QString::number(cents / 100);
    return "$" + Kopari::Figures(cents);
}

}
