/*
 * Plays the hub for tests: it answers web requests from a database and several stores, and lets a
 * test fill and read these directly. Answer sends each request by its path to the store in charge
 * and turns what a store throws into text. The functions for tests go through Query, which throws
 * on a database error. Both sides share the same stores, so Query and PutObject do their work
 * inside the server's Between.
 */
#include "hub/TestHub.h"

#include "users/EncryptedPreference.h"

#include <QJsonDocument>
#include <QUuid>

#include <stdexcept>

namespace Quenlow {

using HubServer::Reply;
using HubServer::Request;

TestHub::TestHub(int port)
    : _database(_folder.filePath("database")), _objects(_folder.filePath("objects")),
      _server(port, [this](const Request& request) { return Answer(request); }) {
    // Tells the rest of the process, and children started later, where the hub is.
    qputenv("KOPARI_HUB", Address().toUtf8());
}

TestHub::~TestHub() {
    // Another hub may have put its own address there since, which has to stay.
    if (qgetenv("KOPARI_HUB") == Address().toUtf8())
        qunsetenv("KOPARI_HUB");
}

QString TestHub::Address() const {
    return "http://127.0.0.1:" + QString::number(_server.Port());
}

QString TestHub::AddTeacher(const QString& username, const QString& password, const QString& email) {
    const QString id = QUuid::createUuid().toString(QUuid::WithoutBraces);
    // Query works in quenlow_software, so this table needs its database's name in front.
    Query("insert into quenlow_hub.users (user_id, username, email, password, creation_date) "
          "values (?, ?, ?, ?, utc_timestamp())",
          {id, username, email, EncryptedPreference::EncryptString(password)});
    return id;
}

QString TestHub::AddStudent(const QString& account, const QString& username) {
    const QString id = Value("select uuid()");
    Query("insert into students (student_id, username, hub_id) values (?, ?, ?)", {id, username, account});
    Query("insert into software_preferences (student_id, software_id, date) values (?, 'KOP', '0001-01-01')", {id});
    return id;
}

void TestHub::AddFamily(const QString& student, const QString& password, const QString& email) {
    // An unknown student changes no row and raises no error.
    Query("update students set home_password = ?, home_email = ? where student_id = ?",
          {password, EncryptedPreference::EncryptString(email), student});
}

std::vector<QJsonObject> TestHub::Query(const QString& statement, const QStringList& values) {
    HubServer::Database::Reply reply;
    _server.Between([&] {
        // Every value goes as text, three values as "sss", and the database converts it to the
        // column's type.
        reply = _database.Run("quenlow_software", statement, QString(values.size(), 's'),
                              QJsonArray::fromStringList(values));
    });
    // Thrown only after Between has returned, not inside the callback.
    if (!reply.error.isEmpty())
        throw std::runtime_error(reply.error.toStdString());
    return reply.rows;
}

QString TestHub::Value(const QString& statement, const QStringList& values) {
    const std::vector<QJsonObject> rows = Query(statement, values);
    // A JSON object sorts its names, so with several columns this is the first by name, not by
    // position; select just one. Null and no row both give an empty text.
    return rows.empty() || rows[0].isEmpty() ? QString() : rows[0].begin()->toVariant().toString();
}

void TestHub::PutObject(const QString& bucket, const QString& key, const QByteArray& content, const QJsonArray& tags) {
    _server.Between([&] { _objects.Put(bucket, key, content, tags); });
}

QByteArray TestHub::Object(const QString& bucket, const QString& key) {
    try {
        return _objects.Get(bucket, key);
    } catch (const std::runtime_error&) {
        // A missing object looks the same as an empty one.
        return {};
    }
}

Reply TestHub::Answer(const Request& request) {
    if (request.path.startsWith("/objects/"))
        return _objects.Download(request.path);
    if (request.path == "/utils/getip.php")
        return {"127.0.0.1"};
    // Accepts mail and error reports, and drops them.
    if (request.path == "/utils/email.php" || request.path == "/email_scripts/app_error.php")
        return {};
    try {
        if (request.path == "/utils/aurora.php")
            return {RunStatement(request)};
        if (request.path == "/utils/s3.php")
            return _objects.Run(request, Address());
        if (request.path == "/utils/simpledb.php")
            return _items.Run(request);
        if (request.path == "/utils/dynamodb.php")
            return _keyValues.Run(request);
    } catch (const std::runtime_error& error) {
        // A complaint travels as the text of an ordinary answer, without the 404 that a missing
        // download or an unknown path gets.
        return {"Exception: " + QByteArray(error.what()) + '\n'};
    }
    return {"<html><body>404 Not Found</body></html>\n", 404};
}

QByteArray TestHub::RunStatement(const Request& form) {
    const auto run = [&](const QByteArray& statement) {
        const HubServer::Database::Reply reply = _database.Run(form["Database"], statement, form["ParamTypes"],
                                                               QJsonDocument::fromJson(form["ParamList"]).array());
        if (!reply.error.isEmpty())
            throw std::runtime_error(reply.error.toStdString());
        return reply.rows;
    };
    std::vector<QJsonObject> rows = run(form["Query"]);
    // Adds what the query didn't find, then asks again. Both statements get the same values, so
    // they need equally many question marks. A statement that changes rows reports a count as its
    // row and doesn't come here.
    if (rows.empty() && !form["IfNotExists"].isEmpty()) {
        run(form["IfNotExists"]);
        rows = run(form["Query"]);
    }
    QByteArray lines;
    for (const QJsonObject& row : rows)
        lines += QJsonDocument(row).toJson(QJsonDocument::Compact) + '\n';
    return lines;
}

}
