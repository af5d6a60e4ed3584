#pragma once

#include "files/XmlUtils.h"
#include "geometry/Color.h"

namespace Quenlow {

/// Everything written inside an element, also inside the elements in it.
inline QString AllText(const pugi::xml_node& element) {
    QString text;
    for (const pugi::xml_node& child : element.children())
        text += child.type() == pugi::node_element ? AllText(child) : QString::fromUtf8(child.value());
    return text;
}

/// The element's "color"; a transparent one when it has none.
inline Color ReadColor(const pugi::xml_node& element) {
    const QString text = XmlUtils::GetAttribute(element, "color");
    return text.isEmpty() ? Color() : Color::Parse(text);
}

}
