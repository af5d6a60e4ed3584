/*
 * Writes to the error log while the stage's clock is moved by hand, and reads the log back as the
 * text of an email. The clock decides both which messages share a heading and when old ones are
 * dropped.
 */
#include "Stage.h"

#include "files/Error.h"
#include "files/FilePath.h"
#include "host/Window.h"

#include <gtest/gtest.h>

#include <QDir>

namespace Quenlow {
namespace {

TEST(ErrorLog, GroupsMessagesUnderTheirTime) {
    Stage stage;
    const QString version = Window::ProgramVersion();
    EXPECT_FALSE(Error::HasLog());
    EXPECT_EQ(Error::EmailText(), QString());
    Error::WriteLine("first");
    // 29 seconds later the message still joins the group, but another 60 seconds on, at 09:01:29,
    // a new group begins with its own version and time.
    stage.Device().now += 29s;
    Error::WriteLine("second", std::runtime_error("why"));
    stage.Device().now += 60s;
    Error::WriteLine("third");
    EXPECT_EQ(Error::EmailText().split('\n'), QStringList({version, "2026-03-02 09:00:00", "first", "second", "why", "",
                                                           version, "2026-03-02 09:01:29", "third", ""}));
    Error::DeleteLog();
    EXPECT_FALSE(Error::HasLog());
}

TEST(ErrorLog, KeepsOnlyTheMessagesOfToday) {
    Stage stage;
    stage.Device().start = QDateTime(QDate(2026, 12, 31), QTime(23, 59, 50));
    Error::WriteLine("last year");
    // Ten seconds past midnight, so the first write of the new day drops the old messages.
    stage.Device().now += 20s;
    Error::WriteLine("this year");
    EXPECT_FALSE(Error::EmailText().contains("last year"));
    EXPECT_TRUE(Error::EmailText().startsWith(Window::ProgramVersion()));

    Error::SetEraseDaily(false);
    stage.Device().now += 24h;
    Error::WriteLine("%1 day %2", "another", "later");
    EXPECT_TRUE(Error::EmailText().contains("this year"));
    EXPECT_TRUE(Error::EmailText().contains("another day later"));
}

TEST(ErrorLog, NeverFailsForThoseWhoWrite) {
    Stage stage;
    // A folder in place of the log file makes it impossible to open.
    QDir().mkpath(FilePath::GetPath("error log.txt", ""));
    EXPECT_NO_THROW(Error::WriteLine("nowhere to go"));
    EXPECT_FALSE(Error::HasLog());
}

}
}
