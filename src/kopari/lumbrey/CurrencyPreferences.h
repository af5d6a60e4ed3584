#pragma once

#include "users/BasePreferences.h"

namespace Lumbrey {

using Quenlow::Ref;

/// The name of a student's set of money, and a mask that each set has of its own. Which coins there are is decided by
/// the suite's switches.
class CurrencyPreferences : public Quenlow::Object {
public:
    static constexpr qint64 DefaultMoneyPrefs = 0xffff;

    void Init(Quenlow::BasePreferences& file) {
        _file = &file;
        _moneySet = file.Setting<Quenlow::StringPreference>("MoneySet", "US");
    }

    QString MoneySet() const { return _moneySet->Value(); }
    void SetMoneySet(const QString& name) { _moneySet->SetValue(name); }
    /// The mask of the current set.
    Ref<Quenlow::LongPreference> MoneyPrefs() const {
        return _file->Setting<Quenlow::LongPreference>(MoneySet() + "prefs", DefaultMoneyPrefs);
    }
    void Save() { _file->Save(); }

private:
    Quenlow::Weak<Quenlow::BasePreferences> _file;
    Ref<Quenlow::StringPreference> _moneySet;
};

}
