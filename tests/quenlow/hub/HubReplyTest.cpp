/*
 * Checks how the hub's answers become lines, rows and errors, from the line reader up to the
 * clients and the awaited requests. Apart from the reader's test, each test sets up a ScriptServer
 * whose lambda picks the answer and a Stage with a window, starts a request and lets
 * RunWithNetwork run both until a condition holds. An Answer holds a body and a status, then the
 * number of bytes after which the connection closes. The routines here report through a shared
 * Told, which shows whether they went on after their wait.
 */
#include "Network.h"
#include "host/TestWindow.h"
#include "hub/DynamoDb.h"
#include "hub/HubLineReader.h"
#include "hub/HubRequest.h"
#include "hub/S3.h"
#include "hub/ScriptServer.h"
#include "hub/SimpleDb.h"
#include "hub/Utils.h"

#include <QTimeZone>
#include <gtest/gtest.h>

namespace Quenlow {

namespace {

using Answer = ScriptServer::Answer;

// Feeds each answer in pieces of every size, so cuts fall inside lines, between \r and \n and
// inside a UTF-8 character. Blank lines vanish, an exception takes one line and rows may follow
// it, while an HTML page swallows all that is left.
TEST(HubReply, ReadsTheSameLinesHoweverTheAnswerIsCut) {
    const struct {
        QByteArray answer;
        QStringList lines;
    } cases[] = {
        {"", {}},
        {"\n\n", {}},
        {"{\"a\":1}\n{\"a\":2}\n", {"{\"a\":1}", "{\"a\":2}"}},
        {"{\"a\":1}\r\n\r\n{\"a\":2}", {"{\"a\":1}", "{\"a\":2}"}},
        {"{\"name\":\"J\u00fcrgen \U0001F600\"}\n", {"{\"name\":\"J\u00fcrgen \U0001F600\"}"}},
        {"{\"a\":1}\nException: gone\n{\"a\":2}\n", {"{\"a\":1}", "error Exception: gone", "{\"a\":2}"}},
        {"{\"a\":1}\nException without an end", {"{\"a\":1}", "error Exception without an end"}},
        {"<HTML>\n<p>\nBusy</p></html>\n", {"error <HTML>\n<p>\nBusy</p></html>"}},
        {"{\"a\":1}\n<!DOCTYPE html>\n<p>Busy</p>", {"{\"a\":1}", "error <!DOCTYPE html>\n<p>Busy</p>"}},
    };
    // Going one beyond the length lets even an empty answer run once, with End as the only call.
    for (const auto& [answer, lines] : cases)
        for (qsizetype size = 1; size <= answer.size() + 1; ++size) {
            HubLineReader reader;
            QStringList read;
            const auto add = [&](const std::vector<HubLineReader::Line>& found) {
                for (const auto& [text, isError] : found)
                    read += isError ? "error " + text : text;
            };
            for (qsizetype at = 0; at < answer.size(); at += size)
                add(reader.Add(answer.mid(at, size)));
            // A last line without a line end, such as {"a":2} in the fourth case, is known to be
            // complete only here.
            add(reader.End());
            EXPECT_EQ(read, lines) << answer.data() << "\nin pieces of " << size;
        }
}

TEST(HubReply, EachClientTellsOfRowsAndFailuresInItsOwnWay) {
    Answer answer;
    // The lambda reads answer when a request comes, so the loop below can change it without a new
    // server.
    ScriptServer server([&](const ScriptServer::Form&) { return answer; });
    Stage stage;
    stage.Start<TestWindow>();

    QStringList heard;
    // An error wins over a row, and a call with neither counts as the end. Clients without rows
    // thus report success as "end".
    const auto hear = [&](const QString& row, const QString& error) {
        heard += !error.isEmpty() ? error : !row.isEmpty() ? "row" : "end";
    };
    const auto hearRow = [&](const AuroraRequest&, const QJsonObject& row, const QString& error) {
        hear(row.isEmpty() ? "" : "row", error);
    };
    const auto hearObject = [&](const S3ObjectRequest&, const QString& row, const QString& error) { hear(row, error); };
    const auto hearSuccess = [&](const QString& error) { hear({}, error); };
    const auto hearDeletion = [&](const S3ObjectRequest&, const QString& error) { hear({}, error); };
    const AuroraRequest request(AuroraRequest::Hub, "select ?", {"secret"});
    const S3ObjectRequest object{{"bucket"}, "key"};

    // The values index expected in the cases below, so their order must match its columns.
    enum Kind { Rows, Lines, Text, Change };
    const struct {
        Kind kind;
        /// What it tells of a server's error without a page.
        QString noPage;
        std::function<Ref<Engine::RunningRoutine>()> start;
    } clients[] = {
        {Rows, "!", [&] { return Aurora::Query(request, hearRow); }},
        {Lines, "!", [&] { return S3::Function("ListObjects", object, hearObject); }},
        {Lines, "", [&] { return SimpleDb::SelectWithExpression("words", hear); }},
        {Lines, "!", [&] { return DynamoDb::Scan({"words"}, hear); }},
        {Text, "!", [&] { return S3::GetObjectUrl(object, hearObject); }},
        {Text, "",
         [&] {
             return SimpleDb::GetAttributes({"words", "cat", {}, true}, hear);
         }},
        {Text, "", [&] { return Utils::GetIp(hear); }},
        {Change, "!", [&] { return S3::DeleteObject(object, hearDeletion); }},
        {Change, "500 Reason!",
         [&] {
             return SimpleDb::DeleteAttributes({"words", "cat"}, hearSuccess);
         }},
        {Change, "500 Reason!", [&] { return DynamoDb::DeleteItem("words", "name", "cat", hearSuccess); }},
    };

    const QByteArray row = "{\"password\":\"secret\"}", page = "<html>\n<p>Busy</p>";
    const QString busy = page, closed = "Network Error(Connection closed)", refused = "Http Error";
    // With status 200, an exception or a page is an error that Rows and Lines clients still follow
    // with an end. A refused or broken request gives its error alone: in the eighth case 15 of the
    // row's 21 bytes arrive, and no client passes them on.
    const struct {
        Answer answer;
        /// For each kind of client.
        QString expected[4];
    } cases[] = {
        {{row + '\n' + row}, {"row|row|end", "row|row|end", "row", "end"}},
        {{}, {"end", "end", "end", "end"}},
        {{"Exception: no"}, {"Exception: no|end", "Exception: no|end", "Exception: no", "Exception: no"}},
        {{page}, {busy + "|end", busy + "|end", busy, busy}},
        {{"secret?"}, {"Unreadable row|end", "row|end", "row", "end"}},
        {{{}, 500}, {refused, refused, refused, refused}},
        {{page, 500}, {refused, refused, refused, refused}},
        {{row, 200, 15}, {closed, closed, closed, closed}},
        {{row, 200, 0}, {closed, closed, closed, closed}},
    };
    for (const auto& [reply, expected] : cases)
        for (const auto& [kind, noPage, start] : clients) {
            answer = reply;
            heard.clear();
            const Ref<Engine::RunningRoutine> running = start();
            ASSERT_TRUE(RunWithNetwork(stage, [&] { return running->Finished(); }));
            // Matters for status 500 alone. Without a page, DeleteItem tells "Http Error" + "500
            // Reason!"; with one, the page takes the place of the exclamation mark.
            const QString more = reply.body.isEmpty() ? noPage : QString(noPage).remove('!') + busy;
            EXPECT_EQ(heard.join('|'), expected[kind] + (reply.status == 500 ? more : "")) << reply.body.data();
        }
    // The word stands in the request's parameters, in the row and in the unreadable answer, and
    // none of them may reach the log.
    EXPECT_FALSE(stage.ErrorLog().contains("secret"));
}

/// Keeps what a routine was told, and whether it went on at all.
struct Told {
    HubReply reply;
    // Stays false if the routine is stopped during its co_await, as it is set after that.
    bool isOver = false;
};

// Takes the pointer by value, so Told lives as long as the routine that may still write to it.
Engine::Routine Ask(std::shared_ptr<Told> told) {
    // Values that are easily spoiled on the way: quotes, signs with a meaning in forms or JSON,
    // null beside an empty text, and the year 1. They are expected as "sssssis", with true sent as
    // the integer 1.
    const QVariantList values{"O'Neil",
                              "100 % \\ & = +",
                              "\U0001F600",
                              QVariant(),
                              QString(),
                              true,
                              QDateTime(QDate(1, 1, 1), QTime(0, 0), QTimeZone::utc())};
    const HubReply reply = co_await HubRequest(AuroraRequest::Software, "select ?", values);
    *told = {reply, true};
}

// An error discards even the rows before it, and the first exception is the one kept. In the last
// case 20 bytes hold the whole first row of 13, yet the reply has no rows.
TEST(HubRequest, GivesAllRowsOrAnError) {
    const struct {
        Answer answer;
        size_t rows;
        QString error;
    } cases[] = {
        {{"{\"year\":\"2025\"}\n{\"year\":2026}"}, 2, ""},
        {{}, 0, ""},
        {{"{\"year\":2025}\nException: first\nException: second\n{\"year\":2026}"}, 0, "Exception: first"},
        {{"{\"year\":2025}\n{\"year\":2026}", 200, 20}, 0, "Network Error(Connection closed)"},
    };
    for (const auto& [answer, rows, error] : cases) {
        ScriptServer::Form form;
        int requests = 0;
        ScriptServer server([&](const ScriptServer::Form& sent) {
            form = sent;
            ++requests;
            return answer;
        });
        Stage stage;
        stage.Start<TestWindow>();
        const auto told = std::make_shared<Told>();
        Window::RunRoutine(Ask(told));
        ASSERT_TRUE(RunWithNetwork(stage, [&] { return told->isOver; }));
        EXPECT_EQ(told->reply.rows.size(), rows);
        EXPECT_EQ(told->reply.error, error);
        // No rows together with an error must not pass for an empty result.
        EXPECT_EQ(told->reply.FoundNothing(), rows == 0 && error.isEmpty());
        EXPECT_EQ(requests, 1);
        EXPECT_EQ(form["ParamTypes"], "sssssis");
        EXPECT_EQ(form["ParamList"],
                  "[\"O'Neil\",\"100 % \\\\ & = +\",\"\U0001F600\",null,\"\",1,\"0001-01-01 00:00:00\"]");
    }
}

TEST(HubRequest, EndsWithASilentHubAndWithWhoeverWaits) {
    bool isAsked = false;
    ScriptServer server([&](const ScriptServer::Form&) {
        isAsked = true;
        // The last value keeps the server silent: the request arrives, but no answer follows.
        return Answer{{}, 200, -1, true};
    });
    for (const bool isStopped : {false, true}) {
        Stage stage;
        stage.Start<TestWindow>();
        stage.Run(1s);
        const int before = Object::LiveCount();
        isAsked = false;
        const auto told = std::make_shared<Told>();
        Ref<Engine::RunningRoutine> asking = Window::RunRoutine(Ask(told));
        // Waits until the request has arrived, so that the stop below hits a routine that is
        // waiting for its answer.
        ASSERT_TRUE(RunWithNetwork(stage, [&] { return isAsked; }));
        if (isStopped) {
            asking->Stop();
            stage.Frame(3);
        } else {
            // Not over after 29 seconds but over after 31, so the time limit must fall between.
            stage.Run(29s);
            EXPECT_FALSE(told->isOver);
            stage.Run(2s);
            EXPECT_EQ(told->reply.error, "Network Error(no answer)");
        }
        // Let go of the handle first, or it could keep the routine alive and spoil the count.
        asking = nullptr;
        EXPECT_EQ(told->isOver, !isStopped);
        EXPECT_EQ(Object::LiveCount(), before);
    }
}

Engine::Routine Enter(std::shared_ptr<Told> told) {
    const AuroraRequest find(AuroraRequest::Software, "select"), insert(AuroraRequest::Software, "insert");
    const HubReply reply = co_await HubFindOrInsert(find, insert);
    *told = {reply, true};
}

// An insert follows only a select that worked and found nothing; after a failed select the row may
// well exist. The second select then decides: a row clears the insert's error, as with
// "Duplicate", and no row leaves it, as with "Full".
TEST(HubFindOrInsert, EntersOnlyWhatIsSurelyMissing) {
    const QByteArray row = "{\"student_id\":\"7\"}";
    const struct {
        std::vector<Answer> answers;
        QString asked, student, error;
    } cases[] = {
        {{{row}}, "select", "7", ""},
        {{{}, {}, {row}}, "select|insert|select", "7", ""},
        {{{{}, 500}}, "select", "", "Http Error!"},
        // Another device was faster.
        {{{}, {"Exception: Duplicate"}, {row}}, "select|insert|select", "7", ""},
        {{{}, {"Exception: Full"}, {}}, "select|insert|select", "", "Exception: Full"},
    };
    for (const auto& [answers, asked, student, error] : cases) {
        QStringList queries;
        ScriptServer server([&](const ScriptServer::Form& form) {
            queries += form.at("Query");
            // Answers go out in the order of the requests, and at throws if one more comes than
            // the case allows.
            return answers.at(queries.size() - 1);
        });
        Stage stage;
        stage.Start<TestWindow>();
        const auto told = std::make_shared<Told>();
        Window::RunRoutine(Enter(told));
        ASSERT_TRUE(RunWithNetwork(stage, [&] { return told->isOver; }));
        EXPECT_EQ(queries.join('|'), asked);
        EXPECT_EQ(told->reply.error, error);
        EXPECT_EQ(told->reply.Found() ? told->reply.rows[0]["student_id"].toString() : "", student);
    }
}

}

}
