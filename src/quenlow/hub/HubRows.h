#pragma once

#include "hub/Aurora.h"
#include "hub/HubFields.h"

namespace Quenlow {

/// A record that is a row of one of the hub's tables.
template <class T>
concept HubRow = HubRecord<T> && requires {
    T::DatabaseName;
    T::TableName;
};

/// Statements about one row, made from its record. Fields are named as in the record; without names all are meant.
///
///     HubUserPreferences row;
///     row.student_id = student;
///     const HubReply found = co_await HubRequest(HubRows::Find(row, {"student_id"}));
class HubRows {
public:
    /// The row that has the same keys.
    template <HubRow Row>
    static AuroraRequest Find(const Row& row, const QStringList& keys) {
        return Find(Row::DatabaseName, Row::TableName, Values(row), keys);
    }
    template <HubRow Row>
    static AuroraRequest Insert(const Row& row, const QStringList& fields = {}) {
        return Insert(Row::DatabaseName, Row::TableName, Values(row), fields);
    }
    /// Changes the row that has the same keys. Without names, all fields that aren't keys are written.
    template <HubRow Row>
    static AuroraRequest Update(const Row& row, const QStringList& keys, const QStringList& fields = {}) {
        return Update(Row::DatabaseName, Row::TableName, Values(row), keys, fields);
    }

private:
    using Columns = std::vector<std::pair<QString, QVariant>>;

    template <HubRow Row>
    static Columns Values(const Row& row) {
        Columns columns;
        const auto add = [&]<class Field>(const Field& field) {
            columns.emplace_back(Row::FieldNames()[qsizetype(columns.size())], Param(field));
        };
        std::apply([&](const auto&... fields) { (add(fields), ...); }, row.Fields());
        return columns;
    }
    template <class T>
    static QVariant Param(const T& value) {
        return QVariant::fromValue(value);
    }
    template <class T>
    static QVariant Param(const std::optional<T>& value) {
        return value ? Param(*value) : QVariant();
    }

    static AuroraRequest Find(const QString& database, const QString& table, const Columns& row,
                              const QStringList& keys);
    static AuroraRequest Insert(const QString& database, const QString& table, const Columns& row,
                                const QStringList& fields);
    static AuroraRequest Update(const QString& database, const QString& table, const Columns& row,
                                const QStringList& keys, const QStringList& fields);
    /// "a = ?, b = ?" for the named fields, in the record's order, and their values.
    static QString Assign(const Columns& row, const QStringList& fields, const QString& separator,
                          QVariantList& values);
};

}
