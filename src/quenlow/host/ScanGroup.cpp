/*
 * Keeps an ordered list of things that scanning can reach, nested groups among them, and shows or
 * hides a frame around a member. Members are held weakly, and those that are gone are dropped
 * whenever the list is searched or read, so iterators and indexes don't outlast such a call.
 * SetHighlight is the way in for frames: it passes ShowAll groups on to their members and
 * otherwise leads to ShowHighlight or HideHighlight. Each member remembers its frame weakly, so
 * that the frame can be reused, moved along or purged.
 */
#include "host/ScanGroup.h"

#include "files/Error.h"
#include "framework/Sprite.h"
#include "framework/View.h"
#include "geometry/Colors.h"
#include "host/Window.h"
#include "resources/Embedded.h"
#include "resources/HighlightResource.h"
#include "resources/Sound.h"
#include "users/Preferences.h"

#include <algorithm>

namespace Quenlow {

namespace {

constexpr TimeSpan HighlightFade = std::chrono::milliseconds(150);

/// The sprite that carries the frame of a group: the first that can be chosen, for others may be hidden.
Ref<NativeSprite> FrameCarrier(const ScanGroup& group) {
    Ref<NativeSprite> first;
    for (const Ref<IScannable>& item : group.List()) {
        const Ref<ScanGroup> nested = item.As<ScanGroup>();
        const Ref<NativeSprite> sprite = nested ? FrameCarrier(*nested) : item.As<NativeSprite>();
        if (sprite && item->WantsToScan())
            return sprite;
        if (!first)
            first = sprite;
    }
    return first;
}

/// Whether a view is another one or stands somewhere in it.
bool IsInside(Ref<View> view, const View& outer) {
    while (view && view != &outer)
        view = view->Owner();
    return bool(view);
}

// Returns false so that callers can report and fail in one statement.
bool Complain(const char* message) {
    Error::WriteLine(message);
    return false;
}

}

void ScanGroup::Init(View& owner, ScanGroupStyle style) {
    _owner = &owner;
    Style = style;
}

bool ScanGroup::Destroyed() const {
    const Ref<View> owner = _owner.Lock();
    return owner && owner->Destroyed();
}

void ScanGroup::SetHighlightShape(HighlightShape shape) {
    HighlightInfo = SpriteResource::GetHighlightResource(shape);
}

// Const because reading methods call it too; it may shift the places of the members that remain.
void ScanGroup::ForgetGone() const {
    std::erase_if(_members, [](const Member& member) { return !member.item.Live(); });
}

std::vector<ScanGroup::Member>::iterator ScanGroup::Find(const IScannable* item) const {
    ForgetGone();
    return std::find_if(_members.begin(), _members.end(),
                        [item](const Member& member) { return member.item.Get() == item; });
}

bool ScanGroup::Contains(const IScannable* item) const {
    return item && Find(item) != _members.end();
}

// The list holds strong references, so its items outlive the caller's loop even if the group
// changes meanwhile.
std::vector<Ref<IScannable>> ScanGroup::List() const {
    ForgetGone();
    std::vector<Ref<IScannable>> items;
    for (const Member& member : _members)
        items.push_back(member.item.Lock());
    return items;
}

// Counts single items at any depth, not the groups: two buttons and a group of three make 5, and
// an empty group adds nothing.
int ScanGroup::Count() const {
    int count = 0;
    for (const Ref<IScannable>& item : List()) {
        const Ref<ScanGroup> nested = item.As<ScanGroup>();
        count += nested ? nested->Count() : 1;
    }
    return count;
}

Ref<NativeSprite> ScanGroup::FirstScannable() const {
    const std::vector<Ref<IScannable>> items = List();
    return items.empty() ? nullptr : items[0].As<NativeSprite>();
}

// Tells whether this group is the item itself or lies somewhere below it. Insert relies on this to
// keep rings out, in which Count or ActualBounds would never come to an end.
bool ScanGroup::IsWithin(const IScannable& item) const {
    const auto* group = dynamic_cast<const ScanGroup*>(&item);
    if (!group || group == this)
        return group;
    const std::vector<Ref<IScannable>> items = group->List();
    return std::any_of(items.begin(), items.end(), [this](const auto& below) { return IsWithin(*below); });
}

void ScanGroup::Add(IScannable* item) {
    if (!item)
        Complain("ScanGroup.Add scannable is null");
    else
        Insert(int(_members.size()), item);
}

void ScanGroup::Insert(int index, IScannable* item) {
    if (!item || IsWithin(*item)) {
        Complain(item ? "ScanGroup.Insert a group can't hold itself" : "ScanGroup.Insert scannable is null");
        return;
    }
    const Ref<IScannable> kept = item;
    // Whatever is here already moves with its frame.
    Weak<NativeSprite> highlight;
    // Takes the frame out of the old entry first, because Remove purges the frame that it finds
    // there.
    if (const auto before = Find(item); before != _members.end())
        highlight = std::exchange(before->highlight, {});
    Remove(item);
    // Groups of views live and go with their views.
    const auto group = kept.As<ScanGroup>();
    // A group that is its view's own is held only weakly. Any other nested group gets a strong
    // reference in its entry, which keeps it alive as long as it is a member.
    const Ref<View> owner = group ? group->Owner() : nullptr;
    const bool isViews = owner && owner->Scanning() == group;
    // Remove may have shortened the list, so the index is limited again: adding the first of three
    // members anew asks for place 3 and gets 2, the end.
    const auto place = _members.begin() + std::clamp(index, 0, int(_members.size()));
    _members.insert(place, {item, isViews ? nullptr : group, highlight});
    item->SetScanParent(this);
}

bool ScanGroup::AddAfter(IScannable* target, IScannable* item) {
    if (!item)
        return Complain("ScanGroup.AddAfter scannable is null");
    const auto place = Find(target);
    if (place == _members.end())
        return Complain("ScanGroup.AddAfter target not found!");
    Insert(int(place - _members.begin()) + 1, item);
    return true;
}

bool ScanGroup::AddBefore(IScannable* target, IScannable* item) {
    if (!item)
        return Complain("ScanGroup.AddBefore scannable is null");
    const auto place = Find(target);
    if (place == _members.end())
        return Complain("ScanGroup.AddBefore target not found!");
    Insert(int(place - _members.begin()), item);
    return true;
}

void ScanGroup::Remove(IScannable* item) {
    const auto member = Find(item);
    if (member == _members.end())
        return;
    // Erasing the entry may drop the last reference to a nested group, which is still needed
    // below.
    const Ref<IScannable> kept = item;
    const Ref<NativeSprite> highlight = member->highlight.Live();
    _members.erase(member);
    item->SetScanParent(nullptr);
    if (highlight)
        highlight->Purge();
}

void ScanGroup::Clear() {
    Purge();
    _members.clear();
}

// Removes the frames here and in nested groups but keeps the members. It loops over a copy, so a
// change to the list during purging does no harm to the loop.
void ScanGroup::Purge() {
    const std::vector<Member> members = _members;
    for (const Member& member : members) {
        if (const Ref<NativeSprite> highlight = member.highlight.Live())
            highlight->Purge();
        if (const Ref<ScanGroup> nested = member.item.Lock().As<ScanGroup>())
            nested->Purge();
    }
}

Rect ScanGroup::ActualBounds() const {
    Rect bounds = Rect::Empty();
    for (const Ref<IScannable>& item : List())
        bounds.Union(item->ActualBounds());
    return bounds;
}

// An empty group never wants to, nor does one whose members are all out of reach.
bool ScanGroup::WantsToScan() const {
    const std::vector<Ref<IScannable>> items = List();
    return _wantsToScan &&
           std::any_of(items.begin(), items.end(), [](const auto& item) { return item->WantsToScan(); });
}

// With exactly one member that can be chosen, the group scans individually whatever its style.
bool ScanGroup::ScansIndividually() const {
    const std::vector<Ref<IScannable>> items = List();
    return Style == ScanGroupStyle::Individually ||
           std::count_if(items.begin(), items.end(), [](const auto& item) { return item->WantsToScan(); }) == 1;
}

void ScanGroup::SetScanSpeakSounds(const std::vector<Ref<SoundResource>>& sounds) {
    _scanSpeakSounds = sounds;
}

void ScanGroup::SetScanSpeakSound(SoundResource* sound) {
    // Null leaves an empty list rather than a list with a null in it.
    _scanSpeakSounds.assign(sound ? 1 : 0, sound);
}

void ScanGroup::ScanSelect() {
    Sound::Click()->Play();
}

void ScanGroup::SetHighlight(IScannable* item, bool highlight) {
    if (!item || !Contains(item))
        return;
    const Ref<IScannable> kept = item;
    const Ref<ScanGroup> group = kept.As<ScanGroup>();
    // Such a group gets no frame of its own; nested ShowAll groups pass the call further down.
    // Only showing asks WantsToScan, so an item that has become inactive can still lose its frame.
    if (group && group->Style == ScanGroupStyle::ShowAll) {
        for (const Ref<IScannable>& member : group->List())
            group->SetHighlight(member, highlight);
    } else if (!highlight)
        HideHighlight(*item);
    else if (item->WantsToScan())
        ShowHighlight(*item);
}

// The item has to be a member, which SetHighlight has checked: the result of the first search is
// used as it is.
void ScanGroup::ShowHighlight(IScannable& item) {
    Ref<NativeSprite> frame = Find(&item)->highlight.Live();
    if (!frame) {
        const Ref<View> owner = Owner();
        const Ref<Window> window = owner ? owner->Window() : nullptr;
        if (!window)
            return;
        const Ref<Preferences> preferences = window->ProgramPreferences();
        frame = item.CreateHighlight(preferences ? preferences->GetHighlightInformation() : Colors::Yellow());
        // A frame that was made outside the owner's view is moved into it; one that already stands
        // somewhere inside stays put.
        if (frame && !IsInside(frame->Owner(), *owner)) {
            if (const Ref<View> other = frame->Owner())
                other->Remove(frame);
            owner->Add(frame);
        }
        // Searched anew, since creating and adding the frame may have changed the list.
        if (const auto member = Find(&item); member != _members.end())
            member->highlight = frame;
    }
    if (frame) {
        frame->SceneObject()->SetRaised(true);
        frame->SetVisible(true);
        frame->SetOpacity(0);
        frame->Fade(1, HighlightFade);
    }
    item.OnScanStateChanged(true);
}

void ScanGroup::HideHighlight(IScannable& item) {
    item.OnScanStateChanged(false);
    const auto member = Find(&item);
    const Ref<NativeSprite> frame = member != _members.end() ? member->highlight.Live() : nullptr;
    // A cached frame is only hidden, and the next ShowHighlight finds it live and fades it in
    // again; otherwise it is made afresh each time.
    if (frame && CacheHighlights)
        frame->SetVisible(false);
    else if (frame)
        frame->Purge();
}

Ref<NativeSprite> ScanGroup::CreateHighlight(Color color) {
    const Ref<NativeSprite> carrier = FrameCarrier(*this);
    if (!carrier) {
        Error::WriteLine(QString::number(Count()) + " *****");
        return nullptr;
    }
    const Rect from = carrier->ActualBounds();
    const Rect all = ActualBounds().InflateRect(BorderThickness);
    const double scaleX = carrier->ScaleX(), scaleY = carrier->ScaleY();
    // The frame is expressed in the carrier's own coordinates. With the carrier at (100, 50),
    // scaled by 2, and an inflated area of 220 by 120 at (90, 40), it becomes 110 by 60 at (-5,
    // -5).
    const Rect frame((all.X - from.X) / scaleX, (all.Y - from.Y) / scaleY, all.Width / scaleX, all.Height / scaleY);
    const Ref<HighlightResource> picture = HighlightInfo ? HighlightInfo : Embedded::HighlightRect();
    return picture->CreateHighlight(*carrier, color, frame);
}

}
