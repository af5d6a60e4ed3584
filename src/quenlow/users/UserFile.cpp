#include "users/UserFile.h"

#include "files/Error.h"
#include "files/FilePath.h"
#include "files/XmlUtils.h"
#include "users/UserManager.h"

#include <QDir>
#include <QFileInfo>

namespace Quenlow {

using XmlUtils::GetAttribute;
using XmlUtils::SetAttribute;

namespace {

/// A category's name as an element's name: what can't stand there becomes its code, a blank "_x0020_".
QByteArray ElementName(const QString& category) {
    QString name;
    for (const QChar c : category) {
        const bool fits = c == '_' || c.isLetter() || (!name.isEmpty() && (c.isDigit() || c == '-' || c == '.'));
        name += fits ? QString(c) : QString("_x%1_").arg(QString::number(c.unicode(), 16).toUpper(), 4, QChar('0'));
    }
    return name.toUtf8();
}

pugi::xml_node FindKey(pugi::xml_node category, const QString& key) {
    return category.find_child([&key](pugi::xml_node child) {
        const pugi::xml_attribute name = child.attribute("Name");
        return name && QString::fromUtf8(name.value()) == key && qstrcmp(child.name(), "Key") == 0;
    });
}

QString TypeOf(pugi::xml_node element) {
    return GetAttribute(element, "Type", "");
}

bool IsTextType(const QString& type) {
    return type == "string" || type == "encrypted";
}

}

UserFile::UserFile(const QString& company, const QString& program, const QString& user, const QString& filename)
    : _path(FilePath::GetUserPath(UserManager::FolderName(user), filename, true)) {
    _document = FilePath::LoadXDocument(_path);
    if (qstrcmp(_document->Root().name(), "Data") == 0)
        return;
    // Not another document: this one may stand in for a file that can't be read.
    _document->Native().reset();
    _document->Native().append_child("Data");
    SetAttribute(_document->Root(), "Application", program);
    SetAttribute(_document->Root(), "Company", company);
    if (!user.isEmpty())
        SetAttribute(_document->Root(), "User", user);
    _isModified = true;
}

UserFile::UserFile(XmlDocument& document) : _document(&document) {}

bool UserFile::Retry() {
    if (!IsStandIn())
        return false;
    const pugi::xml_node root = _document->Root();
    const QString user = GetAttribute(root, "User");
    // The device's own file was there. When it is missing now, so is its drive, and a new one would replace it.
    if (user.isEmpty() && !FilePath::FileExists(_path))
        return false;
    const UserFile found(GetAttribute(root, "Company"), GetAttribute(root, "Application"), user,
                         QFileInfo(_path).fileName());
    // What has come from the hub meanwhile is better than nothing.
    if (found.IsStandIn())
        return false;
    *this = found;
    return true;
}

QString UserFile::GetValue(const QString& category, const QString& key, const QString& type,
                           const QString& defaultValue) {
    const pugi::xml_node element = GetElement(category, key);
    if (element && TypeOf(element) == type)
        return GetAttribute(element, "Value");
    SetValue(category, key, type, defaultValue);
    return defaultValue;
}

void UserFile::SetValue(const QString& category, const QString& key, const QString& type, const QString& value) {
    pugi::xml_node parent = GetCategory(category);
    pugi::xml_node element = FindKey(parent, key);
    if (!element) {
        element = parent.append_child("Key");
        SetAttribute(element, "Name", key);
    } else {
        const QString oldType = TypeOf(element), oldValue = GetAttribute(element, "Value");
        if (oldType == type && oldValue == value && oldValue.isNull() == value.isNull())
            return;
        if (oldType != type && !(IsTextType(oldType) && IsTextType(type)))
            LogTypeError("SetValue", key, type);
    }
    SetAttribute(element, "Type", type);
    if (value.isNull())
        element.remove_attribute("Value");
    else
        SetAttribute(element, "Value", value);
    _isModified = true;
}

QString UserFile::GetSavedValue(const QString& category, const QString& key, const QString& type,
                                const QString& defaultValue) {
    if (!_isModified)
        return GetValue(category, key, type, defaultValue);
    if (_path.isEmpty()) {
        Error::WriteLine("UserFile.GetSavedValue can't reload static data");
        return "";
    }
    const Ref<XmlDocument> saved = FilePath::LoadXDocument(_path);
    const pugi::xml_node parent = saved->Root().child(ElementName(category).constData());
    const pugi::xml_node element = FindKey(parent, key);
    if (element && TypeOf(element) == type)
        return GetAttribute(element, "Value");
    if (parent)
        LogTypeError("GetSavedValue", key, type);
    return defaultValue;
}

void UserFile::DeleteValue(const QString& category, const QString& key) {
    const pugi::xml_node element = GetElement(category, key);
    _isModified |= element.parent().remove_child(element);
}

void UserFile::DeleteCategory(const QString& category) {
    _isModified |= _document->Root().remove_child(ElementName(category).constData());
}

pugi::xml_node UserFile::GetElement(const QString& category, const QString& key) const {
    return FindKey(_document->Root().child(ElementName(category).constData()), key);
}

void UserFile::LogTypeError(const char* operation, const QString& key, const QString& type) const {
    Error::WriteLine(
        QString("UserFile.%1 - File data type error [%2] key=%3; type=%4").arg(operation, _path, key, type));
}

QString UserFile::Save(bool force) {
    if (_path.isEmpty() || !(_isModified || force))
        return {};
    if (!QFileInfo(_path).dir().exists()) {
        const QString deleted = "UserFile.Save user deleted: " + _path;
        Error::WriteLine(deleted);
        return deleted;
    }
    try {
        FilePath::SaveXDocument(_path, *_document, false);
        _isModified = false;
        return {};
    } catch (const std::exception& e) {
        Error::WriteLine("Error saving " + _path, e);
        return QString::fromUtf8(e.what());
    }
}

void UserFile::Restore(const XmlDocument& earlier) {
    _document = Make<XmlDocument>(earlier);
    _isModified = true;
}

pugi::xml_node UserFile::GetCategory(const QString& category) {
    const QByteArray name = ElementName(category);
    const pugi::xml_node found = _document->Root().child(name.constData());
    return found ? found : _document->Root().append_child(name.constData());
}

}
