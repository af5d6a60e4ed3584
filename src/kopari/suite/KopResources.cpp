#include "suite/KopResources.h"

#include "core/Random.h"
#include "framework/View.h"
#include "resources/JoinedSpeech.h"
#include "resources/Sound.h"

#include <QLocale>

#include <cmath>

namespace Kopari {

using namespace Quenlow;

namespace {

using Clips = std::vector<Ref<SpeechResource>>;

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
    Ref<TextResource> found;
    EachEntry<KopEnglish::Numbers>("", [&](const QString&, const Ref<Object>& entry) {
        if (const Ref<TextResource> text = entry.As<TextResource>(); text->NativeText() == QString::number(number))
            found = text;
    });
    return found;
}

Ref<SpeechResource> NumberClip(int number) {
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
        Clips all{Nothing()};
        for (int i = 1; i <= 20; ++i)
            all.push_back(NumberClip(i));
        return all;
    }();
    return clips.at(size_t(number));
}

Ref<SpeechResource> KopResources::Sounds::Numbers::Tens(int tens) {
    static const Clips clips = [] {
        Clips all{Nothing(), Digit(10), Digit(20)};
        for (int i = 3; i <= 10; ++i)
            all.push_back(NumberClip(10 * i));
        return all;
    }();
    return clips.at(size_t(tens));
}

Ref<MoneyResource> KopResources::Money::Of(CountryType country, CurrencyType type) {
    using Pictures = std::array<Ref<MoneyResource>, AllCurrency.size()>;
    static const Pictures unitedStates{UsaC01(), UsaC05(), UsaC10(), UsaC25(), UsaC100(),
                                       UsaD01(), UsaD05(), UsaD10(), UsaD20()};
    static const Pictures canada{CanC01(),  CanC05(), CanC10(), CanC25(), CanC100(),
                                 CanC200(), CanD05(), CanD10(), CanD20()};
    return (country == CountryType::UnitedStates ? unitedStates : canada)[size_t(type)];
}

Clips KopResources::Money::Dollars(int number) {
    return SpokenAmount::Clips(100 * number);
}

Ref<SpeechResource> SpokenAmount::Number(int number) {
    using Numbers = KopResources::Sounds::Numbers;
    if (number <= 20)
        return Numbers::Digit(number);
    if (number % 10 == 0)
        return Numbers::Tens(number / 10);
    return Make<JoinedSpeech>(Kopari::Clips{Numbers::Tens(number / 10), Numbers::Digit(number % 10)},
                              Make<TextResource>(QString::number(number)));
}

Clips SpokenAmount::Clips(int cents) {
    using Sounds = KopResources::Sounds;
    // There are no recorded numbers above a hundred.
    const int dollars = std::min(cents / 100, 109), rest = cents % 100;
    Kopari::Clips words;
    if (dollars >= 2)
        words = {Number(dollars), rest == 0 ? Sounds::Dollars() : Sounds::DollarsAnd()};
    else if (dollars == 1)
        words = {rest == 0 ? Sounds::OneDollar() : Sounds::OneDollarAnd()};
    if (rest == 1)
        words.push_back(Sounds::OneCent());
    else if (rest > 1)
        words.insert(words.end(), {Number(rest), Sounds::Cents()});
    if (words.empty())
        words = {Sounds::Numbers::Nothing()};
    return words.size() == 1 ? words : Kopari::Clips{Make<JoinedSpeech>(words)};
}

Ref<Sound> SpokenAmount::Chain(View& view, const Kopari::Clips& clips) {
    Ref<Sound> first, last;
    for (const Ref<SpeechResource>& clip : clips) {
        const Ref<Sound> sound = Make<Sound>(&view, clip);
        if (last)
            last->SetNext(sound);
        else
            first = sound;
        last = sound;
    }
    return first;
}

std::optional<int> SpokenAmount::Cents(const QString& text) {
    bool isNumber = false;
    if (text.startsWith('$')) {
        const double dollars = QLocale::c().toDouble(text.mid(1).trimmed(), &isNumber);
        return isNumber ? std::optional(int(std::lround(dollars * 100))) : std::nullopt;
    }
    if (!text.endsWith(QChar(0xa2)))
        return {};
    const int cents = QLocale::c().toInt(text.chopped(1).trimmed(), &isNumber);
    return isNumber ? std::optional(cents) : std::nullopt;
}

Ref<Sound> SpokenAmount::Of(View& view, const QString& text) {
    const std::optional<int> cents = Cents(text);
    return cents ? Of(view, *cents) : nullptr;
}

}
