#pragma once

#include "hub/HubFields.h"
#include "hub/HubScript.h"

namespace Quenlow {

struct SimpleDbSelectRequest {
    QString SelectExpression;
    HUB_FIELDS(SelectExpression)
};

struct GetAttributesRequest {
    QString DomainName, ItemName;
    /// Null for all.
    QString Attribute;
    bool ConsistentRead = false;
    HUB_FIELDS(DomainName, ItemName, Attribute, ConsistentRead)
};

struct SimpleDbAttribute {
    /// A text, a number or a list of texts.
    QJsonValue value;
    /// Takes the place of what is stored, instead of being added to it.
    std::optional<bool> replace;
    HUB_FIELDS(value, replace)
};

struct PutAttributesRequest {
    QString DomainName, ItemName;
    QMap<QString, SimpleDbAttribute> Attributes;
    HUB_FIELDS(DomainName, ItemName, Attributes)
};

struct DeleteAttributesRequest {
    QString DomainName, ItemName;
    HUB_FIELDS(DomainName, ItemName)
};

/// The hub's store of items, which have a name in a domain and attributes of their own. `SimpleDbItem` is one of them.
class SimpleDb {
public:
    using Handle = Ref<Engine::RunningRoutine>;

    static inline const QString Script = QStringLiteral("/utils/simpledb.php");

    // Each item is a line; see `HubScript::Lines`. Conditions and orders are written as the store wants them, and may
    // be empty; a limit below 1 is none.
    static Handle SelectWithExpression(const QString& domain, HubScript::Result result, const QString& where = {},
                                       const QString& orderBy = {}, int limit = 0);
    static Handle SelectNamesWithExpression(const QString& domain, HubScript::Result result, const QString& where = {},
                                            const QString& orderBy = {}, int limit = 0);
    static Handle Select(const QString& expression, HubScript::Result result);

    /// All attributes as one JSON object.
    static Handle GetAttributes(const GetAttributesRequest& request, HubScript::Result result);
    static Handle PutAttributes(const PutAttributesRequest& request, HubScript::SuccessResult result);
    static Handle DeleteAttributes(const DeleteAttributesRequest& request, HubScript::SuccessResult result);
};

}
