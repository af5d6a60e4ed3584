#include "framework/CanvasSprite.h"

#include "framework/FontDef.h"
#include "framework/RectUtils.h"
#include "framework/Text.h"
#include "framework/View.h"
#include "resources/TextResource.h"

namespace Quenlow {

CanvasSprite::~CanvasSprite() = default;

void CanvasSprite::Init(View& view, Quenlow::Canvas& canvas) {
    NativeSprite::Init(view, *canvas.CreateNative());
    _canvas = &canvas;
    SetSize(canvas.Size());
}

void CanvasSprite::Init(View& view, double width, double height) {
    Init(view, *Make<Quenlow::Canvas>(width, height));
}

void CanvasSprite::Init(View& view, double width, double height, Quenlow::Color color) {
    Init(view, *Make<Quenlow::Canvas>(width, height, color));
}

void CanvasSprite::Clear(std::optional<Quenlow::Color> color) {
    _canvas->Fill(color.value_or(Colors::Transparent()));
    PurgeTexts();
}

void CanvasSprite::Clear(double width, double height, std::optional<Quenlow::Color> color) {
    _canvas->Clear(width, height, color.value_or(Colors::Transparent()));
    SetSize({width, height});
    PurgeTexts();
}

void CanvasSprite::PurgeTexts() {
    for (const Ref<Text>& text : std::exchange(_texts, {}))
        text->Purge();
}

Ref<Text> CanvasSprite::AddString(const QString& text, FontDef* font, Quenlow::Color color, double x, double y) {
    const Ref<View> view = Owner();
    if (!view)
        return nullptr;
    _texts.push_back(Make<Text>(*view, Make<TextResource>(text), font, color));
    _texts.back()->MoveWith(this, x, y, 1);
    return _texts.back();
}

Ref<Text> CanvasSprite::AddString(const QString& text, FontDef* font, Quenlow::Color color, const Rect& bounds) {
    const Ref<Text> label = AddString(text, font, color, 0, 0);
    if (label)
        label->SetLocation(RectUtils::Centered(label->Size(), bounds).Location());
    return label;
}

}
