/*
 * Turns the name of a picture into pixels, frames and a graphic that shows them. The shorter Init
 * overloads all end in the longest one, which takes a first type from the name; SpritesSource
 * later uses that type to choose between pixels in memory or on disk and the resource file.
 * CreateNative and LoadNative both go through Show, and Show through SpritesSource, so a picture
 * that can't be found reaches them as null.
 */
#include "resources/SpriteResource.h"

#include "engine/Image.h"
#include "engine/Node.h"
#include "files/Error.h"
#include "files/XmlUtils.h"
#include "resources/Embedded.h"

#include <QFile>
#include <QIODevice>

#include <algorithm>
#include <stdexcept>

namespace Quenlow {

SpriteResource::SpriteResource() = default;
SpriteResource::~SpriteResource() = default;

void SpriteResource::Init(ResourceFile* file, const QString& folder, const QString& name, Size defaultSize,
                          Point defaultPos, HighlightResource* highlight, std::optional<Rect> highlightArea) {
    Resource::Init(file, folder, name);
    _defaultSize = defaultSize;
    _defaultPos = defaultPos;
    _highlightInfo = highlight;
    _highlightArea = highlightArea;
    // Only the test for .svg ignores letter case: Cat.SVG becomes Svg, but Cat.Sprite.XML is not
    // read as layers.
    if (name.endsWith(".svg", Qt::CaseInsensitive))
        _type = SpriteType::Svg;
    else if (name.endsWith(".sprite.xml") || name.endsWith(".button.xml"))
        ReadLayers();
}

void SpriteResource::Init(ResourceFile* file, const QString& folder, const QString& name, Point defaultPos,
                          HighlightResource* highlight, std::optional<Rect> highlightArea) {
    Init(file, folder, name, Size::Empty(), defaultPos, highlight, highlightArea);
}

void SpriteResource::Init(ResourceFile* file, const QString& folder, const QString& name, HighlightResource* highlight,
                          std::optional<Rect> highlightArea) {
    Init(file, folder, name, Size::Empty(), {}, highlight, highlightArea);
}

void SpriteResource::Init(ResourceFile* file, const QString& folder, const QString& name, HighlightShape highlight,
                          std::optional<Rect> highlightArea) {
    Init(file, folder, name, GetHighlightResource(highlight), highlightArea);
}

void SpriteResource::Init(ResourceFile* file, const QString& folder, const QStringList& files,
                          HighlightResource* highlight, std::optional<Rect> highlightArea) {
    // For an empty list value(0) gives an empty name, where indexing would be out of range. The
    // first file also becomes the name that error messages show.
    Init(file, folder, files.value(0), highlight, highlightArea);
    // Has to follow the call above, which sets Svg when the first file ends in .svg.
    _type = SpriteType::MultipleImages;
    for (const QString& name : files) {
        const QStringList looks = {"Up", "Down", "Rollover", "Disabled"};
        // The look must stand in parentheses with the same letter case: Ok(Down).png is the look
        // Down, while Ok(down).png matches none and is left out.
        const auto look =
            std::find_if(looks.begin(), looks.end(), [&](const QString& id) { return name.contains('(' + id + ')'); });
        if (look == looks.end())
            continue;
        // Keeps one file for each look, the last one given. A(Up), A(Down), B(Up) leaves Down with
        // A(Down), then Up with B(Up).
        std::erase_if(_layers, [&](const auto& layer) { return layer.first == *look; });
        _layers.push_back({*look, name});
    }
}

void SpriteResource::Init(ResourceFile* file, const QString& folder, const QStringList& files, HighlightShape highlight,
                          std::optional<Rect> highlightArea) {
    Init(file, folder, files, GetHighlightResource(highlight), highlightArea);
}

void SpriteResource::Init(Point defaultPos) {
    // With an empty name SpritesSource finds nothing and reports no error.
    Init(nullptr, "", "", defaultPos);
}

void SpriteResource::Init(Engine::Texture& texture, const QString& name) {
    Init(name);
    _rawTexture = &texture;
    // An empty name leaves the texture the name it already has; any other renames the caller's own
    // object.
    if (!name.isEmpty())
        texture.SetName(name);
}

void SpriteResource::Init(const QString& name) {
    Init(nullptr, "", name);
    // Set last, so that it replaces whatever type the ending of the name led to.
    _type = SpriteType::Raw;
}

// Needs the file, folder and name that Resource::Init stores, so Init calls it last. Without a
// document the type is still a set of files, with no layers in it.
void SpriteResource::ReadLayers() {
    _type = SpriteType::MultipleImages;
    const Ref<XmlDocument> document = Make<XmlResource>(File(), Folder(), Filename())->Document();
    if (!document)
        return;
    for (const pugi::xml_node& layer : document->Root().children("layer")) {
        const QString id = XmlUtils::GetAttribute(layer, "id");
        // SpriteLayers hands out pictures by id, so two layers can't share one. A second layer
        // called Up throws, and the exception leaves Init.
        if (id.isNull() ||
            std::any_of(_layers.begin(), _layers.end(), [&](const auto& other) { return other.first == id; }))
            throw std::invalid_argument("layers without an id of their own: " + FullPathname().toStdString());
        _layers.push_back({id, XmlUtils::GetAttribute(layer, "filename")});
    }
}

Ref<HighlightResource> SpriteResource::HighlightInfo() const {
    return _highlightInfo;
}

void SpriteResource::SetHighlightShape(HighlightShape shape) {
    _highlightInfo = GetHighlightResource(shape);
}

bool SpriteResource::IsValid() const {
    // Pixels in memory count as valid even when there is no name.
    return _rawTexture || Resource::IsValid();
}

Ref<Engine::Texture> SpriteResource::BitmapSource() {
    if (_rawTexture)
        return _rawTexture;
    if (File()) {
        if (const Ref<Engine::Texture> texture = File()->GetBitmap(*this))
            return texture;
    } else if (QFile file(DiskPath()); file.open(QIODevice::ReadOnly)) {
        try {
            // Kept, so that later calls return this texture without reading the disk again.
            _rawTexture = Make<Engine::Texture>(file.readAll(), Filename());
            return _rawTexture;
        } catch (const std::exception& exception) {
            // Pixels that can't be decoded are reported here and again below as not found; the
            // caller gets null, not the exception.
            Error::WriteLine(QString::fromUtf8(exception.what()));
        }
    }
    Error::WriteLine("SpriteResource.BitmapSource: Texture not found! " + FullPathname());
    return nullptr;
}

std::vector<Ref<Engine::Picture>> SpriteResource::SpritesSource() {
    std::vector<Ref<Engine::Picture>> sprites;
    // A plain picture outside a resource file takes the same way as pixels in memory: the whole
    // texture becomes a single frame.
    const bool isOnDisk = _type == SpriteType::Image && !File() && !Filename().isEmpty();
    if (_type == SpriteType::Raw || isOnDisk) {
        if (const Ref<Engine::Texture> texture = BitmapSource())
            sprites.push_back(Make<Engine::Picture>(*texture, texture->Name()));
    } else if (File()) {
        sprites =
            _type == SpriteType::MultipleImages ? File()->GetSprites(Folder(), _layers) : File()->GetSprites(*this);
    }
    if (sprites.empty() && !Filename().isEmpty())
        Error::WriteLine("SpriteResource.SpritesSource: sprites not found! " + FullPathname());
    return sprites;
}

std::map<QString, Ref<Engine::Picture>> SpriteResource::SpriteLayers() {
    if (_type != SpriteType::MultipleImages || !File())
        return {};
    const std::map<QString, Ref<Engine::Picture>> sprites = File()->GetSpriteLayers(Folder(), _layers);
    if (sprites.empty())
        Error::WriteLine("SpriteResource.SpritesLayers: sprites not found! " + FullPathname());
    return sprites;
}

Ref<Engine::Graphic> SpriteResource::CreateNative() {
    const Ref<Engine::Image> image = Make<Engine::Image>();
    // The image is returned even if Show finds no picture for it.
    Show(*image);
    return image;
}

void SpriteResource::LoadNative(Engine::Graphic& graphic, Engine::Node& node) {
    const Ref<Engine::Picture> sprite = Show(graphic);
    // Without a picture the node keeps the size it had.
    if (!sprite)
        return;
    // Pictures so named were drawn at twice the size at which they are shown.
    const double scale = _type != SpriteType::Raw && AssetPath().endsWith("-2x") ? 0.5 : 1;
    // A default size wins and is not scaled. Otherwise a picture of 200 by 100 whose path ends in
    // -2x gives the node 100 by 50.
    const QSizeF size = _defaultSize.IsEmpty() ? sprite->Size() * scale : _defaultSize.Native();
    node.SetPreferredWidth(size.width());
    node.SetPreferredHeight(size.height());
}

Ref<Engine::Picture> SpriteResource::Show(Engine::Graphic& graphic) {
    auto* image = dynamic_cast<Engine::Image*>(&graphic);
    if (!image) {
        Error::WriteLine("SpriteResource.LoadNative: graphic type is not supported for loading!");
        return nullptr;
    }
    const std::vector<Ref<Engine::Picture>> sprites = SpritesSource();
    if (sprites.empty())
        return nullptr;
    image->SetSource(sprites.front());
    image->SetSliced(sprites.front()->IsSliced());
    return sprites.front();
}

Ref<HighlightResource> SpriteResource::GetHighlightResource(HighlightShape shape) {
    // The order must follow the numbers of HighlightShape: RoundedRect8 is 2 and takes the third
    // frame.
    static const Ref<HighlightResource> frames[] = {
        Embedded::HighlightRect(),      Embedded::HighlightRRect4(),       Embedded::HighlightRRect8(),
        Embedded::HighlightRRect10(),   Embedded::HighlightRRect14(),      Embedded::HighlightRRect16(),
        Embedded::HighlightRRect21(),   Embedded::HighlightRRect26(),      Embedded::HighlightCircle64(),
        Embedded::HighlightCircle132(), Embedded::HighlightEllipse96By59()};
    // The cast turns a negative value into a huge one, so this single test rejects both ends of
    // the range.
    return size_t(shape) < std::size(frames) ? frames[size_t(shape)] : nullptr;
}

}
