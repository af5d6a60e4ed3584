/*
 * Supplies typefaces from the catalogue or from the device. The three named fonts are made at
 * their first use and then shared, so nothing is created at program start.
 */
#include "resources/FontResource.h"

#include "resources/Embedded.h"

namespace Quenlow {

void FontResource::Init(ResourceFile* file, const QString& folder, const QString& name, const QString& familyName,
                        bool alreadyBold) {
    Resource::Init(file, folder, name);
    _familyName = familyName;
    _alreadyBold = alreadyBold;
}

Ref<FontResource> FontResource::ItcStone() {
    static const Ref<FontResource> font =
        Embedded::GetEmbeddedFont("ITCStoneSansQuenlow-Med", "ITC Stone Sans Quenlow");
    return font;
}

Ref<FontResource> FontResource::LucidaSans() {
    static const Ref<FontResource> font = Embedded::GetEmbeddedFont("LSANS.TTF", "Lucida Sans");
    return font;
}

Ref<FontResource> FontResource::Emoji() {
    static const Ref<FontResource> font = Embedded::GetEmbeddedFont("emoji.fontsettings", "ITC Emoji");
    return font;
}

Ref<Engine::Font> FontResource::FontSource() const {
    // Asks the file given to `Init`, which therefore can't be null here.
    return File()->GetFont(*this);
}

void OsFontResource::Init(const QString& familyName, int size, bool alreadyBold) {
    _familyName = familyName;
    _alreadyBold = alreadyBold;
    _size = size;
    // The font is made from the name alone; the size is only stored for those who ask.
    _font = Make<Engine::Font>(familyName);
}

}
