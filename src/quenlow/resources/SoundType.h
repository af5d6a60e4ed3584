#pragma once

namespace Quenlow {

/// What a sound is for; effects and music have their own volume in the settings of each user.
enum class SoundType { None = 0, Effect = 1, Music = 2, Speech = 3, UserRecording = 4 };

}
