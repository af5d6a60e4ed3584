#pragma once

#include "hub/Database.h"
#include "hub/ItemStores.h"
#include "hub/ObjectStore.h"
#include "hub/WebServer.h"

#include <QTemporaryDir>

#include <climits>

namespace Quenlow {

using HubFailure = HubServer::Failure;

/// A hub of one's own: the database, the store of files and the scripts that the program speaks to. It is ready in a
/// fifth of a second, is reached from this machine only, and leaves nothing behind. While it lives, the program in this
/// process uses it.
///
///     TestHub hub;
///     const QString account = hub.AddTeacher("Ms Smith", "secret");
///     const QString student = hub.AddStudent(account, "Ann");
///     ... the program logs in and out ...
///     EXPECT_EQ(hub.Value("select count(*) from results where student_id = ?", {student}), "1");
class TestHub {
public:
    /// Port 0 takes a free one. Throws `std::runtime_error` when the hub can't start.
    explicit TestHub(int port = 0);
    ~TestHub();

    /// "http://127.0.0.1:" and the port.
    QString Address() const;

    // Accounts, as the hub's own pages make them.

    /// Gives the id of the account. Its user can also log in with the address.
    QString AddTeacher(const QString& username, const QString& password, const QString& email = {});
    /// Gives the id of the student, who may use the program on all devices of the account.
    QString AddStudent(const QString& account, const QString& username);
    /// Lets the student's family log in, with the address or with the first eight characters of the student's id.
    void AddFamily(const QString& student, const QString& password, const QString& email = {});

    // The database, asked directly: none of this counts as a request. Each "?" takes the next value. Accounts are in
    // `quenlow_hub.users`, what belongs to students needs no such prefix. Throws `std::runtime_error` for a statement
    // that the database refuses.

    std::vector<QJsonObject> Query(const QString& statement, const QStringList& values = {});
    /// The one value that a statement asks for, as text; empty without a row or for a null.
    QString Value(const QString& statement, const QStringList& values = {});

    // The store of files.

    void PutObject(const QString& bucket, const QString& key, const QByteArray& content, const QJsonArray& tags = {});
    /// Empty when there's no such object.
    QByteArray Object(const QString& bucket, const QString& key);

    // Failures. The next request is number 1; only the last of these calls holds.

    /// This request fails, and no other. When it's refused, though, all are until `Recover`.
    void FailAt(int request, HubFailure how) { _server.Fail(how, request, request); }
    /// All requests from this one on fail, until `Recover`.
    void FailFrom(int request, HubFailure how) { _server.Fail(how, request, INT_MAX); }
    void Recover() { _server.Recover(); }

    // What the program has asked. A refused request has never come.

    std::vector<HubServer::Request> Requests() const { return _server.Requests(); }
    int RequestCount() const { return int(Requests().size()); }
    void ForgetRequests() { _server.ForgetRequests(); }

private:
    HubServer::Reply Answer(const HubServer::Request& request);
    QByteArray RunStatement(const HubServer::Request& form);

    QTemporaryDir _folder;
    HubServer::Database _database;
    HubServer::ObjectStore _objects;
    HubServer::ItemStore _items;
    HubServer::KeyValueStore _keyValues;
    /// Last, so that it stops before what it answers with.
    HubServer::WebServer _server;
};

}
