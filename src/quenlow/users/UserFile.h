#pragma once

#include "files/XmlDocument.h"

#include <QString>

namespace Quenlow {

/// A settings file: keys with a type and a text value, grouped in categories. Every key that is ever read stands in the
/// file afterwards, with the value it was read as.
class UserFile {
public:
    /// A student's file, or one of the whole device for an empty name. A missing one begins empty. The company and the
    /// program are written into a new file.
    UserFile(const QString& company, const QString& program, const QString& user, const QString& filename);
    /// Settings that only live in memory.
    explicit UserFile(XmlDocument& document);

    bool IsModified() const { return _isModified; }
    /// The file is there, but can't be read: these settings are never written over it.
    bool IsStandIn() const { return _document->IsStandIn(); }
    /// Tries again to read the file behind a stand-in. True when that has worked: what was changed meanwhile is gone.
    bool Retry();
    const Ref<XmlDocument>& Document() const { return _document; }

    /// The stored text, null for a key without one. A missing key, or one of another type, gets the default.
    QString GetValue(const QString& category, const QString& key, const QString& type, const QString& defaultValue);
    /// A null text leaves the key without a value.
    void SetValue(const QString& category, const QString& key, const QString& type, const QString& value);

    /// What the file on the disk has, whatever was changed since. That is the default where it has no such key.
    QString GetSavedValue(const QString& category, const QString& key, const QString& type,
                          const QString& defaultValue);

    bool DoesValueExists(const QString& category, const QString& key) const { return bool(GetElement(category, key)); }
    void DeleteValue(const QString& category, const QString& key);
    void DeleteCategory(const QString& category);
    /// The key's element; tests false when there is none.
    pugi::xml_node GetElement(const QString& category, const QString& key) const;

    /// Writes the file if it was changed, or in any case with `force`. Answers what went wrong, or an empty text.
    QString Save(bool force = false);
    /// Goes back to settings that `Document` held before; the next save writes them.
    void Restore(const XmlDocument& earlier);

private:
    pugi::xml_node GetCategory(const QString& category);
    void LogTypeError(const char* operation, const QString& key, const QString& type) const;

    Ref<XmlDocument> _document;
    /// Empty when the settings only live in memory.
    QString _path;
    bool _isModified = false;
};

}
