#pragma once

#include "avatars/AvatarLayer.h"
#include "framework/NativeSprite.h"

namespace Quenlow {

class AvatarBody;
class AvatarColorPreference;
class AvatarEyePreference;
class AvatarLipSync;
class AvatarPreference;
class AvatarPreferences;
class BoolPreference;
class Sound;
class Sprite;
class StringPreference;
class UserIcon;
class XmlDocument;
struct HubAvatarPreferences;

enum class AvatarGender { Boy, Girl };

/// A figure that a student has put together, and that stands for the student at login and in the games. It blinks,
/// speaks, walks, points and claps, may sit in a wheelchair, and wears its name on the chest.
class Avatar : public NativeSprite {
public:
    static constexpr double AvatarWidth = 160, AvatarHeight = 494;
    /// How much lower the head is in a wheelchair.
    static constexpr double SeatDrop = 40;

    void Init(View& view, UserIcon& student, bool canBlink);
    /// The same with another look, which is the student's own from now on.
    void Init(View& view, UserIcon& student, bool canBlink, XmlDocument& look);
    /// A figure from settings that are never saved. It wears the name in their root element; without that element there
    /// is nothing to see.
    void Init(View& view, XmlDocument& settings, bool canBlink);
    /// A student of that name from another device, as the hub knows the look.
    void Init(View& view, const QString& name, const HubAvatarPreferences& look, bool canBlink);

    /// The head of a figure that isn't put together from choices.
    struct AltHead {
        Ref<SpriteResource> head, eyebrows, eyes, mouth, talk;
    };
    /// A student's figure with such a head. It has a file of its own, and of the parts below only eyes and mouth.
    void Init(View& view, UserIcon& student, bool canBlink, const AltHead& head);

    /// Null for a figure that isn't a student's own.
    Ref<UserIcon> User() const;
    const Ref<AvatarPreferences>& Preferences() const { return _preferences; }
    bool CanBlink() const { return _canBlink; }

    // What was chosen. Another value shows at once.
    Ref<BoolPreference> IsBoy;
    Ref<AvatarPreference> HeadId, BeardId, MouthId, NoseId, EyebrowId, HairId, GlassesId, HatId;
    Ref<AvatarEyePreference> EyeId;
    Ref<AvatarColorPreference> HairColor, SkinColor, AvatarColor, EyeColor;
    Ref<StringPreference> TransportationId;
    AvatarGender Gender() const;
    static Ref<AvatarChoices> HatChoices() { return AvatarLayer::Head::Hats(); }
    /// Something else on the head, which goes with the figure.
    Ref<Sprite> Hat;

    /// Takes over all that was chosen for another figure.
    void CopySettings(const Avatar& master);
    /// Stores a student's new look. Answers what went wrong, or an empty text.
    QString SaveChanges();

    /// Whether the figure sits in a wheelchair.
    bool Wheelchair() const { return bool(_wheelchair); }
    void SetWheelchair(bool wheelchair);
    /// Seats the figure in what it moves with: "wheelchair", or nothing.
    void UpdateBodyPref(const QString& transportation);
    /// The name on the chest.
    void SetBodyLabel(TextResource* label);
    /// Writes a name on anything: as large as it fits, and what is still too long then without its end.
    static void SetBodyLabel(NativeSprite& sprite, TextResource* label, const Rect& bounds, double scale);

    const Ref<AvatarBody>& Body() const { return _body; }
    /// Where the head is in the figure, with its hair and hat.
    Rect HeadBounds() const;
    /// The picture of a part; null when the part isn't there or keeps its own colours.
    Ref<Sprite> GetLayerSprite(AvatarLayer::Ids id) const;
    /// A part has other pictures now, which take the colours of the old ones.
    void OnPartChanged();

    /// Moves the lips to a recording and to those that follow it, if there is data for that.
    void SetLipSyncSound(Sound* sound);
    /// Keeps the speaking mouth also in silence.
    bool OnlyTalk() const { return _onlyTalk; }
    void SetOnlyTalk(bool only);

    /// Moves sideways, with steps.
    void SetWalkX(double x);
    /// Appears so much further to the right. The command is queued on the view when the figure is there.
    void WalkHorizontal(double distance, const CommandInfo& finish = {});
    bool IsWalking() const { return _isWalking; }

    void OnFrame() override;
    void OnDestroyed() override;

private:
    void Create(View& view, AvatarPreferences& preferences, bool canBlink, const AltHead* altHead = nullptr);
    void AddParts();
    void AddParts(const AltHead& pictures);
    void AddTalk(SpriteResource& picture);
    /// Those that a figure lacks are null.
    std::vector<Ref<AvatarPreference>> Parts() const;
    std::vector<Ref<AvatarColorPreference>> Colors() const { return {HairColor, SkinColor, AvatarColor, EyeColor}; }
    Ref<Sprite> AddSprite(SpriteResource& picture, const QString& name, int z);
    /// A student without a voice gets the one that goes with the figure.
    void ChooseVoice();

    void UpdateMouth();
    /// Opens the mouth from 0 to 1, and lifts the eyebrows a little.
    void OpenMouth(double opening);
    /// Shows the speaking mouth or the chosen one.
    void ShowTalk(bool talking);
    void EndWalk(const CommandInfo& finish);

    Ref<AvatarPreferences> _preferences;
    Ref<AvatarBody> _body;
    Ref<Sprite> _ears, _mouthTalk;
    /// Null for a figure that has chosen some.
    Ref<Sprite> _altEyebrows;
    double _altEyebrowsY = 0;
    /// Null while the figure stands.
    Ref<Sprite> _wheelchair;
    bool _canBlink = false;

    Ref<AvatarLipSync> _lipSync;
    /// When the chosen mouth comes back after speaking.
    std::optional<TimeSpan> _mouthTimer;
    bool _isTalking = false;
    bool _onlyTalk = false;
    bool _isWalking = false;
};

}
