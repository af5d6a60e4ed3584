/*
 * Hands files to other programs of the device and brings its photos page by page as small
 * textures. PhotoLoader stops the routine of the request before and starts a new one, which lists
 * the pictures folder, cuts out the wanted page and passes on one photo after each frame.
 */
#include "resources/NativeFile.h"

#include "engine/FileSharing.h"
#include "engine/Scene.h"

#include <QDir>
#include <QDirIterator>
#include <QImageReader>
#include <QStandardPaths>

#include <algorithm>

namespace Quenlow {

namespace {

/// The longer side of a photo, as the program shows it.
constexpr int PhotoPixels = 512;

// Sorts pairs of time and path downwards, so that photos of the same time still have a fixed order
// and pages don't overlap while the folder stays as it is.
QStringList AllPhotos() {
    std::vector<std::pair<QDateTime, QString>> photos;
    const QString folder = QStandardPaths::writableLocation(QStandardPaths::PicturesLocation);
    for (QDirIterator files(folder, {"*.jpg", "*.jpeg", "*.png"}, QDir::Files, QDirIterator::Subdirectories);
         files.hasNext();) {
        const QString file = files.next();
        photos.push_back({files.fileInfo().lastModified(), file});
    }
    std::sort(photos.begin(), photos.end(), std::greater());
    QStringList names;
    for (const auto& [date, file] : photos)
        names.push_back(file);
    return names;
}

// The arguments are taken by value, because the routine goes on after the call that started it has
// returned.
Engine::Routine BringPhotos(int page, int itemsPerPage, Weak<Object> listener,
                            NativeFile::NativePhotoCallback callback) {
    const QStringList photos = AllPhotos();
    // With 45 photos and 20 to a page, page 2 begins at photo 40 and holds 5. A page past the end
    // is empty, and the callback isn't called.
    const QStringList wanted = photos.mid(page * itemsPerPage, itemsPerPage);
    for (int pos = 0; pos < wanted.size(); ++pos) {
        co_await Engine::NextFrame();
        // The listener may have gone while the routine waited for the frame, so this is asked
        // again before each photo.
        if (!listener.Live())
            co_return;
        // A file that can't be read is left out, but keeps its place: the others don't move up,
        // and the totals still count it.
        if (const Ref<Engine::Texture> photo = NativeFile::ReadPhoto(wanted[pos]))
            callback(page, pos, int(wanted.size()), int(photos.size()), *photo);
    }
}

}

bool NativeFile::NativeShare(const QString& filename, const QString& message) {
    return Engine::FileSharing::Share(filename, message);
}

bool NativeFile::FileLaunch(const QString& path) {
    return Engine::FileSharing::Open(path);
}

Ref<Engine::Texture> NativeFile::ReadPhoto(const QString& file) {
    QImageReader reader(file);
    reader.setAutoTransform(true);
    // The size is read without decoding the photo: 4000 by 3000 becomes 512 by 384. As the limit
    // is a square, it holds just as well for a photo that is turned afterwards.
    if (const QSize size = reader.size(); std::max(size.width(), size.height()) > PhotoPixels)
        reader.setScaledSize(size.scaled(PhotoPixels, PhotoPixels, Qt::KeepAspectRatio));
    const QImage photo = reader.read();
    return photo.isNull() ? nullptr : Make<Engine::Texture>(photo);
}

void NativeFile::PhotoLoader(int page, int itemsPerPage, Object* listener, const NativePhotoCallback& callback) {
    // Shared by all callers, so a request for one listener also ends that of another. Being weak,
    // it doesn't keep a finished routine.
    static Weak<Engine::RunningRoutine> last;
    if (const Ref<Engine::RunningRoutine> running = last.Lock())
        running->Stop();
    last = Engine::Scene::RunRoutine(BringPhotos(page, itemsPerPage, listener, callback));
}

}
