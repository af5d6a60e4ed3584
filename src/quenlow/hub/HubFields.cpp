#include "hub/HubFields.h"

#include "geometry/NumberUtils.h"
#include "hub/HubUtils.h"

#include <QJsonDocument>

namespace Quenlow {

namespace {

/// What fits into the type and can be written as a double.
template <class Number>
constexpr double Lowest = double(std::numeric_limits<Number>::lowest());
template <class Number>
constexpr double Highest = std::is_same_v<Number, qint64> ? 9e18 : double(std::numeric_limits<Number>::max());

/// Numbers and flags come as such, or as text.
template <class Number>
void ReadNumber(const QJsonValue& json, Number& value) {
    bool isNumber = false;
    const double number = json.toVariant().toDouble(&isNumber);
    if (isNumber)
        value = Number(NumberUtils::RangeCheck(number, Lowest<Number>, Highest<Number>));
}

}

QString HubJson::OtherName(const QString& field) {
    static const QMap<QString, QString> names{
        {"transportation_id", "tranportation_id"}, {"Size", "content-length"}, {"LastModified", "last-modified"}};
    return names.value(field, field);
}

QJsonValue HubJson::Member(const QJsonObject& object, const QString& field) {
    return object.value(object.contains(field) ? field : OtherName(field));
}

void HubJson::Read(const QJsonValue& json, QString& value) {
    if (json.isNull() || json.isUndefined())
        return;
    // An empty text isn't an absent one.
    value = json.toVariant().toString();
    if (value.isNull())
        value = QStringLiteral("");
}

void HubJson::Read(const QJsonValue& json, bool& value) {
    int number = value;
    ReadNumber(json, number);
    value = number == 1;
}

void HubJson::Read(const QJsonValue& json, int& value) {
    ReadNumber(json, value);
}

void HubJson::Read(const QJsonValue& json, qint64& value) {
    ReadNumber(json, value);
}

void HubJson::Read(const QJsonValue& json, double& value) {
    ReadNumber(json, value);
}

void HubJson::Read(const QJsonValue& json, QDateTime& value) {
    // The store of files writes its dates as web servers do, with a time zone whose name Qt doesn't know.
    const QString text = json.toString();
    const QDateTime date = HubUtils::FromSql(text);
    const QDateTime webDate = QDateTime::fromString(QString(text).replace(" GMT", " +0000"), Qt::RFC2822Date);
    if (webDate.isValid())
        value = webDate.toUTC();
    else if (date != HubUtils::Never() || text == HubUtils::ToSql(date))
        value = date;
}

QJsonValue HubJson::Write(const QDateTime& value) {
    return value.isValid() ? HubUtils::ToSql(value) : QJsonValue(QJsonValue::Undefined);
}

QString HubJson::Text(const QJsonValue& json) {
    const QJsonDocument document = json.isArray() ? QJsonDocument(json.toArray()) : QJsonDocument(json.toObject());
    return QString::fromUtf8(document.toJson(QJsonDocument::Compact));
}

}
