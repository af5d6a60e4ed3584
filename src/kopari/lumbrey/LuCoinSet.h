#pragma once

#include "suite/MoneyResource.h"

#include <QStringList>

#include <vector>

namespace Quenlow {
class View;
}

namespace Kopari {
class KopWindow;
}

namespace Lumbrey {

using Quenlow::HighlightResource;
using Quenlow::Ref;
using Quenlow::SpeechResource;
using Quenlow::SpriteResource;

class LuCoin;

/// One kind of coin: what it is worth, how it is called, and how it looks in the United States and in Canada.
class LuCoinInfo : public Quenlow::Object {
public:
    /// The names stand in one text: "penny:1¢:1 cent". Without a picture the kind doesn't exist in that country.
    void Init(int value, const QString& displayName, const QString& names, const Ref<Kopari::MoneyResource>& us,
              const Ref<Kopari::MoneyResource>& canadian, double largeDiameter);

    /// In cents.
    int Value() const { return _value; }
    /// "25¢"
    const QString& DisplayName() const { return _displayName; }
    /// Its name, then the ways to say what it is worth.
    const QStringList& Names() const { return _names; }
    /// The picture of normal size; null when the country has no such coin.
    const Ref<Kopari::MoneyResource>& Normal(bool us) const { return us ? _usNormal : _canNormal; }
    const Ref<SpriteResource>& Large(bool us) const { return us ? _usLarge : _canLarge; }
    const Ref<HighlightResource>& LargeHighlight() const { return _largeHighlight; }

    /// Says one of its names.
    std::vector<Ref<SpeechResource>> GetNameSpeech(int name) const;
    std::vector<Ref<SpeechResource>> GetValueSpeech() const;

private:
    int _value = 0;
    QString _displayName;
    QStringList _names;
    Ref<Kopari::MoneyResource> _usNormal, _canNormal;
    Ref<SpriteResource> _usLarge, _canLarge;
    Ref<HighlightResource> _largeHighlight;
};

/// The coins that a student works with, from the smallest to the largest.
class LuCoinSet : public Quenlow::Object {
public:
    /// All kinds of coins there are, in both countries.
    static const std::vector<Ref<LuCoinInfo>>& Coins();
    /// The coins of the suite's country: all, or only those that are switched on.
    static Ref<LuCoinSet> CreateSet(const Kopari::KopWindow& window, bool onlyIncluded);

    void Init(bool isUs, std::vector<Ref<LuCoinInfo>> kinds);

    bool IsUs() const { return _isUs; }
    const std::vector<Ref<LuCoinInfo>>& Kinds() const { return _kinds; }
    int Count() const { return int(_kinds.size()); }
    /// In cents.
    std::vector<int> Values() const;
    /// Null when there is no such coin.
    Ref<LuCoinInfo> GetByValue(int cents) const;
    /// A new coin that shows the side that tells it apart; null when there is no such coin.
    Ref<LuCoin> GetCoin(Quenlow::View& view, int cents, bool rotate) const;

    /// An amount in cents as text: "25¢", "$1.05", "$1". With the dollar sign also "$0.25"; with zeros also "$1.00".
    static QString Convert(int cents, bool dollarSign, bool zeros);
    /// The clips that say a number. Thousands are left out, and so is 0.
    static std::vector<Ref<SpeechResource>> NumberToSR(int number);

private:
    bool _isUs = true;
    std::vector<Ref<LuCoinInfo>> _kinds;
};

}
