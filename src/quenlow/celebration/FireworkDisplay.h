#pragma once

#include "celebration/Firework.h"
#include "host/CommandInfo.h"

#include <array>

namespace Quenlow {

class Sound;
class View;

/// Keeps some fireworks in the air: each that ends is followed by another one, until there have been enough.
class FireworkDisplay : public Object {
public:
    static const std::array<Color, 9>& Colors();

    /// `finish` is queued on the view when the last one has ended.
    void Init(Quenlow::View& view, const Rect& bounds, int count, int max, const CommandInfo& finish, int fireworkZ);

    Ref<Quenlow::View> View() const { return _view.Live(); }
    /// Where they burst.
    const Rect& Bounds() const { return _bounds; }
    int FireworkZ() const { return _fireworkZ; }
    const Ref<SpriteResource>& Spark() const { return _spark; }
    int NumberCompleted() const { return _completed; }
    /// After this many nothing new is launched.
    int Max() const { return _max; }
    const std::vector<Ref<Firework>>& InTheAir() const { return _fireworks; }

    void AddFirework();
    void PlaySound();
    void OnFireworkCompleted(Firework& firework);
    void Purge();

private:
    Weak<Quenlow::View> _view;
    Rect _bounds;
    CommandInfo _finish;
    Ref<SpriteResource> _spark;
    Ref<Sound> _sound;
    std::vector<Ref<Firework>> _fireworks;
    int _completed = 0;
    int _max = 0;
    int _fireworkZ = 0;
};

}
