#include "suite/MoneyResource.h"

#include "resources/Embedded.h"

namespace Kopari {

using namespace Quenlow;

void MoneyResource::Init(ResourceFile* file, const QString& folder, const QString& picture, int cents, int diameter,
                         int largeOutline, const Ref<SpeechResource>& name) {
    const auto outline = [&](int size) {
        return Make<HighlightResource>(file, folder, QStringLiteral("highlight%1.png").arg(size), 0);
    };
    ButtonResource::Init(file, folder, picture, outline(diameter), Rect(0, 0, diameter, diameter));
    FramesAreLooks = false;
    Width = Height = diameter;
    Value = cents;
    IsCoin = true;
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

}
