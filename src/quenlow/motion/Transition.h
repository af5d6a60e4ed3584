#pragma once

#include "core/TimeSpan.h"
#include "engine/Node.h"
#include "engine/Routine.h"
#include "geometry/Point.h"
#include "motion/TransitionType.h"

#include <vector>

namespace Quenlow {

class Animation;
class Sound;
class Sprite;
class TransitionTurnView;
class View;

/// The animated change from one page to the next. The new page drives it and starts only when it is over; the old page
/// is purged in the end.
class Transition : public Object {
public:
    /// Hides the new page until the transition starts.
    void Init(View& view, View* oldView, TransitionType type, TimeSpan duration, Sound* sound = nullptr);

    /// One that needs a picture of the screen can't start before the end of the frame.
    bool IsInitializing() const { return _isInitializing; }
    bool Started() const { return _started; }
    bool Finished() const { return _finished; }

    void Start();
    /// Ends it, however far it is: the new page lies in its place. The old one is purged unless it is `kept`.
    void Finish(const View* kept = nullptr);

    /// The kind that comes next when `type` leaves the choice to chance or to the order.
    static TransitionType Choose(TransitionType type);

private:
    struct Kind;

    /// Null for those that work with a picture of the old page.
    static const Kind* FindKind(TransitionType type);
    static Engine::Routine WaitForPicture(Ref<Transition> transition);
    /// Puts a picture of the old page in its place, so that it can go at once.
    void ReplaceOldPage();
    void CoverWithPicture(View& view);
    void CoverWithTurningPage(View& view);

    void Begin(const Kind& kind, View& view);
    void BeginPush(Point side, View& view);
    void BeginWithPicture();
    /// The transition ends with the first animation that began.
    void Run(Animation& animation);

    Weak<View> _view, _oldView;
    TransitionType _type = TransitionType::Normal;
    TimeSpan _duration{};
    Ref<Sound> _sound;
    bool _isInitializing = false, _started = false, _finished = false;
    /// How the new page lay before.
    Engine::Placement _place;
    int _z = 0;
    bool _wantedClicks = false;
    std::vector<Ref<Animation>> _animations;
    Weak<Sprite> _oldPicture;
    Weak<TransitionTurnView> _turningPage;
};

}
