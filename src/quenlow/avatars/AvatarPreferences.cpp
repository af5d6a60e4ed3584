#include "avatars/AvatarPreferences.h"

#include "host/Window.h"
#include "users/HubSync.h"
#include "users/SystemPreferences.h"
#include "users/UserIcon.h"

namespace Quenlow {

void AvatarPreferences::Init(Quenlow::Window& window, UserIcon& student, const QString& filename) {
    _student = &student;
    _isOnHub = filename == Filename();
    BasePreferences::Init(&window, filename, &student);
}

void AvatarPreferences::CopyFrom(XmlDocument& look) {
    const struct {
        const char *key, *type, *missing;
    } settings[] = {{"IsBoy", "bool", "True"},
                    {"Color", "color", "255,255,0,0"},
                    {"HeadID", "string", ""},
                    {"SkinColor", "color", "255,255,0,0"},
                    {"HairID", "string", ""},
                    {"HairColor", "color", "255,255,0,0"},
                    {"EyebrowID", "string", ""},
                    {"EyeID", "string", ""},
                    {"EyeColor", "color", "255,255,0,0"},
                    {"NoseID", "string", ""},
                    {"GlassesID", "string", ""},
                    {"MouthID", "string", ""},
                    {"BeardID", "string", ""},
                    {"TransportationID", "string", ""},
                    {"HatID", "string", ""}};
    UserFile source(*Make<XmlDocument>(look));
    for (const auto& [key, type, missing] : settings) {
        const QString category = Preference::DefaultCategory();
        SetValue(category, key, type, source.GetValue(category, key, type, missing));
    }
}

AvatarVoice AvatarPreferences::Voice() {
    return Setting<BoolPreference>("IsBoy", true)->Value() ? AvatarVoice::Boy : AvatarVoice::Girl;
}

QString AvatarPreferences::Save(bool force) {
    const Ref<Quenlow::Window> window = Window();
    const bool isNews = IsModified() && _isOnHub && !_student->HubStudentId.isEmpty();
    // The same date here and on the hub tells that both know the same look. A look that never gets there is the newer
    // one, and goes there next time.
    if (isNews)
        Setting<StringPreference>("LastSaveDate", NeverSaved())->SetValue(SaveDate());
    const QString error = BasePreferences::Save(force);
    if (isNews && window && window->UsesHub())
        if (const Ref<HubSync> hub = HubSync::Current())
            hub->UploadAvatar(*this);
    return error;
}

}
