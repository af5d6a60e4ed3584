/*
 * Starts a private MariaDB process and talks to it through a socket file in its folder. The
 * constructor launches the server and lets Connect retry until it answers, and that one connection
 * then serves every statement. Run packs statement and values into a single SQL text, with Literal
 * and Quoted writing the values, and Rows turns the result into JSON objects. Error, result and
 * row count belong to the connection's last statement, so they are read before the next is sent,
 * and callers must take turns.
 */
#include "hub/Database.h"

#include <mysql.h>
#include <sys/prctl.h>
#include <unistd.h>

#include <QDir>
#include <QFile>
#include <QStandardPaths>

#include <csignal>
#include <stdexcept>

namespace HubServer {

namespace {

QString ServerProgram() {
    const QString inPath = QStandardPaths::findExecutable("mariadbd");
    return inPath.isEmpty() ? "/usr/sbin/mariadbd" : inPath;
}

/// Without InnoDB, privileges, a network and care for power cuts it is ready in a tenth of a second, tables included.
QStringList ServerOptions(const QString& folder, const QString& socket) {
    // The server heeds --no-defaults only in first place. The wait timeout, 365 days in seconds,
    // keeps an idle connection open, as nothing reconnects after the constructor.
    QStringList options{"--no-defaults",
                        "--datadir=" + folder,
                        "--socket=" + socket,
                        "--tmpdir=" + folder,
                        "--log-error=" + folder + "/errors.log",
                        "--init-file=" HUB_TABLES,
                        "--skip-networking",
                        "--skip-grant-tables",
                        "--skip-innodb",
                        "--default-storage-engine=MyISAM",
                        "--sync-frm=0",
                        "--aria-sync-log-dir=NEVER",
                        "--aria-pagecache-buffer-size=1M",
                        "--key-buffer-size=1M",
                        "--performance-schema=OFF",
                        "--wait-timeout=31536000",
                        "--character-set-server=utf8mb4",
                        "--collation-server=utf8mb4_general_ci",
                        "--sql-mode=STRICT_ALL_TABLES,ERROR_FOR_DIVISION_BY_ZERO,NO_ENGINE_SUBSTITUTION"};
    // MariaDB refuses to run as root unless told to by name.
    if (geteuid() == 0)
        options << "--user=root";
    return options;
}

}

Database::Database(const QString& folder) : _connection(nullptr, mysql_close) {
    QDir().mkpath(folder);
    _server.setStandardOutputFile(QProcess::nullDevice());
    _server.setStandardErrorFile(QProcess::nullDevice());
    // Runs in the child before the server's program replaces it, and the setting outlives that.
    // Linux ties the signal to the thread that started the child, so that thread has to live as
    // long as the database.
    _server.setChildProcessModifier([] { prctl(PR_SET_PDEATHSIG, SIGKILL); });
    const QString socket = folder + "/socket";
    _server.start(ServerProgram(), ServerOptions(folder, socket));
    try {
        Connect(socket);
    } catch (const std::runtime_error& error) {
        // The server's output is discarded, so its log is the one place that tells why it ended.
        QFile log(folder + "/errors.log");
        log.open(QFile::ReadOnly);
        throw std::runtime_error(error.what() + log.readAll().toStdString());
    }
}

Database::~Database() {
    // Says goodbye while the server still runs; the wait then reaps the killed process.
    _connection.reset();
    _server.kill();
    _server.waitForFinished();
}

void Database::Connect(const QString& socket) {
    if (!_server.waitForStarted())
        throw std::runtime_error("MariaDB can't be started: " + _server.errorString().toStdString());
    while (true) {
        // One that couldn't connect has lost its options.
        _connection.reset(mysql_init(nullptr));
        mysql_options(_connection.get(), MYSQL_SET_CHARSET_NAME, "utf8mb4");
        if (mysql_real_connect(_connection.get(), nullptr, "root", nullptr, nullptr, 0, socket.toUtf8(), 0))
            return;
        // Pauses up to 5 ms between attempts, and also notices when the server has ended, without
        // which the loop would go on forever.
        _server.waitForFinished(5);
        if (_server.state() == QProcess::NotRunning)
            throw std::runtime_error("MariaDB ended at its start.\n");
    }
}

Database::Reply Database::Run(const QString& database, const QString& statement, const QString& types,
                              const QJsonArray& values) {
    if (types.size() != values.size())
        return {{}, "Number of variables doesn't match number of parameters in prepared statement"};
    // With "select ?", "i" and 5 this becomes: execute immediate 'select ?' using 5.
    QByteArray query = "execute immediate " + Quoted(statement);
    for (int i = 0; i < values.size(); ++i)
        query += (i ? ", " : " using ") + Literal(types[i], values[i]);
    if (mysql_select_db(_connection.get(), database.toUtf8()) ||
        mysql_real_query(_connection.get(), query.constData(), query.size()))
        return {{}, mysql_error(_connection.get())};
    // Without values numbers come back as text, with values as JSON numbers.
    return {Rows(values.isEmpty()), {}};
}

QByteArray Database::Quoted(const QString& text) const {
    const QByteArray plain = text.toUtf8();
    // At worst each byte gets a backslash, and a null ends the text: "it's" gets 2 * 4 + 1 = 9
    // bytes, of which 5 remain.
    QByteArray escaped(2 * plain.size() + 1, 0);
    escaped.resize(mysql_real_escape_string(_connection.get(), escaped.data(), plain.constData(), plain.size()));
    return "'" + escaped + "'";
}

QByteArray Database::Literal(QChar type, const QJsonValue& value) const {
    if (value.isNull())
        return "null";
    if (type == 'i')
        return QByteArray::number(value.toVariant().toLongLong());
    // 16 digits after the point make 17 in all, enough to restore any double exactly.
    if (type == 'd')
        return QByteArray::number(value.toVariant().toDouble(), 'e', 16);
    return Quoted(value.toVariant().toString());
}

std::vector<QJsonObject> Database::Rows(bool numbersAsText) const {
    const std::unique_ptr<MYSQL_RES, void (*)(MYSQL_RES*)> result(mysql_store_result(_connection.get()),
                                                                  mysql_free_result);
    // A statement without a result set, such as an update, ends here.
    if (!result)
        return {{{"affected_rows", qint64(mysql_affected_rows(_connection.get()))}}};
    std::vector<QJsonObject> rows;
    while (const MYSQL_ROW row = mysql_fetch_row(result.get())) {
        const unsigned long* const lengths = mysql_fetch_lengths(result.get());
        QJsonObject& object = rows.emplace_back();
        for (unsigned i = 0; i < mysql_num_fields(result.get()); ++i) {
            const MYSQL_FIELD& field = *mysql_fetch_field_direct(result.get(), i);
            const QString text = QString::fromUtf8(row[i], lengths[i]);
            const bool isNumber = IS_NUM(field.type) && !numbersAsText;
            object[field.name] = !row[i] ? QJsonValue() : isNumber ? QJsonValue(text.toDouble()) : QJsonValue(text);
        }
    }
    return rows;
}

}
