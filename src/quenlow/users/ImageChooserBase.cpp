#include "users/ImageChooserBase.h"

#include "controls/GelButton.h"
#include "controls/Slider.h"
#include "framework/LookAndFeel.h"
#include "framework/PlacementUtils.h"
#include "framework/Sprite.h"
#include "framework/Text.h"
#include "host/Window.h"
#include "resources/Embedded.h"
#include "users/ImageSelectDialog.h"

namespace Quenlow {

namespace {

constexpr Padding ClientPadding(17.2, 64.8, 17.2, 17.2);
constexpr double IconPadding = 4;
constexpr int PartZ = 100;
constexpr Color GridColor(96, 255, 255, 255), ThumbColor(96, 0, 0, 0);
/// Until the slider stays where it is.
constexpr TimeSpan LoadDelay = std::chrono::milliseconds(500);

}

void ImageChooserBase::Init(Quenlow::Window& window, TextResource* title, bool extraTop, bool fullThumbFrame) {
    ModalDialog::Init(window, title, Window::SafeBounds().Width, Window::SafeBounds().Height);
    SetCloseButton(true);
    _rows = extraTop ? 4 : 5;
    const Rect client(ClientPadding.Left, ClientPadding.Top, Width() - ClientPadding.Width(),
                      Height() - ClientPadding.Height());
    // As wide a margin as leaves room for the buttons below five rows.
    const double buttons = GelButton::PillMiniSize().Height;
    const double margin = fullThumbFrame ? ((client.Height - buttons) * Columns - client.Width * 5) / 14 : 0;
    const double width = client.Width - 2 * margin, height = width / Columns * _rows;
    const double y = extraTop ? RectUtils::Centered(height, client.Y, client.Height) : client.Y + margin;
    _top = {client.X, client.Y, client.Width, y - client.Y};
    _grid = {client.X + margin, y, width, height};
    const Ref<NativeSprite> back = Make<NativeSprite>(*this, _grid.Size());
    back->Place(_grid.X, _grid.Y);
    back->SetBackColor(GridColor);
    _thumbs.resize(size_t(ThumbCount()));
    AddPaging({client.X, _grid.Bottom(), client.Width, client.Bottom() - _grid.Bottom()});
}

void ImageChooserBase::AddPaging(const Rect& bounds) {
    _paging = bounds;
    _back = Make<GelButton>(*this, GelColor::Yellow, ButtonStyle::PillMini, GelArrow::Left);
    _next = Make<GelButton>(*this, GelColor::Yellow, ButtonStyle::PillMini, GelArrow::Right);
    const double third = (bounds.Width - 2 * _back->Width()) / 3;
    PlacementUtils::PlaceYCentered(*_back, bounds, bounds.Left() + third, PartZ);
    PlacementUtils::PlaceYCentered(*_next, bounds, bounds.Right() - third - _next->Width(), PartZ);
    _position = Make<Text>(*this, TextResource::Empty(), LookAndFeel::Fonts::DialogText(), Colors::White());
    _slider = Make<Slider>(*this, third - 40);
    _slider->SetWholeValues(true);
    PlacementUtils::PlaceXCentered(*_slider, bounds, _back->Bounds().Bottom() - _slider->Height(), PartZ);
    ShowPosition();
}

void ImageChooserBase::Reload() {
    _pages = 0;
    _loadedPage = -1;
    _load = {};
    SetPage(0);
}

void ImageChooserBase::SetPage(int page, TimeSpan delay) {
    _page = std::clamp(page, 0, std::max(0, _pages - 1));
    ShowPosition();
    if (_page == _loadedPage) {
        _load = {};
    } else if (const int* pending = _load.Value<int>(); !pending || *pending != _page) {
        _load = CommandInfo::Create().SubCommand(_page);
        QueueCommand(_load, delay);
    }
}

void ImageChooserBase::ShowPosition() {
    for (const Ref<Button>& button : {_back, _next})
        button->SetVisible(_pages > 0);
    _back->SetActive(_page > 0);
    _next->SetActive(_page + 1 < _pages);
    _position->SetValue(
        Make<TextResource>(_pages > 0 ? QStringLiteral("Page %1 of %2").arg(_page + 1).arg(_pages) : QString()));
    const bool hasSlider = _pages >= MinimumSliderPages;
    _slider->SetVisible(hasSlider);
    if (hasSlider) {
        _slider->SetMaxValue(_pages - 1);
        _slider->SetValue(_page);
    }
    const double middle = RectUtils::Centered(_position->Height(), _paging.Y, _paging.Height);
    PlacementUtils::PlaceXCentered(*_position, _paging, hasSlider ? _slider->Y() - _position->Height() : middle, PartZ);
}

void ImageChooserBase::LoadPage(int) {
    _loadedPage = -1;
    _load = {};
    for (Thumb& thumb : _thumbs)
        if (std::exchange(thumb.picture, nullptr)) {
            thumb.button->SetIcon(nullptr);
            thumb.button->SetVisible(false);
        }
    Window::UnloadAssets();
}

void ImageChooserBase::OnPageLoad(int page, int pages) {
    if (page == _loadedPage && pages == _pages)
        return;
    _pages = std::max(0, pages);
    _loadedPage = std::clamp(page, 0, std::max(0, _pages - 1));
    if (!_load)
        SetPage(_loadedPage);
}

void ImageChooserBase::AddImage(SpriteResource& picture, int position) {
    if (position < 0 || position >= ThumbCount())
        return;
    const double side = _grid.Width / Columns;
    Thumb& thumb = _thumbs[size_t(position)];
    thumb.picture = &picture;
    if (!thumb.button) {
        thumb.button = Make<Button>(*this, Quenlow::Size(side, side), Embedded::Border1Px());
        thumb.button->SetBackColor(ThumbColor);
        thumb.button->Place(_grid.X + side * (position % Columns), _grid.Y + side * (position / Columns), PartZ);
    }
    thumb.button->SetVisible(true);
    thumb.button->SetIcon(&picture, Rect(side, side).InflateRect(-IconPadding), 1);
    thumb.button->SetCommand(_select.SubCommand(&picture));
}

void ImageChooserBase::Choose(SpriteResource& picture) {
    Chosen(picture);
    Close();
}

bool ImageChooserBase::HandleCommand(const CommandInfo& info) {
    if (info == _back->Command())
        SetPage(_page - 1);
    else if (info == _next->Command())
        SetPage(_page + 1);
    else if (info == _slider->ValueChangedCommand())
        SetPage(int(_slider->Value()), LoadDelay);
    else if (_load && info == _load)
        LoadPage(_page);
    else if (const Ref<SpriteResource> picture = info.As<SpriteResource>(); picture && info == _select)
        Make<ImageSelectDialog>(*this, *picture);
    else
        return ModalDialog::HandleCommand(info);
    return true;
}

}
