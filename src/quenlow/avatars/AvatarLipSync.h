#pragma once

#include "core/Ref.h"

#include <QByteArray>

#include <optional>
#include <vector>

namespace Quenlow {

class Sound;

/// How a mouth moves to a recording and to those that follow it. The data lies beside each recording, in a file with
/// ".sync.txt" behind the recording's name: the number of its steps, and a byte for each of them.
class AvatarLipSync : public Object {
public:
    /// Of one step: that of a frame of an MP3 file.
    static constexpr double StepsPerSecond = 44100.0 / 1152;

    void Init(Sound& first);

    /// Whether nothing is known about what is spoken.
    bool IsEmpty() const { return _speech.empty(); }
    /// How wide the mouth is open now, from 0 to 1; nothing while nobody speaks.
    std::optional<double> Opening() const;

private:
    struct Speech {
        Weak<Sound> sound;
        QByteArray steps;
    };

    std::vector<Speech> _speech;
};

}
