#pragma once

#include "core/TimeSpan.h"
#include "engine/Node.h"
#include "engine/Routine.h"
#include "engine/Scene.h"
#include "framework/IViewContainer.h"
#include "geometry/Color.h"
#include "geometry/Point.h"
#include "geometry/Rect.h"
#include "geometry/TextJustify.h"
#include "host/Dialogs.h"
#include "host/ICloseListener.h"
#include "host/ICommandHandler.h"

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <typeindex>
#include <vector>

namespace Quenlow {

class Achievement;
class BaseEvent;
class EventManager;
class FontDef;
class IUserListener;
class Keyboard;
class ModalBlock;
class NativeElement;
class PdfResource;
class Preferences;
class ScanManager;
class Sound;
class SystemPreferences;
class TabControl;
class TextResource;
class UserIcon;
class UserManager;

/// The program itself, as a student has it on the screen: it holds the pages and dialogs, moves everything on by one
/// frame at a time, brings pointer, keys and commands to where they belong, and knows who is using it. Each product
/// derives its own window and fills in what makes it that product.
///
/// The logical window has the same size on every screen. What lies in the safe bounds can always be seen; a wider
/// screen shows more to the left and right.
///
/// Start-up and frames are in Window.cpp, pages and the pointer in WindowViews.cpp, users and commands in
/// WindowCommands.cpp, and what the window does for everybody else in WindowServices.cpp.
class Window : public Engine::NodeHandler, public IViewContainer, public ICommandHandler, public ICloseListener {
public:
    /// What everybody may ask of the window, through `QueueCommand`.
    struct Command {
        /// Offers the teacher to send the error log to the maker.
        static const CommandInfo& ErrorLog();
        static const CommandInfo& ErrorLogConfirm();
        static const CommandInfo& ErrorLogDelete();
        static const CommandInfo& About();
        static const CommandInfo& UserManagement();
        /// Logs in the `UserIcon` it is about, or the guest for an empty text; otherwise opens the log-in dialog.
        static const CommandInfo& Login();
        /// With `true` the student is asked first.
        static const CommandInfo& LogoutRequest();
        static const CommandInfo& EditAvatar();
        static const CommandInfo& UsersGuide();
        static const CommandInfo& CheckForUpdateS3();
        static const CommandInfo& UpdateAvailableS3();
        static const CommandInfo& NoUpdateAvailableS3();
        /// Queued when the preferences have been saved.
        static const CommandInfo& SoftwareSaveComplete();
        /// Plays the `Sound` it is about.
        static const CommandInfo& PlaySound();
        /// Purges the object it is about.
        static const CommandInfo& DestroyThisObject();
    };

    /// Takes over the scene; the program starts in its next frame.
    void Init();

    /// The window of the program that is running; null when there is none.
    static Ref<Window> MainWindow();
    /// The program's clock. It stands still within a frame.
    static TimeSpan Now();
    static QString ProgramVersion();

    // --- Size and place ---

    static Size DefaultSize();
    /// The part of the logical window that every screen shows.
    static Rect SafeBounds();
    /// What this screen shows.
    Rect VisibleBounds() const;
    Rect TransitionBounds() const { return VisibleBounds(); }
    double Width() const override { return DefaultSize().Width; }
    double Height() const override { return DefaultSize().Height; }
    /// Pixels of the screen for each logical unit.
    static double GlobalScale();
    /// From the engine's canvas, whose zero is the left edge of what the screen shows, to window coordinates.
    Point GetLocation(QPointF canvas) const;
    Point GetLocation(double x, double y) const { return GetLocation(QPointF(x, y)); }
    Point MousePosition() const { return _mousePosition; }
    void SetBackground(Color color);
    const Ref<Engine::Node>& SceneObject() const { return _node; }

    // --- Managers, from start-up on ---

    /// False until start-up is over; commands wait until then.
    bool IsReady() const { return _isReady; }
    const Ref<Quenlow::EventManager>& EventManager() const { return _eventManager; }
    const Ref<Quenlow::ScanManager>& ScanManager() const { return _scanManager; }
    const Ref<Quenlow::UserManager>& UserManager() const { return _userManager; }
    /// The settings of the student who is logged in, or the guest's.
    const Ref<Preferences>& ProgramPreferences() const { return _programPreferences; }
    /// The settings of this device.
    const Ref<Quenlow::SystemPreferences>& SystemPreferences() const { return _systemPreferences; }
    /// The click of buttons that have none of their own.
    const Ref<Sound>& ClickSound() const { return _clickSound; }
    void SetClickSound(Sound* sound);
    /// The dialogs that other parts of the program bring along.
    Quenlow::Dialogs& Dialogs() { return _dialogs; }

    /// Without a delay the command arrives in this frame or the next.
    void QueueCommand(const CommandInfo& command, TimeSpan delay = {});
    void QueueEvent(BaseEvent* event);

    // --- Pages and dialogs ---

    void AddView(View& view) override;
    void RemoveView(View& view) override;
    bool ContainsView(const View& view) const override;
    /// A place above all pages, or for a modal dialog above everything but the on-screen keyboard.
    int GetNextViewZ(bool modal) const override;
    /// Has the views sorted in this frame's late part.
    virtual void UpdateZOrder() { _updateZ = true; }
    /// What lies on top, the on-screen keyboard included.
    Ref<View> TopView() const;
    Ref<View> TopViewInChildren() const;
    /// Whether the view may act on keys, presses and swipes: it mustn't lie below a modal dialog.
    bool CanViewAcceptKeydown(const View& view) const;
    /// The on-screen keyboard, while it is up.
    Ref<Keyboard> GetKeyboard() const;

    /// From here on the pointer belongs to this element, whatever lies under it. False when another one has it.
    bool CaptureMouse(NativeElement& element);
    void ReleaseMouseCapture(const NativeElement& element);
    Ref<NativeElement> CapturedMouse() const;

    // --- Who uses the program ---

    /// Null for the guest.
    const Ref<UserIcon>& User() const { return _user; }
    bool IsUserGuest() const { return !_user; }
    /// Takes the student's settings and tells the user listeners. Doesn't count as a log-in.
    void SetUser(UserIcon* user);
    /// All who are logged in together; empty for the guest.
    std::vector<Ref<UserIcon>> GetClass();
    /// The first one becomes the user. An empty class only forgets the last one.
    void SetClass(const std::vector<Ref<UserIcon>>& users);
    void AddUserListener(IUserListener* listener);
    void RemoveUserListener(IUserListener* listener);
    void SavePreferences();
    /// Whether this device works with the hub.
    bool UsesHub() const;
    /// The next log-in shows the dialog, also when the guest would be logged in by himself.
    bool ForceNextLogin() const { return _forceNextLogin; }
    void SetForceNextLogin(bool force) { _forceNextLogin = force; }

    const Ref<XmlDocument>& GuestAvatar() const { return _guestAvatar; }
    void SetGuestAvatar(XmlDocument* settings);
    /// The guest's figure; null when the guest has chosen none.
    Ref<NativeSprite> CreateGuestAvatar(View& view);

    // --- What makes a product ---

    /// The product's code on the hub; a product without one isn't updated.
    virtual QString HubId() const { return {}; }
    virtual Ref<TextResource> Company() const;
    virtual Ref<TextResource> ProgramTitle() const = 0;
    virtual Ref<PdfResource> UsersGuide() const;
    virtual bool UsesSoundInput() const { return false; }
    virtual bool UsesSoundMusic() const { return false; }
    virtual bool UsesUserIcons() const { return true; }
    /// Whether switch scanning is offered.
    virtual bool UsesAlternativeAccess() const { return true; }
    virtual int MaxClassSize() const { return 1; }
    virtual bool UseAvatars() const { return false; }
    virtual bool AutoLoginAsGuestIfNoUsers() const { return !UseAvatars(); }
    virtual bool UsesResults() const { return true; }
    /// Where error logs are mailed to. Without one the teacher's options don't offer it.
    virtual QString ErrorLogAddress() const { return {}; }
    virtual Ref<Preferences> InitPreferences() = 0;
    /// Colours, sounds, the first page.
    virtual void OnStartup() = 0;
    /// How long the first page is seen before the log-in dialog opens.
    virtual TimeSpan LoginDelay() const { return std::chrono::milliseconds(250); }
    virtual void OnAbout() {}
    virtual void InitLanguage() {}
    /// Adds the product's pages to the options.
    virtual void OnLoadOptions(TabControl&) {}
    /// The program comes back to the front, or goes to the background.
    virtual void OnWake() {}
    virtual void OnSleep() {}

    /// Logs in; null for the guest.
    virtual void OnLogin(UserIcon* user);
    virtual void LogOff();
    /// Opens the teacher's dialog; the password was typed already.
    virtual void UserManagement();
    virtual Ref<ModalDialog> ViewResults(Results& results, bool teacher);
    virtual Ref<ModalDialog> ViewHubResults(HubResult& result, bool teacher);
    virtual void PrintResults(Results& results);
    virtual void PrintHubResults(HubResult& result);
    virtual void OnAchievement(Achievement& achievement);
    /// The hub has told whether there is an update. It is asked again in a week.
    void OnUpdateChecked();

    bool HandleCommand(const CommandInfo& command) override;
    void ViewClosing(View& view) override;

    // --- Services ---

    /// Starts a procedure that goes on over many frames.
    static Ref<Engine::RunningRoutine> RunRoutine(Engine::Routine routine);
    static void StopRoutine(Engine::RunningRoutine* running);
    /// From any thread: runs the action on the main thread, in its next frame.
    static void EnqueueOnMainThread(std::function<void()> action);
    static void EnqueueOnMainThread(Engine::Routine routine);
    static void DequeueMainThread();
    /// Keeps the screen awake for that long, and five minutes more.
    static void DelaySleepTimer(TimeSpan timeFromNow);
    /// Gives back the memory of pictures and sounds that nobody uses any more, after this frame.
    static Ref<Engine::RunningRoutine> UnloadAssets();

    /// A negative width takes each paragraph as one line.
    static Size MeasureString(const FontDef& font, const QString& text, double maxWidth, TextJustify justify);
    static int GetLineCount(const FontDef& font, const QString& text, double maxWidth, TextJustify justify);
    static double GetLineSpacing(const FontDef& font);

    static QString SystemCopyBuffer();
    static void SetSystemCopyBuffer(const QString& text);
    static TimeSpan FrameDelta();

    /// Fills the screen, or shows the program as a window again, after this frame. Ignored while the screen is
    /// changing.
    static void SetResolution(bool fullscreen, bool best);
    /// What full screen takes: the screen's own resolution with `best`, otherwise one that asks less of the device.
    static QSize GetResolution(bool best);
    static QSize NativeResolution();
    static bool IsFullscreen();
    /// Whether users may choose between the two.
    static bool CanFullScreen() { return false; }
    enum class OperatingSystemType { Unknown, Windows, Osx, Linux, Ios, Android };
    static OperatingSystemType OperatingSystem();
    static bool IsTablet() { return true; }
    static bool IsPhone() { return false; }
    /// Opens the device's mail program with a letter; false when there is none.
    static bool OpenMail(const QString& address, const QString& subject, const QString& body);

    /// While it is set, keys stay unheard: they belong to the system's file chooser.
    static bool DisableKeyEvents();
    static void SetDisableKeyEvents(bool disable);

    /// What a class keeps for the whole program, such as the control that has the focus: one `T` that is made when it
    /// is first asked for and ends with the window.
    template <class T>
    static T& State() {
        return Engine::Scene::State<T>();
    }

    // --- The engine ---

    bool Destroyed() const override { return _destroyed; }
    void OnFirstFrame() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override;

protected:
    Window();
    ~Window() override;

    // The pointer, for the view under it or the element that has captured it.
    virtual void OnMouseDown(Point mouse);
    virtual void OnMouseUp(Point mouse);
    virtual void OnMouseMove(Point mouse);

private:
    struct PointerTarget;

    void StartManagers();
    bool IsUpdateCheckDue() const;
    void CheckScreenSize();
    void CheckPointer();

    /// Sorts the views, puts the veil below the top-most dialog and deactivates what lies under it.
    void ProcessZOrder();
    Ref<View> TopModalDialog() const;
    PointerTarget FindPointerTarget(Point mouse) const;
    void StartGesture(NativeElement& target, Point mouse);
    void ContinueGesture(NativeElement& target, Point mouse);
    void EndGesture();
    /// Offers the stroke to the view on which it began and to those that hold it.
    bool OfferGesture();

    void NoteSession(UsageEvent event, const QString& user = {});
    /// A student's work or settings couldn't be stored. Whoever is logged in hears of it once.
    void OnSaveFailed();
    /// The commands that have nothing to do with who uses the program.
    bool HandleToolCommand(const CommandInfo& command);
    void RequestLogout(const CommandInfo& command);
    void Login(const CommandInfo& command);
    /// Students who logged in together before are no class any more once somebody else logs in.
    void ForgetClassWithout(const UserIcon* user);
    /// The one student of a home account on the hub.
    Ref<UserIcon> HubSingleUser() const;
    void OfferErrorLog();
    void SendErrorLog();
    void DeleteErrorLog();

    Ref<Engine::Node> _node;
    Ref<Engine::Graphic> _background;
    QSizeF _lastCanvasSize;
    QPointF _lastPointer;
    Point _mousePosition;
    bool _isReady = false;
    bool _destroyed = false;

    Ref<Quenlow::EventManager> _eventManager;
    Ref<Quenlow::ScanManager> _scanManager;
    Ref<Quenlow::UserManager> _userManager;
    Ref<Preferences> _programPreferences;
    Ref<Quenlow::SystemPreferences> _systemPreferences;
    Ref<Sound> _clickSound;
    Quenlow::Dialogs _dialogs;

    /// From back to front once they are sorted.
    std::vector<Ref<View>> _views;
    Ref<ModalBlock> _modalBlock;
    bool _updateZ = false;
    Weak<NativeElement> _captureMouse;
    /// Where the press began, and the way of the pointer since then.
    Weak<View> _gestureView;
    std::vector<Point> _gesture;

    Ref<UserIcon> _user;
    std::vector<Ref<UserIcon>> _class;
    std::vector<Weak<IUserListener>> _userListeners;
    Ref<XmlDocument> _guestAvatar;
    bool _forceNextLogin = false;
    Ref<Object> _printing;
    CommandInfo _saveFailed = CommandInfo::Create();
    bool _toldOfFailedSave = false;
    CommandInfo _logoffHub = CommandInfo::Create();
    CommandInfo _userManagementConfirmed = CommandInfo::Create();
    CommandInfo _logoutConfirmed = CommandInfo::Create();

    std::optional<TimeSpan> _awakeUntil;
    bool _disableKeyEvents = false;
    Ref<Engine::RunningRoutine> _unloading, _changingScreen;
};

}
