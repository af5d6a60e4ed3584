/// Makes the effects and the music of the program out of simple tones and noise, always exactly alike.
/// Usage: effects ASSETS

#include "Instruments.h"
#include "Music.h"

#include <algorithm>
#include <cmath>
#include <iostream>

using namespace Sounds;

namespace {

constexpr double MusicLoudness = 0.08;

/// A button gives way: heard all day, so it is short, low and soft.
Clip Click() {
    Clip tape = Tape(0.06);
    Knock(tape, 0, 620, 1);
    return tape;
}

/// A message asks for attention.
Clip Beep() {
    Clip tape = Tape(0.28);
    StrikeBar(tape, 0, Pitch("E5"), 0.8);
    StrikeBar(tape, 0.09, Pitch("A5"), 1);
    return tape;
}

/// Switch scanning moves on to the next item.
Clip Blip() {
    Clip tape = Tape(0.09);
    Glide(tape, 0, 0.09, 440, 590, 1);
    return tape;
}

/// Fireworks heard from far away: a dull thud, then sparks that grow fewer.
Clip Firecracker() {
    Clip tape = Tape(1.4);
    Knock(tape, 0, 85, 1);
    Rustle(tape, 0.01, 0.5, 900, 250, 0.8);
    double at = 0.18;
    for (int spark = 0; at < 1.3; ++spark) {
        const double size = std::abs(std::sin(spark * 2.4)); // neither even nor random
        Rustle(tape, at, 0.012 + 0.012 * size, 1500 + 1800 * size, 1200, (0.35 + 0.5 * size) * (1.4 - at));
        at += 0.022 + 0.05 * size * (0.5 + at);
    }
    return tape;
}

/// A coin or a note lands on the counter.
Clip Bloop() {
    Clip tape = Tape(0.32);
    Glide(tape, 0, 0.2, 280, 640, 1);
    Glide(tape, 0.13, 0.17, 420, 760, 0.4);
    return tape;
}

/// The till prints a line, feeds, and prints another.
Clip PrintReceipt() {
    Clip tape = Tape(0.95);
    for (int tick = 0; tick < 26; ++tick)
        if (tick % 13 < 10)
            Rustle(tape, 0.035 * tick, 0.03, 1700, 1300, tick % 2 ? 0.7 : 1);
    Rustle(tape, 0.35, 0.11, 500, 800, 0.7);
    Rustle(tape, 0.8, 0.13, 500, 800, 0.7);
    return tape;
}

/// The strip of paper slides out and is torn off.
Clip TearReceipt() {
    Clip tape = Tape(0.6);
    Rustle(tape, 0, 0.4, 700, 1100, 0.5);
    Rustle(tape, 0.33, 0.25, 1200, 2600, 1);
    return tape;
}

/// A key goes down and the bell of the till rings.
Clip RingRegister() {
    Clip tape = Tape(1);
    Knock(tape, 0, 180, 1);
    Knock(tape, 0.09, 260, 0.7);
    RingBell(tape, 0.14, Pitch("D6"), 0.5);
    RingBell(tape, 0.14, Pitch("A5"), 0.4);
    return tape;
}

/// The drawer is released, rolls out and stops; the coins in it jingle.
Clip OpenDrawer() {
    Clip tape = Tape(0.85);
    Knock(tape, 0, 300, 0.6);
    Rustle(tape, 0.03, 0.42, 220, 420, 1.2);
    Knock(tape, 0.4, 110, 1);
    const char* const coins[] = {"E6", "B5", "G6", "D6"};
    for (int coin = 0; coin < 4; ++coin)
        RingBell(tape, 0.41 + 0.035 * coin, Pitch(coins[coin]), 0.09);
    return tape;
}

/// Three quick strokes of a rubber.
Clip Erase() {
    Clip tape = Tape(0.45);
    for (int stroke = 0; stroke < 3; ++stroke)
        Rustle(tape, 0.14 * stroke, 0.15, stroke % 2 ? 1300 : 800, stroke % 2 ? 800 : 1300, 1);
    return tape;
}

/// A spring that swings to rest.
Clip Boing() {
    Clip tape = Tape(0.75);
    for (int swing = 0; swing < 6; ++swing)
        Glide(tape, 0.11 * swing, 0.16, swing % 2 ? 300 : 190, swing % 2 ? 190 : 300, std::pow(0.65, swing));
    return tape;
}

Clip Chime() {
    Clip tape = Tape(1.1);
    const char* const notes[] = {"C5", "E5", "G5", "C6"};
    for (int note = 0; note < 4; ++note)
        StrikeBar(tape, 0.11 * note, Pitch(notes[note]), 1);
    return tape;
}

/// The little bell above a shop's door.
Clip RingDoor() {
    Clip tape = Tape(0.8);
    RingBell(tape, 0, Pitch("E6"), 0.5);
    RingBell(tape, 0.12, Pitch("C6"), 0.5);
    return tape;
}

/// Something on the screen was touched.
Clip Bing() {
    Clip tape = Tape(0.6);
    RingBell(tape, 0, Pitch("A5"), 1);
    return tape;
}

/// A coin lands among others.
Clip ClinkCoin() {
    Clip tape = Tape(0.4);
    Knock(tape, 0, 900, 0.4);
    RingBell(tape, 0, Pitch("E6"), 0.5);
    RingBell(tape, 0.07, Pitch("G6"), 0.3);
    return tape;
}

/// A coin rolls down inside the machine. The machine waits for the end, so it is short.
Clip DropCoin() {
    Clip tape = Tape(0.4);
    const char* const bounces[] = {"D6", "B5", "G5", "E5"};
    for (int bounce = 0; bounce < 4; ++bounce) {
        Knock(tape, 0.08 * bounce, 700 - 120 * bounce, 0.6);
        RingBell(tape, 0.08 * bounce, Pitch(bounces[bounce]), 0.25);
    }
    return tape;
}

/// The machine gives a coin back.
Clip RejectCoin() {
    Clip tape = Tape(0.6);
    Glide(tape, 0, 0.2, 330, 240, 1);
    Glide(tape, 0.16, 0.24, 250, 180, 1);
    RingBell(tape, 0.36, Pitch("E5"), 0.2);
    return tape;
}

/// The machine's door slides open, and there it is.
Clip RevealPurchase() {
    Clip tape = Tape(1.3);
    Rustle(tape, 0, 0.5, 260, 520, 1);
    const char* const notes[] = {"G5", "B5", "D6"};
    for (int note = 0; note < 3; ++note)
        RingBell(tape, 0.45 + 0.1 * note, Pitch(notes[note]), 0.4);
    return tape;
}

/// A heap of coins flies apart.
Clip ScatterCoins() {
    Clip tape = Tape(1.2);
    Knock(tape, 0, 110, 1);
    Rustle(tape, 0, 0.35, 1200, 500, 0.6);
    const char* const coins[] = {"E6", "B5", "G6", "D6", "A5", "F#6", "C6", "E6"};
    for (int coin = 0; coin < 8; ++coin)
        RingBell(tape, 0.03 + 0.012 * coin * (coin + 2), Pitch(coins[coin]), 0.22);
    return tape;
}

struct Effect {
    const char* path;
    Clip (*make)();
    double loudness;
};

/// Effects stay below the voice, and those that are heard most stay lowest. The till's animations last as long as
/// its effects.
constexpr Effect Effects[] = {
    {"Embedded/click", Click, 0.06},
    {"Embedded/beep", Beep, 0.07},
    {"Embedded/blip", Blip, 0.05},
    {"Embedded/firecracker", Firecracker, 0.08},
    {"KopSounds/FX/Click", Click, 0.06},
    {"LuSounds/FX/bing", Bing, 0.06},
    {"LuSounds/FX/bloop", Bloop, 0.07},
    {"LuSounds/FX/coinDrop", DropCoin, 0.07},
    {"LuSounds/FX/coinExplosion", ScatterCoins, 0.08},
    {"LuSounds/FX/coinFlip", ClinkCoin, 0.07},
    {"LuSounds/FX/reject", RejectCoin, 0.07},
    {"LuSounds/FX/reveal", RevealPurchase, 0.07},
    {"TzSounds/FX/Bloop", Bloop, 0.07},
    {"TzSounds/FX/Boing", Boing, 0.08},
    {"TzSounds/FX/CashDrawer", OpenDrawer, 0.09},
    {"TzSounds/FX/Chime", Chime, 0.08},
    {"TzSounds/FX/Click", Click, 0.06},
    {"TzSounds/FX/Eraser", Erase, 0.05},
    {"TzSounds/FX/Receipt1", PrintReceipt, 0.05},
    {"TzSounds/FX/Receipt2", TearReceipt, 0.05},
    {"TzSounds/FX/Register", RingRegister, 0.08},
    {"VlSounds/FX/Bloop", Bloop, 0.07},
    {"VlSounds/FX/Click", Click, 0.06},
    {"VlSounds/FX/Eraser", Erase, 0.05},
    {"VlSounds/FX/Firework", Firecracker, 0.08},
    {"VlSounds/FX/Store", RingDoor, 0.06},
};

/// What still rings at the end of the tape fades out instead of breaking off.
Clip FadedOut(Clip clip) {
    const size_t length = clip.samples.size(), fade = length / 5;
    for (size_t left = 0; left < fade; ++left)
        clip.samples[length - 1 - left] *= float(left) / float(fade);
    return clip;
}

/// A sound that isn't made any more would hide that something still asks for it.
void RemoveFormer(const std::filesystem::path& assets) {
    std::filesystem::create_directories(assets);
    std::vector<std::filesystem::path> former;
    for (const auto& file : std::filesystem::recursive_directory_iterator(assets))
        if (file.path().extension() == ".flac")
            former.push_back(file.path());
    for (const std::filesystem::path& file : former)
        std::filesystem::remove(file);
}

void Save(const std::filesystem::path& assets, const std::string& path, Clip clip, double loudness) {
    SetLoudness(clip, loudness);
    WriteFlac(assets / (path + ".flac"), clip);
}

}

int main(int argc, char** argv) try {
    if (argc != 2) {
        std::cerr << "usage: effects ASSETS\n";
        return 2;
    }
    RemoveFormer(argv[1]);
    for (const Effect& effect : Effects)
        Save(argv[1], effect.path, FadedOut(effect.make()), effect.loudness);
    for (const Tune& tune : Tunes())
        Save(argv[1], tune.path, tune.loops ? Perform(tune) : FadedOut(Perform(tune)), MusicLoudness);
    return 0;
} catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
}
