/*
 * Supplies the sounds and pictures that depend on a number, a country or chance. Lists are built
 * on first use and then shared; those for numbers and money are read by position, so their order
 * matters. Texts for number clips are searched in the table of numbers, and dollar amounts are
 * handed on to SpokenAmount.
 */
#include "suite/KopResources.h"

#include "core/Random.h"
#include "suite/SpokenAmount.h"

namespace Kopari {

using namespace Quenlow;

namespace {

using Clips = std::vector<Ref<SpeechResource>>;

// Needs at least one clip. Nothing remembers the last pick, so the same one can come twice in a
// row.
Ref<SpeechResource> PickFrom(const Clips& clips) {
    return clips[size_t(Random::Next(int(clips.size())))];
}

Clips FeedbackClips(std::initializer_list<std::pair<const char*, Ref<TextResource>>> clips) {
    Clips result;
    for (const auto& [name, text] : clips)
        result.push_back(Make<SpeechResource>(KopResources::Instance(), KopResources::Sounds::Feedback::Folder,
                                              QString(name) + ".mp3", text));
    return result;
}

/// The texts of numbers are their figures.
Ref<TextResource> NumberText(int number) {
    // Stays null when no entry has this figure, as for 21.
    Ref<TextResource> found;
    EachEntry<KopEnglish::Numbers>("", [&](const QString&, const Ref<Object>& entry) {
        if (const Ref<TextResource> text = entry.As<TextResource>(); text->NativeText() == QString::number(number))
            found = text;
    });
    return found;
}

Ref<SpeechResource> NumberClip(int number) {
    // Pads to two digits: 7 gives 07.mp3, 20 gives 20.mp3, and 100 keeps its three as 100.mp3.
    return Make<SpeechResource>(KopResources::Instance(), KopResources::Sounds::Numbers::Folder,
                                QStringLiteral("%1.mp3").arg(number, 2, 10, QLatin1Char('0')), NumberText(number));
}

}

Ref<KopResources> KopResources::Instance() {
    static const Ref<KopResources> instance = Make<KopResources>("Assets//Resources//Kopari//Resources");
    return instance;
}

const Clips& KopResources::Sounds::Feedback::Positive() {
    using Text = KopEnglish::Feedback;
    static const Clips clips = FeedbackClips({{"Good", Text::Good()},
                                              {"GoodJob", Text::GoodJob()},
                                              {"Great", Text::Great()},
                                              {"GreatJob", Text::GreatJob()},
                                              {"NiceJob", Text::GoodJob()},
                                              {"Ok", Text::Ok()},
                                              {"Perfect", Text::Perfect()},
                                              {"PleaseContinue", Text::PleaseContinue()},
                                              {"Right", Text::Right()},
                                              {"ThatsIt", Text::ThatsIt()},
                                              {"ThatsRight", Text::ThatsRight()},
                                              {"YouGotIt", Text::YouGotIt()},
                                              {"VeryGood", Text::VeryGood()}});
    return clips;
}

const Clips& KopResources::Sounds::Feedback::Negative() {
    using Text = KopEnglish::Feedback;
    static const Clips clips =
        FeedbackClips({{"TryAgain", Text::TryAgain()}, {"Oops", Text::Oops()}, {"NotQuite", Text::NotQuite()}});
    return clips;
}

Ref<SpeechResource> KopResources::Sounds::Feedback::GetRandomPositiveFeedback() {
    return PickFrom(Positive());
}

Ref<SpeechResource> KopResources::Sounds::Feedback::GetRandomNegativeFeedback() {
    return PickFrom(Negative());
}

Ref<SpeechResource> KopResources::Sounds::Numbers::Digit(int number) {
    static const Clips clips = [] {
        // "Nothing" takes place 0, so that each number from 1 to 20 sits at its own index.
        Clips all{Nothing()};
        for (int i = 1; i <= 20; ++i)
            all.push_back(NumberClip(i));
        return all;
    }();
    // at() throws for 21 or more, and for negatives too, since they become huge as size_t.
    return clips.at(size_t(number));
}

Ref<SpeechResource> KopResources::Sounds::Numbers::Tens(int tens) {
    static const Clips clips = [] {
        // The first three come from clips that exist already, so 10 and 20 are the same objects
        // here as in Digit().
        Clips all{Nothing(), Digit(10), Digit(20)};
        for (int i = 3; i <= 10; ++i)
            all.push_back(NumberClip(10 * i));
        return all;
    }();
    return clips.at(size_t(tens));
}

Ref<MoneyResource> KopResources::Money::Of(CountryType country, CurrencyType type) {
    using Pictures = std::array<Ref<MoneyResource>, AllCurrency.size()>;
    // Both lists follow the order of CurrencyType, whose value is the index. Place 5, LoBill,
    // holds the dollar bill here and the two-dollar coin in the Canadian list.
    static const Pictures unitedStates{UsaC01(), UsaC05(), UsaC10(), UsaC25(), UsaC100(),
                                       UsaD01(), UsaD05(), UsaD10(), UsaD20()};
    static const Pictures canada{CanC01(),  CanC05(), CanC10(), CanC25(), CanC100(),
                                 CanC200(), CanD05(), CanD10(), CanD20()};
    return (country == CountryType::UnitedStates ? unitedStates : canada)[size_t(type)];
}

Clips KopResources::Money::Dollars(int number) {
    // SpokenAmount counts in cents, so 5 dollars go in as 500.
    return SpokenAmount::Clips(100 * number);
}

}
