/*
 * Loads packaged assets by the paths that resources work out from their catalogue's folder.
 * SetLanguage may attach a second catalogue, _localization, which GetSprite, GetSprites and
 * GetSound ask before they fall back to their own folder; bitmaps, fonts and data are read without
 * it. Init translates the texts into the device's language, and SetLanguage later exchanges only
 * those for the user's language. Both also translate the texts of SystemLanguage, which belong to
 * no single catalogue.
 */
#include "resources/ResourceFile.h"

#include "engine/Assets.h"
#include "engine/Clip.h"
#include "engine/Scene.h"
#include "files/Error.h"
#include "files/XmlDocument.h"
#include "resources/Embedded.h"
#include "resources/SpeechResource.h"
#include "resources/SystemLanguage.h"
#include "resources/VideoResource.h"

namespace Quenlow {

namespace {

// Turns a failed load into a log entry and an empty list, so callers only have to deal with an
// empty result.
std::vector<Ref<Engine::Picture>> LoadPictures(const Resource& resource) {
    try {
        return Engine::Assets::Pictures(resource.AssetPath());
    } catch (const std::exception& exception) {
        Error::WriteLine(QString::fromUtf8(exception.what()));
        return {};
    }
}

/// The name under which a translated recording lies: what it says, in plain small letters.
QString SpokenName(const TextResource& text) {
    // "Où ça" becomes "ou ca"; blanks and punctuation stay. A replaced letter stands in none of
    // the lists, so the rest of the loop leaves it alone.
    static const std::pair<QChar, QStringView> accents[] = {{'a', u"àáâãäå"}, {'c', u"ç"},      {'e', u"èéêë"},
                                                            {'i', u"ìíîï"},   {'o', u"ðòóôõö"}, {'n', u"ñ"},
                                                            {'u', u"ùúûü"},   {'y', u"ýÿ"},     {'b', u"þ"}};
    QString name = text.Text().toLower();
    for (QChar& letter : name)
        for (const auto& [plain, accented] : accents)
            if (accented.contains(letter))
                letter = plain;
    return name;
}

// Without a file or a document the texts stay as they are.
void TranslateFrom(XmlResource* file, const TextTable& texts, LanguageId language) {
    if (const Ref<XmlDocument> document = file ? file->Document() : nullptr)
        SystemLanguage::Translate(texts, language, document->Root());
}

// The region goes first: for "en-GB" and "en", the translation for "en" is used only when there is
// none for "en-GB".
Ref<XmlResource> BuiltInTranslation(const QString& culture, const QString& code) {
    const Ref<XmlResource> regional = Embedded::Languages::Lookup(culture);
    return regional ? regional : Embedded::Languages::Lookup(code);
}

}

void ResourceFile::Init(const QString& path, const TextTable& texts) {
    _path = path;
    const QString root = NativePath(path);
    _fullPathname = Join("Assets", root);
    const QString resources = "Resources";
    // "Game/Resources/Math/" gives the folder "Math" and, for messages,
    // "Assets/Game/Resources/Math". Without "Resources" the whole path is the folder.
    const qsizetype found = root.lastIndexOf(resources);
    _folder = NativePath(found < 0 ? root : root.mid(found + resources.size()));
    _texts = texts;
    // A catalogue without texts, such as the translated one that SetLanguage makes, translates
    // nothing when it is made.
    if (!_texts.empty())
        InitSystemLanguage();
}

// Backslashes are changed first, so that the tests for a slash at either end find them too:
// "\Icons\Small\" becomes "Icons/Small".
QString ResourceFile::NativePath(QString path) {
    path.replace('\\', '/');
    if (path.startsWith('/'))
        path.remove(0, 1);
    if (path.endsWith('/'))
        path.chop(1);
    return path;
}

// An empty part adds no slash: "" and "a" give "a", and so do "a" and "". "a" and "/b" give "/b".
QString ResourceFile::Join(const QString& folder, const QString& path) {
    if (path.isEmpty())
        return folder;
    if (folder.isEmpty() || path.startsWith('/'))
        return path;
    return folder + (folder.endsWith('/') ? "" : "/") + path;
}

// Takes the first picture of the file, and doesn't look into the translated catalogue as GetSprite
// does.
Ref<Engine::Texture> ResourceFile::GetBitmap(const SpriteResource& resource) {
    const std::vector<Ref<Engine::Picture>> pictures = LoadPictures(resource);
    return pictures.empty() ? nullptr : pictures.front()->Source();
}

Ref<Engine::Picture> ResourceFile::GetSprite(const SpriteResource& resource) {
    if (_localization) {
        // The resource has to be made anew, because its asset path is built from the folder of the
        // catalogue it belongs to.
        const Ref<SpriteResource> translated =
            Make<SpriteResource>(_localization, resource.Folder(), resource.Filename());
        if (const Ref<Engine::Picture> sprite = _localization->GetSprite(*translated))
            return sprite;
    }
    const std::vector<Ref<Engine::Picture>> pictures = LoadPictures(resource);
    return pictures.empty() ? nullptr : pictures.front();
}

std::vector<Ref<Engine::Picture>> ResourceFile::GetSprites(const SpriteResource& resource) {
    if (_localization) {
        const Ref<SpriteResource> translated =
            Make<SpriteResource>(_localization, resource.Folder(), resource.Filename());
        // Once the translated catalogue has the file, its answer counts, even when that is an
        // empty list.
        if (translated->IsValid())
            return _localization->GetSprites(*translated);
    }
    return LoadPictures(resource);
}

// Layers without a picture are left out, so a place in the result needn't be the same place in
// `layers`. Each layer may come from the translated catalogue.
std::vector<Ref<Engine::Picture>> ResourceFile::GetSprites(const QString& folder, const Layers& layers) {
    std::vector<Ref<Engine::Picture>> sprites;
    for (const auto& [id, filename] : layers)
        if (const Ref<Engine::Picture> sprite = GetSprite(*Make<SpriteResource>(this, folder, filename)))
            sprites.push_back(sprite);
    return sprites;
}

// The map is sorted by the names of the layers, not in the order they are drawn. When a name
// occurs twice, the last picture found is kept.
std::map<QString, Ref<Engine::Picture>> ResourceFile::GetSpriteLayers(const QString& folder, const Layers& layers) {
    std::map<QString, Ref<Engine::Picture>> sprites;
    for (const auto& [id, filename] : layers)
        if (const Ref<Engine::Picture> sprite = GetSprite(*Make<SpriteResource>(this, folder, filename)))
            sprites[id] = sprite;
    return sprites;
}

Ref<Engine::Clip> ResourceFile::GetSound(const SoundResource& resource) {
    if (_localization) {
        // Asks for a sound only where there is one, so that a missing recording leads on to the
        // next attempt.
        const auto translated = [&](const SoundResource& twin) {
            return twin.IsValid() ? _localization->GetSound(twin) : nullptr;
        };
        if (const Ref<Engine::Clip> clip = translated(
                *Make<SoundResource>(_localization, resource.Folder(), resource.Filename(), resource.Type())))
            return clip;
        // Speech gets a second chance under the name made from its words. When that fails too, the
        // gap is logged and the recording of this catalogue is played instead.
        if (const auto* speech = dynamic_cast<const SpeechResource*>(&resource)) {
            const QString name = SpokenName(*speech->Text());
            if (const Ref<Engine::Clip> clip =
                    translated(*Make<SpeechResource>(_localization, resource.Folder(), name, speech->Text())))
                return clip;
            Error::WriteLine("Missing translated speech... " + name + ", " + speech->Text()->NativeText());
        }
    }
    const QByteArray content = Engine::Assets::Read(resource.AssetPath(), Engine::AssetKind::Sound);
    return content.isNull() ? nullptr : Engine::Clip::Decode(content, resource.FullPathname());
}

QString ResourceFile::GetVideo(const VideoResource& resource) {
    return resource.File();
}

Ref<Engine::Font> ResourceFile::GetFont(const FontResource& resource) {
    if (const Ref<Engine::Font> font = Engine::Assets::Font(resource.AssetPath()))
        return font;
    Error::WriteLine("Font not loaded!: " + resource.FullPathname());
    // Comparing addresses keeps the replacement from being asked to stand in for itself when it is
    // the one that is missing.
    const Ref<FontResource> replacement = FontResource::LucidaSans();
    // Without any typeface of its own the program writes in that of the device.
    return replacement == &resource ? Make<Engine::Font>("sans-serif") : replacement->FontSource();
}

QByteArray ResourceFile::GetBytes(const Resource& resource) {
    const QByteArray bytes = Engine::Assets::Read(resource.AssetPath(), Engine::AssetKind::Data);
    if (bytes.isNull())
        Error::WriteLine("ResourceFile.GetBytes failed to load: " + resource.FullPathname());
    return bytes;
}

// A missing asset and one that can't be parsed both give null; only the message in the log tells
// them apart.
Ref<XmlDocument> ResourceFile::GetXml(const Resource& resource) {
    const QByteArray bytes = Engine::Assets::Read(resource.AssetPath(), Engine::AssetKind::Data);
    if (bytes.isNull()) {
        Error::WriteLine("ResourceFile.GetXml failed to load: " + resource.FullPathname());
        return nullptr;
    }
    const Ref<XmlDocument> document = Make<XmlDocument>();
    try {
        document->Parse(bytes, true);
    } catch (const std::exception&) {
        Error::WriteLine("Error loading: " + resource.FullPathname());
        return nullptr;
    }
    return document;
}

// The ending plays no part: the lookup goes by the asset path, from which Resource::Init has
// removed it.
bool ResourceFile::VerifyResourceExists(const QString& folder, const QString& filename) {
    return Make<Resource>(this, folder, filename)->IsValid();
}

// "en-GB" gives the code "en"; a culture without a hyphen is its own code. Before there is a
// scene, the device counts as "en-US".
DeviceLanguage ResourceFile::GetDeviceLanguage() {
    const Ref<Engine::Scene> scene = Engine::Scene::Current();
    const QString culture = scene ? scene->Device().Culture() : "en-US";
    return {culture.section('-', 0, 0), culture};
}

// Needs _texts to be set already. The same built-in translation serves the general texts and those
// of this catalogue.
void ResourceFile::InitSystemLanguage() {
    const DeviceLanguage device = GetDeviceLanguage();
    const Ref<XmlResource> translation = BuiltInTranslation(device.culture, device.code);
    TranslateFrom(translation, SystemLanguage::Texts(), LanguageId::SystemLanguage);
    TranslateFrom(translation, _texts, LanguageId::SystemLanguage);
}

// On a device set to "en-GB", "en" is looked for in "Languages/en-GB" and then in "Languages/en",
// as "en.xml" in both. There "de" has no culture, so only "Languages/de" is tried. A catalogue
// without texts ignores the call.
void ResourceFile::SetLanguage(const QString& id) {
    if (_texts.empty())
        return;
    // Dropped before the search, so that a language without a folder falls back to this
    // catalogue's own pictures and sounds, not to those of the language before.
    _localization = nullptr;
    const DeviceLanguage device = GetDeviceLanguage();
    // The words of a region are right only where the device speaks that language.
    const QString culture = id == device.code ? device.culture : QString();
    // The old translation goes first; otherwise texts that the new one lacks would stay in the
    // previous language.
    SystemLanguage::RemoveTranslation(_texts, LanguageId::UserLanguage);
    SystemLanguage::RemoveTranslation(SystemLanguage::Texts(), LanguageId::UserLanguage);
    TranslateFrom(BuiltInTranslation(culture, id), SystemLanguage::Texts(), LanguageId::UserLanguage);
    // Here the texts are left as they are without a translation. On a device with another language
    // the culture is empty, so "en" still goes on to the search.
    if (id == "en" && culture == "en-US")
        return;
    const QString filename = id + ".xml";
    for (const QString& name : {culture, id}) {
        const QString folder = "Languages/" + name;
        if (name.isEmpty() || !VerifyResourceExists(folder, filename))
            continue;
        // Built from the original path, not from _folder, because Init looks for "Resources"
        // again: "Resources/Math" leads to the folder "Math/Languages/de".
        _localization = Make<ResourceFile>(Join(_path, folder));
        TranslateFrom(Make<XmlResource>(_localization, "", filename), _texts, LanguageId::UserLanguage);
        return;
    }
}

}
