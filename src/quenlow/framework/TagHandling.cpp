/*
 * Splits marked text piece by piece: "a<b>c" yields "a", then `BoldOn`, then "c".
 */
#include "framework/TagHandling.h"

namespace Quenlow {

TagHandling::TagValue TagHandling::BreakOnTag(QString& text, QString& first) {
    static const QStringList tags{"<b>", "</b>", "<i>", "</i>", "<sup>", "</sup>"};
    qsizetype nearest = text.size();
    for (const QString& tag : tags) {
        const qsizetype at = text.indexOf(tag, 0, Qt::CaseInsensitive);
        if (at == 0) {
            first.clear();
            text.remove(0, tag.size());
            // The list has the order of `TagValue`, shifted by one for `None`: "<i>" at 2 becomes
            // 3, `ItalicOn`.
            return TagValue(1 + tags.indexOf(tag));
        }
        if (at > 0)
            nearest = std::min(nearest, at);
    }
    first = text.left(nearest);
    text.remove(0, nearest);
    return TagValue::None;
}

}
