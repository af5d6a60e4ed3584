/*
 * Reads how far the mouth opens at each step of a chain of recordings, and looks up the step for
 * the one now playing. Init loads the data once; Opening then goes by the sound's position, so it
 * keeps no state of its own.
 */
#include "avatars/AvatarLipSync.h"

#include "files/Error.h"
#include "resources/ResourceFile.h"
#include "resources/Sound.h"
#include "resources/SoundResource.h"

#include <QtEndian>

#include <algorithm>

namespace Quenlow {

namespace {

/// From this value on the mouth is open as wide as it can be.
constexpr double WideOpen = 15;

/// Nothing for a recording without data.
std::optional<QByteArray> ReadSteps(const SoundResource& recording) {
    const Ref<ResourceFile>& catalogue = recording.File();
    const QString name = recording.Filename() + ".sync.txt";
    if (!catalogue || !catalogue->VerifyResourceExists(recording.Folder(), name))
        return {};
    const Ref<Resource> file = Make<Resource>(catalogue, recording.Folder(), name);
    const QByteArray content = catalogue->GetBytes(*file);
    constexpr int HeaderSize = sizeof(qint32);
    const qint32 count = content.size() < HeaderSize ? -1 : qFromLittleEndian<qint32>(content.constData());
    // A file of 100 bytes must start with the number 96. Otherwise this is logged, and a count of
    // 0 or more is still used, as mid stops at the end of the data.
    if (count != content.size() - HeaderSize)
        Error::WriteLine("lip sync file corrupt: " + file->FullPathname());
    return count < 0 ? std::nullopt : std::optional(content.mid(HeaderSize, count));
}

}

void AvatarLipSync::Init(Sound& first) {
    for (Ref<Sound> sound = &first; sound; sound = sound->Next()) {
        // A sound without a resource counts as silent, not as lacking data. Lacking data ends the
        // loading for the first sound alone; later ones are skipped.
        const std::optional<QByteArray> steps = sound->Resource() ? ReadSteps(*sound->Resource()) : QByteArray();
        if (!steps && sound == &first)
            return;
        if (steps && !steps->isEmpty())
            _speech.push_back({sound, *steps});
    }
}

std::optional<double> AvatarLipSync::Opening() const {
    const auto speaks = [](const Speech& speech) { return speech.sound && speech.sound->IsPlaying(); };
    // Searched from the back, so the later of two overlapping recordings wins.
    const auto speech = std::find_if(_speech.rbegin(), _speech.rend(), speaks);
    if (speech == _speech.rend())
        return {};
    // After one second this is 38 - 1 = 37. Before the first full step it is -1, which gives
    // nothing.
    const int step = int(ToSeconds(speech->sound->Position()) * StepsPerSecond) - 1;
    if (step < 0 || step >= speech->steps.size())
        return {};
    // A byte of 6 gives 0.4. Without quint8, bytes from 128 on could turn negative.
    return std::min(1.0, quint8(speech->steps[step]) / WideOpen);
}

}
