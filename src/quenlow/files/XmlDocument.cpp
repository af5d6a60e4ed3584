#include "files/XmlDocument.h"

#include <QByteArray>

#include <stdexcept>

namespace Quenlow {

void XmlDocument::Parse(const QByteArray& content, bool keepsBlanks) {
    const unsigned options = pugi::parse_default | (keepsBlanks ? pugi::parse_ws_pcdata : 0);
    const pugi::xml_parse_result result = _document.load_buffer(content.constData(), size_t(content.size()), options);
    if (result)
        return;
    _document.reset();
    throw std::runtime_error(result.description());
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
