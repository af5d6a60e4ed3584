/*
 * Carries the program from its first frame to its end: it creates the managers, then turns each
 * frame of the engine into queued actions, layout, pointer calls, key events and a heartbeat. Init
 * makes the window the handler of the scene's root node, and from there on the engine drives it.
 * The managers are null until the first frame has run, which is why the frame code tests for the
 * event manager. Pointer positions come in canvas coordinates and are shifted by the visible
 * bounds before they are passed on.
 */
#include "host/Window.h"

#include "controls/ModalBlock.h"
#include "engine/CrashReports.h"
#include "engine/Image.h"
#include "engine/Log.h"
#include "engine/Scene.h"
#include "files/Error.h"
#include "files/FilePath.h"
#include "framework/LookAndFeel.h"
#include "framework/View.h"
#include "host/EventManager.h"
#include "host/ITalking.h"
#include "host/KeyInfo.h"
#include "host/ScanManager.h"
#include "resources/PdfResource.h"
#include "resources/Sound.h"
#include "resources/SystemLanguage.h"
#include "users/Preferences.h"
#include "users/SystemPreferences.h"
#include "users/UserManager.h"

#include <QCoreApplication>
#include <QThread>
#include <QTimeZone>

namespace Quenlow {

namespace {

constexpr TimeSpan UpdateCheckDelay = std::chrono::seconds(1);
constexpr qint64 TicksPerDay = 864'000'000'000;
// The year 1 lies 719,162 days before 1970, and 719,162 times TicksPerDay gives this number.
constexpr qint64 TicksTo1970 = 621'355'968'000'000'000;

Weak<Window>& RunningWindow() {
    static Weak<Window> window;
    return window;
}

/// The engine's own messages go to the error log as well.
void LogFromEngine(Engine::LogKind kind, const QString& text) {
    if (text.isEmpty() || kind == Engine::LogKind::Log || kind == Engine::LogKind::Assert)
        return;
    const QString line = (kind == Engine::LogKind::Error     ? "error: "
                          : kind == Engine::LogKind::Warning ? "warning: "
                                                             : "") +
                         text;
    // The log is written on the main thread only; a message from another thread waits in the queue
    // that OnFrame empties.
    if (QThread::currentThread() == QCoreApplication::instance()->thread())
        Error::WriteLine(line);
    else
        Window::EnqueueOnMainThread([line] { Error::WriteLine(line); });
}

/// Local time in steps of 100 nanoseconds since the year 1, as the settings store it.
qint64 Ticks(const QDateTime& local) {
    // The local date and time are relabelled as UTC, so that the reading of the clock is kept and
    // no zone offset gets into the number. One millisecond is 10,000 ticks.
    return QDateTime(local.date(), local.time(), QTimeZone::utc()).toMSecsSinceEpoch() * 10'000 + TicksTo1970;
}

}

Window::Window() = default;
Window::~Window() = default;

void Window::Init() {
    const Ref<Engine::Scene> scene = Engine::Scene::Current();
    _node = &scene->Root();
    _node->SetName(ClassName(*this));
    _node->SetHandler(this);
    RunningWindow() = this;
}

Ref<Window> Window::MainWindow() {
    return RunningWindow().Live();
}

// --- Start-up ---

void Window::OnFirstFrame() {
    // The background doubles as the mark that start-up has begun; a second call would create the
    // managers again.
    if (_background)
        return;
    Engine::Log::SetHook(LogFromEngine);
    _background = Make<Engine::Image>();
    _node->Show(_background);

    StartManagers();
    _modalBlock = Make<ModalBlock>(*this);
    // The product's own start-up comes after the managers and the modal block, so it can use them,
    // and before a log-in is asked for.
    Engine::Guarded("start-up", [this] { OnStartup(); });
    SetBackground(LookAndFeel::Colors::Window());

    const bool logsInToHub =
        UsesHub() && !_systemPreferences->Hub_LoginUsername()->Value().isEmpty() && _dialogs.HubLogin;
    // A stored hub name opens the hub's log-in dialog here, and the return below keeps a second
    // log-in from being started on top of it.
    if (logsInToHub)
        _dialogs.HubLogin(*this, Command::Login(), Command::Login());
    if (IsUpdateCheckDue())
        QueueCommand(Command::CheckForUpdateS3().SubCommand(false), UpdateCheckDelay);
    _isReady = true;
    if (logsInToHub)
        return;
    if (UsesHub() && _dialogs.HubConnect)
        _dialogs.HubConnect(*this, Command::Login(), false);
    else
        QueueCommand(Command::Login(), LoginDelay());
}

void Window::StartManagers() {
    FilePath::SaveFailed().Add(this, [this] { OnSaveFailed(); });
    _systemPreferences = Make<Quenlow::SystemPreferences>(*this);
    _systemPreferences->Save(true);
    _userManager = Make<Quenlow::UserManager>(*this);
    _programPreferences = InitPreferences();
    _programPreferences->Save(true);
    _eventManager = Make<Quenlow::EventManager>(*this);
    // The window itself is asked first about every command.
    _eventManager->AddLink(this);
    _scanManager = Make<Quenlow::ScanManager>(*this);
    _eventManager->FlushEvents();
    _clickSound = Sound::Click();
    InitLanguage();

    const QString folder = Engine::Scene::Current()->Device().DataFolder();
    // Reports go into the error log before they are removed, so each is logged at one start and
    // not again at the next.
    for (const QString& report : Engine::CrashReports::Read(folder))
        Error::WriteLine(report);
    Engine::CrashReports::Remove(folder);
}

bool Window::IsUpdateCheckDue() const {
    const qint64 now = Ticks(Engine::Scene::Current()->Device().Today());
    // The limit is 6,048,000,000,000 ticks; exactly seven days after the last check nothing is due
    // yet. A product without a hub code is never due.
    return !HubId().isEmpty() && now > _systemPreferences->LastUpdate() + 7 * TicksPerDay;
}

void Window::OnUpdateChecked() {
    _systemPreferences->SetLastUpdate(Ticks(Engine::Scene::Current()->Device().Today()));
    _systemPreferences->Save(true);
}

// --- Frames ---

void Window::OnFrame() {
    if (_awakeUntil && Now() > *_awakeUntil) {
        _awakeUntil.reset();
        Engine::Scene::Current()->Device().KeepAwake(false);
    }
    DequeueMainThread();
    CheckScreenSize();
    CheckPointer();
    if (!_eventManager)
        return;
    if (!_disableKeyEvents)
        KeyInfo::CheckForKeyEvents(*_eventManager);
    _eventManager->OnHeartbeat();
    _scanManager->SayNameInTurn();
}

void Window::CheckScreenSize() {
    const QSizeF size = Engine::Scene::Current()->CanvasSize();
    if (size == _lastCanvasSize)
        return;
    _lastCanvasSize = size;
    if (_modalBlock)
        _modalBlock->SetBounds(VisibleBounds());
    if (_eventManager)
        _eventManager->ResizeMenuBar();
    // The loop walks a copy, so the list of views may change while they are being told.
    for (const Ref<View>& view : std::vector(_views))
        view->SetDirtyLayout();
}

void Window::CheckPointer() {
    const Engine::Input& input = Engine::Scene::Current()->Input();
    // A move is reported before a press or release of the same frame, which then use the new
    // position.
    if (input.PointerPosition() != _lastPointer) {
        _lastPointer = input.PointerPosition();
        _mousePosition = GetLocation(_lastPointer);
        Engine::Guarded("pointer move", [this] { OnMouseMove(_mousePosition); });
    }
    if (input.PointerWentDown())
        Engine::Guarded("pointer down", [this] { OnMouseDown(_mousePosition); });
    // When the pointer was lost, the release is reported at the empty point, not where it was last
    // seen.
    if (input.PointerWentUp())
        Engine::Guarded("pointer up", [&] { OnMouseUp(input.PointerWasLost() ? Point::Empty() : _mousePosition); });
}

void Window::OnLateFrame() {
    // The flag is cleared before sorting, so a request made during the sorting is kept for the
    // next late frame.
    if (std::exchange(_updateZ, false))
        ProcessZOrder();
}

void Window::OnEnabled() {
    OnWake();
    NoteSession(UsageEvent::Resume);
}

void Window::OnDisabled() {
    OnSleep();
    NoteSession(UsageEvent::Suspend);
    for (const Ref<View>& view : std::vector(_views))
        if (const Ref<ITalking> talking = view.As<ITalking>())
            talking->StopAudio();
}

void Window::OnDestroyed() {
    if (_destroyed)
        return;
    // Actions that still wait run while the window counts as alive. The hook goes last, so engine
    // messages are logged up to this point.
    DequeueMainThread();
    NoteSession(UsageEvent::Quit);
    _destroyed = true;
    Engine::Log::SetHook(nullptr);
}

// --- Size and place ---

Size Window::DefaultSize() {
    const Ref<Engine::Scene> scene = Engine::Scene::Current();
    return scene ? Size(scene->LogicalSize()) : Size();
}

Rect Window::SafeBounds() {
    const Size size = DefaultSize();
    // The safe part is at most 4:3 and centred: a logical window of 1366 by 768 gives a width of
    // 1024 that starts at 171. A narrower window is safe in its full width.
    const double width = std::min(size.Width, size.Height * 4 / 3);
    return {(size.Width - width) / 2, 0, width, size.Height};
}

Rect Window::VisibleBounds() const {
    const QSizeF canvas = Engine::Scene::Current()->CanvasSize();
    // A canvas wider than the logical window starts left of zero: with 1024 logical units and a
    // canvas of 1366 the left edge is -171, and GetLocation turns canvas x 0 into that.
    return {(DefaultSize().Width - canvas.width()) / 2, 0, canvas.width(), canvas.height()};
}

double Window::GlobalScale() {
    const Ref<Engine::Scene> scene = Engine::Scene::Current();
    return scene ? scene->PixelsPerUnit() : 1;
}

Point Window::GetLocation(QPointF canvas) const {
    return VisibleBounds().Location() + canvas;
}

void Window::SetBackground(Color color) {
    if (_background)
        _background->SetColor(color.Native());
}

// --- What makes a product ---

void Window::SetClickSound(Sound* sound) {
    _clickSound = sound;
}

Ref<TextResource> Window::Company() const {
    return SystemLanguage::QuenlowCompany();
}

Ref<PdfResource> Window::UsersGuide() const {
    return nullptr;
}

}
