/*
 * Builds a page of push buttons for one or two parts of a figure and their colours, and applies
 * what is pressed. The buttons of a grid or palette go into one Options, share its command and
 * differ in the value they carry. HandleCommand offers a command to Choose for one set after
 * another; where it matches, the button with that value is pressed, the others are released and
 * the preference is set.
 */
#include "avatars/AvatarTab.h"

#include "avatars/Avatar.h"
#include "avatars/AvatarColorPreference.h"
#include "avatars/AvatarPreference.h"
#include "controls/Button.h"
#include "controls/TabControl.h"
#include "framework/Sprite.h"
#include "host/ScanGroup.h"
#include "resources/ButtonResource.h"
#include "resources/Embedded.h"
#include "resources/SpeechResource.h"

#include <algorithm>

namespace Quenlow {

namespace {

constexpr double LeftX = 25, RightX = 580, CenterButtonY = 215;
constexpr double Cell = 75;
constexpr int MostRows = 5;
/// How much of its button a picture fills.
constexpr double PictureShare = 0.75;
/// Where colours stand below the choices, and beside them.
constexpr double ColorsBelowY = 370, ColorsBesideX = 655;

}

void AvatarTab::Init(Quenlow::TabControl& tabs, const Grid& left, const std::optional<Palette>& palette,
                     const std::optional<Grid>& right) {
    TabView::Init(tabs);
    _part = left.part;
    // Set before the grids are built, because SampleColor paints their pictures with this
    // preference's default colour.
    if (palette)
        _color = palette->preference;
    ShowChoices(left, LeftX, _options);
    if (palette)
        ShowColors(*palette, !right);
    if (right) {
        _part2 = right->part;
        ShowChoices(*right, RightX, _options2);
    }
}

template <class Value>
Ref<Button> AvatarTab::AddButton(Options& options, Point place, TextResource* help, const QString& speech,
                                 const Value& value, bool selected) {
    const Ref<Button> button = Make<Button>(*this, AvatarLayer::BodyIcon());
    button->SetPushButton(true);
    button->SetOnlyPush(true);
    button->SetCommand(options.command.SubCommand(value));
    button->SetRolloverHelp(help);
    button->SetHighlightShape(HighlightShape::RoundedRect10);
    button->SetScanSpeakSound(AvatarLayer::CreateSpeech(speech));
    button->SetState(selected ? PushState::Down : PushState::Up);
    button->Place(place.X, place.Y);
    options.buttons.push_back(button);
    return button;
}

Ref<ScanGroup> AvatarTab::AddGroup(const Preference& about) {
    const Ref<ScanGroup> group = Make<ScanGroup>(*this, ScanGroupStyle::ShowBox);
    group->SetScanSpeakSound(AvatarLayer::CreateSpeech(about.Key()));
    Scanning()->Add(group);
    return group;
}

void AvatarTab::ShowChoices(const Grid& grid, double x, Options& options) {
    const AvatarChoices::Entries& choices = grid.part->Choices()->All();
    const int count = int(choices.size()) + grid.allowNone;
    const bool areEyes = grid.part->Choices() == AvatarLayer::Head::Eyes();
    // Up to 10 cells stand in two columns, 11 to 15 in three and more in four; the cell for "none"
    // counts, too. Eyes take four columns whatever their number.
    const int columns = count > 15 || areEyes ? 4 : count > 10 ? 3 : 2;
    // Adding 0.9 rounds a started row up: 7 cells in 2 columns give 3.5 + 0.9, so 4 rows. The
    // limit affects where the grid starts, not how many buttons are made.
    const int rows = std::min(MostRows, int(double(count) / columns + 0.9));
    // Centres the rows on CenterButtonY: 4 rows of 75 start at 215 - 150 = 65. Narrower grids are
    // indented towards the middle of the room for four columns.
    const Point first(x + (columns == 3 ? 25 : columns == 2 ? 60 : 0), CenterButtonY - rows * Cell / 2);

    const QString chosen = grid.part->Value();
    // Stays true if no key equals the value, so an empty value and "none" both press the button
    // for "none". That one is added after the loop, when this is settled.
    bool isNone = true;
    Ref<ScanGroup> row;
    const auto add = [&](const QString& key, bool selected) {
        // The number of buttons so far gives the next cell, so options must start empty. With 4
        // columns, index 6 is column 2 of row 1, which is (150, 75) from the first cell.
        const int index = int(options.buttons.size());
        if (index % columns == 0)
            row = AddGroup(*grid.part);
        const Point place = first + Point(index % columns, index / columns).Scale(Cell);
        const Ref<Button> button = AddButton(options, place, grid.help, key, key, selected);
        row->Add(button);
        return button;
    };
    for (const auto& [key, picture] : choices) {
        isNone &= key != chosen;
        AddPicture(*add(key, key == chosen), grid, key);
    }
    if (grid.allowNone)
        AddNone(*add(AvatarPreference::None(), isNone));
}

void AvatarTab::AddNone(Button& button) {
    const Ref<Sprite> sign = Make<Sprite>(*this, *Embedded::GetEmbeddedSprite("Avatars/none.png"));
    sign->SetIgnoreMouse(true);
    sign->MoveWith(&button, (button.Width() - sign->Width()) / 2, (button.Height() - sign->Height()) / 2, 20);
}

void AvatarTab::AddPicture(Button& button, const Grid& grid, const QString& key) {
    const Ref<SpriteResource> picture = grid.part->Choices()->Find(key);
    const Ref<AvatarChoices>& choices2 = grid.part->Choices2();
    const Ref<SpriteResource> behind = choices2 ? choices2->Find(key) : nullptr;
    const auto boundsOf = [](SpriteResource& part) {
        return Rect(part.DefaultPos(), Quenlow::Size(part.SpritesSource().front()->Size()));
    };
    const Rect bounds = boundsOf(*picture);
    // Both layers are measured together, so they share one scale and keep their places relative to
    // each other.
    const Rect all = behind ? Rect::Union(bounds, boundsOf(*behind)) : bounds;
    // Small pictures grow as far as their button has room.
    const double usual = button.Height() / Avatar::AvatarHeight * 1.5 * grid.scale;
    // The tighter side decides: a picture of 140 by 100 on a button of 70 by 70 gives 0.5 * 0.75 =
    // 0.375.
    const double fitting = std::min(button.Width() / all.Width, button.Height() / all.Height) * PictureShare;
    const double scale = std::min(fitting, 2 * usual);
    // Where the figure's own origin falls when the picture's centre meets the button's. At scale
    // 1, a centre of (120, 50) on a button of 70 by 70 gives (-85, -15).
    const Point corner = Rect(button.Size()).Center() - all.Center().Scale(scale);
    const auto add = [&](SpriteResource& part, int z) {
        const Ref<Sprite> sprite = Make<Sprite>(*this, part);
        sprite->SetIgnoreMouse(true);
        sprite->SetBackColor(SampleColor(grid));
        sprite->SetScale(scale);
        const Point place = corner + part.DefaultPos().Scale(scale);
        sprite->MoveWith(&button, place.X, place.Y, z);
        return sprite;
    };
    add(*picture, 20);
    if (behind)
        add(*behind, 19)->SetOpacity(0.5);
}

// The order of the tests matters: hats, glasses and eyes keep a neutral colour even on a page with
// a palette. Other parts take the palette's default, not the colour chosen now.
Color AvatarTab::SampleColor(const Grid& grid) const {
    const Ref<AvatarChoices>& choices = grid.part->Choices();
    using Head = AvatarLayer::Head;
    if (choices == Head::Hats() || choices == Head::Glasses())
        return Colors::White();
    if (choices == Head::Eyes())
        return Colors::Gray();
    if (_color)
        return _color->DefaultColor();
    return choices == Head::FacialHair() || choices == Head::Eyebrows() ? Colors::Brown() : Colors::White();
}

void AvatarTab::ShowColors(const Palette& palette, bool alone) {
    const int count = int(palette.colors.size()), columns = alone ? 2 : count;
    // Beside the grid the colours stand in two columns: 5 of them make 3 rows, which start at 215
    // - 112.5 = 102.5. With a second grid there, they form a single row below.
    const Point first =
        alone ? Point(ColorsBesideX, CenterButtonY - int(count * 0.5 + 0.9) * Cell / 2) : Point(LeftX, ColorsBelowY);
    const Ref<ScanGroup> group = AddGroup(*_color);
    for (int i = 0; i < count; ++i) {
        const Color color = palette.colors[size_t(i)];
        const Ref<Button> button = AddButton(_colors, first + Point(i % columns, i / columns).Scale(Cell), palette.help,
                                             _color->Key() + QString::number(i + 1), color, color == _color->Value());
        const Ref<NativeSprite> sample =
            Make<NativeSprite>(*this, Quenlow::Size(button->Width() / 2, button->Height() / 2));
        sample->SetBackColor(color);
        sample->SetIgnoreMouse(true);
        sample->MoveWith(button, button->Width() / 4, button->Height() / 4, 10);
        group->Add(button);
    }
}

template <class Value>
bool AvatarTab::Choose(const Options& options, const CommandInfo& command, const CommandInfo& info,
                       const std::function<void(const Value&)>& set) {
    // Null for another command or a value of another type; either way the caller can try the next
    // set.
    const Value* value = info == command ? info.Value<Value>() : nullptr;
    if (!value)
        return false;
    for (const Ref<Button>& button : options.buttons)
        button->SetState(*button->Command().Value<Value>() == *value ? PushState::Down : PushState::Up);
    set(*value);
    return true;
}

bool AvatarTab::HandleCommand(const CommandInfo& info) {
    const auto setTransportation = [this](const QString& key) {
        TransportationPref->SetValue(key);
        if (const Ref<Avatar> avatar = _part->Avatar())
            avatar->UpdateBodyPref(key);
    };
    // The first match ends the chain. A hat's key is compared with the left grid's buttons and a
    // transportation's with the right grid's, so buttons there with other values are released.
    return Choose<QString>(_options, _options.command, info, [this](const QString& key) { _part->SetValue(key); }) ||
           Choose<QString>(_options2, _options2.command, info, [this](const QString& key) { _part2->SetValue(key); }) ||
           Choose<Color>(_colors, _colors.command, info, [this](Color color) { _color->SetValue(color); }) ||
           (HatPref &&
            Choose<QString>(_options, CommandHat, info, [this](const QString& key) { HatPref->SetValue(key); })) ||
           (TransportationPref && Choose<QString>(_options2, CommandTransportation, info, setTransportation));
}

}
