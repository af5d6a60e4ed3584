#pragma once

#include "core/Ref.h"

#include <QString>

#include <pugixml.hpp>

namespace Quenlow {

/// An XML document that several can share. A new one has no root element.
class XmlDocument : public Object {
public:
    void Init() {}
    /// With an empty root element.
    void Init(const char* rootName) { _document.append_child(rootName); }
    /// A copy.
    void Init(const XmlDocument& other) { _document.reset(other._document); }

    /// The root element; tests false when there is none.
    pugi::xml_node Root() const { return _document.document_element(); }
    pugi::xml_document& Native() { return _document; }

    /// Reads a file's content. Throws when it isn't XML, and is empty then. Blanks between two elements are dropped,
    /// unless they may separate words.
    void Parse(const QByteArray& content, bool keepsBlanks = false);
    QByteArray ToBytes() const;

private:
    pugi::xml_document _document;
};

}
