/*
 * Checks the hub that stands in for the real scripts in other tests: its database, its stores and
 * the failures it can be told to produce. Requests go over HTTP through Send and Await, with Post
 * and the two forms of Run built on them, while the hub's own methods prepare data and look at the
 * result directly. The fixture is made anew for each test, so each one starts with an empty hub
 * and a fresh count of requests.
 */
#include "hub/TestHub.h"

#include <gtest/gtest.h>

#include <QCoreApplication>
#include <QEventLoop>
#include <QHttpMultiPart>
#include <QJsonDocument>
#include <QNetworkAccessManager>
#include <QNetworkReply>
#include <QRegularExpression>

namespace Quenlow {
namespace {

using Fields = std::vector<std::pair<QString, QString>>;

/// A plain client of the hub's scripts.
class TestHubTest : public testing::Test {
protected:
    // The status stays 0 when no HTTP answer came, as with a refused connection.
    struct Answer {
        int status = 0;
        QNetworkReply::NetworkError error;
        QByteArray body;
    };

    std::unique_ptr<QNetworkReply> Send(const QString& script, const Fields& fields) {
        QByteArray form;
        // Names and values are encoded because a bare '&', '=' or '+' would change the meaning of
        // the form: "a+b" is sent as "a%2Bb". The '&' after the last field is harmless.
        for (const auto& [name, value] : fields)
            form += QUrl::toPercentEncoding(name) + '=' + QUrl::toPercentEncoding(value) + '&';
        QNetworkRequest request(hub.Address() + "/utils/" + script);
        request.setHeader(QNetworkRequest::ContentTypeHeader, "application/x-www-form-urlencoded");
        return std::unique_ptr<QNetworkReply>(client.post(request, form));
    }
    static Answer Await(const std::unique_ptr<QNetworkReply>& reply) {
        QEventLoop loop;
        QObject::connect(reply.get(), &QNetworkReply::finished, &loop, &QEventLoop::quit);
        // A reply that has already finished won't send the signal again, and the loop would wait
        // for ever.
        if (!reply->isFinished())
            loop.exec();
        return {reply->attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt(), reply->error(), reply->readAll()};
    }
    Answer Post(const QString& script, const Fields& fields) { return Await(Send(script, fields)); }

    // `types` has one letter for each value, such as "si" for a text and a whole number. The
    // values travel as a JSON array, which keeps null apart from an empty text.
    QByteArray Run(const QString& statement, const QString& types, const QJsonArray& values) {
        return Post("aurora.php", {{"Database", "quenlow_software"},
                                   {"Query", statement},
                                   {"ParamTypes", types},
                                   {"ParamList", QJsonDocument(values).toJson(QJsonDocument::Compact)}})
            .body;
    }
    // Sends the statement without parameters. When it finds no row, the hub runs `ifNotExists`, if
    // there is one, and then answers with the row that is now there.
    QByteArray Run(const QString& statement, const QString& ifNotExists = {}) {
        return Post("aurora.php",
                    {{"Database", "quenlow_software"}, {"Query", statement}, {"IfNotExists", ifNotExists}})
            .body;
    }
    static QJsonObject Row(const QByteArray& line) { return QJsonDocument::fromJson(line).object(); }

    TestHub hub;
    QNetworkAccessManager client;
};

TEST_F(TestHubTest, ValuesComeBackAsTheyWere) {
    // Each text holds something that a careless step on the way would spoil: quotes, a
    // placeholder's question mark, backslashes, the form's own separators, a line break,
    // characters of several bytes, nothing at all, and null.
    const QJsonValue texts[] = {"O'Neil",     "50% off?", "C:\\new\\", "\"quoted\"", "a+b & c=d",
                                "two\nlines", "Zoë 😀",    "",          QJsonValue()};
    for (const QJsonValue& text : texts) {
        SCOPED_TRACE(text.toString().toStdString());
        EXPECT_EQ(Run("insert into result_item (results_id, text, sort) values ('r', ?, ?)", "si", {text, 7}),
                  "{\"affected_rows\":1}\n");
        // MySQL's <=> also finds null, where a plain = would match no row.
        const QJsonObject row = Row(Run("select * from result_item where text <=> ?", "s", {text}));
        EXPECT_EQ(row["text"], text);
        EXPECT_EQ(row["sort"], QJsonValue(7));
        // The column has to be in the answer, with null as its value: a key that isn't there gives
        // an undefined QJsonValue, which differs from null.
        EXPECT_EQ(row["group_id"], QJsonValue());
    }
    // The first and last dates of the range, and between them a time that is skipped in much of
    // Europe when summer time begins. It would come back changed if it were converted through such
    // a local time. The score needs the full precision of a double.
    for (const QString date : {"0001-01-01 00:00:00", "2026-03-29 02:30:00", "9999-12-31 23:59:59"}) {
        Run("insert into results (results_id, date, score) values (?, ?, ?)", "ssd", {date, date, 200.0 / 3});
        const QJsonObject row = Row(Run("select * from results where date = ?", "s", {date}));
        EXPECT_EQ(row["date"], QJsonValue(date));
        EXPECT_DOUBLE_EQ(row["score"].toDouble(), 200.0 / 3);
    }
}

TEST_F(TestHubTest, AnswersAsTheScriptsDo) {
    // The name is stored as 'Ann' and sought as 'ANN', so comparison has to ignore case.
    const QString find = "select student_id, username from students where username = 'ANN'";
    EXPECT_EQ(Run(find), "");
    const QString id =
        Row(Run(find, "insert into students (username, hub_id) values ('Ann', 'h')"))["student_id"].toString();
    // The length of a UUID with its hyphens.
    EXPECT_EQ(id.size(), 36);
    // The row exists now, so the insert is left out and the same id comes back.
    EXPECT_EQ(Row(Run(find, "insert into students (username, hub_id) values ('Ann', 'h')"))["student_id"], id);

    Run("insert into software_preferences (student_id) values (?)", "s", {id});
    // Without parameters a number comes back as text, with parameters as a number. The insert
    // didn't name this column, so the 1 is its default.
    EXPECT_EQ(Run("select cloud_enabled from software_preferences"), "{\"cloud_enabled\":\"1\"}\n");
    EXPECT_EQ(Run("select cloud_enabled from software_preferences where student_id = ?", "s", {id}),
              "{\"cloud_enabled\":1}\n");

    // Database errors arrive as text in the body. The second statement fails because two types are
    // given for one value.
    EXPECT_TRUE(Run("select nothing from students").startsWith("Exception: Unknown column 'nothing'"));
    EXPECT_TRUE(Run("select * from students where hub_id = ?", "ss", {"h"}).startsWith("Exception: "));
    EXPECT_EQ(Post("nothing.php", {}).status, 404);
}

TEST_F(TestHubTest, FailsAsTold) {
    // `body` is how the answer begins, and `hasRun` tells whether the statement took effect in
    // spite of the failure. That is so for Cut alone: the row is inserted, but the answer breaks
    // off, so a client can't conclude from an error that nothing was stored.
    const struct {
        HubFailure how;
        int status;
        QNetworkReply::NetworkError error;
        QByteArray body;
        bool hasRun;
    } cases[] = {
        {HubFailure::Refused, 0, QNetworkReply::ConnectionRefusedError, "", false},
        {HubFailure::ErrorStatus, 500, QNetworkReply::InternalServerError, "<html>", false},
        {HubFailure::ErrorPage, 200, QNetworkReply::NoError, "<html>", false},
        {HubFailure::Exception, 200, QNetworkReply::NoError, "Exception:", false},
        {HubFailure::Cut, 200, QNetworkReply::RemoteHostClosedError, "{\"affect", true},
    };
    for (const auto& [how, status, error, body, hasRun] : cases) {
        SCOPED_TRACE(int(how));
        const QString insert = "insert into students (username) values ('Ann')";
        hub.Query("delete from students");
        hub.ForgetRequests();
        // The first request from here on succeeds and the second fails. The table therefore holds
        // one row before the failure, and two after it if the statement has run.
        hub.FailAt(2, how);
        EXPECT_EQ(Run(insert), "{\"affected_rows\":1}\n");
        const Answer answer = Post("aurora.php", {{"Database", "quenlow_software"}, {"Query", insert}});
        EXPECT_EQ(answer.status, status);
        EXPECT_EQ(answer.error, error);
        EXPECT_TRUE(answer.body.startsWith(body)) << answer.body.toStdString();
        EXPECT_EQ(hub.Value("select count(*) from students"), hasRun ? "2" : "1");
        // A refused connection doesn't reach the hub's count. Looking into the table with Value
        // isn't counted either.
        EXPECT_EQ(hub.RequestCount(), how == HubFailure::Refused ? 1 : 2);
        hub.Recover();
        EXPECT_EQ(Run(insert), "{\"affected_rows\":1}\n");
    }

    hub.FailAt(1, HubFailure::Silence);
    const auto silent = Send("getip.php", {});
    // The last case left the count at three: the good insert, the one cut off and the one after
    // Recover. The fourth is the silent request, and it must have arrived before the next is sent,
    // or the next might be the one left unanswered.
    while (hub.RequestCount() < 4)
        QCoreApplication::processEvents();
    EXPECT_EQ(Post("getip.php", {}).body, "127.0.0.1");
    // The hub has served another request in the meantime, so one that is left open doesn't block
    // it.
    EXPECT_FALSE(silent->isFinished());
}

TEST_F(TestHubTest, StoresAFileInParts) {
    const auto call = [&](const QString& function, const QJsonObject& request) {
        return Post("s3.php", {{"Function", function}, {"Request", QJsonDocument(request).toJson()}}).body;
    };
    // The dots and the slash are part of the key, which must come back as it is and not be taken
    // for a path.
    const QString id = call("CreateMultipartUpload", {{"Bucket", "icons"}, {"Key", "../Ann"}});
    QJsonArray parts;
    // S3 wants at least 5 MiB, 5242880 bytes, in each part but the last. The contents imitate the
    // form's own syntax: the first part ends in '\r' and the second begins with "\n--", which
    // together look like a boundary. The explicit length 7 keeps the zero byte at the end.
    for (const QByteArray& bytes : {QByteArray(5242880, '\r'), QByteArray("\n--end\0", 7)}) {
        // The form is read while the request is being sent, so it must outlive the reply. Being
        // declared first, it is destroyed last.
        QHttpMultiPart form(QHttpMultiPart::FormDataType);
        const QJsonObject request{{"UploadId", id}, {"PartNumber", parts.size() + 1}};
        const std::pair<QString, QByteArray> fields[] = {
            {"name=\"Function\"", "UploadPart"},
            {"name=\"Request\"", QJsonDocument(request).toJson()},
            {"name=\"datafile\"; filename=\"datafile\"", bytes},
        };
        for (const auto& [name, value] : fields) {
            QHttpPart part;
            part.setHeader(QNetworkRequest::ContentDispositionHeader, "form-data; " + name);
            part.setBody(value);
            form.append(part);
        }
        const std::unique_ptr<QNetworkReply> reply(
            client.post(QNetworkRequest(hub.Address() + "/utils/s3.php"), &form));
        // Part numbers start at 1. The array hasn't grown since the request was made, so this is
        // the same number again, now with the ETag that the hub answered.
        parts.append(QJsonObject{{"PartNumber", parts.size() + 1}, {"ETag", QString(Await(reply).body)}});
    }
    // Uploaded parts don't show under the key until the upload is completed.
    EXPECT_EQ(hub.Object("icons", "../Ann"), "");
    EXPECT_EQ(call("CompleteMultipartUpload", {{"Bucket", "icons"},
                                               {"Key", "../Ann"},
                                               {"UploadId", id},
                                               {"MultipartUpload", QJsonObject{{"Parts", parts}}}}),
              "");
    EXPECT_EQ(hub.Object("icons", "../Ann"), QByteArray(5242880, '\r') + QByteArray("\n--end\0", 7));

    // GetObject answers with an address to download from, not with the contents. The size is that
    // of both parts: 5242880 + 7.
    const QString address = call("GetObject", {{"Bucket", "icons"}, {"Key", "../Ann"}});
    const std::unique_ptr<QNetworkReply> download(client.get(QNetworkRequest(address)));
    EXPECT_EQ(Await(download).body.size(), 5242887);
}

TEST_F(TestHubTest, StoresAnswerAsTheScriptsDo) {
    hub.PutObject("b", "k.txt", "hello");
    // The cases build on each other and must stay in this order: a tag is read after it was put,
    // and k.txt is gone after DeleteObject. Sizes are in bytes, so "Zoë" has 4, and a range
    // includes both ends, so 1-3 of "hello" is "ell". In simpledb a second value for the same
    // attribute joins the first, which makes b a list of x and y.
    const struct {
        const char *script, *function, *request, *answer;
    } cases[] = {
        {"s3", "PutObject", R"({"Bucket":"b","Key":"new","Body":"Zoë","Tagging":{"TagSet":[{"Key":"a","Value":"1"}]}})",
         "^$"},
        {"s3", "GetObjectTagging", R"({"Bucket":"b","Key":"new"})", R"(^\[\{"Key":"a","Value":"1"\}\]$)"},
        {"s3", "ListObjects", R"({"Bucket":"b"})",
         R"(^\{.*"Key":"k.txt".*"Size":5,.*\}\n\{.*"Key":"new".*"Size":4,.*\}\n$)"},
        {"s3", "HeadObject", R"({"Bucket":"b","Key":"k.txt"})",
         R"("content-length":"5","last-modified":"\w+, .* GMT")"},
        {"s3", "GetObject2", R"({"Bucket":"b","Key":"k.txt"})", "^hello$"},
        {"s3", "GetObject-Partial", R"({"Bucket":"b","Key":"k.txt","Range":"bytes=1-3"})", "^ell$"},
        {"s3", "DeleteObject", R"({"Bucket":"b","Key":"k.txt"})", "^$"},
        {"s3", "GetObject2", R"({"Bucket":"b","Key":"k.txt"})", "^Exception: NoSuchKey"},

        {"simpledb", "PutAttributes", R"({"DomainName":"d","ItemName":"i","Attributes":{"a":{"value":"1"}}})", "^$"},
        {"simpledb", "PutAttributes", R"({"DomainName":"d","ItemName":"j","Attributes":{"a":{"value":"2"}}})", "^$"},
        {"simpledb", "PutAttributes", R"({"DomainName":"d","ItemName":"i","Attributes":{"b":{"value":"x"}}})", "^$"},
        {"simpledb", "PutAttributes", R"({"DomainName":"d","ItemName":"i","Attributes":{"b":{"value":"y"}}})", "^$"},
        {"simpledb", "GetAttributes", R"({"DomainName":"d","ItemName":"i"})", R"(^\{"a":"1","b":\["x","y"\]\}\n$)"},
        {"simpledb", "Select", R"({"SelectExpression":"select * from d where a = '2'"})",
         R"(^\{"Attributes":\{"a":"2"\},"DomainName":"d","Name":"j"\}\n$)"},
        {"simpledb", "SelectNames", R"({"SelectExpression":"select itemName() from d order by a desc limit 1"})",
         R"(^\{"DomainName":"d","Name":"j"\}\n$)"},
        {"simpledb", "Select", R"({"SelectExpression":"drop d"})", "^Exception: "},

        {"dynamodb", "PutItem", R"({"TableName":"t","Item":{"id":"1"}})", "^$"},
        {"dynamodb", "UpdateItem",
         R"({"TableName":"t","Key":{"id":{"S":"1"}},"AttributeUpdates":{"n":{"Action":"PUT","Value":{"S":"x"}}}})",
         "^$"},
        {"dynamodb", "Query",
         R"({"TableName":"t","KeyConditionExpression":"id = :exp","ExpressionAttributeValues":{":exp":{"S":"1"}}})",
         R"(^\{"id":\{"S":"1"\},"n":\{"S":"x"\}\}\n$)"},
        {"dynamodb", "DeleteItem", R"({"TableName":"t","Key":{"id":{"S":"1"}}})", "^$"},
        {"dynamodb", "Scan", R"({"TableName":"t"})", "^$"},
    };
    for (const auto& [script, function, request, answer] : cases) {
        const QString body = Post(QString(script) + ".php", {{"Function", function}, {"Request", request}}).body;
        // `answer` is a pattern that may match anywhere in the body, so a case that means the
        // whole body carries ^ and $.
        EXPECT_TRUE(body.contains(QRegularExpression(answer))) << function << request << body.toStdString();
    }
}

TEST_F(TestHubTest, TwoSideBySide) {
    TestHub other;
    EXPECT_NE(hub.Address(), other.Address());
    const QString student = other.AddStudent(other.AddTeacher("Ms Smith", "secret"), "Ann");
    // The failure applies to requests over HTTP. Value asks the hub directly and still gets its
    // answer.
    other.FailFrom(1, HubFailure::Exception);
    EXPECT_EQ(other.Value("select username from students where student_id = ?", {student}), "Ann");
    // This goes to the fixture's own hub, which has neither the other's student nor its failure,
    // and leaves the other's count at zero.
    EXPECT_EQ(Run("select * from students"), "");
    EXPECT_EQ(other.RequestCount(), 0);
}

}
}
