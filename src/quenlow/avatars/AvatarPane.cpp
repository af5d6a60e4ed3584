/*
 * Shows a row of numbered figures and lets one be picked as the closest likeness. Each figure gets
 * a column with a transparent button over it, and the two are kept together with the look in
 * _choices. A click reaches HandleCommand, which finds the button's entry and hands it to Pick.
 * Picking works by depth: the veil lies still, and the figures move behind or before it.
 */
#include "avatars/AvatarPane.h"

#include "avatars/Avatar.h"
#include "controls/Button.h"
#include "framework/LookAndFeel.h"
#include "framework/Text.h"
#include "host/ScanGroup.h"
#include "motion/Animation.h"
#include "resources/Embedded.h"
#include "resources/SpeechResource.h"
#include "resources/SystemLanguage.h"

namespace Quenlow {

namespace {

constexpr int Figures = 8;
constexpr double AvatarY = 25;
/// Figures stand in front of the veil until one is picked.
constexpr int BehindZ = 5, VeilZ = 10, PickedZ = 20, FrontZ = 100, ButtonZ = 200;
constexpr Color Veil(120, 255, 255, 255);
constexpr double PulseScale = 0.95;
constexpr TimeSpan PulseDuration = std::chrono::milliseconds(200);

}

void AvatarPane::Init(View& dialog, const Rect& bounds, const QString& student) {
    using Texts = SystemLanguage::Teacher;
    View::Init(dialog, bounds);
    SetBackColor(Colors::White());
    const Ref<TextResource> question = student.isEmpty()
                                           ? Texts::ThisGuestMostResembles()
                                           : Texts::ThisUserMostResembles()->ReplaceText("[user]", student);
    const Ref<Text> prompt = Make<Text>(*this, question, LookAndFeel::Fonts::DialogText(), Colors::Black());
    prompt->Place((Width() - prompt->Width()) / 2, 0, FrontZ);
    for (int number = 1; number <= Figures; ++number)
        AddFigure(number);
    const Ref<NativeSprite> veil = Make<NativeSprite>(*this, Size());
    veil->SetBackColor(Veil);
    veil->SetIgnoreMouse(true);
    veil->SetZ(VeilZ);
}

double AvatarPane::FigureScale() const {
    // Makes a figure 1.35 times as tall as the pane less 12 units, so its lower part reaches past
    // the bottom. In a pane 400 high it is 388 * 1.35 = 523.8 high.
    return (Height() - 12) / Avatar::AvatarHeight * 1.35;
}

void AvatarPane::AddFigure(int number) {
    const Ref<XmlDocument> look = Embedded::GetEmbeddedXml(QString("Avatars/Xml/%1.xml").arg(number))->Document();
    // A look that can't be had leaves its column empty. The others stay where they are, as their
    // places follow from their numbers.
    if (!look)
        return;
    const Ref<Avatar> figure = Make<Avatar>(*this, *look, true);
    figure->SetBodyLabel(Make<TextResource>(QString::number(number)));
    figure->SetScale(FigureScale());
    const double share = Width() / Figures;
    // Centres the scaled figure in its column. In a pane 800 wide a column takes 100, and figure 3
    // is centred at 250, while its button runs from 200 to 300.
    figure->Place(share * (number - 0.5) - Avatar::AvatarWidth * figure->ScaleX() / 2, AvatarY, FrontZ);

    const Ref<Button> button = Make<Button>(*this, Quenlow::Size(share, Height() - AvatarY), nullptr);
    button->SetBackColor(Colors::Transparent());
    button->SetHighlightShape(HighlightShape::Rect);
    // The frame reaches beyond that, but not beyond the pane.
    button->HighlightArea = Rect(12, 14, share - 24, button->Height() - 38);
    button->SetScanSpeakSound(AvatarLayer::CreateSpeech(QString("look%1").arg(number)));
    button->SetClickAtPress(true);
    button->Place(share * (number - 1), AvatarY, ButtonZ);
    Scanning()->Add(button);
    _choices.push_back({figure, look, button});
}

void AvatarPane::Pick(const Choice& picked) {
    // All go behind the veil first, or the figure picked before would stay in front beside the new
    // one.
    for (const Choice& choice : _choices)
        choice.figure->SetZ(BehindZ);
    picked.figure->SetZ(PickedZ);
    // Both scales are worked out from the pane and not from the figure, so picking again during a
    // pulse can't make it shrink further.
    const Ref<ScaleAnimation> pulse =
        Make<ScaleAnimation>(*picked.figure, PulseDuration, PulseScale * FigureScale(), FigureScale());
    pulse->SetAutoReverse(true);
    pulse->Begin();
    // Set before Changed, so that code reached from there finds the new pick.
    _look = picked.look;
    Changed();
}

bool AvatarPane::HandleCommand(const CommandInfo& info) {
    for (const Choice& choice : _choices)
        if (info == choice.button->Command()) {
            Pick(choice);
            return true;
        }
    return false;
}

}
