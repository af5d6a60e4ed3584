#include "suite/MoneyResource.h"

#include "engine/Image.h"
#include "framework/NativeSprite.h"
#include "resources/Embedded.h"

namespace Kopari {

using namespace Quenlow;

void MoneyResource::Init(ResourceFile* file, const QString& folder, const QString& picture, int cents, int diameter,
                         int largeOutline, const Ref<SpeechResource>& name, int tellingSide) {
    const auto outline = [&](int size) {
        return Make<HighlightResource>(file, folder, QStringLiteral("highlight%1.png").arg(size), 0);
    };
    ButtonResource::Init(file, folder, picture, outline(diameter), Rect(0, 0, diameter, diameter));
    FramesAreLooks = false;
    Width = Height = diameter;
    Value = cents;
    IsCoin = true;
    TellingSide = tellingSide;
    ScanSpeech = {name};
    AltHighlight = outline(largeOutline);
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
    if (image && TellingSide < int(sides.size()))
        image->SetSource(sides[size_t(TellingSide)]);
}

}
