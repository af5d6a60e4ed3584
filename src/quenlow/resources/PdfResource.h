#pragma once

#include "resources/Resource.h"

namespace Quenlow {

/// Names a document that is packaged page by page, as pictures.
class PdfResource : public Resource {
public:
    void Init(ResourceFile* file, const QString& folder, const QString& name, bool page2IsCopyright, int pngPages);

    bool Page2IsCopyright() const { return _page2IsCopyright; }
    int PngPages() const { return _pngPages; }

private:
    bool _page2IsCopyright = false;
    int _pngPages = 0;
};

}
