/*
 * Gathers what a button needs beyond its picture, namely a label and a sound for scanning. The
 * overloads of `Init` fill in what the caller left out and pass on to a fuller one, which hands
 * the picture to `SpriteResource` and keeps the caption itself. The sound isn't part of any `Init`
 * and is set separately.
 */
#include "resources/ButtonResource.h"

#include "controls/Caption.h"
#include "resources/HighlightResource.h"
#include "resources/SoundResource.h"

namespace Quenlow {

// Defaulted here, where the headers of the caption and the sound are included; the class header
// only declares those types.
ButtonResource::ButtonResource() = default;
ButtonResource::~ButtonResource() = default;

void ButtonResource::Init(ResourceFile* file, const QString& folder, const QString& name, Size defaultSize,
                          Point defaultPos, HighlightResource* highlight, std::optional<Rect> highlightArea,
                          ButtonCaption* caption) {
    // The base takes all but the caption.
    SpriteResource::Init(file, folder, name, defaultSize, defaultPos, highlight, highlightArea);
    _caption = caption;
}

void ButtonResource::Init(ResourceFile* file, const QString& folder, const QString& name, Point defaultPos,
                          HighlightResource* highlight, std::optional<Rect> highlightArea, ButtonCaption* caption) {
    // The empty size stands for one that wasn't given.
    Init(file, folder, name, Size::Empty(), defaultPos, highlight, highlightArea, caption);
}

void ButtonResource::Init(ResourceFile* file, const QString& folder, const QString& name, HighlightResource* highlight,
                          std::optional<Rect> highlightArea, ButtonCaption* caption) {
    Init(file, folder, name, Size::Empty(), {}, highlight, highlightArea, caption);
}

void ButtonResource::Init(ResourceFile* file, const QString& folder, const QString& name, HighlightShape highlight,
                          std::optional<Rect> highlightArea, ButtonCaption* caption) {
    // The shape is looked up first, so this call picks the overload that takes a resource and
    // doesn't call itself.
    Init(file, folder, name, GetHighlightResource(highlight), highlightArea, caption);
}

void ButtonResource::Init(ResourceFile* file, const QString& folder, const QStringList& files,
                          HighlightResource* highlight, std::optional<Rect> highlightArea, ButtonCaption* caption) {
    // A list of files comes without a size or a position.
    SpriteResource::Init(file, folder, files, highlight, highlightArea);
    _caption = caption;
}

void ButtonResource::Init(ResourceFile* file, const QString& folder, const QStringList& files, HighlightShape highlight,
                          std::optional<Rect> highlightArea, ButtonCaption* caption) {
    Init(file, folder, files, GetHighlightResource(highlight), highlightArea, caption);
}

void ButtonResource::Init(Point defaultPos, ButtonCaption* caption) {
    SpriteResource::Init(defaultPos);
    _caption = caption;
}

Ref<SoundResource> ButtonResource::ScanSpeakSound() const {
    return _scanSpeakSound;
}

void ButtonResource::SetScanSpeakSound(SoundResource* sound) {
    // Null takes the sound away again.
    _scanSpeakSound = sound;
}

Ref<ButtonCaption> ButtonResource::Caption() const {
    return _caption;
}

}
