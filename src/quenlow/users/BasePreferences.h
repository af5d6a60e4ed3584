#pragma once

#include "users/Preference.h"
#include "users/UserFile.h"

#include <optional>
#include <vector>

namespace Quenlow {

class UserIcon;
class Window;

/// A set of settings and the files they live in: one for the device or the guest, and above it that of the student who
/// uses the program. A derived class makes its settings in `Init`:
///
///     Preferences::Init(window);
///     _quizProblems = Setting<LongPreference>("QuizProblems", 10);
class BasePreferences : public Object {
public:
    static QString Filename() { return "prefs.xml"; }

    /// The settings of whoever uses the program now.
    void Init(Quenlow::Window& window);
    /// Another file, in the user's folder if there is a user. A set without a window has no program to speak of.
    void Init(Quenlow::Window* window, const QString& filename, const UserIcon* user = nullptr);
    /// Settings of another product, or of this one outside of its window. An empty user name means the device's file.
    void Init(const QString& company, const QString& product, const QString& filename, const QString& username);
    /// Settings that are never saved.
    void Init(XmlDocument& document);

    Ref<Quenlow::Window> Window() const;
    /// All settings, in the order in which they were made.
    const std::vector<Ref<Preference>>& Children() const { return _children; }
    void Add(Preference& preference) { _children.push_back(&preference); }

    /// The setting with this key. It is made when somebody asks for the first time, so that every page may ask.
    template <class P, class Default>
    Ref<P> Setting(const QString& category, const QString& key, const Default& defaultValue) {
        const Ref<P> known = Find(category, key).As<P>();
        return known ? known : Make<P>(*this, category, key, defaultValue);
    }
    template <class P, class Default>
    Ref<P> Setting(const QString& key, const Default& defaultValue) {
        return Setting<P>(Preference::DefaultCategory(), key, defaultValue);
    }

    /// Saves the last student's file and opens that of another one, or none for an empty name. All settings change.
    void SetUser(const QString& name);
    /// Opens the files that couldn't be read until now: all settings were defaults, without a password. The name is
    /// that of the current student.
    void Retry(const QString& name = {});

    /// The current user's file.
    UserFile& File() { return _userFile ? *_userFile : *_file; }
    const Ref<XmlDocument>& Document() { return File().Document(); }
    bool IsModified() const { return _file->IsModified() || (_userFile && _userFile->IsModified()); }
    /// Writes what was changed, or everything with `force`. Answers what went wrong, or an empty text.
    virtual QString Save(bool force = false);
    /// Writes what the hub already knows: it isn't dated anew and isn't sent there.
    QString SaveKnown() {
        MarkKnown();
        return BasePreferences::Save();
    }

    /// What all settings are now, for `Restore`.
    struct Backup {
        Ref<XmlDocument> file, userFile;
    };
    Backup MakeBackup() const;
    /// Takes back all changes since the backup; the next `Save` brings that to the disk, too.
    void Restore(const Backup& backup);

    // For the settings themselves.
    QString GetValue(const QString& category, const QString& key, const QString& type, const QString& defaultValue,
                     bool inheritFromGuest);
    /// The same from the files on the disk.
    QString GetSavedValue(const QString& category, const QString& key, const QString& type, const QString& defaultValue,
                          bool inheritFromGuest);
    void SetValue(const QString& category, const QString& key, const QString& type, const QString& value) {
        File().SetValue(category, key, type, value);
    }
    pugi::xml_node GetElement(const QString& category, const QString& key) { return File().GetElement(category, key); }

protected:
    /// The settings are another user's now; the name is empty for the guest's.
    virtual void OnUserChange(const QString&) {}
    /// From here on only later changes are news for the hub.
    void MarkKnown();
    /// The keys of those that were changed since then.
    static QStringList ChangedAmong(const std::vector<Ref<Preference>>& settings);

private:
    void OnFileChange(const QString& name);
    Ref<Preference> Find(const QString& category, const QString& key) const;
    void RefreshAll();

    Weak<Quenlow::Window> _window;
    QString _company, _product;
    std::vector<Ref<Preference>> _children;
    std::optional<UserFile> _file;
    std::optional<UserFile> _userFile;
};

}
