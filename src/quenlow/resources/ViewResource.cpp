/*
 * Finds a screen's layout file and turns its XML into sprite and button resources. Init settles
 * which file the view stands for, and the two readers depend on that choice. Each of them reads
 * the layout anew through ReadLayout and keeps nothing in the view. GetSpriteList gives ids alone,
 * while GetInfo fills a whole ViewLayout.
 */
#include "resources/ViewResource.h"

#include "files/Error.h"
#include "files/XmlUtils.h"
#include "resources/ButtonResource.h"
#include "resources/XmlResource.h"

namespace Quenlow {

namespace {

constexpr Quenlow::Size UsualSize(1368, 768);

// Null also for a view that Init resolved to an ".svg", since only ".view.xml" files hold a
// layout.
Ref<XmlDocument> ReadLayout(const ViewResource& view) {
    if (!view.Filename().endsWith(".view.xml") || !view.IsValid())
        return nullptr;
    return Make<XmlResource>(view.File(), view.Folder(), view.Filename())->Document();
}

/// A list of layers may tell the shape in place of the layout.
QString ShapeOf(const ViewResource& view, const pugi::xml_node& sprite, const QString& filename) {
    const QString shape = XmlUtils::GetAttribute(sprite, "shape");
    // The sprite's own attribute wins, and the second file is opened only when that is empty and
    // the picture is itself XML.
    if (!shape.isEmpty() || !filename.endsWith("xml"))
        return shape;
    const Ref<XmlDocument> layers = Make<XmlResource>(view.File(), view.Folder(), filename)->Document();
    return layers ? XmlUtils::GetAttribute(layers->Root(), "shape") : QString();
}

}

void ViewResource::Init(ResourceFile& file, const QString& folder, const QString& name) {
    // For "Home" this is the folder "Home" inside the given one, where "Home.view.xml" is tried
    // before "Home.svg". If neither is there, the name is kept as given.
    const QString inner = ResourceFile::Join(folder, name);
    if (!file.VerifyResourceExists(folder, name))
        for (const char* ending : {".view.xml", ".svg"})
            if (file.VerifyResourceExists(inner, name + ending))
                return Resource::Init(&file, inner, name + ending);
    Resource::Init(&file, folder, name);
}

QStringList ViewResource::GetSpriteList(bool onlyIfTheyHaveShapes) const {
    QStringList ids;
    const Ref<XmlDocument> layout = ReadLayout(*this);
    if (!layout)
        return ids;
    for (const pugi::xml_node& sprite : layout->Root().children("sprite")) {
        const QString id = XmlUtils::GetAttribute(sprite, "id"), filename = XmlUtils::GetAttribute(sprite, "filename");
        // Unlike GetInfo, this leaves out pictures whose file is missing, and it does not look at
        // buttons.
        if (id.isEmpty() || filename.isEmpty() || !File()->VerifyResourceExists(Folder(), filename))
            continue;
        if (!onlyIfTheyHaveShapes || !ShapeOf(*this, sprite, filename).isEmpty())
            ids.push_back(id);
    }
    return ids;
}

bool ViewResource::GetInfo(ViewLayout& layout) const {
    // Cleared first, so a caller who gets false holds an empty layout and not an earlier one.
    layout = {};
    const Ref<XmlDocument> document = ReadLayout(*this);
    if (!document || !document->Root())
        return false;
    const pugi::xml_node root = document->Root();
    layout.Size = {XmlUtils::GetDoubleAttribute(root, "width", UsualSize.Width),
                   XmlUtils::GetDoubleAttribute(root, "height", UsualSize.Height)};
    if (const QString backdrop = XmlUtils::GetAttribute(root, "filename"); !backdrop.isEmpty())
        layout.Backdrop = Make<SpriteResource>(File(), Folder(), backdrop);
    for (const pugi::xml_node& element : root.children()) {
        const QString kind = XmlUtils::Name(element), id = XmlUtils::GetAttribute(element, "id"),
                      filename = XmlUtils::GetAttribute(element, "filename");
        // With a filename ending in ".xml" an empty id will do as long as it isn't null; others
        // need a real one.
        const bool isButton = kind == "button", isNamed = filename.endsWith(".xml") ? !id.isNull() : !id.isEmpty();
        if ((!isButton && kind != "sprite") || filename.isEmpty() || !isNamed)
            continue;
        // The first element with an id keeps it; later ones are logged and dropped.
        if (layout.Sprites.contains(id)) {
            Error::WriteLine("ViewResource duplicate id: " + id);
            continue;
        }
        const Point place(XmlUtils::GetDoubleAttribute(element, "x", 0), XmlUtils::GetDoubleAttribute(element, "y", 0));
        layout.Sprites[id] = isButton ? Ref<SpriteResource>(Make<ButtonResource>(File(), Folder(), filename, place))
                                      : Make<SpriteResource>(File(), Folder(), filename, place);
    }
    return true;
}

}
