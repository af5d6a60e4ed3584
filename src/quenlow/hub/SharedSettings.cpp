#include "hub/SharedSettings.h"

#include "avatars/AvatarPreferences.h"
#include "host/Window.h"
#include "hub/HubRecords.h"
#include "hub/HubUtils.h"
#include "users/Preferences.h"
#include "users/SystemPreferences.h"
#include "users/UserIcon.h"

#include <QJsonDocument>

namespace Quenlow {

namespace {

// Which field is which setting

/// For a text that the hub doesn't have: the setting stays as it is.
constexpr std::nullopt_t Keep = std::nullopt;

template <class Visit>
void EachSetting(HubUserPreferences& row, const Visit& visit) {
    visit(row.password, "UserPassword", "");
    visit(row.gender, "Gender", Keep);
    visit(row.scan_type, "ScanType", Keep);
    visit(row.auto_scan_delay, "AutoScanDelay", Keep);
    visit(row.auditory_cue, "AuditoryCue", "None");
    visit(row.auditory_rollover, "AuditoryRollover", Keep);
    visit(row.highlight_color, "HighlightColor", "Yellow");
    visit(row.highlight_size, "HighlightSize", "Normal");
    visit(row.debounce, "Debounce", Keep);
    visit(row.onscreen_keyboard, "OnscreenKeyboard", Keep);
    visit(row.music_volume, "MusicVolume", Keep);
    visit(row.sound_effects_volume, "SoundEffectsVolume", Keep);
    visit(row.avatar_voice, "avatar_voice", "");
    visit(row.scan_next, "Scan Next", QString());
    visit(row.scan_select, "Scan Select", QString());
}

template <class Visit>
void EachSetting(HubSystemPreferences& row, const Visit& visit) {
    visit(row.must_type_username, "Must Type Username", Keep);
    visit(row.secure_logout, "secure_logout", Keep);
    visit(row.last_user, "last_user", "");
    visit(row.guest_logins, "Guest Logins", Keep);
    visit(row.auto_login_single_user, "Auto Login Single User", Keep);
    visit(row.track_usage, "track_usage", Keep);
}

template <class Field>
auto SettingOf(BasePreferences& settings, const char* key, const Field&) {
    if constexpr (std::same_as<Field, QString>)
        return settings.Setting<StringPreference>(key, "");
    else if constexpr (std::same_as<Field, bool>)
        return settings.Setting<BoolPreference>(key, false);
    else
        return settings.Setting<LongPreference>(key, 0);
}

template <class Row>
void Read(BasePreferences& settings, Row& row) {
    EachSetting(row, [&](auto& field, const char* key, const std::optional<QString>&) {
        field = SettingOf(settings, key, field)->Value();
    });
}

template <class Row>
void Take(BasePreferences& settings, Row row) {
    EachSetting(row, [&]<class Field>(Field& field, const char* key, const std::optional<QString>& absent) {
        if constexpr (std::same_as<Field, QString>) {
            if (field.isNull() && !absent)
                return;
            if (field.isNull())
                field = *absent;
        }
        SettingOf(settings, key, field)->SetValue(field);
    });
}

// When each side was changed

Ref<StringPreference> DateIn(BasePreferences& settings, const char* key) {
    return settings.Setting<StringPreference>(key, HubUtils::ToSql(HubUtils::Never()));
}

template <class Row>
QDateTime DateOf(const Row& theirs, const Row&) {
    return theirs.date.isValid() ? theirs.date : HubUtils::Never();
}

/// A look that was begun and never filled is older than every other; one without a date tells nothing.
QDateTime DateOf(const HubAvatarPreferences& theirs, const HubAvatarPreferences& ours) {
    if (theirs.head_id.isEmpty())
        return HubUtils::Never().addDays(-1);
    return theirs.date.isValid() ? theirs.date : ours.date;
}

/// Brings a row on the hub and its twin on this device in step. `fields` are those that the device writes.
template <HubRow Row>
Engine::Routine ExchangeRow(Row ours, QStringList keys, QStringList fields, std::function<void(const Row&)> take,
                            Ref<HubRun> run) {
    const QString what = Row::TableName + " exchange failed: ";
    const AuroraRequest find = HubRows::Find(ours, keys);
    const AuroraRequest insert = HubRows::Insert(ours, fields);
    const HubReply found = co_await HubFindOrInsert(find, insert);
    // Whoever has skipped the exchange uses the settings already.
    if (!run->Check(found, what) || run->Lost())
        co_return;
    const Row theirs = found.First<Row>();
    const QDateTime date = DateOf(theirs, ours);
    if (date > ours.date)
        take(theirs);
    if (date >= ours.date)
        co_return;
    const AuroraRequest update = HubRows::Update(ours, keys, fields);
    const HubReply updated = co_await HubRequest(update);
    run->Check(updated, what);
}

/// A row that isn't there yet comes with the next exchange.
template <HubRow Row>
Engine::Routine SendRow(Row ours, QStringList keys, QStringList fields, Ref<HubRun> run) {
    const AuroraRequest update = HubRows::Update(ours, keys, fields);
    const HubReply updated = co_await HubRequest(update);
    run->Check(updated, Row::TableName + " update failed: ");
}

// A student's settings

const QStringList& ProgramFields() {
    static const QStringList fields{"student_id", "software_id", "date", "pref_data"};
    return fields;
}

QString Quoted(const QString& text) {
    return HubJson::Text(QJsonArray{text}).mid(1).chopped(1);
}

/// All settings of the program as one JSON object, in their order.
QString ProgramData(const Preferences& settings) {
    QStringList members;
    for (const Ref<Preference>& setting : settings.Children())
        if (!setting->HubIgnoreKey)
            members.push_back(Quoted(setting->Key()) + ':' + Quoted(setting->PrefValue()));
    return '{' + members.join(',') + '}';
}

HubUserPreferences CommonRow(Preferences& settings) {
    HubUserPreferences row;
    row.student_id = settings.Hub_StudentId()->Value();
    row.date = HubUtils::FromSql(DateIn(settings, "hub_last_user_pref_save")->Value());
    Read(settings, row);
    return row;
}

HubSoftwarePreferences ProgramRow(Preferences& settings) {
    HubSoftwarePreferences row;
    row.student_id = settings.Hub_StudentId()->Value();
    row.software_id = Window::MainWindow()->HubId();
    row.date = HubUtils::FromSql(DateIn(settings, "hub_last_software_pref_save")->Value());
    row.pref_data = ProgramData(settings);
    return row;
}

/// Somebody else may have logged in since the hub was asked.
bool IsStillOf(const Preferences& settings, const QString& student) {
    return settings.Hub_StudentId()->Value() == student;
}

void TakeCommon(Preferences& settings, const HubUserPreferences& row) {
    if (!IsStillOf(settings, row.student_id))
        return;
    Take(settings, row);
    DateIn(settings, "hub_last_user_pref_save")->SetValue(HubUtils::ToSql(row.date));
    settings.SaveKnown();
}

void TakeProgram(Preferences& settings, const HubSoftwarePreferences& row) {
    const QJsonDocument data = QJsonDocument::fromJson(row.pref_data.toUtf8());
    if (!IsStillOf(settings, row.student_id) || !data.isObject())
        return;
    const QJsonObject values = data.object();
    for (const Ref<Preference>& setting : settings.Children())
        if (!setting->HubIgnoreKey && values.contains(setting->Key()))
            setting->UpdateFromHub(values.value(setting->Key()).toVariant().toString());
    DateIn(settings, "hub_last_software_pref_save")->SetValue(HubUtils::ToSql(row.date));
    settings.SaveKnown();
}

// An account's rules

HubSystemPreferences DeviceRow(SystemPreferences& settings) {
    HubSystemPreferences row;
    row.hub_id = settings.Hub_Id();
    row.date = HubUtils::FromSql(DateIn(settings, "hub_last_pref_save")->Value());
    Read(settings, row);
    return row;
}

void TakeRules(SystemPreferences& settings, const HubSystemPreferences& row) {
    // The device may have changed to another account in the meantime.
    if (settings.Hub_Id() != row.hub_id)
        return;
    // Each device offers whoever has used it last.
    HubSystemPreferences rules = row;
    rules.last_user = settings.LastUser();
    Take(settings, rules);
    DateIn(settings, "hub_last_pref_save")->SetValue(HubUtils::ToSql(row.date));
    settings.SaveKnown();
}

/// A family's device belongs to a teacher's account, and leaves the classroom's rules alone.
bool SharesRules(const SystemPreferences& settings) {
    return !settings.Hub_Id().isEmpty() && settings.Hub_HomeStudentId().isEmpty();
}

// A student's look

HubAvatarPreferences LookRow(AvatarPreferences& look) {
    HubAvatarPreferences row = look.ToHub();
    row.student_id = look.Student()->HubStudentId;
    row.date = HubUtils::FromSql(DateIn(look, "LastSaveDate")->Value());
    return row;
}

void TakeLook(AvatarPreferences& look, const HubAvatarPreferences& row) {
    look.CopyFrom(row);
    DateIn(look, "LastSaveDate")->SetValue(HubUtils::ToSql(row.date));
    look.SaveKnown();
}

// Routines

const QStringList& StudentKey() {
    static const QStringList key{"student_id"};
    return key;
}

const QStringList& ProgramKey() {
    static const QStringList key{"student_id", "software_id"};
    return key;
}

const QStringList& AccountKey() {
    static const QStringList key{"hub_id"};
    return key;
}

Engine::Routine SendStudent(HubUserPreferences common, HubSoftwarePreferences program, bool isCommonNew,
                            bool isProgramNew, Ref<HubRun> run) {
    if (isCommonNew) {
        const Ref<Engine::RunningRoutine> sending = Window::RunRoutine(SendRow(common, StudentKey(), {}, run));
        co_await Engine::Finish(sending);
    }
    if (isProgramNew) {
        const Ref<Engine::RunningRoutine> sending =
            Window::RunRoutine(SendRow(program, ProgramKey(), ProgramFields(), run));
        co_await Engine::Finish(sending);
    }
}

Engine::Routine Nothing() {
    co_return;
}

}

Engine::Routine SharedSettings::Exchange(Ref<Preferences> student, Ref<HubRun> run) {
    const HubUserPreferences common = CommonRow(*student);
    const HubSoftwarePreferences program = ProgramRow(*student);
    if (common.student_id.isEmpty())
        co_return;
    const std::function<void(const HubUserPreferences&)> takeCommon = [student](const auto& row) {
        TakeCommon(*student, row);
    };
    const Ref<Engine::RunningRoutine> first =
        Window::RunRoutine(ExchangeRow(common, StudentKey(), {}, takeCommon, run));
    co_await Engine::Finish(first);
    if (run->Lost())
        co_return;
    const std::function<void(const HubSoftwarePreferences&)> takeProgram = [student](const auto& row) {
        TakeProgram(*student, row);
    };
    const Ref<Engine::RunningRoutine> second =
        Window::RunRoutine(ExchangeRow(program, ProgramKey(), ProgramFields(), takeProgram, run));
    co_await Engine::Finish(second);
}

Engine::Routine SharedSettings::Exchange(Ref<SystemPreferences> device, Ref<HubRun> run) {
    if (!SharesRules(*device))
        return Nothing();
    return ExchangeRow<HubSystemPreferences>(
        DeviceRow(*device), AccountKey(), {}, [device](const auto& row) { TakeRules(*device, row); }, run);
}

Engine::Routine SharedSettings::Exchange(Ref<AvatarPreferences> look, Ref<HubRun> run) {
    if (!look->Student() || look->Student()->HubStudentId.isEmpty())
        return Nothing();
    return ExchangeRow<HubAvatarPreferences>(
        LookRow(*look), StudentKey(), {}, [look](const auto& row) { TakeLook(*look, row); }, run);
}

Engine::Routine SharedSettings::Send(Preferences& student, bool common, bool program, Ref<HubRun> run) {
    const HubUserPreferences row = CommonRow(student);
    return row.student_id.isEmpty() ? Nothing() : SendStudent(row, ProgramRow(student), common, program, run);
}

Engine::Routine SharedSettings::Send(SystemPreferences& device, Ref<HubRun> run) {
    return SharesRules(device) ? SendRow(DeviceRow(device), AccountKey(), {}, run) : Nothing();
}

}
