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
    virtual Ref<Sprite> GetLayer(AvatarLayer::Ids id) const;

    virtual double DistancePerStride() const;
    virtual TimeSpan TimePerStride() const { return std::chrono::milliseconds(300); }
    TimeSpan GetTravelTime(double distance) const;
    /// Goes on with the steps.
    void OnMove(double distance);
    /// How far it is with its two steps, from 0 to 1.
    double WalkCycle() const { return _walkCycle; }
    void SetWalkCycle(double step) { _walkCycle = step; }
    /// Makes the name as narrow as the body, which may be turning.
    void UpdateBodyCaption();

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

/// A body that rolls: its strides reach further and take longer. It keeps its own colours.
class AvatarBodyWheelchair : public AvatarBody {
public:
    Ref<Sprite> GetLayer(AvatarLayer::Ids) const override { return nullptr; }
    double DistancePerStride() const override { return 3 * AvatarBody::DistancePerStride(); }
    TimeSpan TimePerStride() const override { return std::chrono::seconds(1); }
};

}
