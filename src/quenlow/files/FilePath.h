#pragma once

#include "core/Event.h"

#include <QByteArray>
#include <QDateTime>
#include <QString>

namespace Quenlow {

class XmlDocument;

/// Where the program keeps its files, and all that it does with them. A file that is written is either the old or the
/// new one, whenever the device is switched off. What fails is logged, and the program goes on.
///
/// Names of students and groups come from outside, too: a path that would leave the program's data folder, or its own
/// folder in it, is logged and refused. It is the empty path then, which nothing reads, writes or deletes.
class FilePath {
public:
    static QString RootPath();
    /// A file or folder below the data folder. Both parts may be empty; `create` makes missing folders.
    static QString GetPath(const QString& directory, const QString& filename, bool create = false);
    /// Something of one student's; of the guest's for an empty name.
    static QString GetUserPath(const QString& username, const QString& filename, bool create = false);
    /// Whether something can be named so on disk: not empty, and no path.
    static bool IsName(const QString& name);

    static bool FileExists(const QString& filename);
    /// Only when that is certain: what can't be asked may well be there, and so may every student while the drive is
    /// away.
    static bool IsMissing(const QString& path);
    static bool UserFileExists(const QString& username, const QString& filename);
    static void ExistsCreate(const QString& directory);
    static void Delete(const QString& filename);
    /// Deletes a folder with all that is in it. Never the data folder itself, nor that of all students.
    static void DeleteDirectory(const QString& directory);
    /// Moves a folder.
    static void Move(const QString& source, const QString& dest);
    /// Never in place of another file.
    static void Copy(const QString& source, const QString& dest);
    /// A year from now for a file that can't be asked, so that it never counts as out of date.
    static QDateTime GetLastWriteTime(const QString& filename);

    /// Puts the content in place of what the file held. Throws `std::runtime_error` when it can't, and leaves the old
    /// file as it was.
    static void Write(const QString& filename, const QByteArray& content);
    /// Throws `std::runtime_error` when the file can't be read.
    static QByteArray Read(const QString& filename);

    /// An empty document when there is no such file. One that can't be understood is set aside under another name
    /// before anything is saved in its place, and gives an empty document, too. One that can't be read at the moment
    /// stays as it is: what is given in its place can't be saved.
    static Ref<XmlDocument> LoadXDocument(const QString& filename);
    /// The same for a file that grows line by line: a damaged one goes on with the lines before the fault.
    static Ref<XmlDocument> LoadLog(const QString& filename);
    /// True when the file was written. With `handleException` a failure is logged and answered false; without, it is
    /// thrown.
    static bool SaveXDocument(const QString& filename, const XmlDocument& document, bool handleException = true);
    /// Tells whoever listens that a document wasn't saved.
    static Event<>& SaveFailed();
};

}
