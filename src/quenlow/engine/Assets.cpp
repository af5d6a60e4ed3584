/*
 * Finds packaged files by their path without the ending, and by kind, and shares the pictures and
 * typefaces made from them. The first request of any sort walks through the folders and loads
 * every typeface, whereas a picture is read when it is first asked for. Pictures then stay in the
 * store until UnloadUnused() finds that nobody else holds them. A path that isn't found gives an
 * empty result, not an error.
 */
#include "engine/Assets.h"

#include "engine/Log.h"

#include <QCoreApplication>
#include <QDir>
#include <QDirIterator>
#include <QFile>
#include <QFontDatabase>
#include <QIODevice>

#include <algorithm>
#include <map>

namespace Quenlow::Engine {

namespace {

AssetKind KindOf(const QString& ending) {
    static const std::map<QString, AssetKind> kinds = {
        {"svg", AssetKind::Picture}, {"png", AssetKind::Picture}, {"jpg", AssetKind::Picture},
        {"flac", AssetKind::Sound},  {"wav", AssetKind::Sound},   {"ogg", AssetKind::Sound},
        {"mp3", AssetKind::Sound},   {"ttf", AssetKind::Font},    {"otf", AssetKind::Font},
        {"mp4", AssetKind::Video},   {"webm", AssetKind::Video}};
    // Endings count in either case, so "PNG" is a picture; an unknown one makes the file plain
    // data.
    const auto found = kinds.find(ending.toLower());
    return found == kinds.end() ? AssetKind::Data : found->second;
}

/// One file in the package.
struct Asset {
    AssetKind kind;
    QString file;
};

/// What is packaged, and what of it is loaded.
class Store {
public:
    explicit Store(const QStringList& roots) {
        for (const QString& root : roots)
            for (QDirIterator files(root, QDir::Files, QDirIterator::Subdirectories); files.hasNext();) {
                const QString file = files.next();
                const QString ending = files.fileInfo().suffix();
                // Below the root "assets", the file "assets/ui/box.png" becomes "ui/box": one more
                // character is cut for the slash and one for the dot. A root must therefore come
                // without a slash at its end.
                Add(file.mid(root.size() + 1).chopped(ending.isEmpty() ? 0 : ending.size() + 1), KindOf(ending), file);
            }
    }

    const Asset* Find(const QString& path, AssetKind kind) const {
        // A picture and a sound may share a path. Equal keys keep the order in which they were
        // added, so the first match wins, and with it the earlier root.
        const auto [first, last] = _assets.equal_range(path);
        const auto found = std::find_if(
            first, last, [kind](const auto& entry) { return kind == AssetKind::Any || entry.second.kind == kind; });
        return found == last ? nullptr : &found->second;
    }

    std::map<QString, std::vector<Ref<Picture>>> pictures;
    std::map<QString, Ref<Engine::Font>> fonts;

private:
    void Add(const QString& path, AssetKind kind, const QString& file) {
        _assets.insert({path, {kind, file}});
        // All at once, so that words inside drawings have their letters, too.
        if (kind == AssetKind::Font)
            AddFont(path, file);
    }

    void AddFont(const QString& path, const QString& file) {
        // A file that Qt can't load has no families, which is how the failure shows.
        const QStringList families = QFontDatabase::applicationFontFamilies(QFontDatabase::addApplicationFont(file));
        if (families.isEmpty())
            Log::Write(LogKind::Error, "not a typeface: " + file);
        else
            fonts.insert({path, Make<Engine::Font>(families.first())});
    }

    std::multimap<QString, Asset> _assets;
};

// Built on first use. Away from Android that needs a running QCoreApplication, since the default
// folder is found from the program's own.
Store& Packaged() {
    static Store store(Assets::DefaultRoots());
    return store;
}

}

bool Assets::Has(const QString& path, AssetKind kind) {
    return Packaged().Find(path, kind);
}

QString Assets::File(const QString& path, AssetKind kind) {
    const Asset* asset = Packaged().Find(path, kind);
    return asset ? asset->file : QString();
}

QByteArray Assets::Read(const QString& path, AssetKind kind) {
    QFile file(File(path, kind));
    return !file.fileName().isEmpty() && file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
}

std::vector<Ref<Picture>> Assets::Pictures(const QString& path) {
    std::map<QString, std::vector<Ref<Picture>>>& loaded = Packaged().pictures;
    if (const auto found = loaded.find(path); found != loaded.end())
        return found->second;
    if (!Has(path, AssetKind::Picture))
        return {};
    // An empty result is kept as well, and isn't read again until UnloadUnused() has removed it.
    return loaded[path] = Picture::ReadAll(Read(path, AssetKind::Picture), path);
}

Ref<Font> Assets::Font(const QString& path) {
    const std::map<QString, Ref<Engine::Font>>& fonts = Packaged().fonts;
    const auto found = fonts.find(path);
    return found == fonts.end() ? nullptr : found->second;
}

void Assets::UnloadUnused() {
    std::map<QString, std::vector<Ref<Picture>>>& loaded = Packaged().pictures;
    for (auto& [path, pictures] : loaded) {
        // Letting go of the store's own references shows who else holds a frame: what can still be
        // locked afterwards is in use.
        const std::vector<Weak<Picture>> frames(pictures.begin(), pictures.end());
        pictures.clear();
        for (const Weak<Picture>& frame : frames)
            if (const Ref<Picture> shown = frame.Lock())
                pictures.push_back(shown);
        // Frames stay together or go together. If one of three is still held, the entry is
        // dropped, and the next request reads all three anew; the holder keeps its old one.
        if (pictures.size() < frames.size())
            pictures.clear();
    }
    // Removed only now, as erasing an entry inside the loop would invalidate its iterator.
    std::erase_if(loaded, [](const auto& entry) { return entry.second.empty(); });
}

void Assets::SetRoots(const QStringList& folders) {
    // The default folders are still walked first if nothing was asked for before. Pictures and
    // typefaces already handed out live on with their holders.
    Packaged() = Store(folders);
}

QStringList Assets::DefaultRoots() {
#ifdef Q_OS_ANDROID
    return {"assets:"};
#else
    const QString program = QCoreApplication::applicationDirPath();
    const QString beside = program + "/assets";
    // A folder beside the program wins. Otherwise "/opt/x/bin" leads to a folder under
    // "/opt/x/share", whether it exists or not; if it doesn't, the store is empty.
    return {QDir(beside).exists() ? beside : QDir::cleanPath(program + "/../share/kopari/assets")};
#endif
}

}
