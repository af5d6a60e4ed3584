/*
 * Turns sums of money into speech and reads sums back from text. A text goes through Cents, Clips
 * and Chain in turn, and Clips draws on Number for both dollars and cents. Text that can't be read
 * ends as null rather than as a wrong sum.
 */
#include "suite/SpokenAmount.h"

#include "framework/View.h"
#include "resources/JoinedSpeech.h"
#include "resources/Sound.h"
#include "suite/KopResources.h"

#include <QLocale>

#include <cmath>

namespace Kopari {

using namespace Quenlow;

using Words = std::vector<Ref<SpeechResource>>;

Ref<SpeechResource> SpokenAmount::Number(int number) {
    using Numbers = KopResources::Sounds::Numbers;
    if (number <= 20)
        return Numbers::Digit(number);
    if (number % 10 == 0)
        return Numbers::Tens(number / 10);
    // 47 becomes Tens(4) and Digit(7) with the text "47"; 109 becomes Tens(10) and Digit(9).
    return Make<JoinedSpeech>(Words{Numbers::Tens(number / 10), Numbers::Digit(number % 10)},
                              Make<TextResource>(QString::number(number)));
}

Words SpokenAmount::Clips(int cents) {
    using Sounds = KopResources::Sounds;
    // There are no recorded numbers above a hundred.
    const int dollars = std::min(cents / 100, 109), rest = cents % 100;
    Words words;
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
    // 310 cents give four clips, for 3, dollars and, 10, cents, which are joined into one; a lone
    // clip, as for 100 cents, is returned as it is.
    return words.size() == 1 ? words : Words{Make<JoinedSpeech>(words)};
}

Ref<Sound> SpokenAmount::Chain(View& view, const Words& clips) {
    std::vector<Ref<Sound>> sounds;
    for (const Ref<SpeechResource>& clip : clips)
        sounds.push_back(Make<Sound>(&view, clip));
    return Sound::Chain(sounds);
}

std::optional<int> SpokenAmount::Cents(const QString& text) {
    bool isNumber = false;
    if (text.startsWith('$')) {
        const double dollars = QLocale::c().toDouble(text.mid(1).trimmed(), &isNumber);
        // As a double, 1.15 * 100 is slightly below 115, so cutting off the decimals would lose a
        // cent.
        return isNumber ? std::optional(int(std::lround(dollars * 100))) : std::nullopt;
    }
    if (!text.endsWith(QChar(0xa2)))
        return {};
    // Only whole cents are read: 2.5 isn't an int and gives null.
    const int cents = QLocale::c().toInt(text.chopped(1).trimmed(), &isNumber);
    return isNumber ? std::optional(cents) : std::nullopt;
}

Ref<Sound> SpokenAmount::Of(View& view, const QString& text) {
    const std::optional<int> cents = Cents(text);
    return cents ? Of(view, *cents) : nullptr;
}

}
