/*
 * Stores two facts about a paged document beside the paths that Resource::Init works out.
 */
#include "resources/PdfResource.h"

namespace Quenlow {

void PdfResource::Init(ResourceFile* file, const QString& folder, const QString& name, bool page2IsCopyright,
                       int pngPages) {
    Resource::Init(file, folder, name);
    _page2IsCopyright = page2IsCopyright;
    _pngPages = pngPages;
}

}
