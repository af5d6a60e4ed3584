/*
 * Finds scannable items that have no sound to speak and lists their places and sizes as text,
 * walking through nested groups as well, so an empty list is the good result.
 */
#pragma once

#include "engine/Clip.h"
#include "framework/View.h"
#include "host/ScanGroup.h"
#include "resources/SoundResource.h"

#include <QStringList>

namespace Quenlow {

inline bool IsSilent(const IScannable& item) {
    // An item without words is silent, and one missing word among several is enough.
    const std::vector<Ref<SoundResource>> words = item.ScanSpeakSounds();
    return words.empty() ||
           std::ranges::any_of(words, [](const Ref<SoundResource>& word) { return !word || !word->AudioSource(); });
}

/// What switch scanning reaches without a recorded word for it, by its place.
inline QStringList SilentItems(const ScanGroup& group) {
    QStringList silent;
    for (const Ref<IScannable>& item : group.List()) {
        const Ref<ScanGroup> nested = item.As<ScanGroup>();
        if (nested)
            silent += SilentItems(*nested);
        // A group of this style is judged by its items alone.
        if (nested && nested->Style == ScanGroupStyle::Individually)
            continue;
        const Rect place = item->ActualBounds();
        if (IsSilent(*item))
            silent += QString("%1,%2 %3x%4").arg(place.X).arg(place.Y).arg(place.Width).arg(place.Height);
    }
    return silent;
}

}
