/*
 * Joins a text resource to the native text that draws it and keeps the sprite as large as the
 * measured letters. Setters that affect the measure pass the change down and then call
 * `Remeasure`; colours and effects are passed down alone. `Init` has to run first, since nearly
 * everything here works on the native text it creates.
 */
#include "framework/Text.h"

#include "controls/GroupBox.h"
#include "framework/HighlightBox.h"
#include "framework/LookAndFeel.h"
#include "framework/View.h"
#include "resources/TextResource.h"

namespace Quenlow {

Text::~Text() = default;

void Text::Init(View& view, TextResource* text, FontDef* font, std::optional<Quenlow::Color> color) {
    const Ref<Engine::Graphic> area = CreateImage();
    NativeSprite::Init(view, *area);
    SetBackColor(Colors::Transparent());
    const Ref<FontDef> shown = font ? Ref<FontDef>(font) : view.DefaultFont();
    _nativeText = Make<NativeText>(*SceneObject());
    _nativeText->SetFontDef(shown);
    _nativeText->SetTextColor(color.value_or(view.DefaultFontColor()));
    // Forced, because an empty value equals what the new native text already holds and would
    // otherwise never be measured.
    SetValue(text, true);
}

void Text::Init(View& view, TextResource* text, double maxWidth, Quenlow::TextJustify justify, FontDef* font,
                std::optional<Quenlow::Color> color) {
    Init(view, text, font, color);
    SetMaxWidth(maxWidth, justify);
}

void Text::Init(GroupBox& group, TextResource* text) {
    // The group must already be on a view, whose fonts and scene the text uses.
    Init(*group.Owner(), text, group.Font(), group.Color());
    group.AutoPlace(*this, 0);
}

QString Text::ToString() const {
    return _textResource ? _textResource->Text() : QString();
}

void Text::SetValue(TextResource* value, bool forceRebuild) {
    // Null turns into the empty resource, so after `Init` there is a resource to read from.
    _textResource = value ? Ref<TextResource>(value) : TextResource::Empty();
    // Capitals are made for display only. The resource keeps its spelling, which is how
    // `SetCaps(false)` can bring it back.
    const QString shown = _caps ? _textResource->Text().toUpper() : _textResource->Text();
    // Compares what is shown, not the resource: another resource with the same letters is kept but
    // costs no layout.
    if (shown == _nativeText->Text() && !forceRebuild)
        return;
    _nativeText->SetText(shown);
    Remeasure();
}

void Text::Remeasure() {
    _nativeText->RebuildLayout();
    // Without this the bounds would still be those of the old letters, and whatever is placed by
    // them would be off.
    SetSize(_nativeText->Size());
}

void Text::SetCaps(bool caps) {
    _caps = caps;
    SetValue(_textResource, false);
}

void Text::SetMaxWidth(double maxWidth, Quenlow::TextJustify justify) {
    _nativeText->SetMaxWidth(maxWidth, justify);
    Remeasure();
}

void Text::SetTextJustify(Quenlow::TextJustify justify) {
    if (justify == TextJustify())
        return;
    _nativeText->SetTextJustify(justify);
    Remeasure();
}

void Text::SetPadding(const Quenlow::Padding& padding) {
    if (padding == Padding())
        return;
    _nativeText->SetPadding(padding);
    Remeasure();
}

void Text::SetFont(FontDef* font) {
    // A null font, one without a native font, or the very same object leaves the text as it is. An
    // equal but separate font object does count as a change.
    if (!font || !font->Font() || font == Font().Get())
        return;
    _nativeText->SetFontDef(font);
    Remeasure();
}

void Text::SetColor(Quenlow::Color color) {
    _nativeText->SetTextColor(color);
}

void Text::SetColor(Quenlow::Color color, Quenlow::Color background) {
    SetColor(color);
    SetBackColor(background);
}

void Text::SetTextShadow(bool shadow) {
    // Reads the whole effect and writes it back, so switching it on or off keeps its colour and
    // offset. The setters below do the same for their own part.
    Engine::Effect effect = _nativeText->Shadow();
    effect.on = shadow;
    _nativeText->SetShadow(effect);
}

void Text::SetTextShadowColor(Quenlow::Color color) {
    Engine::Effect effect = _nativeText->Shadow();
    effect.color = color.Native();
    _nativeText->SetShadow(effect);
}

void Text::SetTextOutline(bool outline) {
    Engine::Effect effect = _nativeText->Outline();
    effect.on = outline;
    _nativeText->SetOutline(effect);
}

void Text::SetTextOutlineColor(Quenlow::Color color) {
    Engine::Effect effect = _nativeText->Outline();
    effect.color = color.Native();
    _nativeText->SetOutline(effect);
}

void Text::SetTextOutlineOffset(Point offset) {
    Engine::Effect effect = _nativeText->Outline();
    effect.offset = offset.Native();
    _nativeText->SetOutline(effect);
}

void Text::SetHighlight(bool highlight) {
    if (highlight == Highlight())
        return;
    if (!highlight) {
        // The member is emptied before the frame is purged, so `Highlight` is false from then on.
        std::exchange(_highlight, nullptr)->Purge();
        return;
    }
    _highlight =
        Make<HighlightBox>(*Owner(), Width(), Height(), LookAndFeel::Colors::Highlight(), 2, HighlightBoxStyle::Dotted);
    _highlight->MoveWith(this, 0, 0, 1);
}

void Text::Purge() {
    NativeSprite::Purge();
    // The frame is a sprite of its own and is taken away with the text; the exchange keeps a
    // second call from purging it again.
    if (const Ref<HighlightBox> frame = std::exchange(_highlight, nullptr))
        frame->Purge();
}

}
