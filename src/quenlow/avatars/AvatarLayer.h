#pragma once

#include "geometry/Point.h"
#include "resources/SpriteResource.h"
#include "resources/Table.h"

#include <QStringList>

#include <map>

namespace Quenlow {

class ButtonResource;
class SpeechResource;

/// The pictures among which one part of an avatar is chosen, by their keys, in the order in which they are offered.
class AvatarChoices : public Object {
public:
    using Entries = std::vector<std::pair<QString, Ref<SpriteResource>>>;

    void Init(Entries entries) { _entries = std::move(entries); }

    const Entries& All() const { return _entries; }
    /// Null for a key that isn't there.
    Ref<SpriteResource> Find(const QString& key) const;

private:
    Entries _entries;
};

/// What avatars are made of. Each picture knows its place in a figure that is 160 units wide and 494 high.
class AvatarLayer {
public:
    /// The parts that take the colour of the skin, the hair, the eyes or the clothes.
    enum class Ids {
        Eyebrows,
        FacialHair,
        Hair,
        HairBack,
        HeadId,
        Ears,
        Shirt,
        Shoes,
        Pants,
        Body,
        Nose,
        Mouth,
        ArmLeft,
        ArmRight,
        ShoulderLeft,
        ShoulderRight,
        ShirtSleeve,
        ShirtPoint,
        ArmPoint,
        ArmLeftClap,
        ArmRightClap,
        Legs,
        Eyes
    };

    static Ref<SpriteResource> CreateSprite(const QString& filename, double x, double y);
    /// The words for a choice or for one of an avatar's settings, by its key.
    static Ref<SpeechResource> CreateSpeech(const QString& key);

    ENTRY(BodyFront, SpriteResource, CreateSprite("body.png", 33, 128));
    ENTRY(Legs, SpriteResource, CreateSprite("legs.png", 27, 340));
    ENTRY(ArmRight, SpriteResource, CreateSprite("arm_right", 6, 229));
    ENTRY(ArmLeft, SpriteResource, CreateSprite("arm_left", 123, 229));
    ENTRY(ShoulderRight, SpriteResource, CreateSprite("shoulder_right", 10, 174));
    ENTRY(ShoulderLeft, SpriteResource, CreateSprite("shoulder_left", 119, 174));
    ENTRY(Shoes, SpriteResource, CreateSprite("shoes.png", 24, 420));
    ENTRY(Jeans, SpriteResource, CreateSprite("jeans.png", 39, 273));
    ENTRY(JeansSit, SpriteResource, CreateSprite("jeans_sit.png", 39, 310));
    ENTRY(BoyShirt, SpriteResource, CreateSprite("bshirt.png", 9, 152));
    ENTRY(WheelChair, SpriteResource, CreateSprite("wheelchair.png", -29, 225));
    ENTRY(BoyShirtSleeve, SpriteResource, CreateSprite("bshirt_sleeve.png", 9, 154));
    ENTRY(BoyShirtPoint, SpriteResource, CreateSprite("bshirt_point.png", 20, 138));
    ENTRY(ArmPoint, SpriteResource, CreateSprite("arm_point", 7, -10));
    ENTRY(ArmRightClap, SpriteResource, CreateSprite("armRight_clap", 12, 165));
    ENTRY(ArmLeftClap, SpriteResource, CreateSprite("armLeft_clap", 83, 165));

    /// The choices of a figure that nobody has changed yet.
    struct Defaults {
        static constexpr auto Head = "head_oval", Mouth = "mouth1", Nose = "nose1", Eyes = "eyes11",
                              Eyebrows = "eyebrow1", Hair = "bhair5";
    };

    /// Where limbs turn, from the corners of their pictures.
    static constexpr Point ShoulderRightPivot{24, 12}, ShoulderLeftPivot{12, 12};
    static constexpr Point ArmRightPivot{13, 7}, ArmLeftPivot{20, 7};
    static constexpr Point ArmRightClapPivot{7, 80}, ArmLeftClapPivot{60, 80};

    /// The button on which a choice is shown.
    static Ref<ButtonResource> BodyIcon();

    TABLE(Head) {
        ENTRY(Ears, SpriteResource, CreateSprite("ears.png", 22, 84));
        /// The open mouth.
        ENTRY(Talk, SpriteResource, CreateSprite("talk.png", 62, 119));

        static Ref<AvatarChoices> Heads();
        static Ref<AvatarChoices> Mouth();
        static Ref<AvatarChoices> Noses();
        static Ref<AvatarChoices> Eyes();
        static Ref<AvatarChoices> EyesWhite();
        static Ref<AvatarChoices> Eyebrows();
        static Ref<AvatarChoices> Glasses();
        /// What of a hairstyle lies behind the head.
        static Ref<AvatarChoices> HairBack();
        static Ref<AvatarChoices> Hair();
        static Ref<AvatarChoices> FacialHair();
        static Ref<AvatarChoices> Hats();

        /// Mouths with lips of their own colour; the others take that of the skin.
        static const QStringList& MouthRed();
        /// The height at which eyes close, from the top of their picture: 0 for eyes that never blink, and the middle
        /// for those that aren't named.
        static const std::map<QString, double>& EyesPupilY();
        /// Hats that leave no room for hair behind the head.
        static const QStringList& HatsOverHair();
    };
};

}
