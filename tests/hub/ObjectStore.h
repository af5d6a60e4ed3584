#pragma once

#include "hub/WebServer.h"

#include <QJsonArray>
#include <QJsonObject>

#include <map>

namespace HubServer {

/// The hub's files, such as pictures of students and updates: a folder for each bucket, with a file for each key.
class ObjectStore {
public:
    explicit ObjectStore(const QString& folder) : _folder(folder) {}

    /// Carries out the function that a form names. Throws `std::runtime_error` with what the store complains of.
    Reply Run(const Request& form, const QString& hubAddress);
    /// The file behind an address that `Run` has given.
    Reply Download(const QString& path) const;

    void Put(const QString& bucket, const QString& key, const QByteArray& content, const QJsonValue& tagSet = {});
    QByteArray Get(const QString& bucket, const QString& key) const;

private:
    struct Upload {
        QJsonValue tagSet;
        std::map<int, QByteArray> parts;
    };

    QString PathOf(const QString& bucket, const QString& key) const;
    QByteArray List(const QString& bucket) const;
    QByteArray Head(const QString& bucket, const QString& key) const;
    Upload& UploadOf(const QJsonObject& request);
    void Complete(const QJsonObject& request);

    QString _folder;
    /// By the path of the object.
    std::map<QString, QJsonArray> _tags;
    std::map<QString, Upload> _uploads;
    int _uploadCount = 0;
};

}
