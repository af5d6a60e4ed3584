#include "hub/DynamoDb.h"

#include "engine/Scene.h"

namespace Quenlow {

namespace {

const QString Script = QStringLiteral("/utils/dynamodb.php");

template <class Request>
DynamoDb::Handle Lines(const QString& function, const Request& request, HubScript::Result result) {
    const Engine::HttpForm form = HubScript::Function(function, HubJson::Write(request));
    return Engine::Scene::RunRoutine(HubScript::Lines(Script, form, std::move(result)));
}

template <class Request>
DynamoDb::Handle Do(const QString& function, const Request& request, HubScript::SuccessResult result) {
    return HubScript::Do(Script, HubScript::Function(function, HubJson::Write(request)), std::move(result));
}

}

DynamoDb::Handle DynamoDb::Scan(const DynamoRequest& request, HubScript::Result result) {
    return Lines("Scan", request, std::move(result));
}

DynamoDb::Handle DynamoDb::Query(const DynamoQueryRequest& request, HubScript::Result result) {
    return Lines("Query", request, std::move(result));
}

DynamoDb::Handle DynamoDb::Query(const QString& table, const QString& indexName, const QString& attribute,
                                 const QString& comparison, const QString& text, int limit, HubScript::Result result) {
    const QString condition = attribute + ' ' + comparison + " :exp";
    return Query({{table}, indexName, limit, condition, QJsonObject{{":exp", Text(text)}}}, std::move(result));
}

DynamoDb::Handle DynamoDb::BatchGetItem(const DynamoBatchGetItemRequest& request, HubScript::Result result) {
    return Lines("BatchGetItem", request, std::move(result));
}

DynamoDb::Handle DynamoDb::BatchGetItem(const QString& table, const QString& keyName, const QString& keyValue,
                                        HubScript::Result result) {
    return BatchGetItem({{table}, {{keyName, Text(keyValue)}}, {}}, std::move(result));
}

DynamoDb::Handle DynamoDb::PutItem(const DynamoPutItemRequest& request, HubScript::SuccessResult result) {
    return Do("PutItem", request, std::move(result));
}

DynamoDb::Handle DynamoDb::UpdateItem(const DynamoUpdateItemRequest& request, HubScript::SuccessResult result) {
    return Do("UpdateItem", request, std::move(result));
}

DynamoDb::Handle DynamoDb::UpdateItem(const QString& table, const QString& keyName, const QString& keyValue,
                                      const QString& fieldName, const QString& fieldValue,
                                      HubScript::SuccessResult result) {
    const QJsonObject put{{"Action", "PUT"}, {"Value", Text(fieldValue)}};
    return UpdateItem({{table}, {{keyName, Text(keyValue)}}, {{fieldName, put}}}, std::move(result));
}

DynamoDb::Handle DynamoDb::DeleteItem(const DynamoDeleteItemRequest& request, HubScript::SuccessResult result) {
    return Do("DeleteItem", request, std::move(result));
}

DynamoDb::Handle DynamoDb::DeleteItem(const QString& table, const QString& keyName, const QString& keyValue,
                                      HubScript::SuccessResult result) {
    return DeleteItem({{table}, {{keyName, Text(keyValue)}}, {}, {}}, std::move(result));
}

}
