#include "host/Window.h"

#include "engine/Assets.h"
#include "engine/Log.h"
#include "engine/Scene.h"
#include "engine/TextGraphic.h"
#include "framework/FontDef.h"
#include "resources/FontResource.h"

#include <QSysInfo>
#include <QUrl>

#include <deque>
#include <mutex>

namespace Quenlow {

namespace {

constexpr TimeSpan ExtraAvoidSleepTime = std::chrono::minutes(5);

struct MainThreadQueue {
    std::mutex lock;
    std::deque<std::function<void()>> actions;

    static MainThreadQueue& Get() {
        static MainThreadQueue queue;
        return queue;
    }
    std::function<void()> Take() {
        const std::lock_guard guard(lock);
        if (actions.empty())
            return nullptr;
        std::function<void()> action = std::move(actions.front());
        actions.pop_front();
        return action;
    }
};

Engine::Routine UnloadUnusedAssets() {
    co_await Engine::EndOfFrame();
    co_await Engine::NextFrame();
    Engine::Assets::UnloadUnused();
}

Engine::Routine ChangeScreen(bool fullscreen, bool best) {
    co_await Engine::EndOfFrame();
    const QSize size = fullscreen ? Window::GetResolution(best) : Engine::Scene::Current()->LogicalSize().toSize();
    Engine::Scene::Current()->Device().SetResolution(size, fullscreen);
    co_await Engine::NextFrame();
}

Engine::TextMeasure Measure(const FontDef& font, const QString& text, double maxWidth, TextJustify justify) {
    Engine::TextLook look;
    look.text = text;
    look.font = font.Font()->FontSource();
    look.size = font.Size();
    look.bold = font.Style() & FontDefStyles::Bold;
    look.italic = font.Style() & FontDefStyles::Italic;
    look.width = maxWidth;
    look.align = justify == TextJustify::Left    ? Engine::TextAlign::Left
                 : justify == TextJustify::Right ? Engine::TextAlign::Right
                                                 : Engine::TextAlign::Center;
    return Engine::TextGraphic::MeasureOf(look);
}

double SpacingOf(const Engine::TextMeasure& measure) {
    return measure.lines.empty() ? 0 : measure.lines.front().leading / 2;
}

}

TimeSpan Window::Now() {
    return Engine::Scene::Time();
}

TimeSpan Window::FrameDelta() {
    const Ref<Engine::Scene> scene = Engine::Scene::Current();
    return scene ? scene->FrameDelta() : TimeSpan();
}

QString Window::ProgramVersion() {
    const Ref<Engine::Scene> scene = Engine::Scene::Current();
    return scene ? scene->Device().Version() : QString();
}

// --- Work that goes on over many frames ---

Ref<Engine::RunningRoutine> Window::RunRoutine(Engine::Routine routine) {
    return Engine::Scene::RunRoutine(std::move(routine));
}

void Window::StopRoutine(Engine::RunningRoutine* running) {
    if (running)
        running->Stop();
}

void Window::EnqueueOnMainThread(std::function<void()> action) {
    MainThreadQueue& queue = MainThreadQueue::Get();
    const std::lock_guard guard(queue.lock);
    queue.actions.push_back(std::move(action));
}

void Window::EnqueueOnMainThread(Engine::Routine routine) {
    const auto waiting = std::make_shared<Engine::Routine>(std::move(routine));
    EnqueueOnMainThread([waiting] { RunRoutine(std::move(*waiting)); });
}

void Window::DequeueMainThread() {
    while (const std::function<void()> action = MainThreadQueue::Get().Take())
        Engine::Guarded("main thread", action);
}

Ref<Engine::RunningRoutine> Window::UnloadAssets() {
    const Ref<Window> window = MainWindow();
    if (!window)
        return nullptr;
    if (!window->_unloading || window->_unloading->Finished())
        window->_unloading = RunRoutine(UnloadUnusedAssets());
    return window->_unloading;
}

// --- The screen ---

void Window::DelaySleepTimer(TimeSpan timeFromNow) {
    const Ref<Window> window = MainWindow();
    if (!window)
        return;
    const TimeSpan until = Now() + timeFromNow + ExtraAvoidSleepTime;
    window->_awakeUntil = std::max(until, window->_awakeUntil.value_or(until));
    Engine::Scene::Current()->Device().KeepAwake(true);
}

void Window::SetResolution(bool fullscreen, bool best) {
    const Ref<Window> window = MainWindow();
    if (window && (!window->_changingScreen || window->_changingScreen->Finished()))
        window->_changingScreen = RunRoutine(ChangeScreen(fullscreen, best));
}

QSize Window::GetResolution(bool best) {
    constexpr int WidestShape = 17, NarrowestShape = 12, LowestHeight = 720;
    const auto shape = [](QSize size) { return size.width() * 10 / std::max(1, size.height()); };
    const QSize native = NativeResolution();
    const std::vector<QSize> all = Engine::Scene::Current()->Device().Resolutions();
    const auto end = std::find_if(all.begin(), all.end(), [&](QSize size) { return size.height() == native.height(); });
    for (int wanted = std::min(WidestShape, shape(native)); !best && wanted > NarrowestShape; --wanted) {
        const auto fits = [&](QSize size) { return shape(size) >= wanted && size.height() >= LowestHeight; };
        if (const auto found = std::find_if(all.begin(), end, fits); found != end)
            return *found;
    }
    return native;
}

QSize Window::NativeResolution() {
    return Engine::Scene::Current()->Device().NativeResolution();
}

bool Window::IsFullscreen() {
    return Engine::Scene::Current()->Device().IsFullScreen();
}

// --- The size of texts ---

Size Window::MeasureString(const FontDef& font, const QString& text, double maxWidth, TextJustify justify) {
    const Engine::TextMeasure measure = Measure(font, text, maxWidth, justify);
    Size size = measure.size;
    if (font.IsOsFont())
        size.Height += SpacingOf(measure);
    return size;
}

int Window::GetLineCount(const FontDef& font, const QString& text, double maxWidth, TextJustify justify) {
    return int(Measure(font, text, maxWidth, justify).lines.size());
}

double Window::GetLineSpacing(const FontDef& font) {
    return SpacingOf(Measure(font, {}, -1, TextJustify::Left));
}

// --- The device ---

Window::OperatingSystemType Window::OperatingSystem() {
    using enum OperatingSystemType;
    static const std::map<QString, OperatingSystemType> systems{
        {"winnt", Windows}, {"darwin", Osx}, {"linux", Linux}, {"ios", Ios}, {"android", Android}};
    // A tablet's kernel is that of a desktop.
    for (const QString& name : {QSysInfo::productType(), QSysInfo::kernelType()})
        if (const auto system = systems.find(name); system != systems.end())
            return system->second;
    return Unknown;
}

QString Window::SystemCopyBuffer() {
    return Engine::Scene::Current()->Device().ClipboardText();
}

void Window::SetSystemCopyBuffer(const QString& text) {
    Engine::Scene::Current()->Device().SetClipboardText(text);
}

bool Window::OpenMail(const QString& address, const QString& subject, const QString& body) {
    const auto escaped = [](const QString& text) { return QString::fromLatin1(QUrl::toPercentEncoding(text)); };
    const QString link = QStringLiteral("mailto:%1?subject=%2&body=").arg(address, escaped(subject));
    // Longer links are cut off or refused; the end of a letter is worth more than its beginning.
    constexpr qsizetype Longest = 100'000;
    QString text = body;
    while (link.size() + escaped(text).size() >= Longest)
        text = text.mid(text.size() / 10 + 1);
    return Engine::Scene::Current()->Device().OpenUrl(link + escaped(text));
}

bool Window::DisableKeyEvents() {
    const Ref<Window> window = MainWindow();
    return window && window->_disableKeyEvents;
}

void Window::SetDisableKeyEvents(bool disable) {
    if (const Ref<Window> window = MainWindow())
        window->_disableKeyEvents = disable;
}

}
