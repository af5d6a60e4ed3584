/*
 * Plays the program frame by frame for a test. Frame is where the clock moves: input methods store
 * an event and then run a frame, and Run and RunUntil repeat frames, so each action costs test
 * time. Ears listens along, adding an utterance when speech begins and closing it when the sound
 * ends, stops or gives way to another. Searching walks the tree of visible nodes from back to
 * front, and clicks by text or node go to the middle of what was found.
 */
#include "Stage.h"

#include "core/Random.h"
#include "engine/TextGraphic.h"
#include "resources/JoinedSpeech.h"
#include "resources/Sound.h"
#include "resources/SpeechResource.h"

#include <QDir>
#include <QFile>
#include <QIODevice>
#include <QRegularExpression>

#include <gtest/gtest.h>

namespace Quenlow {

namespace {

constexpr TimeSpan FrameTime = 16ms;

// Null for a node that shows something other than text, or nothing.
const Engine::TextGraphic* TextOf(const Engine::Node& node) {
    return dynamic_cast<const Engine::TextGraphic*>(node.Shown().Get());
}

/// Calls `visit` for everything that can be seen, from back to front.
void VisitVisible(const Engine::Node& node, const std::function<void(const Engine::Node&)>& visit) {
    // Leaving here skips the children as well, so whatever lies under a hidden node counts as
    // hidden.
    if (!node.Active() || node.Destroyed() || node.Alpha() <= 0)
        return;
    visit(node);
    for (const Ref<Engine::Node>& child : node.Children())
        VisitVisible(*child, visit);
}

}

/// Notes what is said. A sound that is paused goes on later, and isn't over.
class Stage::Ears : public Object {
public:
    void Init(const TestPlatform& platform) {
        _platform = &platform;
        Sound::SpeechBegins().Add(this, [this](Sound& sound) { Begin(sound); });
    }
    void OnFrame() {
        constexpr TimeSpan BetweenWords = 100ms;
        const Ref<Sound> sound = _speaker.Live();
        // The last recording was said to its end, but its follower hasn't begun in time, so the
        // sequence counts as cut by nothing. Ended at 160 ms, it may still be followed at 256 ms;
        // the frame at 272 ms gives up.
        if (_next && _platform->now > *heard.back().ended + BetweenWords)
            CutOff({});
        if (heard.empty() || heard.back().ended)
            return;
        // While the sound is paused its expected end moves along with each frame, so the time left
        // to say stays the same.
        if (sound && sound->IsPaused())
            _over += Engine::Scene::Current()->FrameDelta();
        else if (!sound || !sound->IsPlaying() || Now() >= _over)
            End({});
    }

    std::vector<Utterance> heard;

private:
    static TimeSpan Now() { return Engine::Scene::Current()->SoundTime(); }
    static QString WordsOf(const Ref<SoundResource>& recording) {
        if (const Ref<JoinedSpeech> joined = recording.As<JoinedSpeech>()) {
            QStringList words;
            for (const Ref<SpeechResource>& word : joined->Words())
                words += WordsOf(word);
            // "40" and "5" are heard as 45.
            static const QRegularExpression tens("\\b([2-9])0 ([1-9])\\b");
            // Joins a ten and a single digit, so "20 5" becomes "25", while "20 10" and "10 5"
            // stay as they are.
            return words.join(' ').replace(tens, "\\1\\2");
        }
        const Ref<SpeechResource> speech = recording.As<SpeechResource>();
        const QString words = speech ? speech->Text()->Text().trimmed() : QString();
        // A recording without a text is noted by its file name up to the first dot: "ding.ogg" as
        // "ding".
        return words.isEmpty() ? recording->Filename().section('.', 0, 0) : words;
    }
    // The order matters: End may set _next to the follower of the previous sound, which is then
    // compared with the new one. Both must happen before push_back, as End and CutOff write to the
    // last entry of `heard`.
    void Begin(Sound& sound) {
        const QString words = WordsOf(sound.Resource());
        if (!heard.empty() && !heard.back().ended)
            End(words);
        if (_next && _next != &sound)
            CutOff(words);
        _next = nullptr;
        const bool isCue = sound.AuditoryScanningBehavior() == AuditoryScanningBehaviorType::PlayWhileScanning;
        heard.push_back({.words = words, .began = _platform->now, .isCue = isCue});
        _speaker = &sound;
        _over = Now() + sound.Duration();
    }
    void End(const QString& next) {
        heard.back().ended = _platform->now;
        // One frame of tolerance: with the end expected at 1000 ms, a stop at 984 ms still counts
        // as complete, one at 983 ms as cut. Only a complete recording leaves a follower to wait
        // for.
        if (Now() + FrameTime < _over)
            CutOff(next);
        else if (const Ref<Sound> sound = _speaker.Live())
            _next = sound->Next().Get();
    }
    void CutOff(const QString& by) {
        heard.back().wasCut = true;
        heard.back().cutBy = by;
        _next = nullptr;
    }

    const TestPlatform* _platform = nullptr;
    Weak<Sound> _speaker;
    /// What is to follow. Only compared.
    const Sound* _next = nullptr;
    /// When its last word will have been said, on the clock of sounds.
    TimeSpan _over{};
};

Stage::Stage(const QString& dataFolder) : _platform(Make<TestPlatform>()) {
    // With a fixed seed the random choices repeat from one run to the next. The data folder is set
    // before the scene is made on the platform; without a given one it is the stage's own
    // temporary folder.
    Random::Seed(1);
    _platform->dataFolder = dataFolder.isEmpty() ? _folder.path() : dataFolder;
    _scene = Make<Engine::Scene>(*_platform, QSizeF(1368, 768));
    _ears = Make<Ears>(*_platform);
}

Stage::~Stage() {
    // Code that runs during Close may ask for the current scene, so it has to be this one. The
    // window is released after that.
    _scene->MakeCurrent();
    _scene->Close();
    _window = nullptr;
}

void Stage::Frame(int count) {
    for (int i = 0; i < count; ++i) {
        // The clock goes first, so the frame sees its new time, and the ears come last, so they
        // judge the sounds as the frame has left them.
        _platform->now += FrameTime;
        _scene->RunFrame();
        _scene->EndFrame();
        _ears->OnFrame();
    }
}

void Stage::Run(TimeSpan time) {
    // Rounds up to whole frames: 20 ms take two of them, 32 ms in all.
    for (const TimeSpan end = _platform->now + time; _platform->now < end;)
        Frame();
}

bool Stage::RunUntil(const std::function<bool()>& holds, TimeSpan atMost) {
    // The condition is checked before the time, so it still counts when it comes true in the last
    // frame, and is checked once even if `atMost` is zero.
    for (const TimeSpan end = _platform->now + atMost; !holds(); Frame())
        if (_platform->now >= end)
            return false;
    return true;
}

QPointF Stage::ToCanvas(double x, double y) const {
    // The logical area lies in the middle of the canvas's width: with 1368 for the canvas and 1024
    // for the area, x moves by 172. The height needs no shift.
    return {x + (_scene->CanvasSize().width() - _scene->LogicalSize().width()) / 2, y};
}

void Stage::MouseMove(double x, double y) {
    _scene->Input().StorePointer(0, Engine::Input::Phase::Move, ToCanvas(x, y));
    Frame();
}

void Stage::MouseDown(double x, double y, int pointer) {
    _scene->Input().StorePointer(pointer, Engine::Input::Phase::Press, ToCanvas(x, y));
    Frame();
}

void Stage::MouseUp(double x, double y, int pointer) {
    _scene->Input().StorePointer(pointer, Engine::Input::Phase::Release, ToCanvas(x, y));
    Frame();
}

void Stage::Click(double x, double y) {
    MouseDown(x, y);
    // With the frame in MouseDown the press lasts five frames, 80 ms, before the release is
    // stored.
    Frame(4);
    MouseUp(x, y);
}

void Stage::Click(const QString& textOrName) {
    const Ref<Engine::Node> node = Find(textOrName);
    // A failed ASSERT leaves this method, not the test that called it, which goes on without the
    // click.
    ASSERT_TRUE(node) << "nothing shows \"" << qPrintable(textOrName)
                      << "\"; there is: " << qPrintable(Texts().join(" | "));
    Click(*node);
}

void Stage::Click(Engine::Node& node) {
    const QPointF center = CenterOf(node);
    Click(center.x(), center.y());
}

void Stage::Drag(QPointF from, QPointF to, TimeSpan duration) {
    MouseDown(from.x(), from.y());
    // Each step is a MouseMove and thus one frame: 300 ms make 18 steps. Even the shortest drag
    // has two, the last of them exactly at `to`.
    const int steps = std::max(2, int(duration / FrameTime));
    for (int i = 1; i <= steps; ++i) {
        const QPointF at = from + (to - from) * i / steps;
        MouseMove(at.x(), at.y());
    }
    MouseUp(to.x(), to.y());
}

void Stage::KeyDown(int key) {
    _scene->Input().StoreKey(key, true);
    Frame();
}

void Stage::KeyUp(int key) {
    _scene->Input().StoreKey(key, false);
    Frame();
}

void Stage::Press(int key, TimeSpan held) {
    KeyDown(key);
    // KeyDown has already used one frame of the time, so the usual 48 ms are three frames in all.
    Run(held - FrameTime);
    KeyUp(key);
}

void Stage::Type(const QString& text) {
    for (const QChar character : text) {
        // Zero means that the character can't be typed without Shift.
        const int plain = Engine::KeyTyping(character, false);
        const bool shift = !plain;
        // These characters are handed over as text instead of as keys.
        if (character.unicode() > 126) {
            _scene->Input().StoreText(character);
            Frame();
            continue;
        }
        if (shift)
            KeyDown(Engine::KeyLeftShift);
        Press(plain ? plain : Engine::KeyTyping(character, true));
        if (shift)
            KeyUp(Engine::KeyLeftShift);
    }
}

Ref<Engine::Node> Stage::Find(const QString& textOrName) const {
    const Engine::Node* found = nullptr;
    VisitVisible(_scene->Root(), [&](const Engine::Node& node) {
        const Engine::TextGraphic* text = TextOf(node);
        // A node with text is compared by its text and not by its name. Later matches replace
        // earlier ones, so the one in front wins.
        if (text ? text->Look().text == textOrName : node.Name() == textOrName)
            found = &node;
    });
    return const_cast<Engine::Node*>(found);
}

QStringList Stage::Texts() const {
    QStringList texts;
    VisitVisible(_scene->Root(), [&](const Engine::Node& node) {
        if (const Engine::TextGraphic* text = TextOf(node); text && !text->Look().text.isEmpty())
            texts.push_back(text->Look().text);
    });
    return texts;
}

QPointF Stage::CenterOf(const Engine::Node& node) const {
    const QPointF middle(node.Size().width() / 2, node.Size().height() / 2);
    // Taking away the canvas position of (0, 0) undoes the shift in ToCanvas, which is added again
    // when the place is clicked.
    return node.ToCanvas().map(middle) - ToCanvas(0, 0);
}

const std::vector<Utterance>& Stage::Heard() const {
    return _ears->heard;
}

void Stage::Save(const QString& name) {
    // It is painted in any case: that mustn't fail.
    const QImage picture = Picture();
    const QString folder = qEnvironmentVariable("KOPARI_PICTURES");
    if (!folder.isEmpty() && QDir().mkpath(folder))
        picture.save(folder + '/' + name);
}

QString Stage::ErrorLog() const {
    QFile log(_platform->dataFolder + "/error log.txt");
    // Empty as well when there is no log to open.
    return log.open(QIODevice::ReadOnly) ? QString::fromUtf8(log.readAll()) : QString();
}

}
