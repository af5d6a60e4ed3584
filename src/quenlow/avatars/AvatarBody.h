#pragma once

#include "avatars/AvatarLayer.h"
#include "framework/Sprite.h"

#include <map>

namespace Quenlow {

class Avatar;

/// An avatar below its head: limbs and clothes. It stands or sits, can point upward and clap its hands, and knows how
/// fast it walks.
class AvatarBody : public Sprite {
public:
    static constexpr TimeSpan TimePerStride = std::chrono::milliseconds(300);

    void Init(Quenlow::Avatar& owner);

    bool Sit() const { return _sit; }
    void SetSit(bool sit);
    bool Point() const { return _point; }
    /// Raises the right arm.
    void SetPoint(bool point);
    /// Holds the hands ready for `Clap`, in front of the name.
    void SetIsClapping(bool clapping);
    /// Brings the hands together and apart again, which takes twice as long.
    void Clap(TimeSpan duration);

    void SetAltColors(Quenlow::Color skin, Quenlow::Color shirt, Quenlow::Color pants, Quenlow::Color shoes);
    /// Null for what isn't a part of the body.
    Ref<Sprite> GetLayer(AvatarLayer::Ids id) const;

    double DistancePerStride() const;
    TimeSpan GetTravelTime(double distance) const;
    /// Goes on with the steps.
    void OnMove(double distance);
    /// How far it is with its two steps, from 0 to 1.
    double WalkCycle() const { return _walkCycle; }

private:
    using Ids = AvatarLayer::Ids;

    /// Adds a piece at its place in the figure, where it goes along with another one.
    Ref<Sprite> Add(Ids id, const QString& name, SpriteResource& picture, Sprite& parent, int z);
    /// The same for a limb, which turns about a point of its picture.
    Ref<Sprite> Add(Ids id, const QString& name, SpriteResource& picture, Sprite& parent, int z, Quenlow::Point pivot);
    void Show(std::initializer_list<Ids> pieces, bool visible);
    void OnClap(double step);

    Weak<Quenlow::Avatar> _avatar;
    std::map<Ids, Ref<Sprite>> _pieces;
    bool _sit = false;
    bool _point = false;
    double _walkCycle = 0;
};

}
