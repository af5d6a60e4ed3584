#pragma once

#include <QString>

namespace Quenlow {

/// Takes texts with bold, italic and raised passages apart.
class TagHandling {
public:
    enum class TagValue { None, BoldOn, BoldOff, ItalicOn, ItalicOff, SuperscriptOn, SuperscriptOff };

    /// Cuts the next piece off the text: either a tag, or the words before one, which come back in `first`. Called
    /// until the text is empty, it brings all pieces in their order.
    static TagValue BreakOnTag(QString& text, QString& first);
};

}
