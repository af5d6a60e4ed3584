/*
 * Reads and writes a figure's whole look as text settings, and carries it between settings
 * documents and the hub's record. One table pairs a setting's key and type with its column in that
 * record, so the copying methods walk the same list, and "IsBoy" alone is handled apart. Save
 * notes a change to a student's standard file as news for the hub and then, where the hub is in
 * use, hands the look over for uploading.
 */
#include "avatars/AvatarPreferences.h"

#include "avatars/AvatarColors.h"
#include "avatars/AvatarLayer.h"
#include "files/XmlUtils.h"
#include "geometry/Colors.h"
#include "host/Window.h"
#include "hub/HubRecords.h"
#include "users/HubSync.h"
#include "users/SystemPreferences.h"
#include "users/UserIcon.h"

namespace Quenlow {

namespace {

/// One of the settings that make a look, as the settings file and the hub call it. Both have it as the same text.
struct LookSetting {
    const char *key, *type;
    QString HubAvatarPreferences::*column;
    /// Of a figure that nobody has changed yet.
    QString usual;

    // Compares the text, since equal literals needn't share an address.
    bool IsColor() const { return qstrcmp(type, "color") == 0; }
};

/// All of them but "IsBoy", which is a flag.
const std::vector<LookSetting>& Look() {
    using Hub = HubAvatarPreferences;
    using Defaults = AvatarLayer::Defaults;
    const auto color = [](const char* key, QString Hub::*column, const AvatarColors::Palette& colors) {
        return LookSetting{key, "color", column, ColorPreference::ColorToString(colors.Default)};
    };
    // Glasses, beard, transportation and hat name no usual choice, so they start out empty.
    const auto part = [](const char* key, QString Hub::*column, const char* usual = "") {
        return LookSetting{key, "string", column, usual};
    };
    static const std::vector<LookSetting> settings = {
        color("Color", &Hub::color, AvatarColors::Shirt()),
        part("HeadID", &Hub::head_id, Defaults::Head),
        color("SkinColor", &Hub::skin_color, AvatarColors::Skin()),
        part("HairID", &Hub::hair_id, Defaults::Hair),
        color("HairColor", &Hub::hair_color, AvatarColors::Hair()),
        part("EyebrowID", &Hub::eyebrow_id, Defaults::Eyebrows),
        part("EyeID", &Hub::eye_id, Defaults::Eyes),
        color("EyeColor", &Hub::eye_color, AvatarColors::Eye()),
        part("NoseID", &Hub::nose_id, Defaults::Nose),
        part("GlassesID", &Hub::glasses_id),
        part("MouthID", &Hub::mouth_id, Defaults::Mouth),
        part("BeardID", &Hub::beard_id),
        part("TransportationID", &Hub::transportation_id),
        part("HatID", &Hub::hat_id),
    };
    return settings;
}

}

void AvatarPreferences::Init(Quenlow::Window& window, UserIcon& student, const QString& filename) {
    _student = &student;
    // A figure in a file of another name is saved without telling the hub.
    _isOnHub = filename == Filename();
    BasePreferences::Init(&window, filename, &student);
}

Ref<XmlDocument> AvatarPreferences::CreateXDocument(const QString& user, const HubAvatarPreferences& look) {
    const Ref<XmlDocument> document = Make<XmlDocument>("Data");
    XmlUtils::SetAttribute(document->Root(), "User", user);
    // A short-lived settings object writes the look into the document, which outlives it.
    Make<AvatarPreferences>(*document)->CopyFrom(look);
    return document;
}

void AvatarPreferences::CopyFrom(XmlDocument& look) {
    // Reads from a copy, so the caller's document stays as it is. A colour that is missing there
    // becomes red and a missing part empty; the usual look isn't used here.
    UserFile source(*Make<XmlDocument>(look));
    const auto copy = [&](const char* key, const char* type, const QString& missing) {
        const QString category = Preference::DefaultCategory();
        SetValue(category, key, type, source.GetValue(category, key, type, missing));
    };
    copy("IsBoy", "bool", "True");
    for (const LookSetting& setting : Look())
        copy(setting.key, setting.type, setting.IsColor() ? ColorPreference::ColorToString(Colors::Red()) : "");
}

void AvatarPreferences::CopyFrom(const HubAvatarPreferences& look) {
    SetValue(Preference::DefaultCategory(), "IsBoy", "bool", look.is_boy ? "True" : "False");
    for (const LookSetting& setting : Look()) {
        // An empty part is copied as it is, because a figure may well have no glasses or hat.
        const QString& value = look.*setting.column;
        // Without a colour a part couldn't be seen.
        SetValue(Preference::DefaultCategory(), setting.key, setting.type,
                 setting.IsColor() && value.isEmpty() ? setting.usual : value);
    }
}

HubAvatarPreferences AvatarPreferences::ToHub() {
    HubAvatarPreferences look;
    const auto get = [this](const char* key, const char* type, const QString& usual) {
        return GetValue(Preference::DefaultCategory(), key, type, usual, false);
    };
    // Case doesn't matter: "True" and "true" both count, and other text gives false.
    look.is_boy = get("IsBoy", "bool", "True").toLower() == "true";
    for (const LookSetting& setting : Look())
        look.*setting.column = get(setting.key, setting.type, setting.usual);
    return look;
}

AvatarVoice AvatarPreferences::Voice() {
    return Setting<BoolPreference>("IsBoy", true)->Value() ? AvatarVoice::Boy : AvatarVoice::Girl;
}

QString AvatarPreferences::Save(bool force) {
    const Ref<Quenlow::Window> window = Window();
    // Asked before the base class saves, since the change may no longer count as one afterwards.
    const bool isNews = IsModified() && _isOnHub, isStudentOnHub = _student && !_student->HubStudentId.isEmpty();
    // The look is noted as one item, and the flag tells whether this student has an ID on the hub.
    if (isNews)
        News().Add({WholeLook()}, isStudentOnHub);
    const QString error = BasePreferences::Save(force);
    // Uploading also needs a window that uses the hub and a current sync; without them it ends
    // with the note made above.
    if (isNews && isStudentOnHub && window && window->UsesHub())
        if (const Ref<HubSync> hub = HubSync::Current())
            hub->UploadAvatar(*this);
    return error;
}

}
