#pragma once

#include "engine/Keys.h"
#include "engine/Scene.h"

#include <QTemporaryDir>

#include <chrono>
#include <optional>

namespace Quenlow {

using namespace std::chrono_literals;

/// The device of a test: a clock and a calendar that only the test moves, its own data folder, and no sound.
class TestPlatform : public Engine::Platform {
public:
    TimeSpan Now() override { return now; }
    QDateTime Today() override {
        return start.addMSecs(std::chrono::duration_cast<std::chrono::milliseconds>(now).count());
    }
    bool HasSoundDevice() override { return false; }
    QString DataFolder() override { return dataFolder; }
    QString ClipboardText() override { return clipboard; }
    void SetClipboardText(const QString& text) override { clipboard = text; }
    bool OpenUrl(const QString& url) override {
        opened.push_back(url);
        return opensUrls;
    }
    void KeepAwake(bool keep) override { awake = keep; }
    bool HasNetwork() override { return network; }
    QString Culture() override { return culture; }
    QSize NativeResolution() override { return resolution; }
    std::vector<QSize> Resolutions() override { return resolutions; }
    void SetResolution(QSize size, bool fullScreen) override { screens.push_back({size, fullScreen}); }

    TimeSpan now{};
    QDateTime start{QDate(2026, 3, 2), QTime(9, 0)};
    QString dataFolder, clipboard, culture = "en-US";
    std::vector<QString> opened;
    bool opensUrls = true, awake = false, network = true;
    QSize resolution{1368, 768};
    std::vector<QSize> resolutions;
    /// What the screen was set to.
    std::vector<std::pair<QSize, bool>> screens;
};

/// A recording of speech that was played. The words of an amount are one recording.
struct Utterance {
    QString words{};
    TimeSpan began{};
    /// Nothing while it is being said.
    std::optional<TimeSpan> ended{};
    /// It ended before its last word, or before the recording that was to follow.
    bool wasCut = false;
    /// What was said instead from that moment on; empty when it was only stopped.
    QString cutBy{};
    /// The name of what the frame of scanning, or the focus, has come to.
    bool isCue = false;
};

/// Runs the program without a screen, as a student or a teacher would meet it. Time passes only in `Run` and `Frame`.
///
///     Stage stage;
///     stage.Start<SomeWindow>();
///     stage.Run(2s);
///     stage.Click("OK");
///     stage.Save("after-ok.png");
class Stage {
public:
    /// With a data folder given, the program finds what an earlier run left there.
    explicit Stage(const QString& dataFolder = {});
    ~Stage();

    /// Makes the program's window and runs its first frame.
    template <class W, class... Args>
    Ref<W> Start(Args&&... args) {
        const Ref<W> window = Make<W>(std::forward<Args>(args)...);
        _window = window.Get();
        Frame();
        return window;
    }

    void Frame(int count = 1);
    void Run(TimeSpan time);
    /// Runs until something holds; false when it doesn't within the time.
    bool RunUntil(const std::function<bool()>& holds, TimeSpan atMost = 20s);

    // Fingers and mouse. Places are in window coordinates, from the top left corner of the logical area.
    void MouseMove(double x, double y);
    void MouseDown(double x, double y, int pointer = 0);
    void MouseUp(double x, double y, int pointer = 0);
    void Click(double x, double y);
    /// Presses what shows exactly this text, or is named so.
    void Click(const QString& textOrName);
    void Click(Engine::Node& node);
    void Drag(QPointF from, QPointF to, TimeSpan duration = 300ms);

    void KeyDown(int key);
    void KeyUp(int key);
    void Press(int key, TimeSpan held = 48ms);
    /// Types the text on a US keyboard.
    void Type(const QString& text);

    /// The top-most visible node that shows the text or is named so; null when there is none.
    Ref<Engine::Node> Find(const QString& textOrName) const;
    bool Shows(const QString& text) const { return bool(Find(text)); }
    /// All texts on the screen, from back to front.
    QStringList Texts() const;
    /// Its middle, in window coordinates.
    QPointF CenterOf(const Engine::Node& node) const;

    /// All that was said, also in this moment.
    const std::vector<Utterance>& Heard() const;

    /// Writes the picture on the screen to the folder of the environment's KOPARI_PICTURES, if it names one.
    void Save(const QString& name);
    QImage Picture() { return _scene->Grab(); }

    Engine::Scene& Scene() { return *_scene; }
    TestPlatform& Device() { return *_platform; }
    /// What the program has written to its error log.
    QString ErrorLog() const;

private:
    class Ears;

    QPointF ToCanvas(double x, double y) const;

    QTemporaryDir _folder;
    Ref<TestPlatform> _platform;
    Ref<Engine::Scene> _scene;
    Ref<Ears> _ears;
    Ref<Object> _window;
};

}
