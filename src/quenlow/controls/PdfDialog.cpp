#include "controls/PdfDialog.h"

#include "controls/Button.h"
#include "controls/Caption.h"
#include "controls/ScrollBoxContent.h"
#include "controls/ZoomableSprite.h"
#include "engine/Scene.h"
#include "files/Error.h"
#include "framework/LookAndFeel.h"
#include "framework/ProgressDots.h"
#include "geometry/RectUtils.h"
#include "host/Window.h"
#include "resources/Embedded.h"
#include "resources/PdfResource.h"

namespace Quenlow {

namespace {

constexpr double NarrowestDialog = 1024, DialogHeight = 768;
constexpr double Margin = 20;
constexpr int PageZ = 100, ButtonZ = 200;
// Each step multiplies the present zoom, so one step in and one out leave 1.1 * 0.9 = 0.99 of it.
constexpr double ZoomIn = 1.1, ZoomOut = 0.9;

/// The picture of each page: "Guide.pdf" has "Guide_01.png" and so on.
std::vector<Ref<SpriteResource>> PagesOf(const PdfResource& document) {
    std::vector<Ref<SpriteResource>> pages;
    // File names count from 1, while the list and everything else here count pages from 0. Two
    // digits are the least: page 100 gives "_100".
    for (int page = 1; page <= document.PngPages(); ++page) {
        const QString picture = QStringLiteral("%1_%2.png").arg(document.AssetName()).arg(page, 2, 10, QChar('0'));
        pages.push_back(Make<SpriteResource>(document.File(), document.Folder(), picture));
    }
    return pages;
}

double WidthWithin(const Window& window) {
    // A window 800 wide still gets a dialog of 1024, one of 1366 gets 1366.
    return std::max(NarrowestDialog, window.VisibleBounds().Width);
}

}

PdfDialog::~PdfDialog() = default;

void PdfDialog::Init(Quenlow::Window& window, TextResource& title, PdfResource& document) {
    ModalDialog::Init(window, &title, WidthWithin(window), DialogHeight);
    SetCloseButton(true);
    _pages = PagesOf(document);
    // The dialog stays open with just its title and cross. The viewer, buttons and dots remain
    // null, which is why other methods test the viewer first.
    if (_pages.empty()) {
        Error::WriteLine("PdfDialog: no pages in " + document.FullPathname());
        return;
    }
    _left = AddButton(Embedded::IconLeft(), "");
    _right = AddButton(Embedded::IconRight(), "");
    _zoom = AddButton(nullptr, "+");
    _shrink = AddButton(nullptr, "-");
    // Must be settled before Arrange, since the number of dots and the translation between dots
    // and pages depend on whether this button exists.
    if (document.Page2IsCopyright())
        _copyright = AddButton(nullptr, "©");
    Arrange();
}

void PdfDialog::OnLayoutView(const Rect& visibleBounds) {
    if (const double width = WidthWithin(*Window()); width != Width()) {
        // Centred on the default width: a wider dialog gets a negative X and juts out equally on
        // both sides.
        SetBounds({(Window::DefaultSize().Width - width) / 2, Y(), width, Height()});
        SetTitle(Title());
    }
    ModalDialog::OnLayoutView(visibleBounds);
}

void PdfDialog::OnBoundsChanged() {
    ModalDialog::OnBoundsChanged();
    // Without a viewer there is nothing to arrange, either because Init hasn't come that far or
    // because there are no pages. Comparing widths keeps a mere move from building everything
    // anew.
    if (_viewer && _arrangedWidth != Width())
        Arrange();
}

void PdfDialog::Arrange() {
    _arrangedWidth = Width();
    const double side = _left->Width() + Margin;
    const Rect pages = ClientBounds().PaddedBounds(Padding(side, Margin / 2, side, Margin));
    // The order matters: SetPage needs the viewer and the dots, and the zoom buttons need the zoom
    // that AddViewer has carried over.
    PlaceButtons(pages);
    AddViewer(pages);
    AddDots(pages);
    // SetPage ignores the page it is on already. With -1 in its place the same page counts as new
    // and is put into the new viewer, which starts with the first one.
    SetPage(std::exchange(_page, -1));
    UpdateZoomButtons();
}

void PdfDialog::AddViewer(const Rect& pages) {
    const Ref<ZoomableSprite> before = _viewer;
    _viewer = Make<ZoomableSprite>(*this, *_pages.front(), pages.Width, pages.Height, true);
    _viewer->Place(pages.X, pages.Y, PageZ);
    _viewer->SetBackColor(Colors::Transparent());
    // Leaves the new viewer's starting zoom in the member and the former one in the local
    // variable.
    const double firstZoom = std::exchange(_firstZoom, _viewer->ZoomLevel());
    if (!before)
        return;
    // Keeps the enlargement relative to the fitting zoom: 1.0 where 0.5 fitted was twofold, so
    // where 0.6 fits it becomes 1.2. The old viewer can go only after its zoom was read.
    _viewer->SetZoomLevel(_firstZoom * before->ZoomLevel() / firstZoom);
    before->Purge();
}

Ref<Button> PdfDialog::AddButton(SpriteResource* icon, const char* caption) {
    const Ref<Button> button = Make<Button>(*this, Embedded::BtnSettings());
    button->SetTakesSteps(true);
    if (icon)
        button->SetIcon(icon, Rect::Empty(), 1);
    const Ref<FontDef> big = LookAndFeel::Fonts::Buttons::Big();
    if (*caption)
        button->SetButtonCaption(Make<ButtonCaption>(Make<TextResource>(caption),
                                                     Make<FontDef>(*big, big->Size() * 3 / 2), Colors::White(),
                                                     CaptionShadow::False));
    return button;
}

void PdfDialog::PlaceButtons(const Rect& pages) {
    const Rect client = ClientBounds();
    const double left = RectUtils::Centered(_left->Width(), client.X, pages.X - client.X);
    const double right = RectUtils::Centered(_right->Width(), pages.Right(), client.Right() - pages.Right());
    // Three quarters of the way down the free height: in an area 600 high, a button of 60 starts
    // 405 below the top.
    const double low = client.Y + (client.Height - _left->Height()) * 0.75;
    _left->Place(left, low, ButtonZ);
    _right->Place(right, low, ButtonZ);
    _zoom->Place(right, client.Y + Margin, ButtonZ);
    _shrink->Place(right, _zoom->Bounds().Bottom() + Margin, ButtonZ);
    if (_copyright)
        _copyright->Place(left, _zoom->Y(), ButtonZ);
}

void PdfDialog::AddDots(const Rect& pages) {
    if (_dots)
        _dots->Purge();
    _dots = Make<ProgressDots>(*this, int(_pages.size()) - (_copyright ? 1 : 0), pages.Width);
    _dots->OnlyShowCurrent = true;
    _dots->SetOnDotSelect(this, [this](int dot) { SetPage(PageOfDot(dot)); });
    _dots->Place(pages.X, pages.Bottom() + 1, PageZ);
    _dots->SetScalePivot(BoundsJustify::TopLeft);
    _dots->SetScale(RectUtils::ScaleToFit(_dots->Width(), pages.Width));
}

// Turning away pages out of range lets Leaf step past either end without checks of its own.
void PdfDialog::SetPage(int page) {
    if (page < 0 || page >= int(_pages.size()) || page == _page)
        return;
    _page = page;
    _left->SetVisible(page > 0);
    _right->SetVisible(IsCopyright(page) || DotOfPage(page) + 1 < _dots->Max());
    _dots->UpdateProgress(DotOfPage(page));
    _viewer->SetResource(_pages[size_t(page)]);
    _viewer->SetScrollOffset({0, 0});
    Window::UnloadAssets();
}

int PdfDialog::DotOfPage(int page) const {
    if (IsCopyright(page))
        return _dots->Max();
    return _copyright && page > 1 ? page - 1 : page;
}

void PdfDialog::Leaf(int step) {
    SetPage(IsCopyright(_page) ? _beforeCopyright : PageOfDot(DotOfPage(_page) + step));
}

void PdfDialog::ToggleCopyright() {
    if (IsCopyright(_page))
        return SetPage(_beforeCopyright);
    _beforeCopyright = _page;
    SetPage(1);
}

void PdfDialog::UpdateZoomButtons() {
    _zoom->SetActive(!_viewer->AtMaxZoom());
    _shrink->SetActive(!_viewer->AtMinZoom());
}

bool PdfDialog::HandleCommand(const CommandInfo& info) {
    if (!_viewer)
        return ModalDialog::HandleCommand(info);
    // The zoom buttons only set the level. Whether they stay active is decided when the viewer's
    // own command arrives, which covers zooming with fingers too.
    if (info == _left->Command())
        Leaf(-1);
    else if (info == _right->Command())
        Leaf(1);
    else if (_copyright && info == _copyright->Command())
        ToggleCopyright();
    else if (info == _zoom->Command())
        _viewer->SetZoomLevel(_viewer->ZoomLevel() * ZoomIn);
    else if (info == _shrink->Command())
        _viewer->SetZoomLevel(_viewer->ZoomLevel() * ZoomOut);
    else if (info == _viewer->ZoomChangedCommand())
        UpdateZoomButtons();
    else
        return ModalDialog::HandleCommand(info);
    return true;
}

// Strokes

void PdfDialog::OnMouseDown(Point mouse, int clicks) {
    _oneFinger = true;
    ModalDialog::OnMouseDown(mouse, clicks);
}

// Once a second finger was seen, the stroke can't turn the page until a new press, even if that
// finger is lifted first.
void PdfDialog::PeriodicAction() {
    if (Engine::Scene::Current()->Input().Touches().size() > 1)
        _oneFinger = false;
}

bool PdfDialog::OnSwipe(SwipeDirection direction) {
    // An enlarged page is moved by the same stroke.
    const bool turns = _viewer && _oneFinger && _viewer->Content()->Width() <= _viewer->Width();
    if (!turns || (direction != SwipeDirection::Left && direction != SwipeDirection::Right))
        return ModalDialog::OnSwipe(direction);
    // The page follows the finger: a stroke to the left brings the next one.
    Leaf(direction == SwipeDirection::Left ? 1 : -1);
    return true;
}

}
