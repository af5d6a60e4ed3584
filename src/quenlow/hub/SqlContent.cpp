#include "hub/SqlContent.h"

#include "hub/HubUtils.h"

namespace Quenlow {

namespace {

QVariant TextOrNull(const QString& text) {
    return text.isEmpty() ? QVariant() : text;
}

QVariant NumberText(std::optional<int> number) {
    return number ? QString::number(*number) : QString();
}

/// "?, ?, ?"
QString Marks(qsizetype count) {
    return QStringList(count, "?").join(", ");
}

/// In a pattern, these signs stand for others.
QString Literally(QString text) {
    return text.replace('\\', "\\\\").replace('%', "\\%").replace('_', "\\_");
}

}

SqlContent::Handle SqlContent::ListWebLinksQuery(const QString& filter, Aurora::QueryResult result) {
    QString query = "select c.content_id, c.link_name, c.link_target_url, c.link_type_c, c.content_version "
                    "from content c left outer join link_types lt on c.link_type_c = lt.link_type_c "
                    "where c.link_target_url is not null";
    QVariantList values;
    if (!filter.trimmed().isEmpty()) {
        query += " and c.link_name like ?";
        values += '%' + Literally(filter) + '%';
    }
    return Aurora::Query(AuroraRequest(DatabaseName, query, values), std::move(result));
}

SqlContent::Handle SqlContent::InsertLink(const QString& name, int typeC, const QString& targetUrl,
                                          Aurora::QueryResult result) {
    return Insert({"link_name", "link_target_url", "link_type_c"}, {name, targetUrl, NumberText(typeC)},
                  std::move(result));
}

SqlContent::Handle SqlContent::UpdateLink(const QString& linkId, const QString& name, int typeC,
                                          const QString& targetUrl, Aurora::QueryResult result) {
    const QString query = "update content set link_name = ?, link_type_c = ?, link_target_url = ? where content_id = ?";
    return Aurora::Query(AuroraRequest(DatabaseName, query, {name, NumberText(typeC), targetUrl, linkId}),
                         std::move(result));
}

SqlContent::Handle SqlContent::ListFilesQuery(Aurora::QueryResult result) {
    const QString query = "select c.content_id, c.s3_key, c.content_version from content c where c.s3_key is not null";
    return Aurora::Query(AuroraRequest(DatabaseName, query), std::move(result));
}

SqlContent::Handle SqlContent::SelectS3FileQuery(const QString& s3Key, Aurora::QueryResult result) {
    if (s3Key.isEmpty())
        return nullptr;
    const QString query = "select content_id, s3_key, s3_display_name, s3_file_type_c, content_version from content "
                          "where s3_key = ?";
    return Aurora::Query(AuroraRequest(DatabaseName, query, {s3Key}), std::move(result));
}

SqlContent::Handle SqlContent::CreateS3Content(const QString& s3Key, Aurora::QueryResult result) {
    return s3Key.isEmpty() ? nullptr : Insert({"s3_key"}, {s3Key}, std::move(result));
}

SqlContent::Handle SqlContent::InsertS3File(const QString& s3Key, const QString& displayName,
                                            Aurora::QueryResult result) {
    return Insert({"s3_key", "s3_display_name"}, {s3Key, displayName}, std::move(result));
}

SqlContent::Handle SqlContent::Insert(const QStringList& columns, const QVariantList& values,
                                      Aurora::QueryResult result) {
    const QString query =
        "insert into content (content_id, " + columns.join(", ") + ") values (?, " + Marks(columns.size()) + ')';
    return Aurora::Query(AuroraRequest(DatabaseName, query, QVariantList{HubUtils::NewId()} + values),
                         std::move(result));
}

SqlContent::Handle SqlContent::SetColumn(const QString& s3Key, const QString& column, const QVariant& value,
                                         Aurora::QueryResult result) {
    if (s3Key.isEmpty())
        return nullptr;
    const AuroraRequest request(DatabaseName, "update content set " + column + " = ? where s3_key = ?", {value, s3Key});
    return Aurora::Query(request, std::move(result));
}

SqlContent::Handle SqlContent::SetS3FileDisplayName(const QString& s3Key, const QString& displayName,
                                                    Aurora::QueryResult result) {
    return SetColumn(s3Key, "s3_display_name", TextOrNull(displayName), std::move(result));
}

SqlContent::Handle SqlContent::SetVersion(const QString& s3Key, const QString& version, Aurora::QueryResult result) {
    return SetColumn(s3Key, "content_version", TextOrNull(version), std::move(result));
}

SqlContent::Handle SqlContent::SetS3FileType(const QString& s3Key, int fileType, Aurora::QueryResult result) {
    return SetColumn(s3Key, "s3_file_type_c", fileType, std::move(result));
}

SqlContent::Handle SqlContent::DeleteContent(const QString& contentId, Aurora::QueryResult result) {
    return Aurora::Query(AuroraRequest(DatabaseName, "delete from content where content_id = ?", {contentId}),
                         std::move(result));
}

SqlContent::Handle SqlContent::InsertContents(const std::vector<SqlContent>& contents, Aurora::QueryResult result) {
    const QVariant null;
    QVariantList values;
    QStringList rows;
    for (const SqlContent& item : contents) {
        if (!item.s3_key.isEmpty())
            values += {HubUtils::NewId(), item.s3_key, TextOrNull(item.s3_display_name), null, null, null};
        else if (!item.link_name.isEmpty())
            values +=
                {HubUtils::NewId(), null, null, item.link_name, item.link_target_url, NumberText(item.link_type_c)};
        else
            continue;
        rows += '(' + Marks(6) + ')';
    }
    if (rows.isEmpty())
        return nullptr;
    const QString query = "insert into content (content_id, s3_key, s3_display_name, link_name, link_target_url, "
                          "link_type_c) values " +
                          rows.join(", ");
    return Aurora::Query(AuroraRequest(DatabaseName, query, values), std::move(result));
}

SqlContent::Handle SqlContent::GetContentIds(const std::vector<SqlContent>& contents, Aurora::QueryResult result) {
    QVariantList keys, names;
    for (const SqlContent& item : contents)
        if (!item.s3_key.isEmpty())
            keys += item.s3_key;
        else if (!item.link_name.isEmpty())
            names += item.link_name;
    return Select(keys, names, std::move(result));
}

SqlContent::Handle SqlContent::CheckForExistingContents(const std::vector<SqlContent>& contents,
                                                        Aurora::QueryResult result) {
    QVariantList keys, names;
    for (const SqlContent& item : contents)
        item.s3_key.isEmpty() ? names += item.link_name : keys += item.s3_key;
    return Select(keys, names, std::move(result));
}

SqlContent::Handle SqlContent::Select(const QVariantList& keys, const QVariantList& names, Aurora::QueryResult result) {
    QStringList conditions;
    if (!keys.isEmpty())
        conditions += "s3_key in (" + Marks(keys.size()) + ')';
    if (!names.isEmpty())
        conditions += "link_name in (" + Marks(names.size()) + ')';
    if (conditions.isEmpty())
        return nullptr;
    return Aurora::Query(
        AuroraRequest(DatabaseName, "select * from content where " + conditions.join(" or "), keys + names),
        std::move(result));
}

Ref<Engine::RunningRoutine> SqlLinkTypes::GetLinkTypes(Aurora::QueryResult result) {
    return Aurora::Query(AuroraRequest(DatabaseName, "select * from link_types"), std::move(result));
}

Ref<Engine::RunningRoutine> SqlEmailChangesLog::LogEmailChange(const QString& userId, const QString& oldEmail,
                                                               const QString& newEmail, Aurora::QueryResult result) {
    const SqlEmailChangesLog row{HubUtils::NewId(), userId, oldEmail, newEmail, HubUtils::Now()};
    return Aurora::Query(HubRows::Insert(row), std::move(result));
}

}
