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
#include <filesystem>
#include <stdexcept>

#include <unistd.h>

namespace Quenlow {

namespace {

constexpr QLatin1String Users("Users");

/// Whether a relative path leads to something below its start.
bool StaysBelow(const QString& path) {
    // A slash at either end or a doubled one gives an empty part, which is no name; so "/a", "a/"
    // and "a//b" are refused like "../a".
    const QStringList parts = path.split('/');
    return path.isEmpty() || std::all_of(parts.begin(), parts.end(), FilePath::IsName);
}

/// The folder of all students is made at the start: while it isn't there, the drive is away.
bool IsAway(const QString& path) {
    // Asked without `create`, or the question itself would make the folder. The students' folder
    // itself never counts as away, since the path must go on after the slash; that is how it can
    // be made at all.
    const QString users = FilePath::GetPath(Users, {});
    return path.startsWith(users + '/') && !QFileInfo(users).isDir();
}

/// On a server or a worn disk the next try often succeeds.
QByteArray ReadPatiently(const QString& filename) {
    try {
        return FilePath::Read(filename);
    } catch (const std::exception&) {
        // A second failure goes on to the caller.
        return FilePath::Read(filename);
    }
}

/// Moves a file that can't be understood out of the way, so that it can still be looked into.
void SetAside(const QString& filename) {
    // Takes the first free name: "a.xml.bad", then "a.xml.bad2", "a.xml.bad3", so an earlier one
    // isn't lost.
    QString aside = filename + ".bad";
    for (int number = 2; QFile::exists(aside); ++number)
        aside = QStringLiteral("%1.bad%2").arg(filename).arg(number);
    if (!QFile::rename(filename, aside))
        Error::WriteLine("Error setting aside: " + filename);
}

/// False for a file that was damaged. The document has what stood before the fault then.
bool Load(const QString& filename, XmlDocument& document) {
    if (FilePath::IsMissing(filename))
        return true;
    QByteArray content;
    try {
        content = ReadPatiently(filename);
    } catch (const std::exception& exception) {
        Error::WriteLine("Error loading xml " + filename, exception);
        // The file may be whole, just out of reach. Without this mark the empty document could be
        // saved over it.
        document.SetIsStandIn();
        return true;
    }
    try {
        document.Parse(content);
        return true;
    } catch (const std::exception& exception) {
        Error::WriteLine("Error loading xml " + filename, exception);
        SetAside(filename);
        return false;
    }
}

}

bool FilePath::IsName(const QString& name) {
    // Dots within a name are allowed, as in "a.xml"; only "." and ".." lead elsewhere. A null
    // character would end the path early in calls to the system.
    return !name.isEmpty() && name != "." && name != ".." && !name.contains('/') && !name.contains('\\') &&
           !name.contains(QChar(0));
}

QString FilePath::RootPath() {
    const Ref<Engine::Scene> scene = Engine::Scene::Current();
    return scene ? scene->Device().DataFolder() : QString();
}

QString FilePath::GetPath(const QString& directory, const QString& filename, bool create) {
    if (!StaysBelow(directory) || !StaysBelow(filename)) {
        // This can't go round in circles: the log's own name passes the check above.
        Error::WriteLine(QStringLiteral("Path refused: \"%1\", \"%2\"").arg(directory, filename));
        return {};
    }
    QString path = RootPath();
    if (!directory.isEmpty())
        path += '/' + directory;
    // Makes the folders of `directory` only; a folder named within `filename` isn't made.
    if (create)
        ExistsCreate(path);
    return filename.isEmpty() ? path : path + '/' + filename;
}

QString FilePath::GetUserPath(const QString& username, const QString& filename, bool create) {
    if (username.isEmpty())
        return GetPath({}, filename, create);
    // Must be a single name: with a slash in it, it could lead into another student's folder.
    if (IsName(username))
        return GetPath(Users + '/' + username, filename, create);
    Error::WriteLine("User name refused: " + username);
    return {};
}

bool FilePath::FileExists(const QString& filename) {
    return QFileInfo(filename).isFile();
}

bool FilePath::IsMissing(const QString& path) {
    std::error_code error;
    // An error such as a denied access gives another type than `not_found`, and so doesn't count
    // as missing.
    return std::filesystem::status(path.toStdString(), error).type() == std::filesystem::file_type::not_found &&
           !IsAway(path);
}

bool FilePath::UserFileExists(const QString& username, const QString& filename) {
    return FileExists(GetUserPath(username, filename));
}

void FilePath::ExistsCreate(const QString& directory) {
    // IsAway() is asked first, because `mkpath` would also make the missing folder of all
    // students, and the drive would then seem to be there.
    if (!directory.isEmpty() && (IsAway(directory) || !QDir().mkpath(directory)))
        Error::WriteLine("Error creating directory " + directory);
}

void FilePath::Delete(const QString& filename) {
    QFile file(filename);
    if (file.exists() && !file.remove())
        Error::WriteLine("Error deleting: " + filename + '\n' + file.errorString());
}

void FilePath::DeleteDirectory(const QString& directory) {
    // Resolves ".." and a slash at the end before comparing. The slash after the root below keeps
    // out the root itself and a neighbour whose name merely begins the same.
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
    // An empty path was refused and logged earlier, so it is passed over quietly.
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

void FilePath::Write(const QString& filename, const QByteArray& content) {
    // Writes into a temporary file, which `commit` renames over the old one. Without `commit` it
    // is thrown away, and the old file stays.
    QSaveFile file(filename);
    // `commit` doesn't ask whether the content has reached the disk: on a full one an empty file would replace the old.
    const bool isOnDisk = file.open(QIODevice::WriteOnly) && file.write(content) == content.size() && file.flush() &&
                          fdatasync(file.handle()) == 0;
    if (isOnDisk && file.commit())
        return;
    // When `fdatasync` fails, QSaveFile knows of no error; the reason is only in `errno`, which
    // `qt_error_string` reads.
    const QString reason = file.error() == QFileDevice::NoError ? qt_error_string() : file.errorString();
    throw std::runtime_error(qPrintable(reason));
}

QByteArray FilePath::Read(const QString& filename) {
    QFile file(filename);
    const QByteArray content = file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
    // Asked after reading, since `readAll` has no other way to tell that it broke off.
    if (file.error() != QFileDevice::NoError)
        throw std::runtime_error(qPrintable(file.errorString()));
    return content;
}

Ref<XmlDocument> FilePath::LoadXDocument(const QString& filename) {
    const Ref<XmlDocument> document = Make<XmlDocument>();
    // After a fault the document still has its first part, so a fresh one is returned.
    return Load(filename, *document) ? document : Make<XmlDocument>();
}

Ref<XmlDocument> FilePath::LoadLog(const QString& filename) {
    const Ref<XmlDocument> document = Make<XmlDocument>();
    // The damaged file has been moved away by now. What could be read is saved under the old name
    // at once, unless no root is left.
    if (!Load(filename, *document) && document->Root())
        SaveXDocument(filename, *document);
    return document;
}

Event<>& FilePath::SaveFailed() {
    struct Listeners {
        Event<> saveFailed;
    };
    return Engine::Scene::State<Listeners>().saveFailed;
}

bool FilePath::SaveXDocument(const QString& filename, const XmlDocument& document, bool handleException) {
    if (filename.isEmpty()) {
        // Thrown even with `handleException`, as it is outside the `try`, and listeners aren't
        // told.
        Error::WriteLine("Invalid filename");
        throw std::invalid_argument("Invalid filename!");
    }
    try {
        if (document.IsStandIn())
            throw std::runtime_error("It couldn't be read, and isn't written over");
        Write(filename, document.ToBytes());
        return true;
    } catch (const std::exception& exception) {
        // Told before the exception is thrown on or logged, so listeners hear of the failure in
        // both cases.
        SaveFailed()();
        if (!handleException)
            throw;
        Error::WriteLine("Error saving " + filename, exception);
        return false;
    }
}

}
