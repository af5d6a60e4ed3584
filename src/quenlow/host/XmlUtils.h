#pragma once

#include <QString>

#include <pugixml.hpp>

namespace Quenlow::XmlUtils {

QString Name(const pugi::xml_node& element);
/// The text between an element's tags.
QString Text(const pugi::xml_node& element);
void SetText(pugi::xml_node element, const QString& text);

/// An attribute that is there but empty counts as present.
QString GetAttribute(const pugi::xml_node& element, const char* attribute, const QString& defaultValue = {});
void SetAttribute(pugi::xml_node element, const char* attribute, const QString& value);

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
