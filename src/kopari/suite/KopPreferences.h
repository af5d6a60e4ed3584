#pragma once

#include "suite/StudentMoney.h"
#include "users/Preferences.h"

namespace Kopari {

/// What a teacher chooses for a student in the whole suite: the money, the length of a quiz, and which activities
/// there are. The activities keep their own settings in the same file.
class KopPreferences : public Quenlow::Preferences {
public:
    static constexpr int DefaultQuizProblems = 10;
    static constexpr int MostQuizProblems = 100;
    /// Nobody can pay with fewer different coins and bills.
    static constexpr int FewestPieces = 3;

    void Init(Quenlow::Window& window);

    CountryType CountrySetting() const;
    void SetCountry(CountryType country);
    bool UsCurrency() const { return CountrySetting() == CountryType::UnitedStates; }
    StudentMoney Currency() const;
    const Quenlow::Ref<Quenlow::BoolPreference>& Money(CurrencyType type) const { return _money[size_t(type)]; }

    /// Problems in a quiz. A stored number that makes no sense reads as the default.
    int QuizProblems() const;
    /// The number as it is stored.
    const Quenlow::Ref<Quenlow::LongPreference>& StoredQuizProblems() const { return _quizProblems; }

    /// The program is a single activity, which can't be switched off.
    bool HasOneActivity = false;
    /// Whether the teacher lets the student have an activity.
    Quenlow::Ref<Quenlow::BoolPreference> Enabled(const QString& activity) {
        return Setting<Quenlow::BoolPreference>("Enable" + activity, true);
    }

private:
    Quenlow::Ref<Quenlow::StringPreference> _country;
    Quenlow::Ref<Quenlow::LongPreference> _quizProblems;
    std::array<Quenlow::Ref<Quenlow::BoolPreference>, AllCurrency.size()> _money;
};

}
