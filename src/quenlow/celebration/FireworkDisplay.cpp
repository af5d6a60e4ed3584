/*
 * Keeps a number of fireworks going on a view and replaces those that end. Init launches the first
 * ones, and each firework calls OnFireworkCompleted at its end, which launches a successor or,
 * when enough have ended and none is left, queues the finishing command. The view is held weakly;
 * without it or its window, nothing more is launched or queued.
 */
#include "celebration/FireworkDisplay.h"

#include "core/Random.h"
#include "framework/View.h"
#include "resources/Embedded.h"
#include "resources/Sound.h"
#include "resources/SoundResource.h"

#include <algorithm>

namespace Quenlow {

const std::array<Color, 9>& FireworkDisplay::Colors() {
    static const std::array<Color, 9> colors = {Color(250, 77, 89),  Color(253, 148, 83),  Color(228, 191, 130),
                                                Color(233, 192, 61), Color(199, 192, 186), Color(212, 237, 116),
                                                Color(99, 156, 248), Color(167, 73, 152),  Color(234, 221, 204)};
    return colors;
}

void FireworkDisplay::Init(Quenlow::View& view, const Rect& bounds, int count, int max, const CommandInfo& finish,
                           int fireworkZ) {
    _view = &view;
    _bounds = bounds;
    _max = max;
    _finish = finish;
    _fireworkZ = fireworkZ;
    _sound = Make<Sound>(&view, Embedded::GetEmbeddedSound("firecracker.mp3", SoundType::Effect));
    // Must be there before the loop, since Firework::Init reads it through Spark().
    _spark = Embedded::GetEmbeddedSprite("firespark.png");
    for (int i = 0; i < count; ++i)
        AddFirework();
}

void FireworkDisplay::AddFirework() {
    // Bounds of 800 by 600 give a largest radius of 240 and a smallest of 120. The place keeps one
    // radius away from each edge, so that the open ring fits in before it droops.
    const int maxRadius = int(std::min(_bounds.Width, _bounds.Height) * 0.4);
    const double radius = maxRadius / 2 + Random::Next(maxRadius - maxRadius / 2);
    const double x = _bounds.X + radius + Random::NextDouble() * (_bounds.Width - 2 * radius);
    const double y = _bounds.Y + radius + Random::NextDouble() * (_bounds.Height - 2 * radius);
    FireworkShape shape;
    shape.radius = radius;
    shape.sparks = 16 + Random::Next(16);
    shape.color = Colors()[size_t(Random::Next(int(Colors().size())))];
    shape.duration = FromSeconds(1 + 2 * Random::NextDouble());
    shape.fallsAfter = Random::NextDouble() >= 0.5;
    shape.hasTail = Random::NextDouble() < 0.65;
    _fireworks.push_back(Make<Firework>(*this, Point(x, y), shape));
}

void FireworkDisplay::PlaySound() {
    // All bursts share one sound, so a burst while it plays adds none.
    if (_sound && !_sound->IsPlaying())
        _sound->Play();
}

void FireworkDisplay::OnFireworkCompleted(Firework& firework) {
    // Keeps the firework alive after it leaves the list, until it has been purged.
    const Ref<Firework> ended = &firework;
    ++_completed;
    std::erase(_fireworks, ended);
    ended->Purge();
    const Ref<Quenlow::View> view = View();
    if (!view || !view->Window())
        return;
    // Counts those that have ended, not those launched: with 5 at first and a max of 75, the first
    // 74 to end are replaced, and the command follows the 79th.
    if (_completed < _max) {
        AddFirework();
    } else if (_fireworks.empty() && _finish) {
        _sound->Stop();
        view->QueueCommand(_finish);
    }
}

void FireworkDisplay::Purge() {
    for (const Ref<Firework>& firework : std::exchange(_fireworks, {}))
        firework->Purge();
    if (const Ref<Sound> sound = std::exchange(_sound, nullptr))
        sound->Purge();
}

}
