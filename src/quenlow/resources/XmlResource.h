#pragma once

#include "files/XmlDocument.h"
#include "resources/Resource.h"

namespace Quenlow {

/// Names a packaged XML document.
class XmlResource : public Resource {
public:
    /// Null when there is none, or when it can't be understood. Whoever needs it for long keeps it.
    Ref<XmlDocument> Document();

private:
    Weak<XmlDocument> _document;
};

}
