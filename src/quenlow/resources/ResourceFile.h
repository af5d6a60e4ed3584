#pragma once

#include "engine/Texture.h"
#include "resources/TextTable.h"

#include <QByteArray>

#include <map>
#include <utility>
#include <vector>

namespace Quenlow {

namespace Engine {
class Clip;
class Font;
}

class FontResource;
class Resource;
class SoundResource;
class SpriteResource;
class VideoResource;
class XmlDocument;

/// The language that the device is set to.
struct DeviceLanguage {
    /// "en"
    QString code;
    /// "en-GB"
    QString culture;
};

/// A catalogue of packaged assets below one folder, and the texts that belong to it. What isn't there is logged and
/// gives null or nothing.
class ResourceFile : public Object {
public:
    /// Layers of a picture in their order: the name of each and its file.
    using Layers = std::vector<std::pair<QString, QString>>;

    /// Its folder in `assets/` is what follows the last "Resources" in the path; with nothing behind that, it is all of
    /// `assets/`. With texts, they are translated into the language of the device at once.
    void Init(const QString& path, const TextTable& texts = {});

    /// For messages.
    const QString& FullPathname() const { return _fullPathname; }
    /// Where its assets lie in the package.
    const QString& Folder() const { return _folder; }
    /// A translated twin of this catalogue, whose pictures and sounds go first.
    const Ref<ResourceFile>& Localization() const { return _localization; }

    virtual Ref<Engine::Texture> GetBitmap(const SpriteResource& resource);
    virtual Ref<Engine::Picture> GetSprite(const SpriteResource& resource);
    /// All pictures of one file.
    virtual std::vector<Ref<Engine::Picture>> GetSprites(const SpriteResource& resource);
    virtual std::vector<Ref<Engine::Picture>> GetSprites(const QString& folder, const Layers& layers);
    virtual std::map<QString, Ref<Engine::Picture>> GetSpriteLayers(const QString& folder, const Layers& layers);
    /// Speech is looked for in the chosen language first, also under what it says.
    virtual Ref<Engine::Clip> GetSound(const SoundResource& resource);
    /// Where a packaged film lies.
    virtual QString GetVideo(const VideoResource& resource);
    /// A missing typeface is replaced by the program's own.
    virtual Ref<Engine::Font> GetFont(const FontResource& resource);
    virtual QByteArray GetBytes(const Resource& resource);
    /// With the blanks between elements, which belong to what students read.
    virtual Ref<XmlDocument> GetXml(const Resource& resource);
    virtual bool VerifyResourceExists(const QString& folder, const QString& filename);

    static DeviceLanguage GetDeviceLanguage();
    /// Changes the texts for students, and the translated pictures and sounds, to the language "de", "en" ...
    void SetLanguage(const QString& id);

    /// With "/" between folders and none at the ends.
    static QString NativePath(QString path);
    /// One path below another, unless it begins with "/".
    static QString Join(const QString& folder, const QString& path);

private:
    void InitSystemLanguage();

    QString _path, _fullPathname, _folder;
    TextTable _texts;
    Ref<ResourceFile> _localization;
};

}
