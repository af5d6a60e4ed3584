/*
 * Shows either the live camera or the chosen picture in one frame, with a column of buttons beside
 * it. A file, a photo of the collection, a snapshot and Clear all end in `SetPicture`, which swaps
 * what is seen, starts or stops the camera and raises `Changed` last. The camera, its list and the
 * snapshot button exist together or not at all, so code that uses them tests for null first.
 */
#include "users/UserIconPane.h"

#include "controls/DropList.h"
#include "controls/FileChooser.h"
#include "controls/GelButton.h"
#include "engine/Camera.h"
#include "framework/HighlightBox.h"
#include "framework/PlacementUtils.h"
#include "framework/Sprite.h"
#include "host/ScanGroup.h"
#include "resources/Embedded.h"
#include "resources/NativeFile.h"
#include "resources/SpeechResource.h"
#include "resources/SpriteResource.h"
#include "resources/SystemLanguage.h"
#include "users/ImageChooser.h"
#include "users/WebCamView.h"

namespace Quenlow {

namespace {

using Texts = SystemLanguage::Teacher;

constexpr double Margin = 10;
constexpr double ListWidth = 260, ListHeight = 200;

}

void UserIconPane::Init(View& dialog, const Rect& bounds) {
    View::Init(dialog, bounds);
    SetBackColor(Colors::Transparent());
    Make<HighlightBox>(*this, bounds.Width, bounds.Height, Colors::Gray(), 1, HighlightBoxStyle::Line);

    // The free width is shared as 1.5 gaps at the left, 1 in the middle and 1.5 at the right. With
    // a width of 600 and buttons of 140, 200 are free and a gap is 50: the frame begins at 75 and
    // ends at 335, and the buttons go from 385 to 525.
    const double gap = (bounds.Width - ListWidth - GelButton::PillSize().Width) / 4;
    _frame = {1.5 * gap, Margin, ListWidth, bounds.Height - 2 * Margin};
    if (const QStringList devices = Engine::Camera::Current()->Devices(); !devices.isEmpty())
        AddCamera(devices);
    // The camera must be there before the buttons, since the snapshot button depends on it, and
    // the buttons before `SetPicture`, which uses `_clear` and starts the camera.
    AddButtons();
    SetPicture(nullptr);
}

void UserIconPane::AddCamera(const QStringList& devices) {
    const std::vector<DropListItem> names(devices.begin(), devices.end());
    _devices = Make<DropList>(*this, names, ListWidth, ListHeight, FontDef::ItcStone14());
    _devices->Place(_frame.X, _frame.Y);
    // What the list leaves of the height becomes a square, centred below the list. A frame 280
    // high with a list of 30 gives a side of 240, moved 10 to the right within the 260 of the
    // list.
    const double side = _frame.Height - _devices->Height() - Margin;
    _frame = {_frame.X + (ListWidth - side) / 2, _frame.Bottom() - side, side, side};
    _camera = Make<WebCamView>(*this, _frame, devices.front());
}

void UserIconPane::AddButtons() {
    std::vector<Ref<Button>> buttons;
    // The order of these calls is both the order from top to bottom and the order of scanning.
    const auto add = [&](GelColor color, const Ref<TextResource>& caption, const char* speech) {
        buttons.push_back(Make<GelButton>(*this, color, ButtonStyle::Pill, caption));
        buttons.back()->SetScanSpeakSound(Embedded::GetEmbeddedSpeech(speech));
        Scanning()->Add(buttons.back());
        return buttons.back();
    };
    _fromFile = add(GelColor::Yellow, Texts::FromFile(), "fromFile");
    if (_camera)
        _snapshot = add(GelColor::Blue, Texts::Snapshot(), "snapshot");
    _clear = add(GelColor::Blue, Texts::Clear(), "clear");

    const double height = _clear->Height(), x = Width() - (Width() - ListWidth - _clear->Width()) / 4 * 1.5;
    // Equal gaps above, between and below: three buttons of 40 in a height of 300 leave gaps of
    // 45, so they stand at 45, 130 and 215.
    const double gap = (Height() - double(buttons.size()) * height) / double(buttons.size() + 1);
    double y = gap;
    for (const Ref<Button>& button : buttons) {
        button->Place(x - button->Width(), y);
        y += height + gap;
    }
}

void UserIconPane::ChooseFile() {
    // The file comes through a callback. An empty name leaves the present picture as it is.
    if (FileChooser::SystemDialog())
        return FileChooser::GetImageFile(this, [this](const QString& file) {
            if (!file.isEmpty())
                SetPicture(NativeFile::ReadPhoto(file));
        });
    // A device without such a dialog has its collection of photos.
    Make<ImageChooser>(*Window())->Chosen.Add(this,
                                              [this](SpriteResource& photo) { SetPicture(photo.BitmapSource()); });
}

void UserIconPane::SetPicture(Engine::Texture* picture) {
    _picture = picture;
    if (const Ref<NativeSprite> before = std::exchange(_shown, nullptr))
        before->Purge();
    if (picture) {
        _shown =
            Canvas::GetScaledToFit(*this, Make<SpriteResource>(*picture, "picture"), _frame.Width, _frame.Height, true);
        PlacementUtils::PlaceCentered(*_shown, _frame);
    }
    _clear->SetActive(picture);
    if (_camera) {
        _camera->SetVisible(!picture);
        picture ? _camera->Stop() : _camera->Play();
    }
    // Last, so that a listener who asks for `Picture()` finds the new one, with the view already
    // in step.
    Changed();
}

void UserIconPane::OnFrame() {
    View::OnFrame();
    // Asked in each frame because the camera may get its first image long after it was started,
    // and no call in this class tells when.
    if (_snapshot)
        _snapshot->SetActive(!_picture && _camera->HasPicture());
}

bool UserIconPane::HandleCommand(const CommandInfo& info) {
    if (info == _fromFile->Command())
        ChooseFile();
    else if (info == _clear->Command())
        SetPicture(nullptr);
    else if (_snapshot && info == _snapshot->Command())
        SetPicture(_camera->SnapShot());
    else if (_devices && info == _devices->SelectionCommand())
        _camera->SetDevice(_devices->SelectionText());
    else
        return false;
    return true;
}

}
