/*
 * Builds statements with a "?" in place of each value. The values have to be listed in the order
 * of their marks, so Assign and Insert collect both in the same pass over the record: its order
 * counts, not that of the names asked for.
 */
#include "hub/HubRows.h"

namespace Quenlow {

AuroraRequest HubRows::Find(const QString& database, const QString& table, const Columns& row,
                            const QStringList& keys) {
    QVariantList values;
    const QString where = Assign(row, keys, " and ", values);
    return AuroraRequest(database, "select * from " + table + " where " + where + " limit 1", values);
}

AuroraRequest HubRows::Insert(const QString& database, const QString& table, const Columns& row,
                              const QStringList& fields) {
    QStringList columns, marks;
    QVariantList values;
    for (const auto& [field, value] : row) {
        if (!fields.isEmpty() && !fields.contains(field))
            continue;
        columns += HubJson::OtherName(field);
        marks += "?";
        values += value;
    }
    return AuroraRequest(
        database, "insert into " + table + " (" + columns.join(", ") + ") values (" + marks.join(", ") + ")", values);
}

AuroraRequest HubRows::Update(const QString& database, const QString& table, const Columns& row,
                              const QStringList& keys, const QStringList& fields) {
    QStringList changed = fields;
    // This asks `fields` and not `changed`, which is no longer empty once the first name has been
    // added.
    for (const auto& [field, value] : row)
        if (fields.isEmpty() && !keys.contains(field))
            changed += field;
    QVariantList values;
    // The set part stands before the where part, so its values must be added first: for a = 1, b =
    // 2 with the key a, the text is "set b = ? where a = ?" and the values are 2, 1.
    const QString assignments = Assign(row, changed, ", ", values);
    const QString where = Assign(row, keys, " and ", values);
    return AuroraRequest(database, "update " + table + " set " + assignments + " where " + where, values);
}

QString HubRows::Assign(const Columns& row, const QStringList& fields, const QString& separator, QVariantList& values) {
    QStringList assignments;
    for (const auto& [field, value] : row) {
        if (!fields.contains(field))
            continue;
        assignments += HubJson::OtherName(field) + " = ?";
        values += value;
    }
    return assignments.join(separator);
}

}
