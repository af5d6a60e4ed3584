/*
 * Keeps students as folders and groups as files beside them, and hands out one shared `UserIcon`
 * for each student. Names from outside go through `FolderName`, so that different spellings lead
 * to the same folder and the same entry in `_userIcons`. `Init` comes first: it sets the window,
 * makes the folder and clears out what was set aside long ago. Settings are read through
 * `SettingsOf`, on which passwords, logging in and the list of switch users rest.
 */
#include "users/UserManager.h"

#include "engine/Scene.h"
#include "engine/Texture.h"
#include "files/Error.h"
#include "files/FilePath.h"
#include "files/XmlDocument.h"
#include "files/XmlUtils.h"
#include "host/Window.h"
#include "resources/SpriteResource.h"
#include "resources/SystemLanguage.h"
#include "resources/TextResource.h"
#include "users/Preferences.h"
#include "users/SystemPreferences.h"
#include "users/UserIcon.h"

#include <QBuffer>
#include <QCollator>
#include <QDir>
#include <QFileInfo>
#include <QLocale>

namespace Quenlow {

namespace {

constexpr char UsersFolder[] = "Users", RemovedFolder[] = "Removed";
// Also the limit beyond which the time since the last start counts as a leap of the clock.
constexpr int DaysKept = 90;
constexpr char GroupExtension[] = ".group";

QString UsersPath() {
    return FilePath::GetPath(UsersFolder, {});
}

// Gives bare names, not paths, and takes hidden folders as well. Files such as those of the groups
// are left out.
QStringList FoldersIn(const QString& path) {
    return QDir(path).entryList(QDir::Dirs | QDir::Hidden | QDir::NoDotAndDotDot);
}

QStringList FolderNames() {
    return FoldersIn(UsersPath());
}

/// The student's folder, in whatever form the name is given; empty when there is none.
QString FindFolder(const QString& user) {
    // An exact match comes first: if both "Anna" and "anna" have a folder, each name must find its
    // own.
    const QStringList folders = FolderNames();
    if (folders.contains(user))
        return user;
    const auto same = [name = UserManager::PlainName(user)](const QString& folder) {
        return UserManager::PlainName(folder).compare(name, Qt::CaseInsensitive) == 0;
    };
    const auto found = std::find_if(folders.begin(), folders.end(), same);
    return found == folders.end() ? QString() : *found;
}

QDate Today() {
    return Engine::Scene::Current()->Device().Today().date();
}

/// Moves a folder to those that are kept from today on, and gives its new place.
QString KeepFromToday(const QString& folder, const QString& name) {
    const QString dated = FilePath::GetPath(RemovedFolder, Today().toString(Qt::ISODate) + ' ' + name, true);
    QString place = dated;
    // The first folder of a name on a day has no number; the next ones get " (2)", " (3)" and so
    // on, so that nothing is moved onto an earlier one.
    for (int number = 2; QFileInfo::exists(place); ++number)
        place = QStringLiteral("%1 (%2)").arg(dated).arg(number);
    FilePath::Move(folder, place);
    return place;
}

/// Each of these folders begins with its day. A clock may be wrong for once, or have begun in 1970: what goes must have
/// been old at the last start, too, and when the time has leapt since then, all are kept from today on.
void DeleteOldRemoved(QDate lastStart) {
    const QString removed = FilePath::GetPath(RemovedFolder, {});
    // An invalid last start gives 0 days here and below, so nothing counts as a leap and nothing
    // is deleted.
    const bool hasLeapt = lastStart.daysTo(Today()) > DaysKept;
    for (const QString& folder : FoldersIn(removed)) {
        const QDate day = QDate::fromString(folder.section(' ', 0, 0), Qt::ISODate);
        // Something removed on day 0 stays on day 95 if the last start was on day 89, and goes at
        // a start on day 96, when the last start was on day 95. A day in the future is replaced by
        // today's. Folders whose name doesn't begin with a day fall through both branches and
        // stay.
        if (day > Today() || (day.isValid() && day < Today() && hasLeapt))
            KeepFromToday(removed + '/' + folder, folder.section(' ', 1));
        else if (day.daysTo(Today()) > DaysKept && day.daysTo(lastStart) >= DaysKept)
            FilePath::DeleteDirectory(removed + '/' + folder);
    }
}

/// Empty for what can't be a group's name.
QString GroupPath(const QString& group) {
    return FilePath::IsName(group) ? UserManager::GetFilename(group, GroupExtension) : QString();
}

/// The student's id on the hub, as his settings have it: without a network nobody else knows it.
QString StoredHubId(const QString& user) {
    UserFile settings(*FilePath::LoadXDocument(FilePath::GetUserPath(user, BasePreferences::Filename())));
    return XmlUtils::GetAttribute(settings.GetElement(Preference::DefaultCategory(), "HubStudentId"), "Value");
}

}

void UserManager::Init(Window& window) {
    _window = &window;
    FilePath::ExistsCreate(UsersPath());
    const Ref<SystemPreferences> device = window.SystemPreferences();
    // Must come before `SetLastStart`: with today's date as the last start, no leap of the clock
    // could be noticed.
    DeleteOldRemoved(device->LastStart());
    device->SetLastStart(Today());
    device->Save();
}

QString UserManager::Teacher() {
    return SystemLanguage::Teacher::TeacherText()->Text();
}
QString UserManager::Guest() {
    return SystemLanguage::Teacher::Guest()->Text();
}

// The length is that of the trimmed name, so "  Anna " counts as 4. The caller gets no trimmed
// name back and has to trim it himself. Whether the name is already taken isn't asked here.
bool UserManager::ValidUsername(const QString& name) {
    const QString trimmed = name.trimmed();
    const auto is = [&trimmed](const QString& reserved) { return trimmed.compare(reserved, Qt::CaseInsensitive) == 0; };
    const auto forbidden = [](QChar c) { return QString("/\\:*?\"<>|").contains(c); };
    return !trimmed.isEmpty() && trimmed.size() <= MaxNameLength && !is(Teacher()) && !is(Guest()) &&
           !trimmed.startsWith('.') && std::none_of(trimmed.begin(), trimmed.end(), forbidden);
}

QString UserManager::PlainName(QString name) {
    for (const QChar apostrophe : QStringView(u"’‘ʻʼ"))
        name.replace(apostrophe, '\'');
    return name;
}

// The unchanged name matters to `AddUser`, which builds the path of a folder that isn't there yet
// from it.
QString UserManager::FolderName(const QString& user) {
    const QString folder = FindFolder(user);
    return folder.isEmpty() ? user : folder;
}

QStringList UserManager::ListUsers() const {
    QStringList users = FolderNames();
    const Ref<Engine::Scene> scene = Engine::Scene::Current();
    QCollator order(QLocale(scene ? scene->Device().Culture() : "en"));
    order.setCaseSensitivity(Qt::CaseInsensitive);
    std::sort(users.begin(), users.end(), [&order](const QString& a, const QString& b) {
        const int difference = order.compare(a, b);
        // Names that differ only in case are equal to the collator. Comparing their characters
        // then gives them a fixed order, "Anna" before "anna".
        return difference ? difference < 0 : a < b;
    });
    return users;
}

bool UserManager::UserExists(const QString& user) const {
    return FilePath::IsName(user) && !FindFolder(user).isEmpty();
}

std::vector<Ref<UserIcon>> UserManager::ListUserIcons() {
    std::vector<Ref<UserIcon>> icons;
    for (const QString& user : ListUsers())
        icons.push_back(GetUserIcon(user));
    return icons;
}

Ref<UserIcon> UserManager::UserIconFromString(const QString& username) {
    return UserExists(username) ? GetUserIcon(username) : nullptr;
}

// Doesn't ask whether the student has a folder; `UserIconFromString` does. The key is the folder's
// name, so "o’neil" and "O'Neil" share one object if the folder is called "O'Neil".
Ref<UserIcon> UserManager::GetUserIcon(const QString& user) {
    if (!FilePath::IsName(user))
        return nullptr;
    const QString name = FolderName(user);
    // A reference into the map: assigning to `icon` below is what stores the new object.
    Ref<UserIcon>& icon = _userIcons[name];
    if (!icon) {
        const bool isShown = _window && _window->UsesUserIcons() && UserIconFileExists(name);
        icon = Make<UserIcon>(name, isShown ? Make<SpriteResource>(GetUserIconFilename(name)) : Ref<SpriteResource>());
        icon->HubStudentId = StoredHubId(name);
    }
    return icon;
}

// Looks without adding an entry, unlike `GetUserIcon`.
Ref<UserIcon> UserManager::LookupUserIcon(const QString& user) const {
    const auto known = _userIcons.find(FolderName(user));
    return known == _userIcons.end() ? nullptr : known->second;
}

// The key is the icon's own name, which should be that of the folder, since the other methods
// search by it. Whoever holds the earlier object keeps it.
void UserManager::AddLink(UserIcon* userIcon) {
    if (userIcon)
        _userIcons[userIcon->ToString()] = userIcon;
}

Ref<UserIcon> UserManager::AddUser(const QString& user, const QString& studentId) {
    if (!FilePath::IsName(user))
        return nullptr;
    FilePath::GetUserPath(FolderName(user), {}, true);
    // Asking again tells whether the folder could be made. A student who was already there passes
    // as well and keeps his folder.
    if (!UserExists(user))
        return nullptr;
    const Ref<UserIcon> icon = GetUserIcon(user);
    // Sets the id on the shared object; the student's settings file isn't written here.
    if (!studentId.isEmpty())
        icon->HubStudentId = studentId;
    return icon;
}

void UserManager::DeleteUser(const QString& user) {
    if (!UserExists(user))
        return;
    // Found while the folder still exists. Afterwards `FolderName` would give back the caller's
    // spelling, which may not be the key in `_userIcons`.
    const QString name = FolderName(user);
    RemoveLink(name);
    FilePath::DeleteDirectory(FilePath::GetUserPath(name, {}));
}

void UserManager::SetAside(const QString& user) {
    if (!UserExists(user))
        return;
    const QString name = FolderName(user);
    RemoveLink(name);
    const QString place = KeepFromToday(FilePath::GetUserPath(name, {}), name);
    Error::WriteLine("A student leaves this device. What is his goes to " + place);
}

QString UserManager::GetUserPath(const QString& user) const {
    // `isNull`, not `isEmpty`: a null name means the current user, while an empty one that isn't
    // null remains the guest's.
    const Ref<UserIcon> current = user.isNull() && _window ? _window->User() : nullptr;
    return FilePath::GetUserPath(FolderName(current ? current->ToString() : user), {});
}

QString UserManager::GetUserIconFilename(const QString& user) const {
    return FilePath::GetUserPath(FolderName(user), "icon.jpg");
}

bool UserManager::UserIconFileExists(const QString& user) const {
    return FilePath::FileExists(GetUserIconFilename(user));
}

// The extension brings its own dot: "Blue" and ".group" give "Blue.group" in the students' folder.
QString UserManager::GetFilename(const QString& filename, const QString& extension) {
    if (filename.isEmpty() || extension.isEmpty())
        throw std::invalid_argument("UserManager: Missing filename/extension");
    return FilePath::GetPath(UsersFolder, filename + extension);
}

Ref<UserIcon> UserManager::SetUsersIcon(const QString& user, const Engine::Texture& icon, bool save) {
    const Ref<UserIcon> old = GetUserIcon(user);
    if (!old)
        return nullptr;
    const QString name = old->ToString();
    const Ref<Engine::Texture> picture = Make<Engine::Texture>(icon.Pixels());
    // A new object instead of a change to the old one, so those who hold the old one go on showing
    // the old picture and need the result of this call.
    const Ref<UserIcon> changed = Make<UserIcon>(name, Make<SpriteResource>(*picture, name + ":SetUsersIcon"));
    changed->HubStudentId = old->HubStudentId;
    if (save) {
        QByteArray jpeg;
        QBuffer buffer(&jpeg);
        icon.Pixels().save(&buffer, "JPG");
        // Writing comes before `AddLink`: if it throws, the map still has the student with the
        // picture that is on the disk. Without saving, the map isn't touched at all.
        FilePath::Write(GetUserIconFilename(name), jpeg);
        AddLink(changed);
    }
    return changed;
}

Ref<Preferences> UserManager::SettingsOf(const QString& user) const {
    const QString name = FolderName(user);
    const Ref<Preferences> current = _window ? _window->ProgramPreferences() : nullptr;
    const QString currentName = _window && _window->User() ? _window->User()->ToString() : QString();
    // The current user's settings are the very object that the program works with, so a change to
    // them would be felt at once. Without a current user both names are empty, and the guest gets
    // that object too.
    if (current && name == currentName) {
        current->Retry(name);
        return current;
    }
    if (!name.isEmpty() && !UserExists(name))
        return nullptr;
    // A set of its own: to make somebody else the current user for it would stir the whole program.
    const Ref<Preferences> settings = Make<Preferences>(nullptr);
    settings->SetUser(name);
    return settings;
}

QStringList UserManager::SwitchUsers() const {
    QStringList single, two;
    // The guest is asked last. If Anna uses two switches and Ben and the guest a single one, the
    // result is Ben, the empty name, Anna.
    for (const QString& name : ListUsers() + QStringList{QString("")}) {
        const Ref<Preferences> settings = SettingsOf(name);
        if (settings && settings->ScanType() == ScanType::SingleSwitch)
            single.push_back(name);
        else if (settings && settings->ScanType() == ScanType::DoubleSwitch)
            two.push_back(name);
    }
    return single + two;
}

bool UserManager::HasPassword(const QString& user) const {
    const Ref<Preferences> settings = SettingsOf(user);
    return settings && !settings->Password().isEmpty();
}

bool UserManager::VerifyUser(const UserIcon& user, const QString& password) const {
    const Ref<Preferences> settings = SettingsOf(user.ToString());
    // A student without a password passes only with an empty one. One whose settings can't be had
    // doesn't pass.
    return settings && settings->Password() == password;
}

bool UserManager::Login(UserIcon& user, const QString& password) {
    if (!_window || !VerifyUser(user, password))
        return false;
    _window->OnLogin(&user);
    return true;
}

bool UserManager::Login(const std::vector<Ref<UserIcon>>& group) {
    if (!_window || group.empty())
        return false;
    // The class is set before the login, so it is already there when the first member becomes the
    // current user.
    _window->SetClass(group);
    _window->OnLogin(group.front());
    return true;
}

QStringList UserManager::ListGroups() {
    QStringList groups;
    const QDir folder(UsersPath());
    // "Blue.group" loses its last 6 characters and becomes "Blue".
    for (const QString& file : folder.entryList({QString("*") + GroupExtension}, QDir::Files | QDir::Hidden))
        groups.push_back(file.chopped(qstrlen(GroupExtension)));
    return groups;
}

bool UserManager::GroupExists(const QString& group) {
    return FilePath::FileExists(GroupPath(group));
}

void UserManager::SaveGroupList(const QString& group, const std::vector<Ref<UserIcon>>& users) {
    const Ref<XmlDocument> document = Make<XmlDocument>("Group");
    for (const Ref<UserIcon>& user : users)
        XmlUtils::SetAttribute(document->Root().append_child("User"), "Name", user->ToString());
    // A name that can't be a file's gives an empty path; then nothing is written and the caller
    // isn't told.
    if (const QString path = GroupPath(group); !path.isEmpty())
        FilePath::SaveXDocument(path, *document);
}

std::vector<Ref<UserIcon>> UserManager::LoadGroupList(const QString& group) {
    std::vector<Ref<UserIcon>> users;
    const Ref<XmlDocument> document = FilePath::LoadXDocument(GroupPath(group));
    // Members without a folder are passed over, but their entries stay in the file. A student who
    // comes back under the same name is in the group again.
    for (const pugi::xml_node member : document->Root().children("User"))
        if (const QString name = XmlUtils::GetAttribute(member, "Name"); UserExists(name))
            users.push_back(GetUserIcon(name));
    return users;
}

void UserManager::DeleteGroup(const QString& group) {
    FilePath::Delete(GroupPath(group));
}

}
