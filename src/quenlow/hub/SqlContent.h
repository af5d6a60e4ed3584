#pragma once

#include "hub/HubRecords.h"

namespace Quenlow {

/// What can be downloaded from the hub: a stored file, which has an `s3_key`, or a link to a web page.
struct SqlContent {
    static inline const QString DatabaseName = AuroraRequest::Hub, TableName = QStringLiteral("content");
    using Handle = Ref<Engine::RunningRoutine>;

    QString content_id, s3_key, s3_display_name;
    std::optional<int> s3_file_type_c;
    QString link_name, link_target_url;
    std::optional<int> link_type_c;
    QString content_version;

    HUB_FIELDS(content_id, s3_key, s3_display_name, s3_file_type_c, link_name, link_target_url, link_type_c,
               content_version)

    /// Those whose name contains the filter.
    static Handle ListWebLinksQuery(const QString& filter, Aurora::QueryResult result);
    static Handle InsertLink(const QString& name, int typeC, const QString& targetUrl, Aurora::QueryResult result);
    static Handle UpdateLink(const QString& linkId, const QString& name, int typeC, const QString& targetUrl,
                             Aurora::QueryResult result);

    // Files. Except for `InsertS3File`, nothing is asked without a key, and nobody is called back. An empty name or
    // version becomes null where it's set.
    static Handle ListFilesQuery(Aurora::QueryResult result);
    static Handle SelectS3FileQuery(const QString& s3Key, Aurora::QueryResult result);
    static Handle CreateS3Content(const QString& s3Key, Aurora::QueryResult result);
    static Handle InsertS3File(const QString& s3Key, const QString& displayName, Aurora::QueryResult result);
    static Handle SetS3FileDisplayName(const QString& s3Key, const QString& displayName, Aurora::QueryResult result);
    static Handle SetVersion(const QString& s3Key, const QString& version, Aurora::QueryResult result);
    static Handle SetS3FileType(const QString& s3Key, int fileType, Aurora::QueryResult result);

    static Handle DeleteContent(const QString& contentId, Aurora::QueryResult result);

    // Several at once. What has neither a key nor a name is left out; when nothing is left, nothing is asked.
    static Handle InsertContents(const std::vector<SqlContent>& contents, Aurora::QueryResult result);
    /// Those that the hub has already, by key or name.
    static Handle GetContentIds(const std::vector<SqlContent>& contents, Aurora::QueryResult result);
    /// The same, and a link without a name counts as one with an empty name.
    static Handle CheckForExistingContents(const std::vector<SqlContent>& contents, Aurora::QueryResult result);

private:
    static Handle Insert(const QStringList& columns, const QVariantList& values, Aurora::QueryResult result);
    static Handle Select(const QVariantList& keys, const QVariantList& names, Aurora::QueryResult result);
    static Handle SetColumn(const QString& s3Key, const QString& column, const QVariant& value,
                            Aurora::QueryResult result);
};

struct SqlLinkTypes {
    static inline const QString DatabaseName = AuroraRequest::Hub, TableName = QStringLiteral("link_types");

    int link_type_c = 0;
    QString name;

    HUB_FIELDS(link_type_c, name)

    static Ref<Engine::RunningRoutine> GetLinkTypes(Aurora::QueryResult result);
};

/// An account has changed its address.
struct SqlEmailChangesLog {
    static inline const QString DatabaseName = AuroraRequest::Hub, TableName = QStringLiteral("email_changes_log");

    QString record_id, user_id, old_email, new_email;
    QDateTime change_time;

    HUB_FIELDS(record_id, user_id, old_email, new_email, change_time)

    static Ref<Engine::RunningRoutine> LogEmailChange(const QString& userId, const QString& oldEmail,
                                                      const QString& newEmail, Aurora::QueryResult result);
};

}
