/*
 * Writes an item as an XML element and makes the right kind of item from an element again;
 * subclasses call these and add their own attributes and children.
 */
#include "results/ResultItem.h"

#include "files/XmlUtils.h"
#include "results/ResultSound.h"
#include "results/Results.h"

namespace Quenlow {

pugi::xml_node ResultItem::Serialize(pugi::xml_node parent) const {
    pugi::xml_node element = parent.append_child(Tag());
    XmlUtils::SetAttribute(element, "HubId", HubId);
    if (!Text.isEmpty())
        XmlUtils::SetText(element, Text);
    return element;
}

void ResultItem::Deserialize(const pugi::xml_node& element) {
    Text = XmlUtils::Text(element);
    HubId = XmlUtils::GetAttribute(element, "HubId");
}

// The names must match what Tag returns in each class, whose own Deserialize then fills the item.
// Groups call this for each child, so nested items come back too; an unknown name gives null,
// which they skip.
Ref<ResultItem> ResultItem::GetItem(const pugi::xml_node& element) {
    const QString tag = XmlUtils::Name(element);
    const Ref<ResultItem> item = tag == "text"        ? Make<ResultItem>()
                                 : tag == "responses" ? Make<ResultResponse>()
                                 : tag == "sound"     ? Make<ResultSound>()
                                 : tag == "data"      ? Make<ResultGroup>()
                                 : tag == "result"    ? Ref<ResultItem>(Make<Results>())
                                                      : nullptr;
    if (item)
        item->Deserialize(element);
    return item;
}

}
