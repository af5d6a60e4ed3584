#pragma once

#include "engine/Texture.h"

#include <functional>

namespace Quenlow {

/// What the device offers for files outside the program: other programs that take them, and its collection of photos.
class NativeFile {
public:
    /// One photo of a page: where it stands on the page, how many the page holds, and how many photos there are.
    using NativePhotoCallback =
        std::function<void(int page, int pos, int pageTotal, int totalPhotos, Engine::Texture& texture)>;

    /// Lets people send a file to somebody. False when the device can't.
    static bool NativeShare(const QString& filename, const QString& message);
    /// Opens a file in the program made for it. False when there is none.
    static bool FileLaunch(const QString& path);

    /// The program runs as it was installed by its people, without a store's fences.
    static bool IsSandboxed() { return false; }
    static bool IsFromAppStore() { return false; }
    /// Asks for leave to see the device's collection of photos. False where nobody needs to be asked.
    static bool GetPhotoAuthorization(const std::function<void(bool authorized)>&) { return false; }

    /// A photo the right way up, no larger than the program needs it; null for a file that is no picture.
    static Ref<Engine::Texture> ReadPhoto(const QString& file);
    /// Brings the photos of one page, counted from 0, the newest first, one in each frame. Only the last request is
    /// answered, and only while the listener is there.
    static void PhotoLoader(int page, int itemsPerPage, Object* listener, const NativePhotoCallback& callback);
};

}
