/*
 * Builds a dialog round a working figure and writes its look back on OK. The pages get the
 * preferences of that figure, so a choice acts on it and not on the original. Clicks come back as
 * commands through HandleCommand, which changes the figure, zooms it, saves or closes. The parts
 * are built in a fixed order: the figure, then the pages that need its preferences, then the place
 * of the figure, which is measured from the last page.
 */
#include "avatars/AvatarEditor.h"

#include "avatars/Avatar.h"
#include "avatars/AvatarColorPreference.h"
#include "avatars/AvatarColors.h"
#include "avatars/AvatarPreference.h"
#include "avatars/AvatarPreferences.h"
#include "avatars/AvatarTab.h"
#include "controls/Button.h"
#include "controls/CheckBox.h"
#include "controls/TabControl.h"
#include "files/XmlUtils.h"
#include "framework/FontDef.h"
#include "framework/LookAndFeel.h"
#include "geometry/RectUtils.h"
#include "host/ScanGroup.h"
#include "host/Window.h"
#include "motion/Animation.h"
#include "resources/FontResource.h"
#include "resources/SpeechResource.h"
#include "resources/SystemLanguage.h"
#include "users/UserIcon.h"

namespace Quenlow {

namespace {

using Texts = SystemLanguage::Teacher;
using Help = SystemLanguage::Teacher::HelpText;

// The scales, strip and margins below are matched to these sizes, so a change here calls for a
// look at them too.
constexpr Size DialogSize(1000, 750), TabsSize(871, 515);
constexpr double ScaleBig = 1.15, ScaleSmall = 0.8;
constexpr TimeSpan ZoomDuration = std::chrono::milliseconds(500);
/// The strip between the choices of a page. The widest and the highest hat fit into it.
constexpr double StripX = 315, StripWidth = 290, AvatarY = 62;
constexpr double ButtonMargin = 38.4, Spacing = 18;
constexpr int TabsZ = 50, ClipZ = 100, ButtonZ = 500;

}

void AvatarEditor::Init(Quenlow::Window& window, UserIcon& student) {
    Create(window, [&](View& view) { return Make<Quenlow::Avatar>(view, student, true); });
}

void AvatarEditor::Init(Quenlow::Window& window, XmlDocument& look, const QString& name) {
    // The caller's document stays as it was, whatever is chosen. The name is set before the figure
    // is made, as the figure is built from this copy.
    const Ref<XmlDocument> copy = Make<XmlDocument>(look);
    XmlUtils::SetAttribute(copy->Root(), "User", name);
    Create(window, [&](View& view) { return Make<Quenlow::Avatar>(view, *copy, true); });
}

void AvatarEditor::Init(Quenlow::Window& window, Quenlow::Avatar& original, const QString& name) {
    // Goes by way of the document, so that the original stays untouched while choices are tried
    // out. It is remembered weakly: it may vanish while the dialog is open, and Save then leaves
    // it out.
    Init(window, *original.Preferences()->Document(), name);
    _original = &original;
}

const Ref<XmlDocument>& AvatarEditor::Settings() const {
    return _avatar->Preferences()->Document();
}

void AvatarEditor::Init(Quenlow::Window& window, const QString& title, double width, double height) {
    ModalDialog::Init(window, Make<TextResource>(LanguageId::SystemLanguage, title), width, height);
    SetCloseButton(true);
    // These bounds are provisional; PlaceAvatar sets the real ones once the pages exist. The view
    // lies in front of the pages, so it must ignore the mouse or it would catch clicks meant for
    // them.
    _clip = Make<View>(*this, Rect(10, 10, 100, 100));
    _clip->SetBackColor(Colors::Transparent());
    _clip->SetIgnoreMouse(true);
}

void AvatarEditor::Create(Quenlow::Window& window, const std::function<Ref<Quenlow::Avatar>(View&)>& makeAvatar) {
    Init(window, "My Avatar", DialogSize.Width, DialogSize.Height);
    // Must come before AddTabs, which dereferences the figure to reach its preferences. AddTabs in
    // turn sets _body, which PlaceAvatar measures.
    _avatar = makeAvatar(*_clip);
    const Rect client = ClientBounds();
    const Ref<FontDef> font = Make<FontDef>(*FontResource::LucidaSans(), 16, FontDefStyles::Regular);
    _tabs = Make<TabControl>(*this, font, TabsSize.Width, TabsSize.Height);
    _tabs->Place(RectUtils::Centered(TabsSize.Width, client.X, client.Width), client.Y + 15, TabsZ);
    AddTabs();
    PlaceAvatar();

    _ok = CreateAnswerButton(Answer::Ok);
    _ok->Place(client.Right() - ButtonMargin - _ok->Width(), client.Bottom() - Spacing - _ok->Height(), ButtonZ);
    _cancel = CreateAnswerButton(Answer::Cancel);
    // Takes its place from the OK button, which therefore has to be placed first.
    _cancel->Place(_ok->X() - _cancel->Width() - Spacing, _ok->Y(), ButtonZ);
    Scanning()->Add(_ok);
    Scanning()->Add(_cancel);
}

void AvatarEditor::HideCancelButton() {
    // For dialogs made by Create: the empty one has no buttons, and _cancel is null there.
    _cancel->SetVisible(false);
}

void AvatarEditor::AddTabs() {
    const Quenlow::Avatar& a = *_avatar;
    using Grid = AvatarTab::Grid;
    using Palette = AvatarTab::Palette;
    // Makes a page and its tab. The content goes on to AvatarTab as it stands: a grid, a palette
    // and perhaps a second grid, where std::nullopt holds the place of a palette that isn't
    // wanted.
    const auto add = [this](const Ref<TextResource>& name, const char* speech, const auto&... content) {
        const Ref<AvatarTab> page = Make<AvatarTab>(*_tabs, content...);
        const Ref<TabButton> tab = _tabs->AddTab(*name, *page);
        // The tabs share one command, so OnSelectTab has to ask the tab control which of them was
        // chosen.
        tab->SetCommand(_tabSelected);
        tab->SetScanSpeakSound(AvatarLayer::CreateSpeech(speech));
        return page;
    };
    add(Texts::Head(), "Head", Grid{a.HeadId, Help::AvatarHeadShape(), 1.5},
        Palette{a.SkinColor, AvatarColors::Skin().Colors, Help::AvatarHeadColor()});
    add(Texts::Hair(), "Hair", Grid{a.HairId, Help::AvatarHairStyle(), 1.25},
        Palette{a.HairColor, AvatarColors::Hair().Colors, Help::AvatarHairColor()});
    add(Texts::Eyes(), "Eyes", Grid{a.EyeId, Help::AvatarEyes(), 3},
        Palette{a.EyeColor, AvatarColors::Eye().Colors, Help::AvatarEyeColor()},
        Grid{a.GlassesId, Help::AvatarGlasses(), 2.75, true});
    add(Texts::NoseMouth(), "NoseMouth", Grid{a.NoseId, Help::AvatarNose(), 4.5}, std::nullopt,
        Grid{a.MouthId, Help::AvatarMouth(), 4.5});
    add(Texts::Eyebrows(), "Eyebrows", Grid{a.EyebrowId, Help::AvatarEyebrows(), 2}, std::nullopt,
        Grid{a.BeardId, Help::AvatarBeards(), 3, true});
    // Remembered because the check box goes on this page, the strip for the figure is measured
    // from it, and its choice changes the zoom.
    _body = add(Texts::Body(), "Body", Grid{a.HatId, Help::AvatarHat(), 1.25, true},
                Palette{a.AvatarColor, AvatarColors::Shirt().Colors, Help::AvatarClothesColor()});

    _wheelchair = Make<CheckBox>(*_body, Texts::Wheelchair());
    _wheelchair->SetSelected(a.Wheelchair());
    _wheelchair->Place(_body->Width() - _wheelchair->Width() - 75, _body->Height() - _wheelchair->Height() - 20, 100);
    _wheelchair->SetScanSpeakSound(AvatarLayer::CreateSpeech("wheelchair"));
    _body->Scanning()->Add(_wheelchair);

    // Groups the tabs into a single stop for scanning, put before whatever the tab control already
    // holds.
    const Ref<ScanGroup> strip = Make<ScanGroup>(*_tabs, ScanGroupStyle::ShowAll);
    strip->SetScanSpeakSound(AvatarLayer::CreateSpeech("pages"));
    for (const Ref<TabButton>& tab : _tabs->GetTabs())
        strip->Add(tab);
    _tabs->Scanning()->AddFirst(strip);
}

void AvatarEditor::PlaceAvatar() {
    // The clip belongs to the dialog and not to a page, so the page's place is converted to the
    // dialog's coordinates. A page that starts 60 units from the left puts the clip at 60 + 315 =
    // 375.
    const Point page = _body->AbsoluteLocation() - AbsoluteLocation();
    _clip->SetBounds({page.X + StripX, page.Y, StripWidth, _body->Height()});
    _clip->SetZ(ClipZ);
    // Scaling about the middle of the top edge keeps the figure centred and its top at AvatarY
    // when OnSelectTab zooms.
    _avatar->SetScaleCenter({Quenlow::Avatar::AvatarWidth / 2, 0});
    _avatar->SetScale(ScaleBig);
    _avatar->Place(RectUtils::Centered(Quenlow::Avatar::AvatarWidth, StripWidth), AvatarY, 1);
}

void AvatarEditor::OnSelectTab() {
    const double scale = _tabs->Selected()->TabView() == _body ? ScaleSmall : ScaleBig;
    // Going from one head page to another keeps 1.15, and no animation is started. Going to the
    // body page runs it down to 0.8.
    if (_avatar->ScaleX() != scale)
        _avatar->ScaleTo(scale, ZoomDuration);
}

void AvatarEditor::Save() {
    // Live gives null for a student's own avatar or a bare look, where no original was set, and
    // there is nothing to copy to.
    if (const Ref<Quenlow::Avatar> original = _original.Live())
        original->CopySettings(*_avatar);
    // An empty string means success. Otherwise the text travels with the command, and the dialog
    // still reports OK and closes.
    const QString failure = _avatar->SaveChanges();
    if (!failure.isEmpty())
        QueueCommand(Window::Command::SoftwareSaveComplete().SubCommand(failure));
    QueueCommand(_commandOk);
    Close();
}

bool AvatarEditor::HandleCommand(const CommandInfo& info) {
    // The empty dialog never gets an OK button, and _cancel and _wheelchair are null there as
    // well. This test keeps the comparisons below from dereferencing them.
    if (!_ok)
        return ModalDialog::HandleCommand(info);
    if (info == _ok->Command())
        Save();
    else if (info == _cancel->Command())
        Close();
    else if (info == _tabSelected)
        OnSelectTab();
    else if (info == _wheelchair->SelectionCommand())
        _avatar->SetWheelchair(_wheelchair->Selected());
    else
        return ModalDialog::HandleCommand(info);
    return true;
}

}
