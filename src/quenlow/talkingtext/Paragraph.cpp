/*
 * Builds paragraphs, and the pictures and captions that go with them, from XML or from ready
 * parts, and answers questions about the whole by asking the phrases. Reading goes from the
 * outside in: a paragraph makes its illustrations and phrases, an illustration makes its captions,
 * and a caption is again a paragraph with a place and a style. The vocabulary and the actor are
 * handed down on the way, and a nearer actor attribute replaces the one from further out.
 */
#include "talkingtext/Paragraph.h"

#include "files/Error.h"
#include "resources/SpriteResource.h"
#include "talkingtext/XmlContent.h"

#include <QStringList>

#include <numeric>
#include <stdexcept>

namespace Quenlow {

namespace {

/// The place of a name in a list that starts at 1; 0 for any other.
int IndexOf(const QString& name, const QStringList& names) {
    // `indexOf` gives -1 for an unknown name, which becomes 0, the `None` of both enums that are
    // read this way. The comparison is case-sensitive.
    return int(names.indexOf(name)) + 1;
}

ParagraphLayout ReadLayout(const pugi::xml_node& element) {
    // The names must stand in the order of `ParagraphLayout`, because the position is cast to it:
    // "top-left" is at index 4, so it gives 5, `TopLeft`. A new layout has to go into both lists
    // at the same place.
    return ParagraphLayout(
        IndexOf(XmlUtils::GetAttribute(element, "layout"),
                {"top", "left", "right", "bottom", "top-left", "top-right", "bottom-left", "bottom-right"}));
}

Justify ReadJustify(const pugi::xml_node& element) {
    const QString name = XmlUtils::GetAttribute(element, "justify").toLower();
    return name == "center" ? Justify::Center : name == "left-flush" ? Justify::LeftNoIndent : Justify::Left;
}

}

void Paragraph::Init(const pugi::xml_node& element, Vocabulary* vocabulary, const QString& actor, bool ignoreTimeCode) {
    using namespace XmlUtils;
    if (!element)
        throw std::invalid_argument("paragraph cannot be null");
    Id = GetAttribute(element, "id");
    Actor = GetAttribute(element, "actor", actor);
    Spacing = GetDoubleAttribute(element, "spacing", 1);
    LineHeight = GetDoubleAttribute(element, "line_height", 1);
    Offset = Point(GetIntAttribute(element, "offsetX", 0), GetIntAttribute(element, "offsetY", 0));
    Center = GetBoolAttribute(element, "center", false);
    Justify = ReadJustify(element);
    Layout = ReadLayout(element);
    // Illustrations get the actor that was passed in, phrases the paragraph's own, which may come
    // from its attribute.
    for (const pugi::xml_node& child : element.children("illustration"))
        _illustrations.push_back(Make<Illustration>(child, vocabulary, actor));
    for (const pugi::xml_node& child : element.children("phrase"))
        _phrases.push_back(Make<Phrase>(child, vocabulary, Actor, ignoreTimeCode));
}

void Paragraph::Init(const QString& id, std::vector<Ref<Phrase>> phrases, const QString& actor) {
    Id = id;
    Actor = actor;
    _phrases = std::move(phrases);
    // An empty list is reported but kept, and the paragraph stays usable.
    if (_phrases.empty())
        Error::WriteLine("no phrases: id = " + id);
}

void Paragraph::Init(const QString& id, std::vector<Ref<Phrase>> phrases,
                     std::vector<Ref<Illustration>> illustrations) {
    Init(id, std::move(phrases));
    _illustrations = std::move(illustrations);
}

// Only what `Paragraph` itself holds is copied, so `Clone` on an `Opener` gives a plain paragraph
// without the image.
void Paragraph::Init(const Paragraph& other) {
    Id = other.Id;
    Actor = other.Actor;
    Spacing = other.Spacing;
    LineHeight = other.LineHeight;
    Layout = other.Layout;
    Center = other.Center;
    Justify = other.Justify;
    Offset = other.Offset;
    _illustrations = other._illustrations;
    for (const Ref<Phrase>& phrase : other._phrases)
        _phrases.push_back(phrase->Clone());
}

// Counts the pieces that the phrases hold, so a bullet and a hidden word count too, and
// "well-known" in plain text counts as two.
int Paragraph::Wordcount() const {
    return std::accumulate(_phrases.begin(), _phrases.end(), 0,
                           [](int count, const Ref<Phrase>& phrase) { return count + phrase->Count(); });
}

TimeCode Paragraph::TimeCodeAll() const {
    const auto timed = [](const Ref<Phrase>& phrase) { return phrase->TimeCode.has_value(); };
    const auto first = std::find_if(_phrases.begin(), _phrases.end(), timed);
    if (first == _phrases.end())
        return {};
    // Phrases without a time are skipped from both ends: with none, 2–4, none, 5–7 the answer is
    // 2–7. The search from the back can't fail, since the one from the front found something. The
    // phrases are expected in the order in which they are spoken; nothing is sorted here.
    return {(*first)->TimeCode->AudioStart,
            (*std::find_if(_phrases.rbegin(), _phrases.rend(), timed))->TimeCode->AudioEnd};
}

// True as well for a paragraph without phrases, as `all_of` is for an empty range; the same holds
// for `Talks`.
bool Paragraph::SupportsTalkingWord() const {
    return std::all_of(_phrases.begin(), _phrases.end(),
                       [](const Ref<Phrase>& phrase) { return phrase->SupportsTalkingWord(); });
}

bool Paragraph::Talks() const {
    return std::all_of(_phrases.begin(), _phrases.end(), [](const Ref<Phrase>& phrase) { return phrase->Talks(); });
}

QString Paragraph::ToString() const {
    QStringList texts;
    for (const Ref<Phrase>& phrase : _phrases)
        texts += phrase->ToString();
    return texts.join(' ');
}

void IllustrationCaption::Init(const pugi::xml_node& element, Vocabulary* vocabulary, const QString& actor) {
    using namespace XmlUtils;
    const bool balloon = GetAttribute(element, "style") == "balloon";
    // Without a vocabulary no recordings are looked up for the words, which is what keeps the text
    // in a box from speaking word by word.
    Paragraph::Init(element, balloon ? vocabulary : nullptr, actor);
    Style = balloon ? IllustrationCaptionStyle::Balloon : IllustrationCaptionStyle::Box;
    // The same attribute is read by `Paragraph::Init` into `Center`, but with the default false. A
    // caption that doesn't mention it thus has `Center` false and is still justified to the
    // centre.
    Justification =
        GetBoolAttribute(element, "center", true) ? Quenlow::Justify::Center : Quenlow::Justify::LeftNoIndent;
    // A negative size becomes 0 and so leaves the choice to the page.
    FontSize = std::max(0, GetIntAttribute(element, "fontSize", 0));
    Bounds = Rect(GetIntAttribute(element, "x", 0), GetIntAttribute(element, "y", 0),
                  GetIntAttribute(element, "width", 0), GetIntAttribute(element, "height", 0));
}

void Illustration::Init(const pugi::xml_node& element, Vocabulary* vocabulary, const QString& actor) {
    using namespace XmlUtils;
    Filename = GetAttribute(element, "filename");
    // Only a missing attribute is reported, not an empty one. The illustration is kept either way.
    if (!element.attribute("filename"))
        Error::WriteLine("Illustration misssing filename: " + AllText(element));
    Scale = GetDoubleAttribute(element, "scale", 1);
    Placement = IllustrationPlacement(IndexOf(GetAttribute(element, "placement"), {"top", "left", "right", "bottom"}));
    for (const pugi::xml_node& child : element.children("caption"))
        Captions.push_back(Make<IllustrationCaption>(child, vocabulary, GetAttribute(child, "actor", actor)));
}

void Illustration::Init(const QString& filename, IllustrationPlacement placement, double scale) {
    Filename = filename;
    Placement = placement;
    Scale = scale;
}

void Opener::Init(const QString& id, std::vector<Ref<Phrase>> phrases, SpriteResource* image) {
    Paragraph::Init(id, std::move(phrases));
    Image = image;
}

}
