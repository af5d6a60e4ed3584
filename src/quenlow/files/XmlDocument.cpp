/*
 * Reads and writes XML with pugixml. When Parse() throws over a fault, the document keeps what was
 * read before it, less the last node; when the nesting is too deep, it is emptied instead.
 */
#include "files/XmlDocument.h"

#include <QByteArray>

#include <stdexcept>

namespace Quenlow {

namespace {

/// The element that the fault is in may have lost a part.
void RemoveLast(pugi::xml_node node) {
    // Goes down to the innermost last node and removes that one alone. In an empty document
    // nothing happens, as the document has no parent.
    while (node.last_child())
        node = node.last_child();
    node.parent().remove_child(node);
}

}

void XmlDocument::Parse(const QByteArray& content, bool keepsBlanks) {
    const unsigned options = pugi::parse_default | (keepsBlanks ? pugi::parse_ws_pcdata : 0);
    const pugi::xml_parse_result result = _document.load_buffer(content.constData(), size_t(content.size()), options);
    if (!result) {
        RemoveLast(_document);
        throw std::runtime_error(result.description());
    }
    if (!HasTooManyLevels())
        return;
    _document.reset();
    throw std::runtime_error("Too many levels");
}

bool XmlDocument::HasTooManyLevels() {
    struct Limit : pugi::xml_tree_walker {
        // Returning false stops the walk, and `traverse` then returns false, too.
        bool for_each(pugi::xml_node&) override { return depth() < 100; }
    } limit;
    return !_document.traverse(limit);
}

QByteArray XmlDocument::ToBytes() const {
    struct Writer : pugi::xml_writer {
        void write(const void* data, size_t size) override {
            bytes.append(static_cast<const char*>(data), qsizetype(size));
        }
        QByteArray bytes;
    } writer;
    _document.save(writer, "  ");
    return writer.bytes;
}

}
