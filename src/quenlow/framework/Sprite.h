#pragma once

#include "engine/Texture.h"
#include "framework/NativeSprite.h"

#include <map>
#include <vector>

namespace Quenlow {

/// What a sprite does at the ends of its frames.
enum class LoopType { Stop, Cycle, PingPong };

/// A picture on the screen; one with several frames can show each of them or run through them.
class Sprite : public NativeSprite {
public:
    /// Above and below everything ordinary.
    static constexpr int TopMost = 32767;
    static constexpr int BottomMost = 0;
    static constexpr TimeSpan OneFrameTime = FromSeconds(1.0 / 24);

    void Init(View& view, SpriteResource& resource);
    void Init(View& view, Engine::Graphic& graphic);

    int Frames() const;
    int Frame() const { return _frame; }
    /// Beyond the ends it stops, starts over or turns round, as `FrameLoop` says.
    void SetFrame(int frame);
    void SetFrameRange(int start, int end);
    /// Frames to go on by each time; 0 stands still.
    int FrameInc() const { return _frameInc; }
    void SetFrameInc(int step) { _frameInc = Frames() == 1 ? 0 : step; }
    /// How many 24ths of a second a frame stays longer than one.
    int FrameDelay() const { return _frameDelay; }
    void SetFrameDelay(int delay);

    int FrameStart = 0;
    int FrameEnd = 0;
    /// Stops both the frames and the sprite's animations.
    bool Pause = false;
    LoopType FrameLoop = LoopType::Cycle;
    /// Queued on the view whenever a sprite that stops meets an end.
    CommandInfo FrameLoopCommand;
    std::vector<Ref<Engine::Picture>> SpritesSource;
    std::map<QString, Ref<Engine::Picture>> SpriteLayers;

    void OnFrame() override;
    void OnDestroyed() override;

protected:
    virtual void UpdateFrame();

private:
    void MeetEnd();

    int _frame = 0;
    int _frameInc = 0;
    int _frameDelay = 0;
    TimeSpan _frameEnd{};
};

}
