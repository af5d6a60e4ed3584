#pragma once

#include <QJsonArray>
#include <QJsonObject>
#include <QProcess>

#include <memory>
#include <vector>

struct st_mysql;

namespace HubServer {

/// The hub's database: a MariaDB of its own, which keeps its data and its socket in a folder, is reached by nobody
/// else, and ends with this process, however that ends.
class Database {
public:
    /// What a statement gave: its rows, or the database's complaint.
    struct Reply {
        std::vector<QJsonObject> rows;
        QString error;
    };

    /// Throws `std::runtime_error` when the database doesn't start.
    explicit Database(const QString& folder);
    ~Database();

    /// Runs a statement with a value for each "?" in it, and a letter for each value: "s" text, "i" integer, "d"
    /// double. One that changes rows gives a row that tells how many.
    Reply Run(const QString& database, const QString& statement, const QString& types = {},
              const QJsonArray& values = {});

private:
    void Connect(const QString& socket);
    QByteArray Quoted(const QString& text) const;
    QByteArray Literal(QChar type, const QJsonValue& value) const;
    /// The rows of the statement that ran last.
    std::vector<QJsonObject> Rows(bool numbersAsText) const;

    QProcess _server;
    std::unique_ptr<st_mysql, void (*)(st_mysql*)> _connection;
};

}
