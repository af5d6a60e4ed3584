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
    void Init(const XmlDocument& other) {
        _document.reset(other._document);
        _isStandIn = other._isStandIn;
    }

    /// The root element; tests false when there is none.
    pugi::xml_node Root() const { return _document.document_element(); }
    pugi::xml_document& Native() { return _document; }

    /// Reads a file's content. Throws when it isn't XML, or has far more levels than any file of the program. What
    /// stood before the fault is there then. Blanks between two elements are dropped, unless they may separate words.
    void Parse(const QByteArray& content, bool keepsBlanks = false);
    /// Whoever reads a document goes down into it level by level, and can't do so without end.
    bool HasTooManyLevels();
    QByteArray ToBytes() const;

    /// Stands in for a file that can't be read at the moment, and so must never be saved in its place.
    bool IsStandIn() const { return _isStandIn; }
    void SetIsStandIn() { _isStandIn = true; }

private:
    pugi::xml_document _document;
    bool _isStandIn = false;
};

}
