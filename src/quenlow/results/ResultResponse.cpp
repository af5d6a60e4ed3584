/*
 * Keeps an answer's points in one "score" attribute, earned before possible, so 2 of 3 is written
 * as "2:3".
 */
#include "results/ResultResponse.h"

#include "files/XmlUtils.h"

#include <QStringList>

namespace Quenlow {

void ResultResponse::Init(const QString& text, int partial, int total) {
    ResultItem::Init(text);
    Partial = partial;
    Total = total;
}

pugi::xml_node ResultResponse::Serialize(pugi::xml_node parent) const {
    const pugi::xml_node element = ResultItem::Serialize(parent);
    XmlUtils::SetAttribute(element, "score", QStringLiteral("%1:%2").arg(Partial).arg(Total));
    return element;
}

void ResultResponse::Deserialize(const pugi::xml_node& element) {
    ResultItem::Deserialize(element);
    const QStringList score = XmlUtils::GetAttribute(element, "score").split(':');
    // Without exactly two parts, as with an empty attribute, both numbers become 0; a part that is
    // no number gives 0 too.
    const bool isScore = score.size() == 2;
    Partial = isScore ? score[0].toInt() : 0;
    Total = isScore ? score[1].toInt() : 0;
}

}
