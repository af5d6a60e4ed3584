#pragma once

#include <QString>

#include <algorithm>

#include <pugixml.hpp>

namespace Quenlow::XmlUtils {

QString Name(const pugi::xml_node& element);
/// The text between an element's tags.
QString Text(const pugi::xml_node& element);
void SetText(pugi::xml_node element, const QString& text);

/// An attribute that is there but empty counts as present.
QString GetAttribute(const pugi::xml_node& element, const char* attribute, const QString& defaultValue = {});
void SetAttribute(pugi::xml_node element, const char* attribute, const QString& value);

/// The first element with exactly this text, or with this value of an attribute; a null value stands for one that lacks
/// the attribute. The result tests false when there is none.
template <class Elements>
pugi::xml_node GetElement(const Elements& elements, const QString& value) {
    const auto found = std::find_if(elements.begin(), elements.end(), [&](const auto& e) { return Text(e) == value; });
    return found == elements.end() ? pugi::xml_node() : *found;
}
template <class Elements>
pugi::xml_node GetElement(const Elements& elements, const char* attribute, const QString& value) {
    const auto found = std::find_if(elements.begin(), elements.end(), [&](const auto& e) {
        return bool(e.attribute(attribute)) != value.isNull() && GetAttribute(e, attribute) == value;
    });
    return found == elements.end() ? pugi::xml_node() : *found;
}

// Numbers are read as people write them: " 1,000 ", "-3" or "(3)", "1.5e3". Booleans are "true" and "false" in any
// letter case. What is missing or reads otherwise gives false, and 0 as the value.
bool TryGetBool(const pugi::xml_node& element, const char* attribute, bool& value);
bool TryGetInt(const pugi::xml_node& element, const char* attribute, int& value);
bool TryGetLong(const pugi::xml_node& element, const char* attribute, qint64& value);
bool TryGetDouble(const pugi::xml_node& element, const char* attribute, double& value);

bool GetBoolAttribute(const pugi::xml_node& element, const char* attribute, bool defaultValue);
int GetIntAttribute(const pugi::xml_node& element, const char* attribute, int defaultValue);
qint64 GetLongAttribute(const pugi::xml_node& element, const char* attribute, qint64 defaultValue);
double GetDoubleAttribute(const pugi::xml_node& element, const char* attribute, double defaultValue);

// The same rules for texts from elsewhere.
bool TryParse(const QString& text, bool& value);
bool TryParse(const QString& text, qint64& value);
bool TryParse(const QString& text, double& value);

}
