/*
 * Holds its document only weakly: while someone keeps it, callers share it; afterwards it is
 * fetched again.
 */
#include "resources/XmlResource.h"

#include "resources/ResourceFile.h"

namespace Quenlow {

Ref<XmlDocument> XmlResource::Document() {
    if (const Ref<XmlDocument> document = _document.Lock())
        return document;
    const Ref<XmlDocument> document = File()->GetXml(*this);
    _document = document;
    return document;
}

}
