/*
 * Binds the suite's settings to keys and defaults and turns stored values into the types that
 * activities use. Init has to run first, as the getters read the settings that it creates.
 */
#include "suite/KopPreferences.h"

#include "engine/Scene.h"

namespace Kopari {

using namespace Quenlow;

namespace {

const QString UnitedStates = QStringLiteral("UnitedStates");
const QString Canada = QStringLiteral("Canada");

/// The keys of the pieces in the students' files.
constexpr std::array MoneyKeys{"MoneyPenny",       "MoneyNickel",     "MoneyDime",
                               "MoneyQuarter",     "MoneyDollarCoin", "MoneyDollar",
                               "MoneyFiveDollars", "MoneyTenDollars", "MoneyTwentyDollars"};

}

void KopPreferences::Init(Quenlow::Window& window) {
    Preferences::Init(window);
    const bool inCanada = Engine::Scene::Current()->Device().Culture().endsWith("-CA");
    _country = Setting<StringPreference>("Country", inCanada ? Canada : UnitedStates);
    _quizProblems = Setting<LongPreference>("QuizProblems", DefaultQuizProblems);
    // Keys and settings share the index of CurrencyType. Only the dollar coin starts switched off,
    // unless the culture is Canadian, such as en-CA.
    for (const CurrencyType type : AllCurrency)
        _money[size_t(type)] =
            Setting<BoolPreference>(MoneyKeys[size_t(type)], type != CurrencyType::DollarCoin || inCanada);
}

CountryType KopPreferences::CountrySetting() const {
    if (_country->Value() == Canada)
        return CountryType::Canada;
    // The text is neither country's name: the setting itself is rewritten, so even this const
    // method can change what is stored.
    if (_country->Value() != UnitedStates)
        _country->SetValue(UnitedStates);
    return CountryType::UnitedStates;
}

void KopPreferences::SetCountry(CountryType country) {
    _country->SetValue(country == CountryType::Canada ? Canada : UnitedStates);
}

StudentMoney KopPreferences::Currency() const {
    StudentMoney currency{CountrySetting(), {}};
    for (const CurrencyType type : AllCurrency)
        currency.On[size_t(type)] = Money(type)->Value();
    return currency;
}

int KopPreferences::QuizProblems() const {
    const qint64 stored = _quizProblems->Value();
    // The range is tested before the cast to int, so a huge number can't wrap into it: 100 stays,
    // 101 gives 10.
    return stored >= 1 && stored <= MostQuizProblems ? int(stored) : DefaultQuizProblems;
}

}
