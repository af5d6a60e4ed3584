/*
 * Reads and writes settings through two layers of files: _file and, once SetUser has got a name,
 * _userFile above it. Writes go to the upper file if there is one, while reads can fall back to
 * the lower. An Init has to come before all else, since it opens _file, which methods such as Save
 * use without a test.
 */
#include "users/BasePreferences.h"

#include "host/Window.h"
#include "resources/TextResource.h"
#include "users/UserIcon.h"

#include <QCoreApplication>

namespace Quenlow {

void BasePreferences::Init(Quenlow::Window& window) {
    Init(&window, Filename(), window.User());
}

void BasePreferences::Init(Quenlow::Window* window, const QString& filename, const UserIcon* user) {
    const auto text = [](const Ref<TextResource>& resource, const QString& otherwise) {
        return resource ? resource->Text() : otherwise;
    };
    _window = window;
    // Without a window, or when it has no company or title, the names of the Qt application take
    // their place.
    Init(text(window ? window->Company() : nullptr, QCoreApplication::organizationName()),
         text(window ? window->ProgramTitle() : nullptr, QCoreApplication::applicationName()), filename,
         user ? user->ToString() : QString());
}

void BasePreferences::Init(const QString& company, const QString& product, const QString& filename,
                           const QString& username) {
    _company = company;
    _product = product;
    // With a user name this is already that user's own file; a layer above it comes only with
    // SetUser.
    _file = UserFile(company, product, username, filename);
}

void BasePreferences::Init(XmlDocument& document) {
    _file = UserFile(document);
}

Ref<Quenlow::Window> BasePreferences::Window() const {
    return _window.Live();
}

Ref<Preference> BasePreferences::Find(const QString& category, const QString& key) const {
    for (const Ref<Preference>& preference : _children)
        if (preference->Key() == key && preference->Category() == category)
            return preference;
    return nullptr;
}

void BasePreferences::SetUser(const QString& name) {
    // Changes of the student who leaves are written now, because the file is dropped below.
    if (_userFile && !_userFile->IsStandIn())
        _userFile->Save();
    _userFile.reset();
    _file->Retry();
    if (!name.isEmpty())
        _userFile = UserFile(_company, _product, name, Filename());
    OnFileChange(name);
}

void BasePreferences::Retry(const QString& name) {
    // Called outside the condition so that both files are tried; within it, a success of the
    // student's file would skip this one.
    const bool isBack = _file->Retry();
    if ((_userFile && _userFile->Retry()) || isBack)
        OnFileChange(name);
}

// The new values have to be read before they are marked as known, or they would pass for changes.
// OnUserChange comes last and finds both done.
void BasePreferences::OnFileChange(const QString& name) {
    RefreshAll();
    MarkKnown();
    OnUserChange(name);
}

QString BasePreferences::Save(bool force) {
    const QString error = _file->Save(force);
    const QString userError = _userFile ? _userFile->Save(force) : QString();
    return userError.isEmpty() ? error : userError;
}

BasePreferences::Backup BasePreferences::MakeBackup() const {
    return {Make<XmlDocument>(*_file->Document()),
            _userFile ? Make<XmlDocument>(*_userFile->Document()) : Ref<XmlDocument>()};
}

void BasePreferences::Restore(const Backup& backup) {
    _file->Restore(*backup.file);
    // A student's file that was opened after the backup has no copy in it and is left alone.
    if (_userFile && backup.userFile)
        _userFile->Restore(*backup.userFile);
    RefreshAll();
}

QString BasePreferences::GetValue(const QString& category, const QString& key, const QString& type,
                                  const QString& defaultValue, bool inheritFromGuest) {
    // With a default of 10 and a guest's value of 20, a student without a value of his own gets 20
    // if he inherits, otherwise 10.
    const QString value = _file->GetValue(category, key, type, defaultValue);
    return _userFile ? _userFile->GetValue(category, key, type, inheritFromGuest ? value : defaultValue) : value;
}

QString BasePreferences::GetSavedValue(const QString& category, const QString& key, const QString& type,
                                       const QString& defaultValue, bool inheritFromGuest) {
    const QString value = _file->GetSavedValue(category, key, type, defaultValue);
    return _userFile ? _userFile->GetSavedValue(category, key, type, inheritFromGuest ? value : defaultValue) : value;
}

void BasePreferences::RefreshAll() {
    // Counted by index, as a Refresh that adds a setting would invalidate iterators; the added one
    // is refreshed, too.
    for (size_t i = 0; i < _children.size(); ++i)
        _children[i]->Refresh();
}

void BasePreferences::MarkKnown() {
    for (const Ref<Preference>& preference : _children)
        preference->MarkKnown();
}

QStringList BasePreferences::ChangedAmong(const std::vector<Ref<Preference>>& settings) {
    QStringList keys;
    for (const Ref<Preference>& setting : settings)
        if (setting->IsNews())
            keys += setting->Key();
    return keys;
}

}
