/*
 * Carries a coin's presses, switch choices and outlines. Presses and switch choices both go
 * through Click, which may turn the coin over and then queues commands on the owning view. The
 * order is fixed: the flip command, the coin's own command, SelectCommand, and after a switch
 * ScanSelectCommand. The two sides are frames 0 and 1 of one picture. Outlines are made when first
 * shown and after that only shown or hidden, until Purge lets them go.
 */
#include "lumbrey/Currency.h"

#include "core/Random.h"
#include "engine/Scene.h"
#include "framework/View.h"
#include "geometry/Colors.h"
#include "resources/Sound.h"

#include <iostream>

namespace Lumbrey {

using namespace Quenlow;

const CommandInfo& Currency::SelectCommand() {
    static const CommandInfo command = CommandInfo::Create();
    return command;
}

const CommandInfo& Currency::ScanSelectCommand() {
    static const CommandInfo command = CommandInfo::Create();
    return command;
}

void Currency::Init(View& view, bool us, LuCoinInfo& kind, Lumbrey::ImageSize size, bool rotate) {
    const Ref<Kopari::MoneyResource>& normal = kind.Normal(us);
    const bool isLarge = size == ImageSize::Enlarged;
    _kind = &kind;
    _isUs = us;
    _imageSize = size;
    Sprite::Init(view, isLarge ? *kind.Large(us) : *normal);
    if (isLarge)
        SetHighlightInfo(kind.LargeHighlight());
    else
        SetSize({normal->Width, normal->Height});
    if (rotate)
        RotateImage();
}

void Currency::RotateImage() {
    RotateImage(Random::Next(360));
}

void Currency::RotateImage(double degrees) {
    // Only the picture: coins that are moved along would otherwise swing round this one.
    Skew(QTransform().rotate(degrees));
}

void Currency::SetIsFlipped(bool flipped) {
    _isFlipped = flipped;
    SetFrame(flipped ? 1 : 0);
}

void Currency::Flip() {
    // A sound that is still playing isn't started again, but the coin turns over all the same.
    if (FlipSound && !FlipSound->IsPlaying())
        FlipSound->Play();
    SetIsFlipped(!_isFlipped);
    Engine::Scene::Current()->Input().Hand().NoteChange();
    if (const Ref<View> view = Owner())
        view->QueueCommand(_flipCommand);
}

void Currency::Click() {
    const Ref<View> view = Owner();
    // An inactive coin, or one without a view, does nothing at all here: it neither turns over nor
    // queues a command.
    if (!_active || !view)
        return;
    if (_wantsFlips)
        Flip();
    if (_command)
        view->QueueCommand(_command);
    view->QueueCommand(SelectCommand().SubCommand(this));
}

void Currency::OnMouseDown(Point mouse, int clicks) {
    Sprite::OnMouseDown(mouse, clicks);
    Click();
}

void Currency::ScanSelect() {
    Click();
    if (const Ref<View> view = Owner())
        view->QueueCommand(ScanSelectCommand().SubCommand(this));
}

void Currency::SetActive(bool active) {
    _active = active;
    if (!active)
        SetRolloverOutline(false);
}

int Currency::CompareTo(const Object& other) const {
    // Gives -1, 0 or 1: for 5 against 25 cents it is 0 - 1 = -1, for equal values 0 - 0 = 0.
    if (const auto* money = dynamic_cast<const Currency*>(&other))
        return (Value() > money->Value()) - (Value() < money->Value());
    std::cout << "comparing currency to something else" << std::endl;
    return -1;
}

// Takes the field itself by reference, so that the new outline is kept there. Hiding one that was
// never shown makes none, and the colour only counts when the outline is made.
void Currency::ShowOutline(Ref<NativeSprite>& outline, bool show, Quenlow::Color color) {
    if (show && !outline)
        outline = CreateHighlight(color);
    if (outline)
        outline->SetVisible(show);
}

bool Currency::Highlight() const {
    return _highlight && _highlight->Visible();
}

void Currency::SetHighlight(bool highlight) {
    ShowOutline(_highlight, highlight, Colors::LightBlue());
    // The highlight takes the place of the yellow outline. Removing the highlight doesn't bring
    // the yellow one back.
    if (highlight)
        SetRolloverOutline(false);
}

bool Currency::RolloverOutline() const {
    return _rolloverOutline && _rolloverOutline->Visible();
}

void Currency::SetRolloverOutline(bool outline) {
    ShowOutline(_rolloverOutline, outline, Colors::Yellow());
}

void Currency::Purge() {
    // Both fields are emptied before anything is purged, so from here on Highlight and
    // RolloverOutline answer false and a second call finds no outlines. The list's own references
    // keep them until the loop ends.
    for (const Ref<NativeSprite>& outline :
         {std::exchange(_highlight, nullptr), std::exchange(_rolloverOutline, nullptr)})
        if (outline)
            outline->Purge();
    Sprite::Purge();
}

}
