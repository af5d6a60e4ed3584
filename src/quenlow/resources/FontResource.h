#pragma once

#include "engine/Font.h"
#include "resources/Resource.h"

namespace Quenlow {

/// A typeface that texts can be written in.
class IFontResource {
public:
    virtual ~IFontResource() = default;

    virtual QString FamilyName() const = 0;
    /// Its letters are bold as they are.
    virtual bool AlreadyBold() const = 0;
    virtual Ref<Engine::Font> FontSource() const = 0;
};

/// A typeface that is packaged with the program. Most are called after the one that their pages were drawn with; which
/// free typeface stands in for it is listed in `assets/fonts.tsv`.
class FontResource : public Resource, public IFontResource {
public:
    void Init(ResourceFile* file, const QString& folder, const QString& name, const QString& familyName,
              bool alreadyBold);

    /// What dialogs are written in.
    static Ref<FontResource> ItcStone();
    /// What activities are written in, and the replacement for any that is missing.
    static Ref<FontResource> LucidaSans();
    /// Small pictures among the letters.
    static Ref<FontResource> Emoji();

    QString FamilyName() const override { return _familyName; }
    bool AlreadyBold() const override { return _alreadyBold; }
    Ref<Engine::Font> FontSource() const override;

private:
    QString _familyName;
    bool _alreadyBold = false;
};

/// A typeface of the device.
class OsFontResource : public Object, public IFontResource {
public:
    void Init(const QString& familyName, int size, bool alreadyBold);

    QString FamilyName() const override { return _familyName; }
    bool AlreadyBold() const override { return _alreadyBold; }
    int Size() const { return _size; }
    Ref<Engine::Font> FontSource() const override { return _font; }

private:
    QString _familyName;
    bool _alreadyBold = false;
    int _size = 0;
    Ref<Engine::Font> _font;
};

}
