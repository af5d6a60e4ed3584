#pragma once

#include "resources/ButtonResource.h"
#include "resources/HighlightResource.h"
#include "resources/SpeechResource.h"

#include <vector>

namespace Quenlow {
class NativeSprite;
}

namespace Kopari {

using Quenlow::HighlightResource;
using Quenlow::Ref;
using Quenlow::SoundResource;

/// A ring around a coin of any size, drawn so that it is seen on every background.
Ref<HighlightResource> CoinOutline(double diameter, double thickness = 13);

/// The picture of a coin or a note, front and back, with its value and what scanning says when it gets there.
class MoneyResource : public Quenlow::ButtonResource {
public:
    static constexpr int Front = 0, Back = 1;

    /// A coin.
    void Init(Quenlow::ResourceFile* file, const QString& folder, const QString& picture, int cents, int diameter,
              const Ref<Quenlow::SpeechResource>& name, int tellingSide = Front);
    /// A note.
    void Init(Quenlow::ResourceFile* file, const QString& folder, const QString& picture, int cents, double width,
              double height, const std::vector<Ref<Quenlow::SpeechResource>>& name);

    double Width = 0;
    double Height = 0;
    /// In cents.
    int Value = 0;
    /// By which side people know the piece. All Canadian coins have the same front.
    int TellingSide = Front;
    bool IsCoin = false;
    std::vector<Ref<SoundResource>> ScanSpeech;

    /// Turns a picture of the piece to the side that tells what it is.
    void ShowTellingSide(Quenlow::NativeSprite& piece);
};

}
