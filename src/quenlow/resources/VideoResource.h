#pragma once

#include "resources/Resource.h"

namespace Quenlow {

/// Names a film, by its file name alone, and tells its size in pixels.
class VideoResource : public Resource {
public:
    void Init(const QString& filename, int nativeWidth, int nativeHeight);

    /// Where the film lies in the package; empty when it isn't there.
    QString File() const;
    int NativeWidth() const { return _nativeWidth; }
    int NativeHeight() const { return _nativeHeight; }

private:
    int _nativeWidth = 0, _nativeHeight = 0;
};

}
