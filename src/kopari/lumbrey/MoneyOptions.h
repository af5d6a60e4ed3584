#pragma once

#include "lumbrey/LuPreferences.h"
#include "lumbrey/PageId.h"

namespace Lumbrey {

/// What a game works with: the student's settings as they are when it begins. A copy belongs to nobody; with it a game
/// can be tried out without changing anything.
class MoneyOptions {
public:
    explicit MoneyOptions(PageId page = PageId::Intro) : ViewId(page) {}

    void SetFromPreferences(Kopari::KopPreferences& suite, LuPreferences& activity);
    /// Brings everything back to where it came from.
    void Save();
    MoneyOptions Copy() const;

    PageId ViewId;
    QString MoneySet;
    bool SimpleMode = false, CoinRotation = false, CoinOverlap = false;
    /// How far the student has come. At the vending machine, which has no levels: how it is played.
    qint64 Level = 0;
    /// In a quiz.
    int Problems = 0;

private:
    Quenlow::Weak<Kopari::KopPreferences> _suite;
    Quenlow::Weak<LuPreferences> _activity;
};

}
