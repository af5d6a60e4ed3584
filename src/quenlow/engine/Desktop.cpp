/*
 * Connects the program to a desktop through Qt: one part answers questions about the system, the
 * other is the window. A timer drives the window's frames: the scene runs, is painted if it needs
 * it, and ends its frame. Between frames Qt delivers mouse, touch and key events, which are
 * translated into the program's own keys and canvas positions and stored in the scene's input. The
 * window also tells the scene whether it is in front, from the application's state, the window's
 * state and the screen saver together. The platform's Init must run before its clock is asked.
 */
#include "engine/Desktop.h"

#include "engine/Keys.h"
#include "engine/Voice.h"

#include <QClipboard>
#include <QDesktopServices>
#include <QDir>
#include <QGuiApplication>
#include <QLocale>
#include <QMouseEvent>
#include <QNetworkInformation>
#include <QScreen>
#include <QStandardPaths>
#include <QUrl>

#include <map>

namespace Quenlow::Engine {

namespace {

// About 60 frames a second.
constexpr int FrameMilliseconds = 16;
/// A tap may have begun or ended during a longer frame.
constexpr TimeSpan LongFrame = std::chrono::milliseconds(100);
/// The finger's number must never be that of the mouse.
constexpr int FirstFinger = 1;

/// The character that a key has typed; null while Ctrl, Alt or Meta makes a command of it.
QChar TypedBy(const QKeyEvent& event) {
    const bool isCommand = event.modifiers() & (Qt::ControlModifier | Qt::AltModifier | Qt::MetaModifier);
    // Return and Backspace come with control characters as their text; they aren't printable and
    // so give null.
    const QString text = event.text();
    return !isCommand && text.size() == 1 && text.front().isPrint() ? text.front() : QChar();
}

/// The same for a key's press and its release, whatever it types; virtual keyboards have no places.
quint32 PlaceOf(const QKeyEvent& event) {
    return event.nativeScanCode() ? event.nativeScanCode() : quint32(event.key());
}

/// The modifiers that count for the system. With sticky keys their own keys may be up.
std::set<int> ModifiersOf(const QKeyEvent& event) {
    std::set<int> keys;
    for (const auto& [modifier, key] : {std::pair(Qt::ShiftModifier, KeyLeftShift),
                                        {Qt::ControlModifier, KeyLeftControl},
                                        {Qt::AltModifier, KeyLeftAlt},
                                        {Qt::MetaModifier, KeyLeftCommand}})
        if (event.modifiers() & modifier)
            keys.insert(key);
    return keys;
}

/// The key as the program numbers it, after the US keyboard; 0 for one that types something else there.
int KeyOf(const QKeyEvent& event) {
    // Looked up before everything else, so a keypad without Num Lock, which sends arrows and Home,
    // gives those keys. Qt reports Shift with Tab as a key of its own, Backtab.
    static const std::map<int, int> others{
        {Qt::Key_Backspace, KeyBackspace}, {Qt::Key_Tab, KeyTab},          {Qt::Key_Backtab, KeyTab},
        {Qt::Key_Return, KeyReturn},       {Qt::Key_Enter, KeyPadEnter},   {Qt::Key_Escape, KeyEscape},
        {Qt::Key_Delete, KeyDelete},       {Qt::Key_Insert, KeyInsert},    {Qt::Key_Up, KeyUp},
        {Qt::Key_Down, KeyDown},           {Qt::Key_Left, KeyLeft},        {Qt::Key_Right, KeyRight},
        {Qt::Key_Home, KeyHome},           {Qt::Key_End, KeyEnd},          {Qt::Key_PageUp, KeyPageUp},
        {Qt::Key_PageDown, KeyPageDown},   {Qt::Key_Shift, KeyLeftShift},  {Qt::Key_Control, KeyLeftControl},
        {Qt::Key_Alt, KeyLeftAlt},         {Qt::Key_Meta, KeyLeftCommand},
    };
    static const std::map<int, int> pad{
        {'.', KeyPadPeriod}, {'/', KeyPadDivide}, {'*', KeyPadMultiply}, {'-', KeyPadMinus}, {'+', KeyPadPlus}};
    const int key = event.key();
    if (const auto other = others.find(key); other != others.end())
        return other->second;
    // Counts on the program's function keys being numbered in a row, as Qt's are: F5 is KeyF1 + 4.
    if (key >= Qt::Key_F1 && key <= Qt::Key_F12)
        return KeyF1 + key - Qt::Key_F1;
    if (event.modifiers() & Qt::KeypadModifier) {
        if (key >= '0' && key <= '9')
            return KeyPad0 + key - '0';
        if (const auto sign = pad.find(key); sign != pad.end())
            return sign->second;
    }
    const QChar typed = TypedBy(event);
    // Without a typed character, as with Ctrl+C, Qt's own key number serves, which for letters and
    // digits is the character itself.
    const int character = typed.isNull() ? key : typed.unicode();
    // Only printable ASCII goes on. A typed "ä" is 228 and gives no key, so keyPressEvent stores
    // it as text instead.
    if (character < ' ' || character > '~')
        return KeyNone;
    // Qt numbers letters by their capitals: Ctrl+C comes as "C", which is only typed with Shift,
    // though nobody holds it.
    const bool withShift = typed.isNull() || event.modifiers() & Qt::ShiftModifier;
    if (const int typing = KeyTyping(QChar(character), withShift))
        return typing;
    // A command whose character KeyTyping doesn't find keeps that character as its number. A typed
    // one gives no key, so that its text isn't lost.
    return typed.isNull() ? character : KeyNone;
}

}

void DesktopPlatform::Init() {
    Platform::Init();
    _clock.start();
    _dataFolder = QStandardPaths::writableLocation(QStandardPaths::AppDataLocation);
    QDir().mkpath(_dataFolder);
    // Students' names, answers and passwords are nobody else's business, on a computer that many use.
    QFile::setPermissions(_dataFolder, QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
    _hasSound = Voice::OpenDevice();
    // Until a backend is loaded there is no instance to ask, and HasNetwork says yes.
    QNetworkInformation::loadBackendByFeatures(QNetworkInformation::Feature::Reachability);
}

// In steps of 100 nanoseconds since Init: one millisecond is 10000.
TimeSpan DesktopPlatform::Now() {
    return TimeSpan(_clock.nsecsElapsed() / 100);
}

QString DesktopPlatform::ClipboardText() {
    return QGuiApplication::clipboard()->text();
}

void DesktopPlatform::SetClipboardText(const QString& text) {
    QGuiApplication::clipboard()->setText(text);
}

bool DesktopPlatform::OpenUrl(const QString& url) {
    return QDesktopServices::openUrl(QUrl(url));
}

// Asking again for what already holds does nothing, so one request is open at a time and one
// UnInhibit ends it.
void DesktopPlatform::KeepAwake(bool awake) {
    if (std::exchange(_staysAwake, awake) == awake)
        return;
    // Nobody waits for the answer: a desktop that is slow to give it would hold up the program.
    const auto ask = [](const char* what, const QVariantList& with) {
        constexpr char Saver[] = "org.freedesktop.ScreenSaver";
        QDBusMessage call = QDBusMessage::createMethodCall(Saver, "/org/freedesktop/ScreenSaver", Saver, what);
        call.setArguments(with);
        return QDBusConnection::sessionBus().asyncCall(call);
    };
    // The desktop answers Inhibit with a number, and UnInhibit must name it to end that request.
    if (awake)
        _awakeCookie = ask("Inhibit", {"Kopari", "A student is working"});
    else if (_awakeCookie.isValid())
        ask("UnInhibit", {_awakeCookie.value()});
}

// Qt measures screens in its own units: 1280x720 at a ratio of 1.5 is 1920x1080 pixels. Without a
// screen the size is invalid.
QSize DesktopPlatform::NativeResolution() {
    const QScreen* screen = QGuiApplication::primaryScreen();
    return screen ? screen->size() * screen->devicePixelRatio() : QSize();
}

bool DesktopPlatform::IsFullScreen() {
    const QWindowList windows = QGuiApplication::topLevelWindows();
    return !windows.isEmpty() && windows.front()->visibility() == QWindow::FullScreen;
}

// The size counts only for a window that isn't full screen.
void DesktopPlatform::SetResolution(QSize size, bool fullScreen) {
    for (QWindow* window : QGuiApplication::topLevelWindows()) {
        if (fullScreen) {
            window->showFullScreen();
        } else {
            window->showNormal();
            window->resize(size);
        }
    }
}

bool DesktopPlatform::HasNetwork() {
    const QNetworkInformation* network = QNetworkInformation::instance();
    // Only a certain "disconnected" counts as no; an unknown state or a missing backend counts as
    // connected.
    return !network || network->reachability() != QNetworkInformation::Reachability::Disconnected;
}

QString DesktopPlatform::Culture() {
    // "de_DE" becomes "de-DE". "C" is the locale of a system without a language setting.
    const QString name = QLocale::system().name().replace('_', '-');
    return name == "C" ? "en-US" : name;
}

DesktopWindow::DesktopWindow(Scene& scene, const QString& title) : _scene(&scene), _backing(this) {
    setSurfaceType(RasterSurface);
    setTitle(title);
    resize(scene.LogicalSize().toSize());
    setMinimumSize({320, 240});
    // Qt's default timers may be off by a twentieth, which would make frames uneven.
    _frames.setTimerType(Qt::PreciseTimer);
    _frames.callOnTimeout(this, [this] { RunFrame(); });
    _frames.start(FrameMilliseconds);
    connect(qApp, &QGuiApplication::applicationStateChanged, this, &DesktopWindow::TellIfInFront);
    connect(this, &QWindow::windowStateChanged, this, &DesktopWindow::TellIfInFront);
}

// Called whenever one of the three conditions may have changed, and works out all of them anew.
// Qt's states rise from suspended over hidden and inactive to active, so the comparison leaves out
// the first two.
void DesktopWindow::TellIfInFront() {
    // A desktop calls an application inactive, never hidden, when its window is minimised.
    _scene->SetInFront(QGuiApplication::applicationState() >= Qt::ApplicationInactive &&
                       !(windowStates() & Qt::WindowMinimized) && !_isScreenSaved);
}

// The empty service, path and interface match every sender, so OnScreenSaver has to sort the
// signals by interface.
void DesktopWindow::RestWithScreen(QDBusConnection bus) {
    // Each desktop has a screen saver of its own, and all of them say the same.
    bus.connect({}, {}, {}, "ActiveChanged", this, SLOT(OnScreenSaver(bool, QDBusMessage)));
}

void DesktopWindow::OnScreenSaver(bool active, const QDBusMessage& message) {
    // Lets through both org.freedesktop.ScreenSaver and org.gnome.ScreenSaver, but not another
    // interface's signal of the same name.
    if (message.interface().endsWith(".ScreenSaver"))
        SetScreenSaved(active);
}

void DesktopWindow::SetScreenSaved(bool saved) {
    _isScreenSaved = saved;
    TellIfInFront();
}

// The backing store is measured in the desktop's units, the scene in device pixels. Moving to a
// screen with another ratio changes only the second.
void DesktopWindow::Resize() {
    _backing.resize(size());
    _scene->SetScreenPixels(size() * devicePixelRatio());
}

void DesktopWindow::resizeEvent(QResizeEvent*) {
    Resize();
}

void DesktopWindow::exposeEvent(QExposeEvent*) {
    Resize();
    _scene->MarkPaint();
}

// The scene runs even while the window can't be seen; only painting is left out. Starting the
// timer anew after a long frame gives the event loop a full interval to deliver what has piled up.
void DesktopWindow::RunFrame() {
    const TimeSpan begin = _scene->Device().Now();
    _scene->RunFrame();
    if (isExposed() && _scene->NeedsPaint())
        Paint();
    _scene->EndFrame();
    // The end of a tap is heard before the next frame, which would take it for a finger that rests.
    if (_scene->Device().Now() - begin > LongFrame)
        _frames.start();
}

// The order is fixed: the paint device is only valid after beginPaint, and the painter must end
// before endPaint. With a ratio of 2, a window of 800x600 is painted into a picture of 1600x1200
// and then drawn into the window's area. That picture is kept, and made anew only when the size
// changes.
void DesktopWindow::Paint() {
    const QRect area({0, 0}, size());
    _backing.beginPaint(area);
    QPainter painter(_backing.paintDevice());
    if (devicePixelRatio() == 1) {
        _scene->Paint(painter);
    } else {
        if (_picture.size() != _scene->ScreenPixels())
            _picture = QImage(_scene->ScreenPixels(), QImage::Format_RGB32);
        QPainter fine(&_picture);
        _scene->Paint(fine);
        fine.end();
        painter.drawImage(area, _picture);
    }
    painter.end();
    _backing.endPaint();
    _backing.flush(area);
}

// Qt gives positions in the desktop's units, the scene expects device pixels: at a ratio of 2,
// (100, 50) goes in as (200, 100).
QPointF DesktopWindow::ToCanvas(QPointF position) const {
    return _scene->ToCanvas(position * devicePixelRatio());
}

// Qt also makes mouse events out of touches. They are dropped, since touchEvent has stored the
// finger already and a tap would count twice. Moves have no button of their own, so the test for
// the left one is only for press and release.
void DesktopWindow::StoreMouse(QMouseEvent& event, Input::Phase phase) {
    const bool fromTouch = event.source() != Qt::MouseEventNotSynthesized;
    if (!fromTouch && (phase == Input::Phase::Move || event.button() == Qt::LeftButton))
        _scene->Input().StorePointer(0, phase, ToCanvas(event.position()));
}

void DesktopWindow::mousePressEvent(QMouseEvent* event) {
    StoreMouse(*event, Input::Phase::Press);
}

void DesktopWindow::mouseReleaseEvent(QMouseEvent* event) {
    StoreMouse(*event, Input::Phase::Release);
}

void DesktopWindow::mouseMoveEvent(QMouseEvent* event) {
    StoreMouse(*event, Input::Phase::Move);
}

void DesktopWindow::wheelEvent(QWheelEvent* event) {
    // Qt counts in eighths of a degree, and a common wheel turns 15 degrees a notch, so one notch
    // is 1 and a finer wheel gives fractions.
    constexpr double StepAngle = 120;
    _scene->Input().StoreWheel(QPointF(event->angleDelta()) / StepAngle, ToCanvas(event->position()));
}

void DesktopWindow::touchEvent(QTouchEvent* event) {
    if (event->type() == QEvent::TouchCancel)
        return _scene->Input().StoreLostPointers();
    static const std::map<QEventPoint::State, Input::Phase> phases{{QEventPoint::Pressed, Input::Phase::Press},
                                                                   {QEventPoint::Updated, Input::Phase::Move},
                                                                   {QEventPoint::Released, Input::Phase::Release}};
    // Fingers that rest have a state that isn't in the map and store nothing.
    for (const QEventPoint& finger : event->points())
        if (const auto phase = phases.find(finger.state()); phase != phases.end())
            _scene->Input().StorePointer(FirstFinger + finger.id(), phase->second, ToCanvas(finger.position()));
    // Qt may turn a touch that nobody accepts into mouse events.
    event->accept();
}

// A key that is held counts once, however often the system repeats it. The number is noted even
// when it is KeyNone, so that an older one for the same place doesn't come back at the release.
void DesktopWindow::keyPressEvent(QKeyEvent* event) {
    if (event->isAutoRepeat())
        return;
    const int key = KeyOf(*event);
    _keys[PlaceOf(*event)] = key;
    if (key != KeyNone)
        _scene->Input().StoreKey(key, true, ModifiersOf(*event));
    else if (!event->text().isEmpty() && event->text().front().isPrint())
        _scene->Input().StoreText(event->text());
}

void DesktopWindow::keyReleaseEvent(QKeyEvent* event) {
    // Takes the number noted at the press instead of asking KeyOf again.
    if (!event->isAutoRepeat())
        _scene->Input().StoreKey(_keys[PlaceOf(*event)], false);
}

void DesktopWindow::focusOutEvent(QFocusEvent*) {
    // From now on another window hears the releases, so keys held at this moment would seem to
    // stay down.
    _scene->Input().StoreLeft();
}

// Sees events before the handlers above do: QWindow::event at the end calls those. Waking comes
// first, so the press that wakes the program also counts as input.
bool DesktopWindow::event(QEvent* event) {
    // Whoever gets through to the program sees it, also when a screen saver has crashed and can't tell any more.
    const QEvent::Type type = event->type();
    if (_isScreenSaved && (type == QEvent::MouseButtonPress || type == QEvent::TouchBegin || type == QEvent::KeyPress))
        SetScreenSaved(false);
    if (type == QEvent::Leave)
        _scene->Input().StorePointer(0, Input::Phase::Leave, {});
    // Accents that are composed from several keys arrive as finished text.
    if (type == QEvent::InputMethod) {
        _scene->Input().StoreText(static_cast<QInputMethodEvent*>(event)->commitString());
        return true;
    }
    // Unless the window says that it takes text, Qt doesn't send it what an input method has
    // composed.
    if (type == QEvent::InputMethodQuery) {
        static_cast<QInputMethodQueryEvent*>(event)->setValue(Qt::ImEnabled, true);
        return true;
    }
    return QWindow::event(event);
}

}
