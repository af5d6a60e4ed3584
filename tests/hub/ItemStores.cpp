/*
 * Keeps two stores in memory and answers forms that name a function and carry a JSON request.
 * ItemStore finds items by domain and name and has a small query language; KeyValueStore keeps a
 * plain list for each table and finds items by comparing attributes. Both give items as one line
 * of JSON each, and throw for a request they can't carry out. Domains and tables come into being
 * when a request first names them.
 */
#include "hub/ItemStores.h"

#include <QJsonDocument>
#include <QRegularExpression>

#include <algorithm>
#include <stdexcept>

namespace HubServer {

namespace {

QByteArray Line(const QJsonObject& row) {
    return QJsonDocument(row).toJson(QJsonDocument::Compact) + '\n';
}

/// The item with a type for each value, also for values that come without one.
QJsonObject Typed(QJsonObject item) {
    // "a" becomes {"S": "a"} and 5 becomes {"N": "5"}. Objects stay as they are, so an item that
    // has its types already isn't wrapped twice.
    for (auto value = item.begin(); value != item.end(); ++value) {
        if (value->isString())
            *value = QJsonObject{{"S", *value}};
        else if (value->isDouble())
            *value = QJsonObject{{"N", value->toVariant().toString()}};
        else if (value->isBool())
            *value = QJsonObject{{"BOOL", *value}};
    }
    return item;
}

// A missing attribute differs from any wanted value, even null. With no wanted values every item
// matches.
bool Has(const QJsonObject& item, const QJsonObject& values) {
    return std::ranges::all_of(values.keys(), [&](const QString& name) { return item[name] == values[name]; });
}

}

Reply ItemStore::Run(const Request& form) {
    const QByteArray function = form["Function"];
    const QJsonObject request = QJsonDocument::fromJson(form["Request"]).object();
    // A selection names its domain inside the expression, so it has to branch off before the
    // lookup below, which would add a domain.
    if (function.startsWith("Select"))
        return {Select(request["SelectExpression"].toString())};

    auto& domain = _domains[request["DomainName"].toString()];
    const QString name = request["ItemName"].toString(), attribute = request["Attribute"].toString();
    if (function == "GetAttributes") {
        // Asks before it reads, since domain[name] alone would add an empty item.
        const QJsonObject item = domain.contains(name) ? domain[name] : QJsonObject();
        return {Line(attribute.isEmpty() ? item : QJsonObject{{attribute, item[attribute]}})};
    }
    if (function == "PutAttributes")
        Put(domain[name], request["Attributes"].toObject());
    else if (function == "DeleteAttributes")
        domain.erase(name);
    else
        throw std::runtime_error("Unknown function " + function.toStdString());
    return {};
}

void ItemStore::Put(QJsonObject& item, const QJsonObject& attributes) {
    for (const QString& name : attributes.keys()) {
        const QJsonValue value = attributes[name]["value"];
        if (attributes[name]["replace"].toBool() || !item.contains(name)) {
            item[name] = value;
            continue;
        }
        // Without "replace" values gather in a list without duplicates: "red" and then ["red",
        // "blue"] give ["red", "blue"]. Even "red" on "red" turns the text into a list of one.
        QJsonArray values = item[name].isArray() ? item[name].toArray() : QJsonArray{item[name]};
        for (const QJsonValue added : value.isArray() ? value.toArray() : QJsonArray{value})
            if (!values.contains(added))
                values.append(added);
        item[name] = values;
    }
}

QByteArray ItemStore::Select(const QString& expression) const {
    static const QRegularExpression form("^select (?<what>\\*|itemName\\(\\)) from (?<domain>\\S+)"
                                         "(?: where (?<name>\\S+) = '(?<value>.*)')?"
                                         "(?: order by (?<order>\\S+)(?<desc> desc)?)?(?: limit (?<limit>\\d+))?$");
    const QRegularExpressionMatch match = form.match(expression);
    // An expression that doesn't fit the pattern captures no domain, so it normally fails here
    // like an unknown domain.
    const auto domain = _domains.find(match.captured("domain"));
    if (domain == _domains.end())
        throw std::runtime_error("InvalidQueryExpression: " + expression.toStdString());

    const QString name = match.captured("name"), order = match.captured("order");
    std::vector<std::pair<QString, QJsonObject>> items;
    for (const auto& item : domain->second)
        if (name.isEmpty() || item.second[name] == match.captured("value"))
            items.push_back(item);
    // Values compare as texts, "10" before "9", and a missing one counts as empty. Equal ones keep
    // the order of their names from the map, until "desc" reverses them too.
    if (!order.isEmpty())
        std::ranges::stable_sort(items, {}, [&](const auto& item) { return item.second[order].toString(); });
    if (match.hasCaptured("desc"))
        std::ranges::reverse(items);
    // Has to follow the sorting, or the limit would keep the wrong items. The minimum keeps a
    // limit of 5 from padding 2 items with empty ones.
    if (match.hasCaptured("limit"))
        items.resize(std::min(items.size(), size_t(match.captured("limit").toInt())));

    QByteArray lines;
    for (const auto& [name, attributes] : items) {
        QJsonObject row{{"DomainName", domain->first}, {"Name", name}};
        if (match.captured("what") == "*")
            row["Attributes"] = attributes;
        lines += Line(row);
    }
    return lines;
}

Reply KeyValueStore::Run(const Request& form) {
    const QByteArray function = form["Function"];
    const QJsonObject request = QJsonDocument::fromJson(form["Request"]).object();
    std::vector<QJsonObject>& items = _tables[request["TableName"].toString()];

    // Stored items get their types the same way, so a plain key still equals them.
    QJsonObject wanted = Typed(request[function == "BatchGetItem" ? "Keys" : "Key"].toObject());
    if (function == "Query") {
        // Takes just the form "id = :id", with single spaces. The value behind ":id" is used as it
        // comes, so it must bring its type.
        const QStringList condition = request["KeyConditionExpression"].toString().split(' ');
        if (condition.size() != 3 || condition[1] != "=")
            throw std::runtime_error("ValidationException: Invalid KeyConditionExpression");
        wanted[condition[0]] = request["ExpressionAttributeValues"][condition[2]];
    }

    if (function == "PutItem") {
        items.push_back(Typed(request["Item"].toObject()));
    } else if (function == "DeleteItem") {
        std::erase_if(items, [&](const QJsonObject& item) { return Has(item, wanted); });
    } else if (function == "UpdateItem") {
        auto item = std::ranges::find_if(items, [&](const QJsonObject& item) { return Has(item, wanted); });
        // An update of an unknown item creates it from its key. The insertion may move the list,
        // hence the new iterator.
        if (item == items.end())
            item = items.insert(item, wanted);
        const QJsonObject updates = request["AttributeUpdates"].toObject();
        for (const QString& name : updates.keys())
            (*item)[name] = updates[name]["Value"];
    } else {
        // Any other function lists the matching items, or all when no key is given.
        QByteArray lines;
        int left = request["Limit"].toInt(INT_MAX);
        for (const QJsonObject& item : items)
            if (Has(item, wanted) && left-- > 0)
                lines += Line(item);
        return {lines};
    }
    return {};
}

}
