/*
 * Ties a setting to its preference set and turns stored text into numbers and colours. Reads and
 * writes go through a weak reference to the set, so once the set is gone reads give the default
 * and writes are dropped. Text that can't be parsed leads to a fallback value, not to a failure.
 */
#include "users/Preference.h"

#include "geometry/Colors.h"
#include "users/BasePreferences.h"

#include <QStringList>

namespace Quenlow {

void Preference::Init(BasePreferences& file, const QString& category, const QString& key, const QString& type,
                      const QString& defaultValue) {
    _file = &file;
    _category = category;
    _key = key;
    _type = type;
    _defaultValue = defaultValue;
    // Comes last, so that the set receives a setting whose key, type and default are filled in.
    file.Add(*this);
}

QString Preference::PrefValue() const {
    const Ref<BasePreferences> file = File();
    return file ? file->GetValue(_category, _key, _type, _defaultValue, UsersInheritGuestValue) : _defaultValue;
}

QString Preference::SavedPrefValue() const {
    const Ref<BasePreferences> file = File();
    return file ? file->GetSavedValue(_category, _key, _type, _defaultValue, UsersInheritGuestValue) : _defaultValue;
}

void Preference::SetPrefValue(const QString& text) {
    if (const Ref<BasePreferences> file = File())
        file->SetValue(_category, _key, _type, text);
}

qint64 LongPreference::FromText(const QString& text) const {
    bool isNumber = false;
    const qint64 value = text.trimmed().toLongLong(&isNumber);
    // "abc" or a null text gives the default.
    return isNumber ? value : DefaultValue().toLongLong();
}

double DoublePreference::FromText(const QString& text) const {
    bool isNumber = false;
    const double value = text.trimmed().toDouble(&isNumber);
    return isNumber ? value : DefaultValue().toDouble();
}

QString ColorPreference::ColorToString(Color color) {
    return QString("%1,%2,%3,%4").arg(color.A).arg(color.R).arg(color.G).arg(color.B);
}

Color ColorPreference::ColorFromString(const QString& text) const {
    const QStringList parts = text.split(',');
    // A default that is itself too short gives transparent, which ends the recursion; so does an
    // empty text.
    if (parts.size() < 4)
        return text.isEmpty() || text == DefaultValue() ? Colors::Transparent() : ColorFromString(DefaultValue());
    const auto byte = [&parts](int i) {
        // A part that isn't a number or is out of range counts as 0: "300,10,x,20" gives 0, 10, 0,
        // 20.
        const int value = parts[i].trimmed().toInt();
        return value >= 0 && value <= 255 ? value : 0;
    };
    return Color(byte(0), byte(1), byte(2), byte(3));
}

}
