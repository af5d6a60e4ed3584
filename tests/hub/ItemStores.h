#pragma once

#include "hub/WebServer.h"

#include <QJsonArray>
#include <QJsonObject>

#include <map>

namespace HubServer {

/// Items by name in domains. An attribute is a text or a list of texts.
class ItemStore {
public:
    /// Carries out the function that a form names. Throws `std::runtime_error` with what the store complains of.
    Reply Run(const Request& form);

private:
    /// Understands "where" with one attribute that equals a text, "order by" and "limit".
    QByteArray Select(const QString& expression) const;
    static void Put(QJsonObject& item, const QJsonObject& attributes);

    std::map<QString, std::map<QString, QJsonObject>> _domains;
};

/// Tables of items whose values tell their type, as in {"S": "a text"}.
class KeyValueStore {
public:
    Reply Run(const Request& form);

private:
    std::map<QString, std::vector<QJsonObject>> _tables;
};

}
