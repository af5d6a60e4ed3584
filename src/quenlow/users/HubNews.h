#pragma once

#include "users/Preference.h"

#include <QDateTime>
#include <QStringList>

#include <optional>

namespace Quenlow {

/// What the hub hasn't heard yet of settings that it keeps in one row for all devices: which of them were changed here,
/// and when. It's noted in the settings' own file, so that a change counts however late it gets there.
class HubNews {
public:
    /// The keys under which it's noted.
    HubNews(BasePreferences& settings, const QString& dateKey, const QString& namesKey);

    /// When something in the row was changed, here or elsewhere, as far as this device knows.
    QDateTime Date() const;
    /// The keys of the settings that were changed here. Null as long as nobody has noted any: a file may be older than
    /// these notes, and then only the date tells whether it has news.
    std::optional<QStringList> Names() const;
    /// Stands among the names as soon as they are changes to what is on the hub already. Without it they were made by a
    /// student whom the hub may know from elsewhere: then they only count when they are later.
    static QString OnHub() { return "*"; }

    /// These were changed now. The date will be later than the last one that this device knows of, whatever its clock
    /// says.
    void Add(const QStringList& names, bool isOnHub);
    /// The hub has them all, in a row of that date.
    void Clear(const QDateTime& date);

private:
    Ref<StringPreference> _date, _names;
};

}
