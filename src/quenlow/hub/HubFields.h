#pragma once

#include <QDateTime>
#include <QJsonArray>
#include <QJsonObject>
#include <QMap>
#include <QString>
#include <QStringList>

#include <optional>
#include <tuple>
#include <vector>

/// Lists the fields of a record once, in their order. Reading it, writing it and the statements about it follow from
/// the list. A field has the name under which the hub knows it.
#define HUB_FIELDS(...)                                                                                                \
    static const QStringList& FieldNames() {                                                                           \
        static const QStringList names = QStringLiteral(#__VA_ARGS__).remove(u' ').split(u',');                        \
        return names;                                                                                                  \
    }                                                                                                                  \
    auto Fields() {                                                                                                    \
        return std::tie(__VA_ARGS__);                                                                                  \
    }                                                                                                                  \
    auto Fields() const {                                                                                              \
        return std::tie(__VA_ARGS__);                                                                                  \
    }

namespace Quenlow {

template <class T>
concept HubRecord = requires(T record) {
    T::FieldNames();
    record.Fields();
};

/// Between records and the JSON that the hub speaks. An absent text is a null `QString`, an absent date an invalid one.
class HubJson {
public:
    // Fields that are missing, null or no such value stay as they are. Numbers and flags may come as text.
    static void Read(const QJsonValue& json, QString& value);
    static void Read(const QJsonValue& json, bool& value);
    static void Read(const QJsonValue& json, int& value);
    static void Read(const QJsonValue& json, qint64& value);
    static void Read(const QJsonValue& json, double& value);
    static void Read(const QJsonValue& json, QDateTime& value);
    template <class T>
    static void Read(const QJsonValue& json, std::optional<T>& value) {
        T read{};
        if (json.isNull() || json.isUndefined())
            return;
        Read(json, read);
        value = read;
    }
    template <class T>
    static void Read(const QJsonValue& json, std::vector<T>& values) {
        for (const QJsonValue& item : json.toArray())
            Read(item, values.emplace_back());
    }
    template <HubRecord Record>
    static void Read(const QJsonValue& json, Record& record) {
        const QJsonObject object = json.toObject();
        std::apply([&](auto&... fields) { ReadFields(object, Record::FieldNames(), fields...); }, record.Fields());
    }
    template <class Record>
    static Record To(const QJsonValue& json) {
        Record record;
        Read(json, record);
        return record;
    }

    // What is absent becomes undefined, and is left out of an object.
    static QJsonValue Write(const QString& value) { return value.isNull() ? QJsonValue::Undefined : QJsonValue(value); }
    static QJsonValue Write(bool value) { return value; }
    static QJsonValue Write(int value) { return value; }
    static QJsonValue Write(qint64 value) { return value; }
    static QJsonValue Write(double value) { return value; }
    static QJsonValue Write(const QDateTime& value);
    static QJsonValue Write(const QJsonValue& value) { return value; }
    static QJsonValue Write(const QJsonObject& value) { return value; }
    template <class T>
    static QJsonValue Write(const std::optional<T>& value) {
        return value ? Write(*value) : QJsonValue(QJsonValue::Undefined);
    }
    template <class T>
    static QJsonValue Write(const std::vector<T>& values) {
        QJsonArray array;
        for (const T& value : values)
            array.append(Write(value));
        return array;
    }
    template <class T>
    static QJsonValue Write(const QMap<QString, T>& values) {
        QJsonObject object;
        for (auto value = values.begin(); value != values.end(); ++value)
            object.insert(value.key(), Write(value.value()));
        return object;
    }
    template <HubRecord Record>
    static QJsonValue Write(const Record& record) {
        QJsonObject object;
        qsizetype next = 0;
        const auto add = [&](const QJsonValue& value) {
            const QString& name = Record::FieldNames()[next++];
            if (!value.isUndefined())
                object.insert(name, value);
        };
        std::apply([&](const auto&... fields) { (add(Write(fields)), ...); }, record.Fields());
        return object;
    }

    /// How the hub calls a field where it has another name for it.
    static QString OtherName(const QString& field);
    /// One line without white space.
    static QString Text(const QJsonValue& json);

private:
    template <class... Fields>
    static void ReadFields(const QJsonObject& object, const QStringList& names, Fields&... fields) {
        qsizetype next = 0;
        (Read(Member(object, names[next++]), fields), ...);
    }
    static QJsonValue Member(const QJsonObject& object, const QString& field);
};

}
