#include "Stage.h"

#include "files/FilePath.h"
#include "files/XmlDocument.h"
#include "files/XmlUtils.h"

#include <gtest/gtest.h>

#include <QDir>

namespace Quenlow {
namespace {

struct FilePathTest : testing::Test {
    ~FilePathTest() override { FilePath::SetWritesFail(false); }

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
    QString root = FilePath::RootPath();
};

TEST_F(FilePathTest, KeepsEveryStudentInAFolderOfHisOwn) {
    EXPECT_EQ(FilePath::GetUserPath("", "prefs.xml"), root + "/prefs.xml");
    EXPECT_EQ(FilePath::GetUserPath("Zoë O'Neil Jr.", "prefs.xml"), root + "/Users/Zoë O'Neil Jr./prefs.xml");
    EXPECT_EQ(FilePath::GetPath("Usage", "2026.03.xml"), root + "/Usage/2026.03.xml");
    EXPECT_TRUE(Entries().isEmpty());
    EXPECT_EQ(FilePath::GetUserPath("Ann", "", true), root + "/Users/Ann");
    EXPECT_EQ(Entries("Users"), QStringList("Ann"));
}

TEST_F(FilePathTest, RefusesNamesThatLeadElsewhere) {
    for (const char* name : {"..", ".", "../x", "/etc", "a/b", "a\\b", "a/../../b"}) {
        SCOPED_TRACE(name);
        EXPECT_FALSE(FilePath::IsName(name));
        EXPECT_EQ(FilePath::GetUserPath(name, "prefs.xml", true), QString());
        EXPECT_FALSE(FilePath::UserFileExists(name, ""));
    }
    EXPECT_EQ(FilePath::GetPath("Results", "../system.xml"), QString());
    EXPECT_EQ(FilePath::GetPath("..", "x", true), QString());
    EXPECT_EQ(Entries(), QStringList("error log.txt"));
    EXPECT_TRUE(stage.ErrorLog().contains("User name refused: ../x"));
}

TEST_F(FilePathTest, DeletesAStudentsFolderButNeverMore) {
    FilePath::Write(FilePath::GetUserPath("Ann", "prefs.xml", true), "1");
    FilePath::Write(FilePath::GetUserPath("Ben", "prefs.xml", true), "2");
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
    FilePath::Copy(old, copy);
    EXPECT_EQ(FilePath::Read(copy), "1");
    EXPECT_TRUE(stage.ErrorLog().contains("Error copying: " + old + " to " + copy));
    FilePath::Move(root + "/Old", root + "/New");
    EXPECT_EQ(Entries("New"), QStringList({"a", "b"}));
    EXPECT_LT(FilePath::GetLastWriteTime(root + "/New/a"), QDateTime::currentDateTime().addSecs(60));
    EXPECT_EQ(FilePath::GetLastWriteTime(old), stage.Device().Today().addYears(1));
}

TEST_F(FilePathTest, AFailedSaveLeavesTheOldFile) {
    const QString file = FilePath::GetPath("", "prefs.xml");
    EXPECT_TRUE(FilePath::SaveXDocument(file, *Document("old")));
    FilePath::SetWritesFail(true);
    EXPECT_FALSE(FilePath::SaveXDocument(file, *Document("new")));
    EXPECT_THROW(FilePath::SaveXDocument(file, *Document("new"), false), std::runtime_error);
    FilePath::SetWritesFail(false);
    EXPECT_EQ(ValueIn(file), "old");
    EXPECT_TRUE(stage.ErrorLog().contains("Error saving " + file));
    EXPECT_EQ(Entries(), QStringList({"error log.txt", "prefs.xml"}));
    EXPECT_THROW(FilePath::SaveXDocument("", *Document("new")), std::invalid_argument);
}

TEST_F(FilePathTest, SetsBrokenFilesAside) {
    const QString file = FilePath::GetPath("", "prefs.xml");
    EXPECT_FALSE(FilePath::LoadXDocument(file)->Root());
    EXPECT_EQ(stage.ErrorLog(), QString());
    for (const char* broken : {"<Data value='1'", "", "<a></b>"}) {
        FilePath::Write(file, broken);
        EXPECT_FALSE(FilePath::LoadXDocument(file)->Root());
        EXPECT_TRUE(FilePath::SaveXDocument(file, *Document("new")));
        EXPECT_EQ(ValueIn(file), "new");
    }
    EXPECT_EQ(FilePath::Read(file + ".bad"), "<Data value='1'");
    EXPECT_EQ(FilePath::Read(file + ".bad3"), "<a></b>");
    EXPECT_TRUE(stage.ErrorLog().contains("Error loading xml " + file));
}

}
}
