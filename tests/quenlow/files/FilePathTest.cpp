/*
 * Checks how files are named, written, saved, loaded and deleted below the root folder, mostly by
 * what is left on the disk afterwards. Files are damaged, hidden or put under a size limit, and
 * the data that was there before has to survive. The rule behind the loading tests is that a file
 * which could not be read must not be overwritten, while one that was read but is broken is set
 * aside and may be replaced.
 */
#include "Shortage.h"
#include "Stage.h"

#include "files/FilePath.h"
#include "files/XmlDocument.h"
#include "files/XmlUtils.h"

#include <gtest/gtest.h>

#include <QDir>
#include <QFile>

namespace Quenlow {
namespace {

struct FilePathTest : testing::Test {
    QStringList Entries(const QString& folder = {}) const {
        return QDir(root + '/' + folder).entryList(QDir::AllEntries | QDir::NoDotAndDotDot, QDir::Name);
    }
    static Ref<XmlDocument> Document(const QString& value) {
        const Ref<XmlDocument> document = Make<XmlDocument>("Data");
        XmlUtils::SetAttribute(document->Root(), "value", value);
        return document;
    }
    static QString ValueIn(const QString& file) {
        return XmlUtils::GetAttribute(FilePath::LoadXDocument(file)->Root(), "value", "none");
    }

    Stage stage;
    // Members are set up in the order they are declared, so the root is asked for only once the
    // stage stands.
    QString root = FilePath::RootPath();
};

TEST_F(FilePathTest, KeepsEveryStudentInAFolderOfHisOwn) {
    EXPECT_EQ(FilePath::GetUserPath("", "prefs.xml"), root + "/prefs.xml");
    EXPECT_EQ(FilePath::GetUserPath("Zoë O'Neil Jr.", "prefs.xml"), root + "/Users/Zoë O'Neil Jr./prefs.xml");
    EXPECT_EQ(FilePath::GetPath("Usage", "2026.03.xml"), root + "/Usage/2026.03.xml");
    // Asking for a path creates nothing unless the last argument is true.
    EXPECT_TRUE(Entries().isEmpty());
    FilePath::GetPath("Users", "", true);
    EXPECT_EQ(FilePath::GetUserPath("Ann", "", true), root + "/Users/Ann");
    EXPECT_EQ(Entries("Users"), QStringList("Ann"));
}

TEST_F(FilePathTest, RefusesNamesThatLeadElsewhere) {
    // Both kinds of slash are refused, as are names made of dots, even where the path would lead
    // back inside.
    for (const char* name : {"..", ".", "../x", "/etc", "a/b", "a\\b", "a/../../b"}) {
        SCOPED_TRACE(name);
        EXPECT_FALSE(FilePath::IsName(name));
        EXPECT_EQ(FilePath::GetUserPath(name, "prefs.xml", true), QString());
        EXPECT_FALSE(FilePath::UserFileExists(name, ""));
    }
    EXPECT_EQ(FilePath::GetPath("Results", "../system.xml"), QString());
    EXPECT_EQ(FilePath::GetPath("..", "x", true), QString());
    // Refusing leaves its entry in the log but creates no folder, though creation was asked for.
    EXPECT_EQ(Entries(), QStringList("error log.txt"));
    EXPECT_TRUE(stage.ErrorLog().contains("User name refused: ../x"));
}

TEST_F(FilePathTest, DeletesAStudentsFolderButNeverMore) {
    FilePath::GetPath("Users", "", true);
    FilePath::Write(FilePath::GetUserPath("Ann", "prefs.xml", true), "1");
    FilePath::Write(FilePath::GetUserPath("Ben", "prefs.xml", true), "2");
    // Only a folder directly below Users may go. The one ending in Ann/.. begins like a student's
    // folder but means Users itself, so comparing the beginning of the path is not enough.
    for (const QString& folder : {QString(), root, root + "/", root + "/Users", root + "/Users/",
                                  root + "/Users/Ann/..", root + "/..", QDir::tempPath()})
        FilePath::DeleteDirectory(folder);
    EXPECT_EQ(Entries("Users"), QStringList({"Ann", "Ben"}));
    FilePath::DeleteDirectory(FilePath::GetUserPath("Ann", ""));
    EXPECT_EQ(Entries("Users"), QStringList("Ben"));
}

TEST_F(FilePathTest, CopiesAndMovesWithoutLoss) {
    const QString old = FilePath::GetPath("Old", "a", true), copy = FilePath::GetPath("Old", "b");
    FilePath::Write(old, "1");
    FilePath::Copy(old, copy);
    FilePath::Write(old, "2");
    EXPECT_EQ(stage.ErrorLog(), QString());
    // The target exists by now. Copying does not replace it: it keeps its 1, and the attempt is
    // logged.
    FilePath::Copy(old, copy);
    EXPECT_EQ(FilePath::Read(copy), "1");
    EXPECT_TRUE(stage.ErrorLog().contains("Error copying: " + old + " to " + copy));
    FilePath::Move(root + "/Old", root + "/New");
    EXPECT_EQ(Entries("New"), QStringList({"a", "b"}));
    EXPECT_LT(FilePath::GetLastWriteTime(root + "/New/a"), QDateTime::currentDateTime().addSecs(60));
    // The file has moved away, and a missing file gets a date a year ahead instead of an error.
    EXPECT_EQ(FilePath::GetLastWriteTime(old), stage.Device().Today().addYears(1));
}

TEST_F(FilePathTest, AFullDiskLeavesTheOldFile) {
    const QString file = FilePath::GetPath("", "prefs.xml");
    // A short write may fail only when its buffer is flushed, a long one in the midst of writing.
    // Either way the failure has to come out as an exception.
    for (const int size : {10, 5000, 17000}) {
        FilePath::Write(file, QByteArray(size, 'o'));
        {
            // The limit ends with the braces, so the next round can write again.
            const Shortage disk(RLIMIT_FSIZE);
            // Old and new content have the same length, so only the letters tell whether the old
            // file was touched.
            EXPECT_THROW(FilePath::Write(file, QByteArray(size, 'n')), std::runtime_error) << size;
        }
        EXPECT_EQ(FilePath::Read(file), QByteArray(size, 'o'));
    }
}

TEST_F(FilePathTest, AFailedSaveIsLoggedAndReported) {
    const QString file = FilePath::GetPath("", "prefs.xml");
    EXPECT_TRUE(FilePath::SaveXDocument(file, *Document("old")));
    int reports = 0;
    FilePath::SaveFailed().Add(&stage.Scene(), [&reports] { ++reports; });
    {
        const Shortage disk(RLIMIT_FSIZE, 4000);
        // The value alone has 4000 characters, so with the markup around it the document exceeds
        // the limit.
        const Ref<XmlDocument> large = Document(QString(4000, 'n'));
        EXPECT_FALSE(FilePath::SaveXDocument(file, *large));
        // With false as the last argument a failure is thrown instead of returned. It is reported
        // all the same, hence two reports.
        EXPECT_THROW(FilePath::SaveXDocument(file, *large, false), std::runtime_error);
    }
    EXPECT_EQ(reports, 2);
    EXPECT_EQ(ValueIn(file), "old");
    EXPECT_TRUE(stage.ErrorLog().contains("Error saving " + file));
    // No half-written file may stay behind.
    EXPECT_EQ(Entries(), QStringList({"error log.txt", "prefs.xml"}));
    // An empty path is a mistake of the caller and throws even without that argument.
    EXPECT_THROW(FilePath::SaveXDocument("", *Document("new")), std::invalid_argument);
}

TEST_F(FilePathTest, WhatCannotBeReadNowStaysAsItIs) {
    const QString file = FilePath::GetPath("", "prefs.xml"), unreadable = FilePath::GetPath("", "system.xml");
    FilePath::SaveXDocument(file, *Document("old"));
    // It opens, but gives nothing, as on a worn disk.
    ASSERT_TRUE(QFile::link("/proc/self/mem", unreadable));
    for (const bool opens : {true, false}) {
        // For a moment only, as on a home folder that stutters.
        ASSERT_TRUE(QFile::rename(file, file + ".away"));
        // The link can be opened but not read, the folder cannot even be opened as a file.
        ASSERT_TRUE(opens ? QFile::link("/proc/self/mem", file) : QDir().mkdir(file));
        const Ref<XmlDocument> document = FilePath::LoadXDocument(file);
        ASSERT_TRUE(opens ? QFile::remove(file) : QDir().rmdir(file));
        // The good file is back before the save. A document that came from the failed reading
        // would now wipe it out.
        ASSERT_TRUE(QFile::rename(file + ".away", file));
        EXPECT_FALSE(document->Root());
        // Gives the document a root, so that it is not refused merely for being empty.
        document->Native().append_child("Data");
        // Saving a copy shows that the mark of a failed reading goes along with the document.
        EXPECT_FALSE(FilePath::SaveXDocument(file, *Make<XmlDocument>(*document))) << opens;
    }
    EXPECT_THROW(FilePath::Read(unreadable), std::runtime_error);
    EXPECT_FALSE(FilePath::SaveXDocument(unreadable, *FilePath::LoadXDocument(unreadable)));
    EXPECT_EQ(ValueIn(file), "old");
    // A file that could not be read is not set aside as broken either.
    EXPECT_EQ(Entries(), QStringList({"error log.txt", "prefs.xml", "system.xml"}));
}

TEST_F(FilePathTest, SetsBrokenFilesAside) {
    const QString file = FilePath::GetPath("", "prefs.xml");
    // A missing file is no error: the document has no root, and nothing is logged.
    EXPECT_FALSE(FilePath::LoadXDocument(file)->Root());
    EXPECT_EQ(stage.ErrorLog(), QString());
    // Well formed, but nested 200,000 deep, which could exhaust the stack of code that walks it
    // recursively. It has to be treated as broken.
    const QByteArray deep = QByteArray("<a>").repeated(200'000) + QByteArray("</a>").repeated(200'000);
    for (const QByteArray& broken : {QByteArray("<Data value='1'"), QByteArray(), QByteArray("<a></b>"), deep}) {
        FilePath::Write(file, broken);
        EXPECT_FALSE(FilePath::LoadXDocument(file)->Root());
        // Unlike after a failed reading, saving is allowed here, because the broken content has
        // been set aside.
        EXPECT_TRUE(FilePath::SaveXDocument(file, *Document("new")));
        EXPECT_EQ(ValueIn(file), "new");
    }
    // Each broken file gets a name of its own, so the first is still there after the others. The
    // third has the number 3, so the empty file counted too.
    EXPECT_EQ(FilePath::Read(file + ".bad"), "<Data value='1'");
    EXPECT_EQ(FilePath::Read(file + ".bad3"), "<a></b>");
    EXPECT_TRUE(stage.ErrorLog().contains("Error loading xml " + file));

    // A log goes on with what stood before the fault, and so does its file.
    FilePath::Write(file, "<Data value='1'><a/><b/><c d='");
    for (int i = 0; i < 2; ++i) {
        // The text breaks off inside c, so a and b are kept and c is dropped. The second round
        // reads what the first one left on the disk.
        const Ref<XmlDocument> log = FilePath::LoadLog(file);
        EXPECT_EQ(XmlUtils::Name(log->Root().last_child()), "b");
    }
}

}
}
