#pragma once

#include "controls/ModalDialog.h"
#include "host/IKeyDownHandler.h"
#include "users/LoadClass.h"

namespace Quenlow {

class LoginNews;
class LoginSwitches;
class NameList;
class ScrollList;
class TextBox;

/// Where students log in: they pick or type their name, give a password if they have one, or play as guests. Teachers
/// can put together a small group that logs in as one, and reach the options by the gears.
///
/// A student is the window's user as soon as the name is chosen, so everything looks the way this student needs it.
/// Only scanning stays with whoever needs it to choose another name.
///
/// What belongs to groups is in LoginGroup.cpp.
class Login : public ModalDialog, public IKeyDownHandler, public ILoadClassHandler {
public:
    enum class LoginMode { Login, Group };

    void Init(Quenlow::Window& window);

    LoginMode Mode() const { return _mode; }
    void SetMode(LoginMode mode);
    QString GetPassword() const;
    /// Puts these students into the group, in place of those who are in it.
    void LoadClass(const std::vector<Ref<UserIcon>>& users) override;

    bool HandleCommand(const CommandInfo& info) override;
    /// Whoever has picked a name with a mouse or a finger may go on with Enter.
    bool HandleKeyDown(KeyDownEvent& key) override;
    void OnActivate() override;
    void OnFrame() override;
    void Purge() override;

private:
    static constexpr int PartZ = 500;
    /// Where captions end.
    static constexpr double PromptRight = 154;
    static constexpr double FieldWidth = 250, ListHeight = 384;
    /// From the lower left corner, and from button to button.
    static constexpr Point ButtonMargin{52, 32};
    static constexpr double ButtonSpacing = 26;

    /// What is there in one mode only; null in the other one.
    struct Parts {
        std::vector<Ref<NativeSprite>> all;
        Ref<NameList> users;

        // Logging in alone.
        /// Where names must be typed. The list is hidden then.
        Ref<TextBox> username;
        Ref<Text> warning;
        Ref<Button> settings, guest, group;
        /// There is no student to choose.
        bool isEmpty = false;

        // Logging in as a group.
        Ref<ScrollList> classList;
        Ref<Button> add, remove, load, save, cancel;
    };

    /// Belongs to the current mode from now on.
    template <class T>
    Ref<T> AddPart(const Ref<T>& part) {
        _parts.all.push_back(part);
        return part;
    }
    Ref<Text> AddPrompt(TextResource* text, double y);

    void SetupLoginMode();
    void AddTitleButtons();
    void AddNameField();
    void AddBottomLine();
    void TellToAddUsers();
    bool HandleLoginCommand(const CommandInfo& info);
    /// Whether the device's rules are against it after all: they may have been unreadable when the dialog opened.
    bool IsForbidden(bool asGuest) const;
    /// Logs in who is chosen, or asks for the password first.
    void GoOn();
    void OnOk();
    void LogInUser();
    void LogInGuest();
    void OpenOptions();

    void SetupGroupMode();
    void AddClassButtons();
    bool HandleClassCommand(const CommandInfo& info);
    void LogInClass();
    void AddToClass();
    void RemoveFromClass();
    void OnClassChanged();
    std::vector<Ref<UserIcon>> ClassUsers() const;
    void UpdateClassButtons();

    /// Lists everybody who isn't in the group.
    void UpdateUserList();
    /// Another name was chosen, or none.
    void OnUserSelect();
    void ForgetChoice();
    void ForgetPassword();
    void ShowPicture(UserIcon& user);
    /// Asks for the password if the student has one.
    void UpdatePassword(const UserIcon& user);
    void AskPassword();
    void OnUsernameTyped();
    void OnPasswordTyped();

    /// OK was pressed, and nothing else can be until what he has changed on other devices is here.
    void SetIsWaiting(bool isWaiting);
    /// It is, or he has waited long enough.
    void OnNews();

    /// Null for the guest.
    void SelectUser(UserIcon* user);
    /// Offers to the switch what leads on for those who need it.
    void UpdateScanning();
    void OnSwitchStarted(const QString& user);

    Ref<LoginSwitches> _switches;
    /// A hand was at the list of names. What it has left there stays until a switch chooses another name.
    bool _isPicked = false;
    LoginMode _mode = LoginMode::Login;
    Parts _parts;
    Ref<Button> _ok, _help, _info;
    CommandInfo _settingsConfirmed = CommandInfo::Create();
    CommandInfo _typePassword = CommandInfo::Create();

    // Of the chosen student.
    Ref<NativeSprite> _picture;
    Ref<TextBox> _password;
    Ref<LoginNews> _news;
    bool _isWaiting = false;
    CommandInfo _waitedEnough = CommandInfo::Create();
};

}
