#pragma once

#include "framework/FontDef.h"
#include "framework/NativeSprite.h"
#include "framework/NativeText.h"

namespace Quenlow {

class GroupBox;
class HighlightBox;

/// A text on the screen. It takes the size of its letters, so that others can be placed by its bounds.
class Text : public NativeSprite {
public:
    /// Without font or colour it takes those of the view.
    void Init(View& view, TextResource* text, FontDef* font = nullptr, std::optional<Quenlow::Color> color = {});
    /// Breaks into lines at the width and is exactly as wide.
    void Init(View& view, TextResource* text, double maxWidth, TextJustify justify, FontDef* font = nullptr,
              std::optional<Quenlow::Color> color = {});
    /// Placed by the group box, below what it holds already.
    void Init(GroupBox& group, TextResource* text);

    virtual Ref<TextResource> Value() const { return _textResource; }
    virtual void SetValue(TextResource* value) { SetValue(value, false); }
    QString ToString() const;
    /// Shown in capitals.
    bool Caps() const { return _caps; }
    void SetCaps(bool caps);

    void SetMaxWidth(double maxWidth, Quenlow::TextJustify justify);
    Quenlow::TextJustify TextJustify() const { return _nativeText->TextJustify(); }
    void SetTextJustify(Quenlow::TextJustify justify);
    Quenlow::Padding Padding() const { return _nativeText->Padding(); }
    void SetPadding(const Quenlow::Padding& padding);
    Quenlow::TextWrapping TextWrapping() const { return _nativeText->TextWrapping(); }
    void SetTextWrapping(Quenlow::TextWrapping wrapping) { _nativeText->SetTextWrapping(wrapping); }
    Ref<FontDef> Font() const { return _nativeText->FontDef(); }
    void SetFont(FontDef* font);

    /// The colour of the letters; emoji keep their own.
    Quenlow::Color Color() const override { return _nativeText->TextColor(); }
    void SetColor(Quenlow::Color color) override;
    void SetColor(Quenlow::Color color, Quenlow::Color background);

    virtual bool TextShadow() const { return _nativeText->Shadow().on; }
    virtual void SetTextShadow(bool shadow);
    Quenlow::Color TextShadowColor() const { return Quenlow::Color::FromNative(_nativeText->Shadow().color); }
    void SetTextShadowColor(Quenlow::Color color);
    bool TextOutline() const { return _nativeText->Outline().on; }
    void SetTextOutline(bool outline);
    void SetTextOutlineColor(Quenlow::Color color);
    void SetTextOutlineOffset(Point offset);

    const std::vector<Engine::TextLine>& LineInfo() const { return _nativeText->LineInfo(); }
    int LineCount() const { return _nativeText->LineCount(); }

    /// A dotted frame around the text.
    virtual bool Highlight() const { return bool(_highlight); }
    virtual void SetHighlight(bool highlight);

    void Purge() override;

protected:
    ~Text() override;

private:
    void SetValue(TextResource* value, bool forceRebuild);
    void Remeasure();

    Ref<NativeText> _nativeText;
    Ref<TextResource> _textResource;
    Ref<HighlightBox> _highlight;
    bool _caps = false;
};

}
