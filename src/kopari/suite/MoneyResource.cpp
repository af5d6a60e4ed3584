/*
 * Builds the pictures of coins and notes and the ring that marks a coin. Both Init overloads hand
 * the picture to ButtonResource first and then fill in size, value and speech; ShowTellingSide
 * later picks one of the loaded sides.
 */
#include "suite/MoneyResource.h"

#include "engine/Image.h"
#include "framework/NativeSprite.h"
#include "resources/Embedded.h"

namespace Kopari {

using namespace Quenlow;

Ref<HighlightResource> CoinOutline(double diameter, double thickness) {
    constexpr double Overlap = 1.5, DarkEdge = 1.75;
    // The ring overlaps the coin's edge by 1.5, so that no gap shows between them: diameter 100
    // and thickness 13 give a radius of 55, an inner edge at 48.5 and a size of 124.
    const double radius = (diameter + thickness) / 2 - Overlap, size = 2 * radius + thickness + 1;
    const QString drawing = QStringLiteral(R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 %1 %1">
<g fill="none"><circle cx="%2" cy="%2" r="%3" stroke="#1c1c1c" stroke-width="%4"/>
<circle cx="%2" cy="%2" r="%3" stroke="#fff" stroke-width="%5"/></g></svg>)");
    // The white ring is 3.5 thinner than the dark one on the same radius, which leaves 1.75 of
    // dark on either side.
    return Make<HighlightResource>(*Make<Engine::Texture>(
        drawing.arg(size).arg(size / 2).arg(radius).arg(thickness).arg(thickness - 2 * DarkEdge).toUtf8(),
        "coin outline"));
}

void MoneyResource::Init(ResourceFile* file, const QString& folder, const QString& picture, int cents, int diameter,
                         const Ref<SpeechResource>& name, int tellingSide) {
    ButtonResource::Init(file, folder, picture, CoinOutline(diameter), Rect(0, 0, diameter, diameter));
    FramesAreLooks = false;
    Width = Height = diameter;
    Value = cents;
    IsCoin = true;
    TellingSide = tellingSide;
    ScanSpeech = {name};
}

void MoneyResource::Init(ResourceFile* file, const QString& folder, const QString& picture, int cents, double width,
                         double height, const std::vector<Ref<SpeechResource>>& name) {
    ButtonResource::Init(file, folder, picture, Embedded::HighlightRect(), Rect(0, 0, width, height));
    FramesAreLooks = false;
    Width = width;
    Height = height;
    Value = cents;
    ScanSpeech.assign(name.begin(), name.end());
}

void MoneyResource::ShowTellingSide(NativeSprite& piece) {
    const std::vector<Ref<Engine::Picture>> sides = SpritesSource();
    const Ref<Engine::Image> image = piece.Native().As<Engine::Image>();
    // Without such a side the piece keeps the picture it has.
    if (image && TellingSide < int(sides.size()))
        image->SetSource(sides[size_t(TellingSide)]);
}

}
