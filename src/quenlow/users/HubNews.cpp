#include "users/HubNews.h"

#include "hub/HubUtils.h"
#include "users/BasePreferences.h"

namespace Quenlow {

HubNews::HubNews(BasePreferences& settings, const QString& dateKey, const QString& namesKey)
    : _date(settings.Setting<StringPreference>(dateKey, HubUtils::ToSql(HubUtils::Never()))),
      _names(settings.Setting<StringPreference>(namesKey, QString())) {
    for (const Ref<StringPreference>& note : {_date, _names}) {
        note->HubIgnoreKey = true;
        // It tells about one student's row on the hub: with the guest's notes a student who is new on this device would
        // seem to have changed what he has never seen.
        note->UsersInheritGuestValue = false;
    }
}

QDateTime HubNews::Date() const {
    return HubUtils::FromSql(_date->Value());
}

std::optional<QStringList> HubNews::Names() const {
    const QString names = _names->Value();
    return names.isNull() ? std::nullopt : std::optional(names.split(',', Qt::SkipEmptyParts));
}

void HubNews::Add(const QStringList& names, bool isOnHub) {
    QStringList all = Names().value_or(QStringList()) + names;
    if (isOnHub)
        all += OnHub();
    all.removeDuplicates();
    _names->SetValue(all.join(','));
    _date->SetValue(HubUtils::ToSql(std::max(HubUtils::Now(), Date().addSecs(1))));
}

void HubNews::Clear(const QDateTime& date) {
    _names->SetValue("");
    _date->SetValue(HubUtils::ToSql(date));
}

}
