#pragma once

#include "engine/Assets.h"
#include "framework/View.h"
#include "host/ScanGroup.h"
#include "resources/SoundResource.h"

#include <QStringList>

namespace Quenlow {

/// What switch scanning reaches without a recorded word for it, by its place.
inline QStringList SilentItems(const ScanGroup& group) {
    QStringList silent;
    for (const Ref<IScannable>& item : group.List()) {
        const Ref<ScanGroup> nested = item.As<ScanGroup>();
        if (nested)
            silent += SilentItems(*nested);
        if (nested && nested->Style == ScanGroupStyle::Individually)
            continue;
        const std::vector<Ref<SoundResource>> words = item->ScanSpeakSounds();
        const auto isRecorded = [](const Ref<SoundResource>& word) {
            return word && Engine::Assets::Has(word->AssetPath(), Engine::AssetKind::Sound);
        };
        const Rect place = item->ActualBounds();
        if (words.empty() || !std::ranges::all_of(words, isRecorded))
            silent += QString("%1,%2 %3x%4").arg(place.X).arg(place.Y).arg(place.Width).arg(place.Height);
    }
    return silent;
}

}
