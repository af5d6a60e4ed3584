/*
 * Runs the program's SQL statements against the database of a TestHub, to see that they are
 * accepted and that values come back unchanged. The fixture starts a window, and its helpers turn
 * callbacks into plain calls: Wait runs the stage until a routine is finished, Ask returns the
 * whole reply, and Count leaves the number of rows in a field. Most tests repeat their statements
 * with texts that are hard to quote. Where the reply is not enough, they look into the tables
 * directly through hub.Value.
 */
#include "Network.h"
#include "host/TestWindow.h"
#include "hub/HubErrorLog.h"
#include "hub/HubRequest.h"
#include "hub/HubUtils.h"
#include "hub/SqlContent.h"
#include "hub/SqlUsers.h"
#include "hub/TestHub.h"

#include <gtest/gtest.h>

namespace Quenlow {

namespace {

/// Runs what the program asks of a real database.
class HubStatements : public testing::Test {
protected:
    void SetUp() override { stage.Start<TestWindow>(); }

    // An empty handle means that nothing was started, and fails here. ASSERT_TRUE leaves only this
    // function, so the calling test goes on after a failure.
    void Wait(const Ref<Engine::RunningRoutine>& running) {
        ASSERT_TRUE(running);
        ASSERT_TRUE(RunWithNetwork(stage, [&] { return running->Finished(); }));
    }
    HubReply Ask(const AuroraRequest& request) {
        HubReply reply;
        // The callback writes to a local variable, so the reply must be awaited before returning.
        Wait(HubRequest::Start(request, [&](const HubReply& answer) { reply = answer; }));
        EXPECT_EQ(reply.error, "") << qPrintable(request.Query());
        return reply;
    }
    /// Counts the rows, and takes no error.
    Aurora::QueryResult Count() {
        // Resets the count when the callback is made, not when it is called, so rows belongs to
        // the latest Count(). The call with an empty row adds nothing.
        rows = 0;
        return [this](const AuroraRequest& request, const QJsonObject& row, const QString& error) {
            EXPECT_EQ(error, "") << qPrintable(request.Query());
            rows += !row.isEmpty();
        };
    }

    // Declared before the stage and so destroyed after it: the window never outlives its hub.
    TestHub hub;
    Stage stage;
    int rows = 0;
};

// A quote, the wildcards of LIKE, a backslash before a quote, a four-byte character, an empty
// text, and the mark that stands for a parameter in the statements.
const QStringList AwkwardTexts{"O'Neil", "50 %_", "back\\slash'", "\U0001F600", "", "?"};

/// Writes the text into every field, and reads the row back.
template <HubRow Row>
void ExpectSameAfterwards(Row row, const QString& key, const std::function<HubReply(const AuroraRequest&)>& ask) {
    ask(HubRows::Insert(row));
    const HubReply found = ask(HubRows::Find(row, {key}));
    // The row found is read into a record and written again, so both sides have the same form and
    // a field lost on the way shows up.
    EXPECT_EQ(HubJson::Text(HubJson::Write(found.First<Row>())), HubJson::Text(HubJson::Write(row)));
    // Writes the values that are already there, so this checks just that the statement runs
    // without an error.
    ask(HubRows::Update(row, {key}));
}

TEST_F(HubStatements, KeepEveryRecordAsItIs) {
    const auto ask = [this](const AuroraRequest& request) { return Ask(request); };
    for (const QString& text : AwkwardTexts) {
        // A new id for each text, so that Find cannot meet the row of an earlier round.
        const QString id = HubUtils::NewId();
        const QDateTime never = HubUtils::Never();
        // 0.25 is a power of two, so binary floating point holds it exactly and the texts can be
        // compared.
        ExpectSameAfterwards(HubResult{id, id, "KOP", id, never, 5, text, text, 3, 0.25}, "results_id", ask);
        ExpectSameAfterwards(HubResultItem{id, 1, 2, text, 3, {}, {}, "G"}, "results_id", ask);
        ExpectSameAfterwards(HubResultStudent{id, text, id, text, text}, "student_id", ask);
        ExpectSameAfterwards(HubUsageData{id, "KOP", 2026, 3, 2, id, 540, 600}, "hub_id", ask);
        ExpectSameAfterwards(HubSoftwarePreferences{id, "KOP", true, never, text}, "student_id", ask);
        ExpectSameAfterwards(HubSystemPreferences{id, never, true, false, text, true, false, true}, "hub_id", ask);
        HubUserPreferences settings;
        settings.student_id = id;
        settings.date = never;
        for (QString* field : {&settings.password, &settings.gender, &settings.scan_type, &settings.auditory_cue,
                               &settings.highlight_color, &settings.highlight_size, &settings.avatar_voice,
                               &settings.scan_next, &settings.scan_select})
            *field = text;
        ExpectSameAfterwards(settings, "student_id", ask);
        HubAvatarPreferences avatar;
        avatar.student_id = id;
        avatar.date = never;
        for (QString* field :
             {&avatar.color, &avatar.head_id, &avatar.skin_color, &avatar.hair_id, &avatar.hair_color,
              &avatar.eyebrow_id, &avatar.eye_id, &avatar.eye_color, &avatar.nose_id, &avatar.glasses_id,
              &avatar.mouth_id, &avatar.beard_id, &avatar.transportation_id, &avatar.hat_id})
            *field = text;
        ExpectSameAfterwards(avatar, "student_id", ask);
    }
}

TEST_F(HubStatements, ManageAccounts) {
    for (const QString& text : AwkwardTexts) {
        // The added letters keep the address filled and different for each text, even the empty
        // one.
        const QString email = "a" + text + "@school.org";
        Wait(SqlUsers::InsertUser(email, text, text, text, text, SqlUsers::UserType::Manager, false, Count()));
        const AuroraRequest find(AuroraRequest::Hub, "select * from users where email = ?", {email});
        SqlUsers user = Ask(find).First<SqlUsers>();
        EXPECT_EQ(user.username, text);
        EXPECT_EQ(user.is_admin, "1");
        EXPECT_EQ(user.verification_code.value_or("").size(), 10);

        const auto keep = [&](const SqlUsers& changed, const QString& error) {
            EXPECT_EQ(error, "");
            user = changed;
        };
        // Waits until keep has replaced user, then compares it with the row read anew. Each step
        // must change at least one field, or the wait would run until it gives up; hence the "1",
        // "2" and "3" after the text.
        const auto change = [&](const std::function<void()>& start) {
            start();
            const QString before = HubJson::Text(HubJson::Write(user));
            RunWithNetwork(stage, [&] { return HubJson::Text(HubJson::Write(user)) != before; });
            EXPECT_EQ(HubJson::Text(HubJson::Write(Ask(find).First<SqlUsers>())), HubJson::Text(HubJson::Write(user)));
        };
        change([&] { user.SetTemporaryPassword(text + "1", keep); });
        change([&] { user.UpdatePassword(text + "2", keep); });
        change([&] { user.UpdateDataRetention(7, keep); });
        change(
            [&] { user.UpdateProfile(email, text, text + "3", text, false, SqlUsers::UserType::Admin, false, keep); });
        // The earlier changes must leave the code in place, as the verification comes last.
        EXPECT_TRUE(user.verification_code);
        change([&] { user.VerifyUser(keep); });

        Wait(SqlUsers::QueryForAccount(email, SqlUsers::LoginType::Email, Count()));
        EXPECT_EQ(rows, 1);
        Wait(SqlUsers::QueryForAccount(email, text, {}, Count()));
        EXPECT_EQ(rows, 1);
        // The third argument leaves out an account: with the user's own id, the one match from
        // above is gone.
        Wait(SqlUsers::QueryForAccount(email, text, user.user_id, Count()));
        EXPECT_EQ(rows, 0);
        Wait(HubUserLoginLog::InsertLoginEntry(text, true, Count()));
        Wait(HubUserDownloadLog::InsertDownloadLogEntry(text, text, Count()));
        Wait(SqlEmailChangesLog::LogEmailChange(text, text, text, Count()));
    }
}

TEST_F(HubStatements, ListContents) {
    std::vector<SqlContent> contents(2);
    contents[0].s3_key = "file";
    contents[1].link_name = "no type";
    Wait(SqlContent::InsertContents(contents, Count()));
    for (const QString& text : AwkwardTexts) {
        // The empty text is left to the end of the test. The totals below rely on exactly one
        // being skipped.
        if (text.isEmpty())
            continue;
        Wait(SqlContent::InsertLink(text, 1, text, Count()));
        Wait(SqlContent::ListWebLinksQuery(text, Count()));
        EXPECT_EQ(rows, 1) << qPrintable(text);
        Wait(SqlContent::InsertS3File(text, text, Count()));
        Wait(SqlContent::SetVersion(text, {}, Count()));
        Wait(SqlContent::SetS3FileDisplayName(text, text, Count()));
        Wait(SqlContent::SetS3FileType(text, 3, Count()));
        Wait(SqlContent::SelectS3FileQuery(text, Count()));
        EXPECT_EQ(rows, 1);
        contents[0].s3_key = contents[1].link_name = text;
        // One of the two contents is found by its key and the other by its link name, hence two
        // rows.
        for (const auto& ask : {SqlContent::GetContentIds, SqlContent::CheckForExistingContents}) {
            Wait(ask(contents, Count()));
            EXPECT_EQ(rows, 2);
        }
        Wait(SqlContent::UpdateLink(text, text, 1, text, Count()));
        Wait(SqlContent::DeleteContent(text, Count()));
    }
    Wait(SqlContent::ListFilesQuery(Count()));
    // Five of the six texts made a file, and "file" from the start makes six. The links add up
    // likewise with "no type".
    EXPECT_EQ(rows, AwkwardTexts.size());
    Wait(SqlLinkTypes::GetLinkTypes(Count()));
    EXPECT_GT(rows, 0);
    Wait(SqlContent::ListWebLinksQuery(" ", Count()));
    EXPECT_EQ(rows, AwkwardTexts.size());
    contents = {SqlContent()};
    // With neither a key nor a name there is nothing to ask for, so no routine is started.
    EXPECT_FALSE(SqlContent::GetContentIds(contents, Count()));
    Wait(SqlContent::InsertLink({}, 1, {}, Count()));
    Wait(SqlContent::InsertS3File({}, {}, Count()));
    Wait(SqlContent::CheckForExistingContents(contents, Count()));
    EXPECT_EQ(rows, 1) << "a link without a name";
}

TEST_F(HubStatements, ReadUsage) {
    // March comes twice and before January, so the lists of years and months must drop duplicates,
    // and {1, 3} must be sorted.
    for (const int month : {3, 1, 3})
        Ask(HubRows::Insert(HubUsageData{"hub", "KOP", 2026, month, 2, {}, 540, 600}));
    std::vector<int> numbers;
    const auto keep = [&](std::vector<int> found) { numbers = found; };
    Wait(HubUsageData::GetUsageYears("hub", keep));
    EXPECT_EQ(numbers, std::vector<int>{2026});
    Wait(HubUsageData::GetUsageMonths("hub", 2026, [&](int, std::vector<int> months) { keep(months); }));
    EXPECT_EQ(numbers, std::vector<int>({1, 3}));
    // Starts with a text that is not empty, so that "" proves the callback came.
    QString deleted = "never";
    Wait(HubUsageData::DeleteMonth("hub", 2026, 1, [&](int, int, const QString& error) { deleted = error; }));
    EXPECT_EQ(deleted, "");
    size_t left = 0;
    Wait(HubUsageData::GetUsageData("hub", 2026, 3, [&](int, int, auto data) { left = data.size(); }));
    EXPECT_EQ(left, 2u);
    // Three rows less January's one: both rows of March must remain.
    EXPECT_EQ(hub.Value("select count(*) from usage_data"), "2");
}

TEST_F(HubStatements, RememberWhetherAProgramUsesTheHub) {
    HubSoftwarePreferences row{"7", "KOP", false, {}, {}};
    Wait(Window::RunRoutine(row.SaveNewCloudEnabled(Count())));
    EXPECT_EQ(hub.Value("select cloud_enabled from software_preferences"), "0");
    row.cloud_enabled = true;
    Wait(Window::RunRoutine(row.SaveNewCloudEnabled(Count())));
    // A second row would give a list such as "0,1", so a plain "1" shows that the first row was
    // changed.
    EXPECT_EQ(hub.Value("select group_concat(cloud_enabled) from software_preferences"), "1");
}

TEST_F(HubStatements, CountTheSameErrorOnce) {
    for (const QString& text : {QString("it's broken"), QString("it's broken"), QString("100 %")})
        Wait(Window::RunRoutine(HubErrorLog::LogErrorToHub("KOP", "1.0.0", text)));
    // The repeated text raises the count of its row to 2 instead of adding a row, and the other
    // text has 1.
    EXPECT_EQ(hub.Value("select group_concat(count order by count) from quenlow_hub.error_log"), "1,2");
}

}

}
