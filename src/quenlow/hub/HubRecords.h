#pragma once

#include "hub/HubRows.h"

#include <functional>

namespace Quenlow {

// The rows of the hub's tables. A null text or an invalid date is null on the hub, when it was read from there; a text
// that is written is never null.

/// One run of an activity by a student.
struct HubResult {
    static inline const QString DatabaseName = AuroraRequest::Software, TableName = QStringLiteral("results");

    QString hub_id, results_id, software_id, student_id;
    QDateTime date;
    /// Milliseconds.
    int time_taken = 0;
    QString activity, category;
    int problems = 0;
    double score = 0;

    HUB_FIELDS(hub_id, results_id, software_id, student_id, date, time_taken, activity, category, problems, score)
};

/// One line of a run: a group, a problem or an answer.
struct HubResultItem {
    static inline const QString DatabaseName = AuroraRequest::Software, TableName = QStringLiteral("result_item");

    QString results_id;
    int group_id = 0, sort = 0;
    QString text;
    std::optional<int> score_partial, score_total, time_taken;
    QString type;

    HUB_FIELDS(results_id, group_id, sort, text, score_partial, score_total, time_taken, type)
};

/// A program whose results are on the hub.
struct HubResultSoftware {
    static inline const QString DatabaseName = AuroraRequest::Software, TableName = QStringLiteral("software");

    QString software_id, title, web_path, web_prefix, s3_icon;

    HUB_FIELDS(software_id, title, web_path, web_prefix, s3_icon)
};

/// A student of an account. The hub makes the `student_id`.
struct HubResultStudent {
    static inline const QString DatabaseName = AuroraRequest::Software, TableName = QStringLiteral("students");

    QString student_id, username, hub_id, home_password, home_email;

    HUB_FIELDS(student_id, username, hub_id, home_password, home_email)
};

/// When somebody used a program, in minutes after midnight.
struct HubUsageData {
    static inline const QString DatabaseName = AuroraRequest::Software, TableName = QStringLiteral("usage_data");

    QString hub_id, software_id;
    int year = 0, month = 0, day = 0;
    /// Empty for a guest.
    QString student_id;
    int start = 0, stop = 0;

    HUB_FIELDS(hub_id, software_id, year, month, day, student_id, start, stop)

    // Each calls back once. After an error there is nothing in the list.
    using UsageYearsResult = std::function<void(std::vector<int> years)>;
    using UsageMonthsResult = std::function<void(int year, std::vector<int> months)>;
    using UsageDataResult = std::function<void(int year, int month, std::vector<HubUsageData> data)>;
    using UsageDeleteResult = std::function<void(int year, int month, const QString& error)>;
    static Ref<Engine::RunningRoutine> GetUsageYears(const QString& hubId, UsageYearsResult result);
    static Ref<Engine::RunningRoutine> GetUsageMonths(const QString& hubId, int year, UsageMonthsResult result);
    static Ref<Engine::RunningRoutine> GetUsageData(const QString& hubId, int year, int month, UsageDataResult result);
    static Ref<Engine::RunningRoutine> DeleteMonth(const QString& hubId, int year, int month, UsageDeleteResult result);
};

/// The settings of a student that every program has.
struct HubUserPreferences {
    static inline const QString DatabaseName = AuroraRequest::Software, TableName = QStringLiteral("user_preferences");

    QString student_id;
    QDateTime date;
    QString password, gender, scan_type;
    std::optional<int> auto_scan_delay;
    QString auditory_cue;
    std::optional<bool> auditory_rollover;
    QString highlight_color, highlight_size;
    std::optional<int> debounce;
    std::optional<bool> onscreen_keyboard;
    std::optional<int> music_volume, sound_effects_volume;
    QString avatar_voice, scan_next, scan_select;

    HUB_FIELDS(student_id, date, password, gender, scan_type, auto_scan_delay, auditory_cue, auditory_rollover,
               highlight_color, highlight_size, debounce, onscreen_keyboard, music_volume, sound_effects_volume,
               avatar_voice, scan_next, scan_select)
};

/// The settings of a student in one program.
struct HubSoftwarePreferences {
    static inline const QString DatabaseName = AuroraRequest::Software,
                                TableName = QStringLiteral("software_preferences");

    QString student_id, software_id;
    bool cloud_enabled = false;
    QDateTime date;
    /// A JSON object of texts.
    QString pref_data;

    HUB_FIELDS(student_id, software_id, cloud_enabled, date, pref_data)

    /// Writes `cloud_enabled`, into a new row where the student has none yet.
    Engine::Routine SaveNewCloudEnabled(Aurora::QueryResult queryResult) const;
    Engine::Routine UpdateCloudEnabled(Aurora::QueryResult queryResult) const;
};

/// The rules for logging in, for all devices of an account.
struct HubSystemPreferences {
    static inline const QString DatabaseName = AuroraRequest::Software,
                                TableName = QStringLiteral("system_preferences");

    QString hub_id;
    QDateTime date;
    std::optional<bool> must_type_username, secure_logout;
    QString last_user;
    std::optional<bool> guest_logins, auto_login_single_user, track_usage;

    HUB_FIELDS(hub_id, date, must_type_username, secure_logout, last_user, guest_logins, auto_login_single_user,
               track_usage)
};

/// What a student looks like. Colours are texts such as "255,128,0,0".
struct HubAvatarPreferences {
    static inline const QString DatabaseName = AuroraRequest::Software,
                                TableName = QStringLiteral("avatar_preferences");

    QString student_id;
    QDateTime date;
    bool is_boy = false;
    QString color, head_id, skin_color, hair_id, hair_color, eyebrow_id, eye_id, eye_color, nose_id, glasses_id,
        mouth_id, beard_id;
    /// The hub's table has it as `tranportation_id`; reading and writing see to that.
    QString transportation_id;
    QString hat_id;

    HUB_FIELDS(student_id, date, is_boy, color, head_id, skin_color, hair_id, hair_color, eyebrow_id, eye_id, eye_color,
               nose_id, glasses_id, mouth_id, beard_id, transportation_id, hat_id)
};

/// Somebody tried to log in to an account.
struct HubUserLoginLog {
    static inline const QString DatabaseName = AuroraRequest::Hub, TableName = QStringLiteral("user_login_log");

    QString record_id, user_id;
    QDateTime login_time;
    bool login_successful = false;

    HUB_FIELDS(record_id, user_id, login_time, login_successful)

    static Ref<Engine::RunningRoutine> InsertLoginEntry(const QString& userId, bool success,
                                                        Aurora::QueryResult queryResult);
};

/// An account has fetched a stored file.
struct HubUserDownloadLog {
    static inline const QString DatabaseName = AuroraRequest::Hub, TableName = QStringLiteral("user_download_log");

    QString record_id, user_id, s3_key;
    QDateTime accessed_time;

    HUB_FIELDS(record_id, user_id, s3_key, accessed_time)

    static Ref<Engine::RunningRoutine> InsertDownloadLogEntry(const QString& userId, const QString& s3key,
                                                              Aurora::QueryResult queryResult);
};

}
