/*
 * Builds a figure from stored choices, writes the name on its chest and animates its mouth, seat
 * and walk. The Init variants load settings and hand them to Create, which sets up the
 * preferences, the body and the head in that order. Settings without the expected root element
 * stop before that and leave an empty sprite, which is why later methods ask for the body or a
 * part first. Once there is a lip sync, OnFrame drives UpdateMouth, which swaps the chosen mouth
 * for the speaking one and back after a rest.
 */
#include "avatars/Avatar.h"

#include "avatars/AvatarBody.h"
#include "avatars/AvatarColorPreference.h"
#include "avatars/AvatarColors.h"
#include "avatars/AvatarLipSync.h"
#include "avatars/AvatarPreference.h"
#include "avatars/AvatarPreferences.h"
#include "controls/Caption.h"
#include "files/XmlUtils.h"
#include "framework/FontDef.h"
#include "framework/View.h"
#include "host/Window.h"
#include "motion/Animation.h"
#include "resources/FontResource.h"
#include "users/UserIcon.h"

#include <cmath>

namespace Quenlow {

namespace {

constexpr auto WheelchairId = "wheelchair";

constexpr Rect LabelBounds(0, 60, 96, 30);
// Font sizes. A name on two lines starts at 16, so it never replaces a single line that fits at 16
// or more.
constexpr int LargestLabel = 36, LargestOfTwoLines = 16, SmallestLabel = 9;
/// How much of its place a name may fill: beside that are the seams of the shirt.
constexpr double LabelShare = 75.0 / 96;

constexpr double EyebrowLift = 2;
constexpr TimeSpan MouthRest = std::chrono::milliseconds(250);
constexpr TimeSpan LongestWalk = std::chrono::milliseconds(500);

}

void Avatar::Init(View& view, UserIcon& student, bool canBlink) {
    Create(view, *Make<AvatarPreferences>(*view.Window(), student), canBlink);
    ChooseVoice();
    SetBodyLabel(student.Name());
}

void Avatar::Init(View& view, UserIcon& student, bool canBlink, XmlDocument& look) {
    const Ref<AvatarPreferences> settings = Make<AvatarPreferences>(*view.Window(), student);
    settings->CopyFrom(look);
    // Stored first, because the Init below opens the student's settings anew and must find this
    // look there.
    settings->Save(true);
    Init(view, student, canBlink);
}

void Avatar::Init(View& view, XmlDocument& settings, bool canBlink) {
    const bool isAvatar = XmlUtils::Name(settings.Root()) == "Data" && settings.Root().attribute("User");
    // Otherwise the figure has its size but neither body nor preferences: User answers null, and
    // wheelchair, name and lip sync do nothing.
    if (!isAvatar)
        return NativeSprite::Init(view, Quenlow::Size(AvatarWidth, AvatarHeight));
    Create(view, *Make<AvatarPreferences>(settings), canBlink);
    SetBodyLabel(Make<TextResource>(XmlUtils::GetAttribute(settings.Root(), "User")));
}

void Avatar::Init(View& view, const QString& name, const HubAvatarPreferences& look, bool canBlink) {
    Init(view, *AvatarPreferences::CreateXDocument(name, look), canBlink);
}

void Avatar::Init(View& view, UserIcon& student, bool canBlink, const AltHead& head) {
    Create(view, *Make<AvatarPreferences>(*view.Window(), student, AvatarPreferences::AltFilename()), canBlink, &head);
    ChooseVoice();
    SetBodyLabel(student.Name());
}

void Avatar::Create(View& view, AvatarPreferences& preferences, bool canBlink, const AltHead* altHead) {
    NativeSprite::Init(view, Quenlow::Size(AvatarWidth, AvatarHeight));
    SetBackColor(Colors::Transparent());
    SetIgnoreMouse(true);
    _preferences = &preferences;
    _canBlink = canBlink;
    TransportationId = Make<StringPreference>(preferences, "TransportationID", "");
    _body = Make<AvatarBody>(*this);
    _body->MoveWith(this, _body->X(), _body->Y(), 1);
    altHead ? AddParts(*altHead) : AddParts();
    // The figure is built standing and seated last, when there are a body and parts to lower. For
    // a value other than the wheelchair this finds nothing to change.
    SetWheelchair(TransportationId->Value() == WheelchairId);
}

// Makes the full set of parts. IsBoy is made here and not for an AltHead, so CopySettings can take
// it as the sign that no part is missing.
void Avatar::AddParts() {
    using Head = AvatarLayer::Head;
    using Ids = AvatarLayer::Ids;
    using Defaults = AvatarLayer::Defaults;
    const auto add = [this](const char* key, const Ref<AvatarChoices>& choices, int z, const char* first) {
        return Make<AvatarPreference>(*this, key, *choices, z, first);
    };
    _ears = AddSprite(*Head::Ears(), "Ears", 1);
    // In this order they stand in the file.
    IsBoy = Make<BoolPreference>(*_preferences, "IsBoy", true);
    HeadId = add("HeadID", Head::Heads(), 2, Defaults::Head);
    BeardId = add("BeardID", Head::FacialHair(), 3, "");
    MouthId = add("MouthID", Head::Mouth(), 4, Defaults::Mouth);
    NoseId = add("NoseID", Head::Noses(), 5, Defaults::Nose);
    EyebrowId = add("EyebrowID", Head::Eyebrows(), 7, Defaults::Eyebrows);
    // The hair at the back gets 0 and so lies behind the body, which has 1.
    HairId = Make<AvatarPreference>(*this, "HairID", *Head::Hair(), 8, Defaults::Hair, Head::HairBack(), 0);
    GlassesId = add("GlassesID", Head::Glasses(), 10, "");
    HatId = add("HatID", Head::Hats(), 11, "");
    HairColor = Make<AvatarColorPreference>(*this, "HairColor",
                                            std::vector{Ids::Hair, Ids::HairBack, Ids::Eyebrows, Ids::FacialHair},
                                            AvatarColors::Hair().Default);
    SkinColor =
        Make<AvatarColorPreference>(*this, "SkinColor",
                                    std::vector{Ids::HeadId, Ids::Ears, Ids::Body, Ids::Nose, Ids::Mouth, Ids::ArmLeft,
                                                Ids::ArmRight, Ids::ShoulderLeft, Ids::ShoulderRight, Ids::ArmPoint,
                                                Ids::ArmLeftClap, Ids::ArmRightClap, Ids::Legs},
                                    AvatarColors::Skin().Default);
    EyeId = Make<AvatarEyePreference>(*this, "EyeID", *Head::Eyes(), 5, Defaults::Eyes, Head::EyesWhite(), 5);
    AvatarColor = Make<AvatarColorPreference>(
        *this, "Color", std::vector{Ids::Shirt, Ids::ShirtSleeve, Ids::ShirtPoint}, AvatarColors::Shirt().Default);
    EyeColor = Make<AvatarColorPreference>(*this, "EyeColor", std::vector{Ids::Eyes}, AvatarColors::Eye().Default);

    AddTalk(*Head::Talk());
}

// Makes no IsBoy and no colours, so Gender answers Boy and CopySettings leaves such a figure
// alone.
void Avatar::AddParts(const AltHead& pictures) {
    // Every mouth that the file may name looks the same here.
    AvatarChoices::Entries mouths = AvatarLayer::Head::Mouth()->All();
    for (auto& [key, picture] : mouths)
        picture = pictures.mouth;
    _ears = AddSprite(*pictures.head, "altHead", 1);
    EyeId = Make<AvatarEyePreference>(*this, "eyes",
                                      *Make<AvatarChoices>(AvatarChoices::Entries{{"eyes", pictures.eyes}}), 5, "eyes");
    MouthId = Make<AvatarPreference>(*this, "MouthID", *Make<AvatarChoices>(mouths), 3, AvatarLayer::Defaults::Mouth);
    _altEyebrows = AddSprite(*pictures.eyebrows, "altEyebrows", 6);
    // The height while standing, as Create seats the figure later. OpenMouth counts from it and
    // adds the seat's drop itself.
    _altEyebrowsY = _altEyebrows->Y();
    AddTalk(*pictures.talk);
}

void Avatar::AddTalk(SpriteResource& picture) {
    _mouthTalk = AddSprite(picture, "Talk", 4);
    _mouthTalk->SetScaleCenter({_mouthTalk->Width() * 0.5, _mouthTalk->Height() * 0.6});
    _mouthTalk->SetVisible(false);
}

Ref<Sprite> Avatar::AddSprite(SpriteResource& picture, const QString& name, int z) {
    const Ref<Sprite> sprite = Make<Sprite>(*Owner(), picture);
    sprite->SetName(name);
    sprite->MoveWith(this, sprite->X(), sprite->Y(), z);
    return sprite;
}

Ref<UserIcon> Avatar::User() const {
    return _preferences ? _preferences->Student() : nullptr;
}

void Avatar::ChooseVoice() {
    const Ref<Quenlow::Window> window = Window();
    const Ref<Quenlow::Preferences> settings = window->ProgramPreferences();
    // Applies to the window's own user, not to another student's figure, and a voice that is
    // already set stays.
    if (UserIcon::Same(User(), window->User()) && settings->AvatarVoice() == AvatarVoice::NotDetermined)
        settings->SetAvatarVoice(Gender() == AvatarGender::Girl ? AvatarVoice::Girl : AvatarVoice::Boy);
}

// What was chosen

std::vector<Ref<AvatarPreference>> Avatar::Parts() const {
    // CopySettings pairs the parts of two figures by index, so missing ones keep their place as
    // null.
    return {HeadId, BeardId, MouthId, NoseId, EyebrowId, HairId, GlassesId, HatId, EyeId};
}

AvatarGender Avatar::Gender() const {
    return IsBoy && !IsBoy->Value() ? AvatarGender::Girl : AvatarGender::Boy;
}

void Avatar::CopySettings(const Avatar& master) {
    // With IsBoy on both sides, the parts and colours exist on both, so the copying below needs no
    // null checks.
    if (!IsBoy || !master.IsBoy)
        return;
    const auto copy = [](const auto& mine, const auto& theirs) {
        for (size_t i = 0; i < mine.size(); ++i)
            mine[i]->SetValue(theirs[i]->Value());
    };
    IsBoy->SetValue(master.IsBoy->Value());
    copy(Parts(), master.Parts());
    copy(Colors(), master.Colors());
    SetWheelchair(master.Wheelchair());
}

QString Avatar::SaveChanges() {
    return _preferences && _preferences->IsModified() ? _preferences->Save() : QString();
}

void Avatar::SetWheelchair(bool wheelchair) {
    // The sprites below are moved by a relative amount, so a second call with the same value would
    // shift them by another 40.
    if (!_body || wheelchair == Wheelchair())
        return;
    if (wheelchair)
        _wheelchair = AddSprite(*AvatarLayer::WheelChair(), "Wheelchair", 0);
    else
        std::exchange(_wheelchair, nullptr)->Purge();
    const double drop = wheelchair ? SeatDrop : 0;
    // These are shifted from where they are: ears at 100 go to 140 and, when the figure gets up,
    // back to 100.
    for (const Ref<Sprite>& fixed : {Ref<Sprite>(_body), _ears, _mouthTalk, _altEyebrows})
        if (fixed)
            fixed->Place(fixed->X(), fixed->Y() + (wheelchair ? SeatDrop : -SeatDrop));
    // The chosen parts take an absolute offset instead, 40 or 0, which also undoes an eyebrow lift
    // from speaking.
    for (const Ref<AvatarPreference>& part : Parts())
        if (part)
            part->SetOffset({0, drop});
    TransportationId->SetValue(wheelchair ? WheelchairId : "");
    // Comes after the body was moved, because AvatarBody places the new jeans against the body's
    // current position. The other way round they would end up 40 off.
    _body->SetSit(wheelchair);
}

void Avatar::UpdateBodyPref(const QString& transportation) {
    SetWheelchair(transportation == WheelchairId);
}

Rect Avatar::HeadBounds() const {
    Rect bounds = _ears ? _ears->Bounds() : Rect();
    for (const Ref<AvatarPreference>& part : {HeadId, HairId, HatId})
        for (const Ref<Sprite>& layer : {part ? part->Sprite() : nullptr, part ? part->Layer2() : nullptr})
            if (layer)
                bounds = Rect::Union(bounds, layer->Bounds());
    return bounds;
}

Ref<Sprite> Avatar::GetLayerSprite(AvatarLayer::Ids id) const {
    using Ids = AvatarLayer::Ids;
    const auto shown = [](const AvatarPreference* part) { return part ? part->Sprite() : nullptr; };
    switch (id) {
    case Ids::Eyebrows:
        return shown(EyebrowId);
    case Ids::FacialHair:
        return shown(BeardId);
    case Ids::Hair:
        return shown(HairId);
    case Ids::HairBack:
        return HairId ? HairId->Layer2() : nullptr;
    case Ids::HeadId:
        return shown(HeadId);
    case Ids::Ears:
        return _ears;
    case Ids::Nose:
        return shown(NoseId);
    case Ids::Mouth:
        // A mouth listed in MouthRed answers null, so it isn't given out for colouring with the
        // skin.
        return MouthId && !AvatarLayer::Head::MouthRed().contains(MouthId->Value()) ? MouthId->Sprite() : nullptr;
    case Ids::Eyes:
        return shown(EyeId);
    default:
        return _body ? _body->GetLayer(id) : nullptr;
    }
}

void Avatar::OnPartChanged() {
    for (const Ref<AvatarColorPreference>& color : Colors())
        if (color)
            color->UpdateColors();
    // Under a hat listed in HatsOverHair the hair at the back is hidden; any other value shows it
    // again.
    if (HatId && HairId && HairId->Layer2())
        HairId->Layer2()->SetVisible(!AvatarLayer::Head::HatsOverHair().contains(HatId->Value()));
    // The picture of a new mouth would otherwise show together with the speaking one.
    if (_isTalking)
        ShowTalk(true);
}

// The name

void Avatar::SetBodyLabel(TextResource* label) {
    if (_body)
        SetBodyLabel(*_body, label, LabelBounds, 1);
}

void Avatar::SetBodyLabel(NativeSprite& sprite, TextResource* label, const Rect& bounds, double scale) {
    const double room = bounds.Width * LabelShare;
    const auto isTooWide = [room](const FontDef& font, const QString& text) {
        return font.MeasureString(text, -1, TextJustify::Left).Width > room;
    };
    const auto fit = [&](const QString& text, int largest) {
        Ref<FontDef> font;
        // The first font is made in any case, even when the scale puts it below the smallest size.
        // From there sizes go down one at a time and end at 9, whether the name fits by then or
        // not.
        for (int size = int(largest * scale); !font || (isTooWide(*font, text) && size >= SmallestLabel); --size)
            font = Make<FontDef>(*FontResource::LucidaSans(), size, FontDefStyles::Bold);
        return font;
    };
    QString text = label->Text();
    Ref<FontDef> font = fit(text, LargestLabel);
    // Two short lines can be read better than a long one.
    const QString lines = QString(text).replace(text.lastIndexOf(' '), 1, '\n');
    // Two lines win only with a larger font: a name that needs 11 on one line and fits at 14 on
    // two is split, but at equal sizes it stays whole.
    if (const Ref<FontDef> ofLines = fit(lines, LargestOfTwoLines); ofLines->Size() > font->Size()) {
        text = lines;
        font = ofLines;
    }
    // Letters go from the end of the whole text, so of two lines the second is shortened first.
    while (!text.isEmpty() && isTooWide(*font, text))
        text.chop(1);
    const Ref<Quenlow::Caption> caption = Make<Quenlow::Caption>(Make<TextResource>(text), font, Colors::White());
    caption->SetBounds(bounds);
    caption->MaxWidth = room;
    sprite.SetCaption(caption);
}

// Speaking

void Avatar::SetLipSyncSound(Sound* sound) {
    // Without a body there is no speaking mouth to move. A null sound doesn't reset the mouth
    // here; UpdateMouth closes it and ends the speaking.
    _lipSync = sound && _body ? Make<AvatarLipSync>(*sound) : nullptr;
    if (_lipSync && _lipSync->IsEmpty())
        _lipSync = nullptr;
}

void Avatar::SetOnlyTalk(bool only) {
    if (!_body)
        return;
    _onlyTalk = only;
    // Closed first, so that the speaking mouth doesn't appear as wide as it was left.
    OpenMouth(0);
    ShowTalk(only);
}

void Avatar::ShowTalk(bool talking) {
    _isTalking = talking;
    _mouthTalk->SetVisible(talking);
    if (const Ref<Sprite> mouth = MouthId->Sprite())
        mouth->SetVisible(!talking);
}

void Avatar::OpenMouth(double opening) {
    _mouthTalk->SetScaleX(Between(0.75, 1, opening));
    _mouthTalk->SetScaleY(Between(0.3, 1, opening));
    // The seat's drop is included because the eyebrows are set from their standing height. Seated
    // and half open this gives 40 - 2 * 0.5 = 39, standing -1.
    const double lowered = (Wheelchair() ? SeatDrop : 0) - EyebrowLift * opening;
    if (_altEyebrows)
        _altEyebrows->Place(_altEyebrows->X(), _altEyebrowsY + lowered);
    else
        EyebrowId->SetOffset({0, lowered});
}

void Avatar::UpdateMouth() {
    if (const std::optional<double> opening = _lipSync ? _lipSync->Opening() : std::nullopt) {
        // Speech cancels a rest that has begun, so a short pause between words doesn't bring the
        // chosen mouth back.
        _mouthTimer.reset();
        ShowTalk(true);
        return OpenMouth(*opening);
    }
    const TimeSpan now = Window::Now();
    // The first silent frame closes the mouth and sets the end of the rest, 250 ms from now. A
    // frame after that brings back the chosen mouth, unless the speaking one is to stay.
    if (!_mouthTimer) {
        _mouthTimer = now + MouthRest;
        OpenMouth(0);
    } else if (now > *_mouthTimer && !_onlyTalk) {
        _mouthTimer.reset();
        ShowTalk(false);
    }
}

void Avatar::OnFrame() {
    // The second condition keeps this going after the lip sync is gone, until the rest is over.
    if (_lipSync || _isTalking)
        UpdateMouth();
    NativeSprite::OnFrame();
}

void Avatar::OnDestroyed() {
    if (const Ref<Sprite> hat = std::exchange(Hat, nullptr))
        hat->Purge();
    NativeSprite::OnDestroyed();
}

// Walking

void Avatar::SetWalkX(double x) {
    if (_body)
        _body->OnMove(std::abs(x - X()));
    Place(x, Y());
}

// The figure takes its new place at once and fades in there, without steps on the way. IsWalking
// holds until the fade is over.
void Avatar::WalkHorizontal(double distance, const CommandInfo& finish) {
    _isWalking = true;
    const TimeSpan duration = _body ? std::min(LongestWalk, _body->GetTravelTime(distance)) : TimeSpan();
    Place(X() + distance, Y());
    // At x = -200, with a width of 160 and a scale of 1, the right edge is at -40: out of view, so
    // the walk ends at once without a fade.
    const bool isInView = X() <= Owner()->Width() && X() + Width() * ScaleX() >= 0;
    if (!isInView || duration <= TimeSpan())
        return EndWalk(finish);
    SetOpacity(0);
    Fade(1, duration)->Completed.Add(this, [this, finish] { EndWalk(finish); });
}

void Avatar::EndWalk(const CommandInfo& finish) {
    // Cleared before the command is queued, so that it finds the figure no longer walking.
    _isWalking = false;
    if (const Ref<View> view = Owner(); view && finish)
        view->QueueCommand(finish);
}

}
