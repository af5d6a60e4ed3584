/*
 * Builds the options page from the current settings and writes the controls back on OK. Init adds
 * the scanning lists first, if the window has alternative access, then the volumes and, for a
 * student who isn't the guest, picture and password. Controls that don't apply are never made, and
 * their null references tell the other methods what to skip. List selections are positions that
 * are cast to enums and back, so the order of the texts is part of the stored meaning.
 */
#include "users/SystemOptionsTab.h"

#include "controls/CheckBox.h"
#include "controls/DropList.h"
#include "controls/GelButton.h"
#include "controls/GroupBox.h"
#include "controls/Slider.h"
#include "controls/TextBox.h"
#include "framework/PlacementUtils.h"
#include "framework/Text.h"
#include "host/Window.h"
#include "resources/SystemLanguage.h"
#include "users/Preferences.h"
#include "users/UserIcon.h"
#include "users/UserIconChooser.h"
#include "users/UserManager.h"

namespace Quenlow {

namespace {

using Texts = SystemLanguage::Teacher;

constexpr double Top = 25, Spacing = 15;
constexpr double LeftColumn = 15, RightColumn = 505;
constexpr double ScanningWidth = 470, ListWidth = 275, GroupWidth = 320;
constexpr int GroupZ = 100;
constexpr double PictureSize = 135;

}

void SystemOptionsTab::Init(Quenlow::TabControl& tabs) {
    TabView::Init(tabs);
    const Ref<Quenlow::Window> window = Window();
    // Needed before the groups are added, as they fill their controls from it.
    _settings = window->ProgramPreferences();
    if (window->UsesAlternativeAccess())
        AddScanning();
    // AddScanning sets _scanning, so this must follow it. Without the scanning group the volumes
    // move from 505 to 30.
    AddVolumes(_scanning ? RightColumn : 2 * LeftColumn);
}

void SystemOptionsTab::AddVolumes(double x) {
    const Ref<GroupBox> group = Make<GroupBox>(*this, Texts::Volume(), GroupWidth, 0);
    group->Place(x, Top, GroupZ);
    const auto add = [&](const Ref<TextResource>& caption, int volume, const char* help) {
        const Ref<Slider> slider = Make<Slider>(*group, caption, 150);
        const Ref<Text> label = slider->Label();
        // Makes the space right of the slider equal to that left of its label. With a label from
        // 15 to 100 the gap is 320 - 15 - 150 - 100 = 55, so the slider runs from 155 to 305.
        slider->PlaceWithCaption(label, GroupWidth - label->X() - slider->Width() - label->Bounds().Right());
        slider->SetMaxValue(100);
        slider->SetWholeValues(true);
        slider->SetValue(volume);
        slider->SetRolloverHelp(Make<TextResource>(LanguageId::SystemLanguage, help));
        return slider;
    };
    // Without music _music stays null, and OnOk leaves the stored volume alone.
    if (Window()->UsesSoundMusic())
        _music = add(Texts::Music(), _settings->MusicVolume(),
                     "Move the slider left/right to decrease/increase music volume");
    _effects = add(Texts::SoundEffects(), _settings->SoundEffectsVolume(),
                   "Move the slider left/right to decrease/increase sound effect volume");
    // The guest gets neither picture nor password, so _pictureFrame, _choose and _password stay
    // null.
    if (!Window()->IsUserGuest())
        AddUser(x, group->Bounds().Bottom() + Spacing);
}

void SystemOptionsTab::AddUser(double x, double y) {
    const Ref<Quenlow::Window> window = Window();
    const double line = DefaultFont()->Height();
    if (window->UsesUserIcons()) {
        const bool avatars = window->UseAvatars();
        _pictureFrame = Make<GroupBox>(*this, avatars ? Texts::Avatar() : Texts::Icon(), GroupWidth, line + 165);
        _pictureFrame->Place(x, y, GroupZ);
        // The frame can be there without a button, which is why HandleCommand tests _choose.
        if (avatars || UserIconChooser::IsOffered(*window)) {
            _choose =
                Make<GelButton>(*this, GelColor::Yellow, ButtonStyle::PillMini, avatars ? Texts::Edit() : Texts::Set());
            _choose->SetRolloverHelp(avatars ? Texts::HelpText::EditAvatar() : Texts::HelpText::UserIcon());
            // Centres the button on the height of the picture, whose top ShowPicture puts at the
            // same line + Spacing. A button 35 high sits (135 - 35) / 2 = 50 below that top.
            _choose->Place(x + 165, y + line + Spacing + (PictureSize - _choose->Height()) / 2, GroupZ + 1);
        }
        ShowPicture();
        // Moves the password below the frame; without user icons it takes the place of the frame.
        y = _pictureFrame->Bounds().Bottom() + Spacing;
    }
    const Ref<Text> caption = Make<Text>(*this, Texts::PasswordPrompt());
    _password = Make<TextBox>(*this, 180, TextBoxType::Password);
    // Centres the caption on the text box: a box 40 high and a caption 20 high put it 10 lower.
    // The box is then placed by its caption, so the caption has to go first.
    caption->Place(x + Spacing, y + (_password->Height() - caption->Height()) / 2, GroupZ);
    _password->PlaceWithCaption(caption);
    _password->SetRolloverHelp(Texts::HelpText::Password());
    _password->SetText(_settings->Password());
}

void SystemOptionsTab::AddScanning() {
    const Ref<GroupBox> group = Make<GroupBox>(*this, Texts::AlternativeAccess(), ScanningWidth, 0);
    group->Place(LeftColumn, Top, GroupZ);
    // The selection is an index into the values, counted from 0.
    const auto add = [&](const Ref<TextResource>& caption, const std::vector<DropListItem>& values, int selection,
                         const Ref<TextResource>& help) {
        const Ref<DropList> list = Make<DropList>(*group, caption, values, ListWidth, 500);
        // All lists begin at one edge.
        const Ref<Text> label = list->Label();
        // The label's width cancels out, so each list starts at 470 - label X - 275: with a label
        // at 15 that is 180, however long the caption.
        list->PlaceWithCaption(label, ScanningWidth - label->X() - ListWidth - label->Bounds().Right());
        list->SetRolloverHelp(help);
        list->SetSelection(selection);
        return list;
    };
    using Help = Texts::HelpText;
    _scanning = add(Texts::Scanning(), {Texts::Disabled(), Texts::SingleSwitch(), Texts::DoubleSwitch()},
                    int(_settings->ScanType()), Help::ScanningHelp());
    // The first entry is one second, so a delay of 3 selects index 2, and OnOk adds the 1 again.
    // The eight entries match MaxAutoScanDelay and must change with it.
    _scanDelay = add(Texts::AutoScanDelay(),
                     {Texts::OneSecond(), Texts::TwoSeconds(), Texts::ThreeSeconds(), Texts::FourSeconds(),
                      Texts::FiveSeconds(), Texts::SixSeconds(), Texts::SevenSeconds(), Texts::EightSeconds()},
                     _settings->AutoScanDelay() - 1, Help::ScanDelayHelp());
    // Follows the order of the enum, not that of the table in which the settings look up the text.
    _scanDevice = add(Texts::Device(), {Texts::SwitchInterfaceSwitch(), Texts::AbleNetBlue2()},
                      int(_settings->ScanningDevice()), nullptr);
    // Here the index is the number of seconds, with "Disabled" for 0, so nothing is added or taken
    // away. The last entry is MaxDebounce.
    _debounce =
        add(Texts::Debounce(), {Texts::Disabled(), Texts::OneSecond(), Texts::TwoSeconds(), Texts::ThreeSeconds()},
            _settings->Debounce(), Help::DebounceHelp());
    _highlightColor =
        add(Texts::HighlightColor(), {Texts::HcYellow(), Texts::HcGreen(), Texts::HcRed(), Texts::HcBlack()},
            int(_settings->HighlightColor()), Help::HighlightColorHelp());
    _auditoryCue = add(Texts::AuditoryCue(), {Texts::None(), Texts::Speech(), Texts::Sound()},
                       int(_settings->AuditoryCue()), Help::AuditoryScanningHelp());
    // Uses all the lists, so it can run only when the last of them is made.
    UpdateScanning();

    const double gap = DefaultFont()->Height() * 0.75;
    _auditoryRollover = Make<CheckBox>(*this, Texts::AuditoryRollover());
    _auditoryRollover->SetSelected(_settings->AuditoryRollover());
    _auditoryRollover->SetRolloverHelp(Help::AuditoryRolloverHelp());
    _auditoryRollover->Place(LeftColumn + gap, group->Bounds().Bottom() + gap, GroupZ);
}

void SystemOptionsTab::UpdateScanning() {
    const ScanType type = ScanType(_scanning->Selection());
    // The delay is open only with a single switch; the other lists are open with one switch or
    // two.
    _scanDelay->SetActive(type == ScanType::SingleSwitch);
    for (const Ref<DropList>& list : {_scanDevice, _debounce, _highlightColor, _auditoryCue})
        list->SetActive(type != ScanType::Disabled);
}

void SystemOptionsTab::ShowPicture() {
    // Clears _picture before the old sprite is purged, so that the early return below doesn't
    // leave a purged sprite behind.
    if (const Ref<NativeSprite> before = std::exchange(_picture, nullptr))
        before->Purge();
    const Ref<Quenlow::Window> window = Window();
    if (!_pictureFrame || window->IsUserGuest())
        return;
    const Ref<UserIcon> user = window->UserManager()->GetUserIcon(window->User()->ToString());
    _picture = user->CreateSprite(*this, PictureSize, PictureSize);
    _picture->SetZ(GroupZ + 1);
    // Spacing and the caption's line height must agree with AddUser, which lines the button up
    // with this square.
    PlacementUtils::PlaceCentered(*_picture,
                                  {_pictureFrame->X() + Spacing, _pictureFrame->Y() + Spacing + DefaultFont()->Height(),
                                   PictureSize, PictureSize});
}

void SystemOptionsTab::ChoosePicture() {
    const Ref<Quenlow::Window> window = Window();
    if (window->UseAvatars())
        window->Dialogs().AvatarEditor(*window);
    else
        Make<UserIconChooser>(*window);
}

void SystemOptionsTab::OnActivate() {
    TabView::OnActivate();
    // Drawn anew at each activation, so the picture is that of the user at this time.
    ShowPicture();
}

bool SystemOptionsTab::HandleCommand(const CommandInfo& info) {
    // Either control may be missing, so each is tested before its command is asked for. Other
    // commands are left to the caller by returning false.
    if (_choose && info == _choose->Command())
        ChoosePicture();
    else if (_scanning && info == _scanning->SelectionCommand())
        UpdateScanning();
    else
        return false;
    return true;
}

bool SystemOptionsTab::OnOk() {
    // Only controls that were made write back. The setters change the set in memory; saving it to
    // the disk isn't done here.
    if (_music)
        _settings->SetMusicVolume(int(_music->Value()));
    _settings->SetSoundEffectsVolume(int(_effects->Value()));
    if (_password)
        _settings->SetPassword(_password->Text());
    // All that follows belongs to AddScanning, which makes these controls together, so one test
    // covers them.
    if (!_scanning)
        return true;
    _settings->SetScanType(ScanType(_scanning->Selection()));
    // Undoes the shift by 1 from AddScanning: index 7 becomes 8 seconds, the longest delay the
    // setter takes.
    _settings->SetAutoScanDelay(_scanDelay->Selection() + 1);
    _settings->SetScanningDevice(ScanDevice(_scanDevice->Selection()));
    _settings->SetDebounce(_debounce->Selection());
    _settings->SetHighlightColor(HighlightColorType(_highlightColor->Selection()));
    _settings->SetAuditoryCue(AuditoryCueType(_auditoryCue->Selection()));
    _settings->SetAuditoryRollover(_auditoryRollover->Selected());
    return true;
}

}
