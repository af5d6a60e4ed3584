#pragma once

#include "core/Ref.h"
#include "geometry/Color.h"

#include <QLocale>
#include <QMap>
#include <QString>

#include <cmath>

namespace Quenlow {

class BasePreferences;

/// One setting of the program: a key in a preference set's file. It is read once when it is made, which stores its
/// default where the file has none, and again whenever another student's file takes its place.
class Preference : public Object {
public:
    static QString DefaultCategory() { return "Preferences"; }

    /// The set the setting belongs to.
    Ref<BasePreferences> File() const { return _file.Lock(); }
    const QString& Category() const { return _category; }
    const QString& Key() const { return _key; }
    const QString& PrefType() const { return _type; }
    const QString& DefaultValue() const { return _defaultValue; }

    /// Whether a student who never had this setting starts with the guest's.
    bool UsersInheritGuestValue = true;
    /// Whether it stays out of the program settings that the hub keeps for a student.
    bool HubIgnoreKey = false;

    /// Takes the stored value again, without writing.
    virtual void Refresh() = 0;
    virtual void UpdateFromHub(const QString& text) = 0;
    void UpdateToHub(QMap<QString, QString>& values) const { values[_key] = PrefValue(); }

    /// The stored text; a null text is a key without a value.
    virtual QString PrefValue() const;
    virtual void SetPrefValue(const QString& text);
    /// What the file on the disk has, whatever was changed since.
    virtual QString SavedPrefValue() const;

    /// The stored text, for controls that choose one of several. Call `Refresh` after setting it.
    QString GetBaseValue() const { return PrefValue(); }
    void SetBaseValue(const QString& text) { SetPrefValue(text.isNull() ? QString("") : text); }

    /// Whether the value is another one than at the last `MarkKnown`: then the hub hasn't heard of it.
    bool IsNews() const { return ValueText() != _knownText; }
    void MarkKnown() { _knownText = ValueText(); }

protected:
    void Init(BasePreferences& file, const QString& category, const QString& key, const QString& type,
              const QString& defaultValue);
    void OnMade() override { MarkKnown(); }

    /// The value in memory as text.
    virtual QString ValueText() const = 0;

private:
    Weak<BasePreferences> _file;
    QString _category, _key, _type, _defaultValue;
    QString _knownText;
};

/// A setting whose value is a `T`.
template <class T>
class TypedPreference : public Preference {
public:
    void Init(BasePreferences& file, const QString& key, const T& defaultValue) {
        Init(file, DefaultCategory(), key, defaultValue);
    }
    void Init(BasePreferences& file, const QString& category, const QString& key, const T& defaultValue) {
        Preference::Init(file, category, key, TypeName(), DefaultText(defaultValue));
        Refresh();
    }

    virtual T Value() const { return _value; }
    /// Stores the value if it is another one; `Save` of the set brings it to the disk.
    virtual void SetValue(const T& value) {
        if (!Differs(value, _value))
            return;
        _value = value;
        SetPrefValue(ToText(value));
    }

    T SavedValue() const { return FromText(SavedPrefValue()); }
    /// Another value until the next `Refresh`, which isn't stored.
    void SetValueInMemory(const T& value) { _value = value; }

    void Refresh() override { _value = FromText(PrefValue()); }
    void UpdateFromHub(const QString& text) override { SetValue(FromText(text)); }

protected:
    virtual QString TypeName() const = 0;
    virtual QString ToText(const T& value) const = 0;
    virtual T FromText(const QString& text) const = 0;
    virtual QString DefaultText(const T& value) const { return ToText(value); }
    virtual bool Differs(const T& a, const T& b) const { return !(a == b); }
    QString ValueText() const override { return ToText(_value); }

private:
    T _value{};
};

class BoolPreference : public TypedPreference<bool> {
protected:
    QString TypeName() const override { return "bool"; }
    QString ToText(const bool& value) const override { return value ? "true" : "false"; }
    bool FromText(const QString& text) const override { return text.toLower() == "true"; }
    QString DefaultText(const bool& value) const override { return value ? "True" : "False"; }
};

class StringPreference : public TypedPreference<QString> {
protected:
    QString TypeName() const override { return "string"; }
    QString ToText(const QString& value) const override { return value; }
    QString FromText(const QString& text) const override { return text; }
    bool Differs(const QString& a, const QString& b) const override { return a != b || a.isNull() != b.isNull(); }
};

class LongPreference : public TypedPreference<qint64> {
protected:
    QString TypeName() const override { return "long"; }
    QString ToText(const qint64& value) const override { return QString::number(value); }
    qint64 FromText(const QString& text) const override;
};

class DoublePreference : public TypedPreference<double> {
protected:
    QString TypeName() const override { return "double"; }
    QString ToText(const double& value) const override {
        return QString::number(value, 'g', QLocale::FloatingPointShortest);
    }
    double FromText(const QString& text) const override;
    /// A change of a hundredth or less is none.
    bool Differs(const double& a, const double& b) const override { return !(std::abs(a - b) <= 0.01); }
};

/// Stored as "255,255,255,0": how opaque, red, green, blue.
class ColorPreference : public TypedPreference<Color> {
public:
    static QString ColorToString(Color color);
    /// The colour of a stored text; one with too few numbers gives the default.
    Color ColorFromString(const QString& text) const;

    QString ColorString() const { return ColorToString(Value()); }
    void SetColorString(const QString& text) { SetValue(ColorFromString(text)); }

protected:
    QString TypeName() const override { return "color"; }
    QString ToText(const Color& value) const override { return ColorToString(value); }
    Color FromText(const QString& text) const override { return ColorFromString(text); }
};

}
