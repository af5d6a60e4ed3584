#pragma once

#include "engine/Routine.h"

#include <QJsonObject>
#include <QString>
#include <QVariantList>

#include <functional>

namespace Quenlow {

/// One statement for the hub's databases. Values never stand in its text: each "?" takes the next one of the list.
class AuroraRequest {
public:
    /// Accounts and their logs.
    static inline const QString Hub = QStringLiteral("quenlow_hub");
    /// Students, their settings, results and minutes of use.
    static inline const QString Software = QStringLiteral("quenlow_software");

    /// Texts, integers, doubles, flags and dates; an empty `QVariant` is null, an empty text is a text.
    AuroraRequest(const QString& database, const QString& query, const QVariantList& values = {});
    /// With the type of each value: "s" text, "i" integer, "d" double. A mismatch is logged and sent all the same.
    AuroraRequest(const QString& database, const QString& query, const QString& paramTypes, const QVariantList& values);
    /// Without values. The second statement runs when the first one finds no row; better is `HubFindOrInsert`.
    static AuroraRequest WithInsert(const QString& database, const QString& query, const QString& ifNotExists);

    const QString& Database() const { return _database; }
    const QString& Query() const { return _query; }
    const QString& ParamTypes() const { return _paramTypes; }
    const QVariantList& ParamList() const { return _paramList; }
    const QString& IfNotExists() const { return _ifNotExists; }
    bool HasParams() const { return _hasParams; }

private:
    QString _database, _query, _paramTypes, _ifNotExists;
    QVariantList _paramList;
    bool _hasParams = false;
};

/// The hub's databases, reached through a script on its web server. Routines have it easier with `HubRequest`.
class Aurora {
public:
    /// Called for each row and each error of the reply, then once with neither. When there is no reply, the only call
    /// is the one that tells why.
    using QueryResult = std::function<void(const AuroraRequest& request, const QJsonObject& row, const QString& error)>;

    /// Starts the request on the window.
    static Ref<Engine::RunningRoutine> Query(AuroraRequest request, QueryResult result);
    /// The same for a routine that runs it itself.
    static Engine::Routine QueryEnumerator(AuroraRequest request, QueryResult result);
};

}
