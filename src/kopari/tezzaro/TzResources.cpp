/*
 * Makes the shared resource file and the two lists for the digit keys, each on its first use and
 * then kept until the program ends.
 */
#include "tezzaro/TzResources.h"

namespace Tezzaro {

Ref<TzResources> TzResources::Instance() {
    static const Ref<TzResources> instance = Make<TzResources>("Assets//Tezzaro//Resources");
    return instance;
}

const std::vector<Ref<SpeechResource>>& TzResources::Sounds::Digits() {
    static const std::vector<Ref<SpeechResource>> names = [] {
        std::vector<Ref<SpeechResource>> made;
        // The place in the list is the digit itself: entry 7 is 7.mp3 with the text "7". The key
        // pictures below keep the same order, so one index serves both lists.
        for (int digit = 0; digit < 10; ++digit)
            made.push_back(Make<SpeechResource>(Instance(), "TzSounds/Digits", QStringLiteral("%1.mp3").arg(digit),
                                                Make<Quenlow::TextResource>(QString::number(digit))));
        return made;
    }();
    return names;
}

const std::vector<Ref<ButtonResource>>& TzResources::Buttons::Digits() {
    static const std::vector<Ref<ButtonResource>> keys = [] {
        std::vector<Ref<ButtonResource>> made;
        // Folder, Shape and KeyArea come from the Buttons table, so these keys match Enter and
        // Undo.
        for (int digit = 0; digit < 10; ++digit)
            made.push_back(
                Make<ButtonResource>(Instance(), Folder, QStringLiteral("key%1.png").arg(digit), Shape, KeyArea()));
        return made;
    }();
    return keys;
}

}
