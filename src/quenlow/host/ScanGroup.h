#pragma once

#include "host/IScannable.h"

namespace Quenlow {

class HighlightResource;
class View;
enum class HighlightShape;

/// How a group within another one is shown to the student.
enum class ScanGroupStyle {
    /// Not at all: its members are visited one by one, as if they stood in the group around it.
    Individually,
    /// As one item in one frame. Choosing it leads to its members.
    ShowBox,
    /// As one item, with a frame around each member.
    ShowAll
};

/// The things that switch scanning visits, in their order. Groups stand within groups. A group doesn't keep its
/// members: what is purged elsewhere drops out. Only groups that no view owns are kept by the group around them.
class ScanGroup : public Object, public IScannable {
public:
    void Init(View& owner, ScanGroupStyle style);

    /// The view that shows the frames.
    Ref<View> Owner() const { return _owner.Lock(); }
    bool Destroyed() const override;

    ScanGroupStyle Style = ScanGroupStyle::Individually;
    /// Keeps frames for the next time instead of making new ones.
    bool CacheHighlights = false;
    /// How far the frame of the whole group stays away from its members.
    double BorderThickness = 0;
    /// The frame of the whole group; null means a plain one.
    Ref<HighlightResource> HighlightInfo;
    void SetHighlightShape(HighlightShape shape);

    /// Appends an item; one that is in the group already moves to its new place.
    void Add(IScannable* item);
    void AddFirst(IScannable* item) { Insert(0, item); }
    void Insert(int index, IScannable* item);
    bool AddAfter(IScannable* target, IScannable* item);
    bool AddBefore(IScannable* target, IScannable* item);
    void Remove(IScannable* item);
    void Clear();
    bool Contains(const IScannable* item) const;
    bool IsEmpty() const { return _members.empty(); }
    /// The number of single items, also of those in groups below.
    int Count() const;
    std::vector<Ref<IScannable>> List() const;
    /// The first member if it is a sprite.
    Ref<NativeSprite> FirstScannable() const;

    /// Whether scanning visits the members instead of the group: by its style, or because only one can be chosen.
    bool ScansIndividually() const;
    /// Shows or hides the frame of a member.
    void SetHighlight(IScannable* item, bool highlight);
    /// Removes all frames, here and in the groups below; they are made anew when they are needed.
    void Purge();

    Rect ActualBounds() const override;
    Ref<ScanGroup> ScanParent() const override { return _parent.Lock(); }
    void SetScanParent(ScanGroup* parent) override { _parent = parent; }
    std::vector<Ref<SoundResource>> ScanSpeakSounds() const override { return _scanSpeakSounds; }
    virtual void SetScanSpeakSounds(const std::vector<Ref<SoundResource>>& sounds);
    virtual void SetScanSpeakSound(SoundResource* sound);
    void ScanSelect() override;
    bool WantsToScan() const override;
    void SetWantsToScan(bool wants) { _wantsToScan = wants; }
    Ref<NativeSprite> CreateHighlight(Color color) override;
    void OnScanStateChanged(bool) override {}

private:
    struct Member {
        Weak<IScannable> item;
        /// Set for a group that nobody else keeps.
        Ref<ScanGroup> kept;
        Weak<NativeSprite> highlight;
    };

    std::vector<Member>::iterator Find(const IScannable* item) const;
    /// Whether the item is this group or has it somewhere below.
    bool IsWithin(const IScannable& item) const;
    void ForgetGone() const;
    void ShowHighlight(IScannable& item);
    void HideHighlight(IScannable& item);

    Weak<View> _owner;
    Weak<ScanGroup> _parent;
    mutable std::vector<Member> _members;
    std::vector<Ref<SoundResource>> _scanSpeakSounds;
    bool _wantsToScan = true;
};

}
