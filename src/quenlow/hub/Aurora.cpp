#include "hub/Aurora.h"

#include "engine/Scene.h"
#include "files/Error.h"
#include "hub/HubScript.h"
#include "hub/HubUtils.h"

#include <QJsonArray>
#include <QJsonDocument>

namespace Quenlow {

namespace {

/// As the hub takes it: flags are 1 or 0, dates are texts, and only what is absent is null.
QVariant Plain(const QVariant& value) {
    switch (value.typeId()) {
    case QMetaType::Bool:
        return value.toInt();
    case QMetaType::QDateTime:
        return value.toDateTime().isValid() ? HubUtils::ToSql(value.toDateTime()) : QVariant();
    case QMetaType::QString:
        return value.toString().isNull() ? QStringLiteral("") : value;
    default:
        return value;
    }
}

QChar TypeOf(const QVariant& value) {
    switch (value.typeId()) {
    case QMetaType::Int:
    case QMetaType::Short:
    case QMetaType::UChar:
    case QMetaType::QChar:
        return 'i';
    case QMetaType::Double:
        return 'd';
    default:
        return 's';
    }
}

Engine::HttpForm FormOf(const AuroraRequest& request) {
    Engine::HttpForm form{{{"Database", request.Database()}, {"Query", request.Query()}}, {}, {}};
    if (request.HasParams()) {
        const QJsonDocument values(QJsonArray::fromVariantList(request.ParamList()));
        form.fields.emplace_back("ParamTypes", request.ParamTypes());
        form.fields.emplace_back("ParamList", QString::fromUtf8(values.toJson(QJsonDocument::Compact)));
    } else if (!request.IfNotExists().isEmpty()) {
        form.fields.emplace_back("IfNotExists", request.IfNotExists());
    }
    return form;
}

}

AuroraRequest::AuroraRequest(const QString& database, const QString& query, const QVariantList& values)
    : _database(database), _query(query), _hasParams(!values.isEmpty()) {
    for (const QVariant& value : values) {
        _paramList.push_back(Plain(value));
        _paramTypes += TypeOf(_paramList.back());
    }
}

AuroraRequest::AuroraRequest(const QString& database, const QString& query, const QString& paramTypes,
                             const QVariantList& values)
    : AuroraRequest(database, query, values) {
    _hasParams = true;
    const QString actual = std::exchange(_paramTypes, paramTypes);
    if (paramTypes.size() != values.size()) {
        Error::WriteLine("AuroraRequest paramTypes length different than paramList! " + query + "  " + paramTypes);
        return;
    }
    QString wrong;
    for (qsizetype i = 0; i < values.size(); ++i) {
        const bool isNullText = paramTypes[i] == 's' && !_paramList[i].isValid();
        const bool isText = _paramList[i].typeId() == QMetaType::QString;
        if (QStringLiteral("sid").contains(paramTypes[i]) && !isNullText &&
            (paramTypes[i] != actual[i] || isText != (actual[i] == 's')))
            wrong += QString::number(i) + paramTypes[i] + ' ';
    }
    if (!wrong.isEmpty())
        Error::WriteLine("AuroraRequest paramTypes different than paramList types! " + query + "  " + paramTypes +
                         "  pos " + wrong);
}

AuroraRequest AuroraRequest::WithInsert(const QString& database, const QString& query, const QString& ifNotExists) {
    AuroraRequest request(database, query);
    request._ifNotExists = ifNotExists;
    return request;
}

Ref<Engine::RunningRoutine> Aurora::Query(AuroraRequest request, QueryResult result) {
    return Engine::Scene::RunRoutine(QueryEnumerator(std::move(request), std::move(result)));
}

Engine::Routine Aurora::QueryEnumerator(AuroraRequest request, QueryResult result) {
    const Engine::HttpForm form = FormOf(request);
    return HubScript::Lines("/utils/aurora.php", form, [request, result](const QString& line, const QString& error) {
        if (!result)
            return;
        if (line.isEmpty())
            return result(request, {}, error);
        // The line itself may hold a password, and whoever is told of an error logs it.
        const QJsonObject row = QJsonDocument::fromJson(line.toUtf8()).object();
        result(request, row, row.isEmpty() ? QStringLiteral("Unreadable row") : QString());
    });
}

}
