#include "files/FilePath.h"

#include "engine/Scene.h"
#include "files/Error.h"
#include "files/XmlDocument.h"

#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QIODevice>
#include <QSaveFile>

#include <algorithm>
#include <stdexcept>

namespace Quenlow {

namespace {

constexpr QLatin1String Users("Users");

bool writesFail = false;

/// Whether a relative path leads to something below its start.
bool StaysBelow(const QString& path) {
    const QStringList parts = path.split('/');
    return path.isEmpty() || std::all_of(parts.begin(), parts.end(), FilePath::IsName);
}

/// Moves a file that can't be understood out of the way, so that it can still be looked into.
void SetAside(const QString& filename) {
    QString aside = filename + ".bad";
    for (int number = 2; QFile::exists(aside); ++number)
        aside = QStringLiteral("%1.bad%2").arg(filename).arg(number);
    if (!QFile::rename(filename, aside))
        Error::WriteLine("Error setting aside: " + filename);
}

}

bool FilePath::IsName(const QString& name) {
    return !name.isEmpty() && name != "." && name != ".." && !name.contains('/') && !name.contains('\\') &&
           !name.contains(QChar(0));
}

QString FilePath::RootPath() {
    const Ref<Engine::Scene> scene = Engine::Scene::Current();
    return scene ? scene->Device().DataFolder() : QString();
}

QString FilePath::GetPath(const QString& directory, const QString& filename, bool create) {
    if (!StaysBelow(directory) || !StaysBelow(filename)) {
        Error::WriteLine(QStringLiteral("Path refused: \"%1\", \"%2\"").arg(directory, filename));
        return {};
    }
    QString path = RootPath();
    if (!directory.isEmpty())
        path += '/' + directory;
    if (create)
        ExistsCreate(path);
    return filename.isEmpty() ? path : path + '/' + filename;
}

QString FilePath::GetUserPath(const QString& username, const QString& filename, bool create) {
    if (username.isEmpty())
        return GetPath({}, filename, create);
    if (IsName(username))
        return GetPath(Users + '/' + username, filename, create);
    Error::WriteLine("User name refused: " + username);
    return {};
}

bool FilePath::FileExists(const QString& filename) {
    return QFileInfo(filename).isFile();
}

bool FilePath::UserFileExists(const QString& username, const QString& filename) {
    return FileExists(GetUserPath(username, filename));
}

void FilePath::ExistsCreate(const QString& directory) {
    if (!directory.isEmpty() && !QDir().mkpath(directory))
        Error::WriteLine("Error creating directory " + directory);
}

void FilePath::Delete(const QString& filename) {
    QFile file(filename);
    if (file.exists() && !file.remove())
        Error::WriteLine("Error deleting: " + filename + '\n' + file.errorString());
}

void FilePath::DeleteDirectory(const QString& directory) {
    const QString path = QDir::cleanPath(directory);
    const QString root = QDir::cleanPath(RootPath());
    if (directory.isEmpty() || !path.startsWith(root + '/') || path == root + '/' + Users) {
        Error::WriteLine("Deletion refused: " + directory);
        return;
    }
    if (QDir folder(path); folder.exists() && !folder.removeRecursively())
        Error::WriteLine("Error deleting directory " + directory);
}

void FilePath::Move(const QString& source, const QString& dest) {
    if (!source.isEmpty() && !dest.isEmpty() && source != dest && !QDir().rename(source, dest))
        Error::WriteLine("Error moving: %1 to %2", source, dest);
}

void FilePath::Copy(const QString& source, const QString& dest) {
    if (QFile file(source); file.exists() && !file.copy(dest))
        Error::WriteLine("Error copying: %1 to %2\n%3", source, dest, file.errorString());
}

QDateTime FilePath::GetLastWriteTime(const QString& filename) {
    if (const QFileInfo file(filename); file.exists())
        return file.lastModified();
    Error::WriteLine("Error in GetLastWriteTime\nNo such file: " + filename);
    return Engine::Scene::Current()->Device().Today().addYears(1);
}

void FilePath::SetWritesFail(bool fail) {
    writesFail = fail;
}

void FilePath::Write(const QString& filename, const QByteArray& content) {
    QSaveFile file(filename);
    if (file.open(QIODevice::WriteOnly) && file.write(content) == content.size() && !writesFail && file.commit())
        return;
    throw std::runtime_error(writesFail ? "Writing fails" : qPrintable(file.errorString()));
}

QByteArray FilePath::Read(const QString& filename) {
    QFile file(filename);
    if (!file.open(QIODevice::ReadOnly))
        throw std::runtime_error(qPrintable(file.errorString()));
    return file.readAll();
}

Ref<XmlDocument> FilePath::LoadXDocument(const QString& filename) {
    const Ref<XmlDocument> document = Make<XmlDocument>();
    if (!FileExists(filename))
        return document;
    try {
        document->Parse(Read(filename));
    } catch (const std::exception& exception) {
        Error::WriteLine("Error loading xml " + filename, exception);
        SetAside(filename);
    }
    return document;
}

bool FilePath::SaveXDocument(const QString& filename, const XmlDocument& document, bool handleException) {
    if (filename.isEmpty()) {
        Error::WriteLine("Invalid filename");
        throw std::invalid_argument("Invalid filename!");
    }
    try {
        Write(filename, document.ToBytes());
        return true;
    } catch (const std::exception& exception) {
        if (!handleException)
            throw;
        Error::WriteLine("Error saving " + filename, exception);
        return false;
    }
}

}
