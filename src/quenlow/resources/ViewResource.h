#pragma once

#include "geometry/Size.h"
#include "resources/Resource.h"

#include <QStringList>

#include <map>

namespace Quenlow {

class SpriteResource;

/// What a view file tells of a screen.
struct ViewLayout {
    Quenlow::Size Size;
    /// Null for none.
    Ref<SpriteResource> Backdrop;
    /// Pictures and buttons by their ids, with their places.
    std::map<QString, Ref<SpriteResource>> Sprites;
};

/// Names the layout of a whole screen, drawn in a design tool: a file "<name>.view.xml", in the folder or in one below
/// it that is called like the view.
class ViewResource : public Resource {
public:
    void Init(ResourceFile& file, const QString& folder, const QString& name);

    /// The ids of its pictures in order; on request only of those that tell a shape for switch scanning.
    QStringList GetSpriteList(bool onlyIfTheyHaveShapes) const;
    /// False when there is no layout.
    bool GetInfo(ViewLayout& layout) const;
};

}
