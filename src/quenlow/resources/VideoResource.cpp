/*
 * Keeps a film's name and size without a resource file or folder, and leaves finding it to the
 * engine's assets.
 */
#include "resources/VideoResource.h"

#include "engine/Assets.h"

namespace Quenlow {

void VideoResource::Init(const QString& filename, int nativeWidth, int nativeHeight) {
    Resource::Init(nullptr, "", filename);
    _nativeWidth = nativeWidth;
    _nativeHeight = nativeHeight;
}

QString VideoResource::File() const {
    return Engine::Assets::File(AssetPath(), Engine::AssetKind::Video);
}

}
