/*
 * Shows an amount with three texts that move together: the object itself holds the dollar sign,
 * _digits the figures and _till the label above. SetAmount updates all three and then tells the
 * page, if that is a KopView. A running message hides the label until it is ended.
 */
#include "suite/Amount.h"

#include "framework/View.h"
#include "motion/MoveTo.h"
#include "resources/TextResource.h"
#include "suite/KopResources.h"
#include "suite/KopView.h"

#include <cstdlib>

namespace Kopari {

using namespace Quenlow;

namespace {

const char* LabelOf(TillType type) {
    return type == TillType::Total      ? "Total"
           : type == TillType::Tendered ? "Amount Paid"
           : type == TillType::Change   ? "Change Back"
                                        : "";
}

void Show(Text& text, const QString& words) {
    text.SetValue(Make<TextResource>(words));
}

}

void Amount::Init(View& owner, Quenlow::Color color, bool bold, double x, double y, int z) {
    Init(owner, bold ? *KopResources::Fonts::CashRegisterBold() : *KopResources::Fonts::CashRegister(), color, x, y, z);
}

void Amount::Init(View& owner, FontDef& font, Quenlow::Color color, double x, double y, int z) {
    Text::Init(owner, Make<TextResource>("$ 88.88"), &font, color);
    // Measured while the sample is still the text, since the next line empties it. The digits are
    // aligned to this width from then on.
    _width = Width();
    SetValue(nullptr);
    _till = Make<Text>(owner, nullptr, KopResources::Fonts::CashRegisterSmall(), color);
    _digits = Make<Text>(owner, nullptr, &font, color);
    Place(x, y, z);
    PlaceTill();
    _digits->MoveWith(this, _width, 0, 10);
}

void Amount::PlaceTill() {
    // Lines have room above their letters, more than a display can spare.
    constexpr double RoomAbove = 0.2;
    // Puts the label's lower edge a fifth of the display's height below its top. With heights of
    // 40 and 15 the offset is 8 - 15 = -7.
    _till->MoveWith(this, 0, RoomAbove * Font()->Height() - _till->Font()->Height(), -1);
}

void Amount::SetAmount(int cents, TillType type) {
    _amount = cents;
    if (type != TillType::None)
        _tillType = type;
    const QString figures = Figures(std::abs(cents));
    // The blank keeps the room: what hangs on an empty text slips to its edge.
    Show(*this, cents < 0 ? " " : "$");
    Show(*_digits, cents < 0 ? "- " + figures : figures);
    // Placed anew for each amount, because the left edge depends on the width: in a room of 100,
    // digits 60 wide start at 40 and end at 100.
    _digits->MoveWith(this, _width - _digits->Width(), 0, 10);
    SetTillType(_tillType);
    if (const Ref<KopView> page = Owner().As<KopView>())
        page->OnAmountChanged(*this);
}

void Amount::SetTillType(TillType type) {
    _tillType = type;
    Show(*_till, LabelOf(type));
}

// The message starts to the right of the label and runs until its end has reached the label's left
// edge. The time is fixed, so longer messages run faster. Its end only queues _messageFinished;
// the label stays hidden until this is called with null.
void Amount::SetMessageString(TextResource* message) {
    constexpr double StartsRight = 150;
    constexpr TimeSpan Duration = std::chrono::seconds(10);
    if (const Ref<Text> before = std::exchange(_message, nullptr))
        before->Purge();
    _till->SetVisible(!message);
    if (!message)
        return;
    const Point label = _till->AbsoluteInView();
    _message = Make<Text>(*Owner(), message, _till->Font(), _till->Color());
    _message->Place(label.X + StartsRight, label.Y, _till->AbsoluteZ() + 1);
    _message->MoveTo(label.X - _message->Width(), label.Y, Duration, _messageFinished);
}

void Amount::SetTillFont(FontDef& font) {
    _till->SetFont(&font);
    // The label's offset depends on the height of its font.
    PlaceTill();
}

void Amount::OnMouseDown(Point, int) {
    if (const Ref<View> page = Owner())
        page->QueueCommand(_command);
}

}
