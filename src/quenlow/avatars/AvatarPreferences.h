#pragma once

#include "users/BasePreferences.h"
#include "users/Preferences.h"

namespace Quenlow {

struct HubAvatarPreferences;

/// What an avatar looks like: the settings in a student's "Avatar.xml", or in a document that is never saved.
class AvatarPreferences : public BasePreferences {
public:
    static QString Filename() { return "Avatar.xml"; }
    /// The file of a figure whose head isn't put together from choices.
    static QString AltFilename() { return "altAvatar.xml"; }

    void Init(Quenlow::Window& window, UserIcon& student, const QString& filename = Filename());
    void Init(XmlDocument& settings) { BasePreferences::Init(settings); }
    /// The settings of somebody of that name who looks as the hub says, for a figure that is never saved.
    static Ref<XmlDocument> CreateXDocument(const QString& user, const HubAvatarPreferences& look);

    /// Null for an avatar that isn't a student's own.
    const Ref<UserIcon>& Student() const { return _student; }
    /// Takes over a whole look. Call it before anything asks for a setting.
    void CopyFrom(XmlDocument& look);
    /// The same from the hub, and the other way round. Student and date are left to the caller.
    void CopyFrom(const HubAvatarPreferences& look);
    HubAvatarPreferences ToHub();
    /// Whether the hub has heard of the last change. A look is one thing: it's new as a whole.
    HubNews News() { return {*this, "LastSaveDate", "HubNews"}; }
    static QString WholeLook() { return "Look"; }
    /// The voice that goes with the look.
    Quenlow::AvatarVoice Voice();

    /// Tells the hub about a new look, too.
    QString Save(bool force = false) override;

private:
    Ref<UserIcon> _student;
    /// The hub keeps one look for each student.
    bool _isOnHub = false;
};

}
