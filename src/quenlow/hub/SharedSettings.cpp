#include "hub/SharedSettings.h"

#include "avatars/AvatarPreferences.h"
#include "files/XmlDocument.h"
#include "host/Window.h"
#include "hub/HubRecords.h"
#include "hub/HubUtils.h"
#include "users/Preferences.h"
#include "users/SystemPreferences.h"
#include "users/UserIcon.h"
#include "users/UserManager.h"

#include <QJsonDocument>

namespace Quenlow {

namespace {

// Two rows

template <HubRow Row>
QStringList Differences(const Row& a, const Row& b) {
    const QJsonObject left = HubJson::Write(a).toObject(), right = HubJson::Write(b).toObject();
    QStringList fields;
    for (const QString& field : Row::FieldNames())
        if (left[field] != right[field])
            fields += field;
    return fields;
}

template <HubRow Row>
QDateTime DateOf(const Row& row) {
    return row.date.isValid() ? row.date : HubUtils::Never();
}

/// A look that was begun and never filled is older than every other. One that was chosen before looks were dated is
/// newer than the usual one, which nobody has chosen.
QDateTime DateOf(const HubAvatarPreferences& look) {
    if (look.head_id.isEmpty())
        return HubUtils::Never().addDays(-1);
    if (look.date.isValid() && look.date > HubUtils::Never())
        return look.date;
    HubAvatarPreferences usual = Make<AvatarPreferences>(*Make<XmlDocument>("Data"))->ToHub();
    usual.student_id = look.student_id;
    usual.date = look.date;
    return HubUtils::Never().addSecs(Differences(look, usual).isEmpty() ? 0 : 1);
}

/// A row as this device has it.
template <HubRow Row>
struct Local {
    Row row;
    /// The settings that were changed here, as `HubNews` has them.
    std::optional<QStringList> news;

    bool IsNews(const QString& setting, const Row& theirs) const {
        const bool isLater = DateOf(row) > DateOf(theirs);
        return news ? news->contains(setting) && (isLater || news->contains(HubNews::OnHub())) : isLater;
    }
};

/// How a row of the hub stands on the device:
///     Settings                       the set that it is part of
///     Keys                           the fields that tell whose row it is
///     OwnFields                      those that the device enters in a new row; without names, all
///     News(settings)                 what the hub hasn't heard of it
///     Read(settings)                 the row as it is here, without its date
///     Join(settings, theirs, ours)   the hub's row with what is new in ours
///     Update(joined, theirs, fields) writes those fields in place of the hub's
///     Take(settings, row)            makes the hub's row that of the device
template <HubRow Row>
struct Twin;

// Rows whose fields are settings

/// For what the hub doesn't have: the setting stays as it is, and goes there.
constexpr std::nullopt_t Keep = std::nullopt;

bool IsNull(const QString& value) {
    return value.isNull();
}
template <class T>
bool IsNull(const std::optional<T>& value) {
    return !value;
}

template <class Visit>
void EachSetting(const HubUserPreferences&, const Visit& visit) {
    using Row = HubUserPreferences;
    visit(&Row::password, "UserPassword", "");
    visit(&Row::gender, "Gender", Keep);
    visit(&Row::scan_type, "ScanType", Keep);
    visit(&Row::auto_scan_delay, "AutoScanDelay", Keep);
    visit(&Row::auditory_cue, "AuditoryCue", "None");
    visit(&Row::auditory_rollover, "AuditoryRollover", Keep);
    visit(&Row::highlight_color, "HighlightColor", "Yellow");
    visit(&Row::highlight_size, "HighlightSize", "Normal");
    visit(&Row::debounce, "Debounce", Keep);
    visit(&Row::onscreen_keyboard, "OnscreenKeyboard", Keep);
    visit(&Row::music_volume, "MusicVolume", Keep);
    visit(&Row::sound_effects_volume, "SoundEffectsVolume", Keep);
    visit(&Row::avatar_voice, "avatar_voice", "");
    visit(&Row::scan_next, "Scan Next", QString());
    visit(&Row::scan_select, "Scan Select", QString());
}

template <class Visit>
void EachSetting(const HubSystemPreferences&, const Visit& visit) {
    using Row = HubSystemPreferences;
    visit(&Row::must_type_username, "Must Type Username", Keep);
    visit(&Row::secure_logout, "secure_logout", Keep);
    visit(&Row::last_user, "last_user", Keep);
    visit(&Row::guest_logins, "Guest Logins", Keep);
    visit(&Row::auto_login_single_user, "Auto Login Single User", Keep);
    visit(&Row::track_usage, "track_usage", Keep);
}

template <class Field>
auto SettingOf(BasePreferences& settings, const char* key, const Field&) {
    if constexpr (std::same_as<Field, QString>)
        return settings.Setting<StringPreference>(key, "");
    else if constexpr (std::same_as<Field, std::optional<bool>>)
        return settings.Setting<BoolPreference>(key, false);
    else
        return settings.Setting<LongPreference>(key, 0);
}

template <HubRow Row, class Set>
struct FieldsTwin {
    using Settings = Set;
    static inline const QStringList OwnFields;

    static void ReadFields(Settings& settings, Row& row) {
        EachSetting(row, [&](auto field, const char* key, const std::optional<QString>&) {
            row.*field = SettingOf(settings, key, row.*field)->Value();
        });
    }
    static Row Join(const Settings&, const Row& theirs, const Local<Row>& ours) {
        Row joined = theirs;
        EachSetting(theirs, [&](auto field, const char* key, const std::optional<QString>& absent) {
            if (ours.IsNews(key, theirs) || (IsNull(theirs.*field) && !absent))
                joined.*field = ours.row.*field;
        });
        return joined;
    }
    static AuroraRequest Update(const Row& joined, const Row&, const QStringList& fields) {
        return HubRows::Update(joined, Twin<Row>::Keys, fields);
    }
    static void Take(Settings& settings, const Row& row) {
        EachSetting(row, [&](auto field, const char* key, const std::optional<QString>& absent) {
            const auto& value = row.*field;
            if constexpr (std::same_as<decltype(value), const QString&>)
                SettingOf(settings, key, value)->SetValue(value.isNull() ? absent.value_or(value) : value);
            else
                SettingOf(settings, key, value)->SetValue(*value);
        });
    }
};

/// What every program has of a student's settings.
template <>
struct Twin<HubUserPreferences> : FieldsTwin<HubUserPreferences, Preferences> {
    static inline const QStringList Keys{"student_id"};

    static HubNews News(Preferences& settings) { return settings.CommonNews(); }
    static HubUserPreferences Read(Preferences& settings) {
        HubUserPreferences row;
        row.student_id = settings.Hub_StudentId()->Value();
        ReadFields(settings, row);
        return row;
    }
};

/// An account's rules.
template <>
struct Twin<HubSystemPreferences> : FieldsTwin<HubSystemPreferences, SystemPreferences> {
    static inline const QStringList Keys{"hub_id"};

    static HubNews News(SystemPreferences& settings) { return settings.News(); }
    static HubSystemPreferences Read(SystemPreferences& settings) {
        HubSystemPreferences row;
        row.hub_id = settings.Hub_Id();
        ReadFields(settings, row);
        return row;
    }
    /// Who logged in last on this device isn't asked of the others.
    static void Take(SystemPreferences& settings, HubSystemPreferences row) {
        row.last_user = settings.LastUser();
        FieldsTwin::Take(settings, row);
    }
};

// A student's settings in this program: one JSON object of texts

template <>
struct Twin<HubSoftwarePreferences> {
    using Row = HubSoftwarePreferences;
    using Settings = Preferences;
    static inline const QStringList Keys{"student_id", "software_id"};
    static inline const QStringList OwnFields{"student_id", "software_id", "date", "pref_data"};

    static HubNews News(Preferences& settings) { return settings.ProgramNews(); }
    static Row Read(Preferences& settings) {
        QJsonObject members;
        for (const Ref<Preference>& setting : settings.Children())
            if (!setting->HubIgnoreKey)
                members[setting->Key()] = setting->PrefValue();
        Row row;
        row.student_id = settings.Hub_StudentId()->Value();
        row.software_id = Window::MainWindow()->HubId();
        row.pref_data = TextOf(members, settings);
        return row;
    }
    /// What this program doesn't know stays on the hub. What the hub lacks goes there with the first news, or with the
    /// first device that meets the student.
    static Row Join(const Preferences& settings, const Row& theirs, const Local<Row>& ours) {
        const QJsonObject before = Members(theirs), mine = Members(ours.row);
        QJsonObject members = before;
        for (const QString& key : mine.keys())
            if (ours.IsNews(key, theirs))
                members[key] = mine[key];
        Row joined = theirs;
        if (members == before && !before.isEmpty())
            return joined;
        for (const QString& key : mine.keys())
            if (!members.contains(key))
                members[key] = mine[key];
        joined.pref_data = TextOf(members, settings);
        return joined;
    }
    /// It's all one field, which another device may have written a moment ago. Then nothing is written.
    static AuroraRequest Update(const Row& joined, const Row& theirs, const QStringList& fields) {
        const AuroraRequest update = HubRows::Update(joined, Keys, fields);
        const QVariant before = theirs.pref_data.isNull() ? QVariant() : theirs.pref_data;
        return {update.Database(), update.Query() + " and pref_data <=> ?", update.ParamList() + QVariantList{before}};
    }
    static void Take(Preferences& settings, const Row& row) {
        const QJsonObject members = Members(row);
        for (const Ref<Preference>& setting : settings.Children())
            if (!setting->HubIgnoreKey && members.contains(setting->Key()))
                setting->UpdateFromHub(members[setting->Key()].toVariant().toString());
    }

private:
    static QJsonObject Members(const Row& row) { return QJsonDocument::fromJson(row.pref_data.toUtf8()).object(); }
    static QString TextOf(const QJsonValue& value) { return HubJson::Text(QJsonArray{value}).mid(1).chopped(1); }
    /// The program's own settings come first, in their order.
    static QString TextOf(const QJsonObject& members, const Preferences& settings) {
        QStringList keys = members.keys(), texts;
        for (const Ref<Preference>& setting : settings.Children())
            if (keys.removeOne(setting->Key()))
                texts += TextOf(setting->Key()) + ':' + TextOf(members[setting->Key()]);
        for (const QString& key : keys)
            texts += TextOf(key) + ':' + TextOf(members[key]);
        return '{' + texts.join(',') + '}';
    }
};

// A student's look

template <>
struct Twin<HubAvatarPreferences> {
    using Row = HubAvatarPreferences;
    using Settings = AvatarPreferences;
    static inline const QStringList Keys{"student_id"};
    static inline const QStringList OwnFields;

    static HubNews News(AvatarPreferences& look) { return look.News(); }
    static Row Read(AvatarPreferences& look) {
        Row row = look.ToHub();
        row.student_id = look.Student()->HubStudentId;
        return row;
    }
    static Row Join(const AvatarPreferences&, const Row& theirs, const Local<Row>& ours) {
        if (!theirs.head_id.isEmpty() && !ours.IsNews(AvatarPreferences::WholeLook(), theirs))
            return theirs;
        Row joined = ours.row;
        joined.date = theirs.date;
        return joined;
    }
    static AuroraRequest Update(const Row& joined, const Row&, const QStringList&) {
        return HubRows::Update(joined, Keys);
    }
    static void Take(AvatarPreferences& look, const Row& row) { look.CopyFrom(row); }
};

// Routines

/// Gives the settings; null when they are those of somebody else by now.
template <HubRow Row>
using Opening = std::function<Ref<typename Twin<Row>::Settings>()>;

/// Should other devices be faster so many times, or the hub keep a text in another form, it's left at that.
constexpr int MostUpdates = 3;

template <HubRow Row>
Local<Row> ReadLocal(typename Twin<Row>::Settings& settings) {
    const HubNews news = Twin<Row>::News(settings);
    Local<Row> local{Twin<Row>::Read(settings), news.Names()};
    local.row.date = news.Date();
    return local;
}

template <HubRow Row>
void Agree(typename Twin<Row>::Settings& settings, const Row& row, bool takes) {
    Twin<Row>::News(settings).Clear(DateOf(row));
    if (takes) {
        Twin<Row>::Take(settings, row);
        settings.SaveKnown();
    } else {
        settings.BasePreferences::Save();
    }
}

/// Writes what is new here into the hub's row until it stands there. Then the device takes the rest, if it `takes`.
template <HubRow Row>
Engine::Routine ExchangeRow(Opening<Row> open, bool takes, Ref<HubRun> run) {
    const QString what = Row::TableName + " exchange failed: ";
    const Ref<typename Twin<Row>::Settings> settings = open();
    if (!settings)
        co_return;
    Local<Row> ours = ReadLocal<Row>(*settings);
    const AuroraRequest find = HubRows::Find(ours.row, Twin<Row>::Keys);
    const AuroraRequest insert = HubRows::Insert(ours.row, Twin<Row>::OwnFields);
    for (int updates = 0;; ++updates) {
        const HubReply found = co_await HubFindOrInsert(find, insert);
        // Whoever has skipped the exchange uses the settings already.
        if (!run->Check(found, what) || run->Lost())
            co_return;
        const Row theirs = found.First<Row>();
        const Ref<typename Twin<Row>::Settings> current = open();
        if (current)
            ours = ReadLocal<Row>(*current);
        Row joined = Twin<Row>::Join(*settings, theirs, ours);
        const QStringList changed = Differences(theirs, joined);
        if (changed.isEmpty() || updates == MostUpdates) {
            // Who has never chosen a look keeps the silhouette.
            const bool isUntouched =
                std::same_as<Row, HubAvatarPreferences> && !ours.news && DateOf(theirs) <= HubUtils::Never();
            if (!current)
                run->SetFailed();
            else if (!isUntouched)
                Agree(*current, joined, takes);
            co_return;
        }
        joined.date = std::max(DateOf(ours.row), DateOf(theirs).addSecs(1));
        const AuroraRequest update = Twin<Row>::Update(joined, theirs, changed + QStringList("date"));
        const HubReply updated = co_await HubRequest(update);
        if (!run->Check(updated, what) || run->Lost())
            co_return;
    }
}

/// Both rows start now, with the values of this moment.
Engine::Routine ExchangeStudent(Ref<Preferences> settings, bool common, bool program, bool takes, Ref<HubRun> run) {
    const QString id = settings->Hub_StudentId()->Value();
    if (id.isEmpty())
        co_return;
    const std::function<Ref<Preferences>()> open = [settings, id] {
        return settings->Hub_StudentId()->Value() == id ? settings : Ref<Preferences>();
    };
    Ref<Engine::RunningRoutine> first, second;
    if (common)
        first = Window::RunRoutine(ExchangeRow<HubUserPreferences>(open, takes, run));
    if (program)
        second = Window::RunRoutine(ExchangeRow<HubSoftwarePreferences>(open, takes, run));
    co_await Engine::Finish(first);
    co_await Engine::Finish(second);
}

Engine::Routine Nothing() {
    co_return;
}

/// A family's device belongs to a teacher's account, and leaves the classroom's rules alone.
Engine::Routine ExchangeRules(const Ref<SystemPreferences>& device, bool takes, const Ref<HubRun>& run) {
    const QString id = device->Hub_Id();
    if (id.isEmpty() || !device->Hub_HomeStudentId().isEmpty())
        return Nothing();
    const auto open = [device, id] { return device->Hub_Id() == id ? device : Ref<SystemPreferences>(); };
    return ExchangeRow<HubSystemPreferences>(open, takes, run);
}

/// The look is that of the student's file, at each moment: figures and dialogs have copies of their own.
Engine::Routine ExchangeLook(const Ref<UserIcon>& student, bool takes, const Ref<HubRun>& run) {
    if (!student || student->HubStudentId.isEmpty())
        return Nothing();
    const auto open = [student] {
        const Ref<Window> window = Window::MainWindow();
        // A look into the file of a student who has been deleted would bring him back.
        return window->UserManager()->UserExists(student->ToString()) ? Make<AvatarPreferences>(*window, *student)
                                                                      : Ref<AvatarPreferences>();
    };
    return ExchangeRow<HubAvatarPreferences>(open, takes, run);
}

Engine::Routine Overwrite(HubAvatarPreferences row, Ref<HubRun> run) {
    const QStringList& keys = Twin<HubAvatarPreferences>::Keys;
    const AuroraRequest find = HubRows::Find(row, keys), insert = HubRows::Insert(row);
    const HubReply found = co_await HubFindOrInsert(find, insert);
    if (!run->Check(found, "AvatarPreferences update failed: "))
        co_return;
    row.date = std::max(row.date, DateOf(found.First<HubAvatarPreferences>()).addSecs(1));
    const AuroraRequest update = HubRows::Update(row, keys);
    const HubReply updated = co_await HubRequest(update);
    run->Check(updated, "AvatarPreferences update failed: ");
}

}

Engine::Routine SharedSettings::Exchange(Ref<Preferences> student, Ref<HubRun> run) {
    return ExchangeStudent(student, true, true, true, run);
}

Engine::Routine SharedSettings::Exchange(Ref<SystemPreferences> device, Ref<HubRun> run) {
    return ExchangeRules(device, true, run);
}

Engine::Routine SharedSettings::Exchange(Ref<AvatarPreferences> look, Ref<HubRun> run) {
    return ExchangeLook(look->Student(), true, run);
}

Engine::Routine SharedSettings::Send(Ref<Preferences> student, bool common, bool program, Ref<HubRun> run) {
    return ExchangeStudent(student, common, program, false, run);
}

Engine::Routine SharedSettings::Send(Ref<SystemPreferences> device, Ref<HubRun> run) {
    return ExchangeRules(device, false, run);
}

Engine::Routine SharedSettings::Send(Ref<AvatarPreferences> look, Ref<HubRun> run) {
    return ExchangeLook(look->Student(), false, run);
}

Engine::Routine SharedSettings::SendTo(QString studentId, Ref<AvatarPreferences> look, Ref<HubRun> run) {
    if (studentId.isEmpty())
        return Nothing();
    HubAvatarPreferences row = look->ToHub();
    row.student_id = studentId;
    row.date = HubUtils::Now();
    return Overwrite(row, run);
}

}
