#pragma once

#include "geometry/Rect.h"
#include "talkingtext/Phrase.h"
#include "talkingtext/TalkingStyles.h"

namespace Quenlow {

class Illustration;
class SpriteResource;

enum class ParagraphLayout { None, Top, Left, Right, Bottom, TopLeft, TopRight, BottomLeft, BottomRight };

/// What one talking text shows and speaks. Layout, centring, offset, spacing and justification are wishes to the page
/// that places it.
class Paragraph : public Object {
public:
    /// Reads an element of any name with "illustration" and "phrase" elements. Without a vocabulary the words can't be
    /// spoken alone. Throws what `Phrase` throws.
    void Init(const pugi::xml_node& element, Vocabulary* vocabulary, const QString& actor = {},
              bool ignoreTimeCode = false);
    void Init(const QString& id, std::vector<Ref<Phrase>> phrases, const QString& actor = {});
    void Init(const QString& id, std::vector<Ref<Phrase>> phrases, std::vector<Ref<Illustration>> illustrations);
    /// A copy with phrases of its own, but the same illustrations.
    void Init(const Paragraph& other);
    Ref<Paragraph> Clone() const { return Make<Paragraph>(*this); }

    const std::vector<Ref<Phrase>>& GetPhrases() const { return _phrases; }
    const std::vector<Ref<Illustration>>& GetIllustrations() const { return _illustrations; }
    int Count() const { return int(_phrases.size()); }
    int Wordcount() const;
    /// From the first phrase that is spoken to the last.
    TimeCode TimeCodeAll() const;
    bool SupportsTalkingWord() const;
    bool Talks() const;
    QString ToString() const;

    QString Id;
    QString Actor;
    double Spacing = 1;
    double LineHeight = 1;
    ParagraphLayout Layout = ParagraphLayout::None;
    bool Center = false;
    Quenlow::Justify Justify = Quenlow::Justify::Left;
    Point Offset;

private:
    std::vector<Ref<Phrase>> _phrases;
    std::vector<Ref<Illustration>> _illustrations;
};

enum class IllustrationCaptionStyle { Balloon, Box };

/// A text on a picture. Only in balloons do the words speak.
class IllustrationCaption : public Paragraph {
public:
    void Init(const pugi::xml_node& element, Vocabulary* vocabulary, const QString& actor);

    /// 0: as the page likes.
    int FontSize = 0;
    Rect Bounds;
    IllustrationCaptionStyle Style = IllustrationCaptionStyle::Box;
    Quenlow::Justify Justification = Quenlow::Justify::Center;
};

enum class IllustrationPlacement { None, Top, Left, Right, Bottom, Center };

class Illustration : public Object {
public:
    void Init(const pugi::xml_node& element, Vocabulary* vocabulary, const QString& actor = {});
    void Init(const QString& filename, IllustrationPlacement placement, double scale);

    QString Filename;
    IllustrationPlacement Placement = IllustrationPlacement::None;
    double Scale = 1;
    std::vector<Ref<IllustrationCaption>> Captions;
};

/// The beginning of a text, with a picture.
class Opener : public Paragraph {
public:
    void Init(const QString& id, std::vector<Ref<Phrase>> phrases, SpriteResource* image);

    Ref<SpriteResource> Image;
};

}
