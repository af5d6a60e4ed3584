/*
 * Checks uploads in parts, downloads and requests for descriptions against a ScriptServer. For
 * uploads, a Store plays the other side and can fail at a chosen request, so each step of an
 * upload is broken once. Progress reaches the tests as percentages, where 100 means complete and
 * -1 failed, and nothing may follow either. The last two tests cover the detour over an address
 * from the hub and the queue of descriptions.
 */
#include "hub/S3.h"
#include "Network.h"
#include "host/TestWindow.h"
#include "hub/ScriptServer.h"

#include <QFile>
#include <QJsonDocument>

#include <gtest/gtest.h>

namespace Quenlow {

namespace {

using Answer = ScriptServer::Answer;

/// Takes an upload in parts, and fails at one request.
class Store {
public:
    Answer operator()(const ScriptServer::Form& form) {
        const QByteArray function = form.at("Function");
        const QJsonObject request = QJsonDocument::fromJson(form.at("Request")).object();
        functions += function;
        // The request is already noted, so failAt counts from 1, and 0 matches none.
        if (functions.size() == failAt)
            return failure;
        if (function == "CreateMultipartUpload")
            return {"upload 1"};
        // Whatever follows the creation must name the upload, an abort included.
        EXPECT_EQ(request["UploadId"], "upload 1");
        if (function == "UploadPart") {
            // The tags must travel with the first part alone.
            EXPECT_EQ(request.contains("Tagging"), request["PartNumber"] == 1);
            parts.push_back(form.at("datafile"));
            // A different tag for each part, so that the completing request shows whether they
            // were kept in order.
            return {"tag " + QByteArray::number(request["PartNumber"].toInt())};
        }
        if (function == "CompleteMultipartUpload")
            completed = form.at("Request");
        return {};
    }

    int failAt = 0;
    Answer failure;
    QStringList functions{};
    std::vector<QByteArray> parts{};
    QByteArray completed{};
};

TEST(S3, UploadsAFileWholeOrTellsOfTheFailureOnce) {
    QByteArray package(S3::PartSize + 1, 'x');
    // Marks every thousandth byte with a changing value, as equal bytes would hide parts that were
    // swapped or repeated.
    for (qsizetype i = 0; i < package.size(); i += 1000)
        package[i] = char(i / 1000);
    // The first package is one byte longer than a part, so it needs two. "12345" in parts of 4
    // does too, which makes four requests: create, "1234", "5" and complete. They fail by status,
    // by a connection closed before or within the body, or by an exception.
    const struct {
        QByteArray content;
        int partSize;
        Answer failure;
        int lastFailure;
    } cases[] = {
        {package, S3::PartSize, {}, 0},   {"12345", 4, {{}, 500}, 4},         {"12345", 4, {"tag", 200, 0}, 4},
        {"12345", 4, {"tag", 200, 2}, 4}, {"12345", 4, {"Exception: no"}, 4},
    };
    for (const auto& [content, partSize, failure, lastFailure] : cases)
        for (int failAt = std::min(1, lastFailure); failAt <= lastFailure; ++failAt) {
            Stage stage;
            stage.Start<TestWindow>();
            QFile file(stage.Device().dataFolder + "/package");
            ASSERT_TRUE(file.open(QFile::WriteOnly));
            file.write(content);
            file.close();

            Store store{failAt, failure};
            ScriptServer server([&](const ScriptServer::Form& form) { return store(form); });
            std::vector<int> progress;
            S3PutObjectPartRequest request;
            request.Bucket = "packages";
            request.Key = "kopari";
            request.Tagging = S3TagSet{{{"Version", "2.0"}}};
            const auto keep = [&](const S3PutObjectPartRequest&, int percentage) { progress.push_back(percentage); };
            const S3::Handle upload =
                Window::RunRoutine(S3::UploadEnumerator(request, file.fileName(), partSize, keep));
            ASSERT_TRUE(RunWithNetwork(stage, [&] { return upload->Finished(); }));

            // 4 of 5 bytes make 80 percent, and 100 is held back until the upload is completed, so
            // all parts sent count as 99. A failure cuts the list: at request 3 it becomes 0, 80,
            // -1.
            std::vector<int> expected{0, failAt ? 80 : 99, 99, 100};
            if (failAt) {
                expected.resize(failAt - 1);
                expected.push_back(-1);
            }
            EXPECT_EQ(progress, expected) << "failed at " << failAt;
            // If the creation itself fails there is no upload to abort; after later failures the
            // abort must come last.
            EXPECT_EQ(store.functions.back(), failAt == 0   ? "CompleteMultipartUpload"
                                              : failAt == 1 ? "CreateMultipartUpload"
                                                            : "AbortMultipartUpload");
            if (failAt)
                continue;
            ASSERT_EQ(store.parts.size(), 2u);
            // EXPECT_TRUE keeps the whole package out of the message if this fails.
            EXPECT_TRUE(store.parts[0] + store.parts[1] == content);
            // QJsonObject sorts its keys, so the text can be compared as it is.
            EXPECT_EQ(store.completed, "{\"Bucket\":\"packages\",\"Key\":\"kopari\",\"MultipartUpload\":{\"Parts\":["
                                       "{\"ETag\":\"tag 1\",\"PartNumber\":1},{\"ETag\":\"tag 2\",\"PartNumber\":2}]},"
                                       "\"UploadId\":\"upload 1\"}");
        }
}

TEST(S3, TellsHowMuchOfADownloadHasCome) {
    // Percentages are rounded down: 2 of 3 bytes give 66. An empty object still reports 100 once,
    // and a connection closed after 4 of 8 bytes gives 50, then -1.
    const struct {
        Answer answer;
        int maxChunk;
        std::vector<int> progress;
    } cases[] = {
        {{"12345678"}, 2, {25, 50, 75, 100}},
        {{"123"}, 2, {66, 100}},
        {{}, 0, {100}},
        {{"12345678", 200, 4}, 4, {50, -1}},
        {{"no such object", 404}, 0, {-1}},
        {{"1", 200, 0}, 0, {-1}},
    };
    for (const auto& [answer, maxChunk, progress] : cases) {
        ScriptServer server([&](const ScriptServer::Form&) { return answer; });
        Stage stage;
        stage.Start<TestWindow>();
        std::vector<int> heard;
        QByteArray received;
        const S3::Handle download = Window::RunRoutine(S3::GetObjectEnumerator(
            {{"bucket"}, "key"},
            [&](auto&, const QByteArray& data, int percentage) {
                received += data;
                heard.push_back(percentage);
            },
            maxChunk));
        ASSERT_TRUE(RunWithNetwork(stage, [&] { return download->Finished(); }));
        EXPECT_EQ(heard, progress) << answer.body.data();
        // A broken download may have passed on some bytes already, so only a complete one is
        // compared.
        if (progress.back() == 100) {
            EXPECT_EQ(received, answer.body);
        }
    }
}

TEST(S3, FetchesFromTheAddressThatTheHubGives) {
    const QByteArray content(3 * 1024 * 1024, 'y');
    ScriptServer server([&](ScriptServer::Form form) {
        const QByteArray path = form[""], address = server.Address().toUtf8();
        // The script answers with an address on this same server; the second request then fetches
        // the object or, for "lost", meets a 404.
        if (path == "/utils/s3.php")
            return Answer{address + (form["Request"].contains("lost") ? "/lost" : "/object") + "?key=secret"};
        return path == "/object?key=secret" ? Answer{content} : Answer{{}, 404};
    });
    Stage stage;
    stage.Start<TestWindow>();
    for (const QString key : {"there", "lost"}) {
        qsizetype received = 0;
        int last = 0;
        const S3::Handle download =
            S3::GetObject({{"bucket"}, key}, [&](auto&, const QByteArray& data, int percentage) {
                received += data.size();
                last = percentage;
            });
        ASSERT_TRUE(RunWithNetwork(stage, [&] { return download->Finished(); }));
        EXPECT_EQ(received, key == "there" ? content.size() : 0);
        EXPECT_EQ(last, key == "there" ? 100 : -1);
    }
    EXPECT_TRUE(stage.ErrorLog().contains("Http Error"));
    // The failed address ends in ?key=secret, so the log may name the error but not the whole
    // address.
    EXPECT_FALSE(stage.ErrorLog().contains("secret"));
}

TEST(S3, AsksForDescriptionsOneAfterTheOther) {
    int underway = 0;
    ScriptServer server([&](const ScriptServer::Form& form) {
        // Counts up when a request arrives and down when its answer is told, so a second request
        // sent too early makes 2.
        EXPECT_EQ(++underway, 1);
        return form.at("Request").contains("lost")
                   ? Answer{"Exception: NoSuchKey"}
                   : Answer{"{\"content-length\":\"12\",\"last-modified\":\"2026-03-02T09:00:00Z\"}"};
    });
    Stage stage;
    stage.Start<TestWindow>();
    QStringList heard;
    for (const QString key : {"a", "lost", "c"})
        S3::EnqueueMetadataRequest(
            {{"bucket"}, key}, [&](const S3ObjectRequest& request, const S3Object* object, const QString& error) {
                --underway;
                // Without an object there is an error instead. The one for "lost" must not keep
                // "c" from being asked.
                heard +=
                    request.Key + ' ' +
                    (object ? QString::number(object->Size) + ' ' + object->LastModified.toString(Qt::ISODate) : error);
            });
    ASSERT_TRUE(RunWithNetwork(stage, [&] { return heard.size() == 3; }));
    EXPECT_EQ(heard,
              QStringList({"a 12 2026-03-02T09:00:00Z", "lost Exception: NoSuchKey", "c 12 2026-03-02T09:00:00Z"}));
}

}

}
