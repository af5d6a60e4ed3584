#pragma once

#include "core/Ref.h"

#include <QString>
#include <QStringList>

#include <map>
#include <vector>

namespace Quenlow {

namespace Engine {
class Texture;
}

class Preferences;
class UserIcon;
class Window;

/// The students of this device and their groups. A student is a folder that holds all that is his; its name is the
/// student's name. Two names that differ only in their letters' case or the form of an apostrophe are the same student,
/// unless both have a folder.
class UserManager : public Object {
public:
    void Init(Window& window);

    // --- Names ---

    static constexpr int MaxNameLength = 14;
    /// "Teacher" and "Guest", which no student can be called.
    static QString Teacher();
    static QString Guest();
    /// Whether a student may be given this name. Blanks around it don't count.
    static bool ValidUsername(const QString& name);
    static bool ValidGroupname(const QString& name) { return ValidUsername(name); }
    /// The name with the apostrophe that each keyboard has: phones and web pages make "O’Neil" of it, and "‘Iolana".
    static QString PlainName(QString name);
    /// The name as the student's folder has it; unchanged when there is no such folder.
    static QString FolderName(const QString& user);

    // --- Students ---

    /// In the order in which a person looks for a name.
    QStringList ListUsers() const;
    bool HasUsers() const { return !ListUsers().isEmpty(); }
    bool UserExists(const QString& user) const;
    std::vector<Ref<UserIcon>> ListUserIcons();
    /// The student of that name, however it is written; null when there is none.
    Ref<UserIcon> UserIconFromString(const QString& username);
    /// There is one object for each student as long as the program runs. Null for what can't be a name.
    Ref<UserIcon> GetUserIcon(const QString& user);
    /// The same, but null as long as nobody has asked for the student.
    Ref<UserIcon> LookupUserIcon(const QString& user) const;
    /// Makes this the object for the student of that name.
    void AddLink(UserIcon* userIcon);
    /// Forgets the object for the student; the next one who asks gets another.
    void RemoveLink(const QString& user) { _userIcons.erase(FolderName(user)); }

    /// Makes the student's folder if it is missing. Null when that fails, or no folder can have the name. If the
    /// program has a hub, `HubSync::EnterStudent` comes next.
    Ref<UserIcon> AddUser(const QString& user, const QString& studentId = {});
    /// Deletes all that belongs to the student.
    void DeleteUser(const QString& user);
    /// Takes the student off the device without asking anybody. All that is his lies in the folder "Removed" for
    /// another 90 days, and the error log tells where.
    void SetAside(const QString& user);

    /// The student's folder; that of the current user for a null name.
    QString GetUserPath(const QString& user = {}) const;
    QString GetUserIconFilename(const QString& user) const;
    bool UserIconFileExists(const QString& user) const;
    /// A file beside the students' folders. Throws `std::invalid_argument` when a part of its name is missing.
    static QString GetFilename(const QString& filename, const QString& extension);
    /// The student with another picture, which stays his when it is saved. Throws when it can't be written.
    Ref<UserIcon> SetUsersIcon(const QString& user, const Engine::Texture& icon, bool save);

    // --- Logging in ---

    /// A student's settings, to look at; the guest's for an empty name. Null when there is no such student.
    Ref<Preferences> SettingsOf(const QString& user) const;
    /// The names of all who work with a switch, those with a single one first. An empty name is the guest's.
    QStringList SwitchUsers() const;
    bool HasPassword(const QString& user) const;
    bool VerifyUser(const UserIcon& user, const QString& password) const;
    /// Logs the student in, unless the password is wrong.
    bool Login(UserIcon& user, const QString& password);
    /// Logs in a group; false when nobody is in it.
    bool Login(const std::vector<Ref<UserIcon>>& group);

    // --- Groups ---

    static QStringList ListGroups();
    static bool HasGroups() { return !ListGroups().isEmpty(); }
    static bool GroupExists(const QString& group);
    static void SaveGroupList(const QString& group, const std::vector<Ref<UserIcon>>& users);
    /// The group's students, as far as they still exist.
    std::vector<Ref<UserIcon>> LoadGroupList(const QString& group);
    static void DeleteGroup(const QString& group);

private:
    Weak<Window> _window;
    /// By the names of their folders.
    std::map<QString, Ref<UserIcon>> _userIcons;
};

}
