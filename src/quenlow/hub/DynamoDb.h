#pragma once

#include "hub/HubFields.h"
#include "hub/HubScript.h"

#include <limits>

namespace Quenlow {

struct DynamoRequest {
    QString TableName;
    HUB_FIELDS(TableName)
};

struct DynamoQueryRequest : DynamoRequest {
    QString IndexName;
    int Limit = std::numeric_limits<int>::max();
    QString KeyConditionExpression;
    std::optional<QJsonObject> ExpressionAttributeValues;
    HUB_FIELDS(TableName, IndexName, Limit, KeyConditionExpression, ExpressionAttributeValues)
};

struct DynamoBatchGetItemRequest : DynamoRequest {
    QJsonObject Keys;
    std::optional<std::vector<QString>> AttributesToGet;
    HUB_FIELDS(TableName, Keys, AttributesToGet)
};

struct DynamoUpdateItemRequest : DynamoRequest {
    QJsonObject Key;
    /// For each attribute an `Action`, "PUT", and its `Value`.
    QJsonObject AttributeUpdates;
    HUB_FIELDS(TableName, Key, AttributeUpdates)
};

struct DynamoPutItemRequest : DynamoRequest {
    QJsonObject Item;
    HUB_FIELDS(TableName, Item)
};

struct DynamoDeleteItemRequest : DynamoRequest {
    QJsonObject Key;
    QString KeyConditionExpression;
    std::optional<QJsonObject> ExpressionAttributeValues;
    HUB_FIELDS(TableName, Key, KeyConditionExpression, ExpressionAttributeValues)
};

/// The hub's store of tables whose items are found by a key. Its values tell their type: `{"S": "a text"}`,
/// `{"BOOL": true}`, `{"L": [{"S": "a"}]}`, `{"SS": ["a", "b"]}`.
class DynamoDb {
public:
    using Handle = Ref<Engine::RunningRoutine>;

    static QJsonObject Text(const QString& text) { return {{"S", text}}; }

    // Each item is a line; see `HubScript::Lines`.
    static Handle Scan(const DynamoRequest& request, HubScript::Result result);
    static Handle Query(const DynamoQueryRequest& request, HubScript::Result result);
    /// Items whose attribute compares so with the text, such as `Query("words", {}, "language", "=", "en", 10, ...)`.
    static Handle Query(const QString& table, const QString& indexName, const QString& attribute,
                        const QString& comparison, const QString& text, int limit, HubScript::Result result);
    static Handle BatchGetItem(const DynamoBatchGetItemRequest& request, HubScript::Result result);
    static Handle BatchGetItem(const QString& table, const QString& keyName, const QString& keyValue,
                               HubScript::Result result);

    static Handle PutItem(const DynamoPutItemRequest& request, HubScript::SuccessResult result);
    static Handle UpdateItem(const DynamoUpdateItemRequest& request, HubScript::SuccessResult result);
    static Handle UpdateItem(const QString& table, const QString& keyName, const QString& keyValue,
                             const QString& fieldName, const QString& fieldValue, HubScript::SuccessResult result);
    static Handle DeleteItem(const DynamoDeleteItemRequest& request, HubScript::SuccessResult result);
    static Handle DeleteItem(const QString& table, const QString& keyName, const QString& keyValue,
                             HubScript::SuccessResult result);
};

}
