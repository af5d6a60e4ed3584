#include "resources/VideoResource.h"

namespace Quenlow {

void VideoResource::Init(const QString& filename, int nativeWidth, int nativeHeight) {
    Resource::Init(nullptr, "", filename);
    _nativeWidth = nativeWidth;
    _nativeHeight = nativeHeight;
}

}
