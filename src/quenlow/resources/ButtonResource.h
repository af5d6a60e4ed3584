/*
 * Declares a sprite resource with a caption and a scanning sound. The overloads of `Init` differ
 * in the type of their third or fourth argument, which decides between one file or several, and
 * between a highlight, a position and a size.
 */
#pragma once

#include "resources/SpriteResource.h"

namespace Quenlow {

class ButtonCaption;
class SoundResource;

/// The pictures of a button in its several looks, its label, and what switch scanning says when it gets there.
class ButtonResource : public SpriteResource {
public:
    ButtonResource();
    // With three arguments and a single name only this overload fits, since the others need a
    // fourth.
    void Init(ResourceFile* file, const QString& folder, const QString& name, HighlightResource* highlight = nullptr,
              std::optional<Rect> highlightArea = {}, ButtonCaption* caption = nullptr);
    void Init(ResourceFile* file, const QString& folder, const QString& name, HighlightShape highlight,
              std::optional<Rect> highlightArea = {}, ButtonCaption* caption = nullptr);
    void Init(ResourceFile* file, const QString& folder, const QString& name, Point defaultPos,
              HighlightResource* highlight = nullptr, std::optional<Rect> highlightArea = {},
              ButtonCaption* caption = nullptr);
    // The position comes after the size here; a `Point` in fourth place selects the overload
    // without a size.
    void Init(ResourceFile* file, const QString& folder, const QString& name, Size defaultSize, Point defaultPos = {},
              HighlightResource* highlight = nullptr, std::optional<Rect> highlightArea = {},
              ButtonCaption* caption = nullptr);
    void Init(ResourceFile* file, const QString& folder, const QStringList& files,
              HighlightResource* highlight = nullptr, std::optional<Rect> highlightArea = {},
              ButtonCaption* caption = nullptr);
    void Init(ResourceFile* file, const QString& folder, const QStringList& files, HighlightShape highlight,
              std::optional<Rect> highlightArea = {}, ButtonCaption* caption = nullptr);
    /// Only a place and a label, without a picture.
    void Init(Point defaultPos, ButtonCaption* caption);

    /// Null for none.
    Ref<SoundResource> ScanSpeakSound() const;
    // May be called at any time after construction; until then there is no sound.
    void SetScanSpeakSound(SoundResource* sound);
    Ref<ButtonCaption> Caption() const;

protected:
    // Protected, so outside code can neither delete a button resource nor put one on the stack.
    ~ButtonResource() override;

private:
    Ref<SoundResource> _scanSpeakSound;
    Ref<ButtonCaption> _caption;
};

}
