#pragma once

#include "geometry/Rect.h"
#include "resources/Resource.h"
#include "resources/ResourceFile.h"

#include <QStringList>

#include <optional>

namespace Quenlow {

namespace Engine {
class Graphic;
class Node;
}

class HighlightResource;

/// How a picture is stored: in one file that may hold several frames, as a drawing, as a set of files, or as pixels in
/// memory or in a file on disk.
enum class SpriteType { Image = 0, Svg = 1, MultipleImages = 2, Raw = 3 };

/// The built-in frames by which switch scanning shows an item.
enum class HighlightShape {
    Rect = 0,
    RoundedRect4 = 1,
    RoundedRect8 = 2,
    RoundedRect10 = 3,
    RoundedRect14 = 4,
    RoundedRect16 = 5,
    RoundedRect21 = 6,
    RoundedRect26 = 7,
    Circle64 = 8,
    Circle132 = 9,
    Ellipse96x59 = 10
};

/// Names a picture, and tells how it is shown: its size and place unless others are given, and the frame around it.
class SpriteResource : public Resource {
public:
    SpriteResource();
    void Init(ResourceFile* file, const QString& folder, const QString& name, HighlightResource* highlight = nullptr,
              std::optional<Rect> highlightArea = {});
    void Init(ResourceFile* file, const QString& folder, const QString& name, HighlightShape highlight,
              std::optional<Rect> highlightArea = {});
    void Init(ResourceFile* file, const QString& folder, const QString& name, Point defaultPos,
              HighlightResource* highlight = nullptr, std::optional<Rect> highlightArea = {});
    void Init(ResourceFile* file, const QString& folder, const QString& name, Size defaultSize, Point defaultPos = {},
              HighlightResource* highlight = nullptr, std::optional<Rect> highlightArea = {});
    /// One file for each look of a button, which its name tells: "(Up)", "(Down)", "(Rollover)" or "(Disabled)".
    void Init(ResourceFile* file, const QString& folder, const QStringList& files,
              HighlightResource* highlight = nullptr, std::optional<Rect> highlightArea = {});
    void Init(ResourceFile* file, const QString& folder, const QStringList& files, HighlightShape highlight,
              std::optional<Rect> highlightArea = {});
    /// Only a place, without a picture.
    void Init(Point defaultPos);
    /// Pixels in memory.
    void Init(Engine::Texture& texture, const QString& name);
    /// A file on disk.
    void Init(const QString& name);

    /// Drawn with a shadow behind it.
    bool Shadow = false;
    /// Whether several frames are the looks of a button; they may also be the sides of a coin.
    bool FramesAreLooks = true;

    SpriteType Type() const { return _type; }
    /// Empty for the picture's natural size.
    Size DefaultSize() const { return _defaultSize; }
    Point DefaultPos() const { return _defaultPos; }
    /// The frame that switch scanning draws; null for none.
    Ref<HighlightResource> HighlightInfo() const;
    void SetHighlightShape(HighlightShape shape);
    /// The part of the picture that is framed, from its top left corner; all of it when there is none.
    const std::optional<Rect>& HighlightArea() const { return _highlightArea; }

    bool IsValid() const override;
    /// The picture as pixels.
    Ref<Engine::Texture> BitmapSource();
    /// Its frames, in order.
    std::vector<Ref<Engine::Picture>> SpritesSource();
    /// Its frames by the names of their layers, for a set of files.
    std::map<QString, Ref<Engine::Picture>> SpriteLayers();

    /// A new graphic that shows the picture.
    Ref<Engine::Graphic> CreateNative();
    /// Shows the picture in a graphic, and gives the node its size.
    void LoadNative(Engine::Graphic& graphic, Engine::Node& node);

    /// Null for a value that is no shape.
    static Ref<HighlightResource> GetHighlightResource(HighlightShape shape);

protected:
    ~SpriteResource() override;

private:
    void ReadLayers();
    Ref<Engine::Picture> Show(Engine::Graphic& graphic);

    SpriteType _type = SpriteType::Image;
    Size _defaultSize = Size::Empty();
    Point _defaultPos;
    Ref<HighlightResource> _highlightInfo;
    std::optional<Rect> _highlightArea;
    ResourceFile::Layers _layers;
    Ref<Engine::Texture> _rawTexture;
};

}
