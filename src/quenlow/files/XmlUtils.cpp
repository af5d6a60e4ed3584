/*
 * Reads and writes names, texts and attributes of pugixml elements as Qt strings, and turns such
 * strings into booleans and numbers. A typed read fetches the attribute as text and hands it to
 * the TryParse overload of its type; the Get methods then put the caller's default in place of a
 * failure. Numbers first pass through PlainNumber, which strips the signs of human writing that
 * Qt's conversions don't take.
 */
#include "files/XmlUtils.h"

#include <QRegularExpression>

#include <cmath>
#include <limits>

namespace Quenlow::XmlUtils {

namespace {

/// The plain form of a number that may have blanks, a sign at either end, parentheses for a negative one, thousands
/// commas and a currency sign. Empty when it is no number.
QString PlainNumber(const QString& text) {
    // Nearly all numbers in files are plain already.
    if (!text.isEmpty() && std::ranges::all_of(text, [](QChar c) { return c >= '0' && c <= '9'; }))
        return text;
    // Captures 1 and 5 are the parentheses, 2 and 4 the signs, 3 the number itself. The look-ahead
    // demands a digit first, or right after a leading point, so "," alone doesn't match. Commas
    // may stand anywhere before the point: "1,2,3" reads as 123.
    static const QRegularExpression form(QStringLiteral(
        R"(^\s*(\()?\s*([+-])?\s*¤?\s*((?=\.?\d)[\d,]*(?:\.\d*)?(?:[eE][+-]?\d+)?)\s*¤?\s*([+-])?\s*(\))?\s*$)"));
    const QRegularExpressionMatch match = form.match(text);
    const bool opens = !match.captured(1).isEmpty(), closes = !match.captured(5).isEmpty();
    const QString before = match.captured(2), after = match.captured(4);
    // Each parenthesis and sign is optional in the expression, so pairs are checked here: "(3" and
    // "-3-" are no numbers. "(1,234.50)" gives "-1234.50", and "(-3)" gives "-3".
    if (!match.hasMatch() || opens != closes || (!before.isEmpty() && !after.isEmpty()))
        return {};
    const bool negative = opens || before == "-" || after == "-";
    return (negative ? "-" : "") + match.captured(3).remove(',');
}

// A missing attribute arrives as an empty text, which no TryParse accepts.
template <class T>
bool TryGet(const pugi::xml_node& element, const char* attribute, T& value) {
    return TryParse(GetAttribute(element, attribute), value);
}

}

QString Name(const pugi::xml_node& element) {
    return QString::fromUtf8(element.name());
}

QString Text(const pugi::xml_node& element) {
    return QString::fromUtf8(element.text().get());
}

void SetText(pugi::xml_node element, const QString& text) {
    element.text().set(text.toUtf8().constData());
}

QString GetAttribute(const pugi::xml_node& element, const char* attribute, const QString& defaultValue) {
    const pugi::xml_attribute found = element.attribute(attribute);
    return found ? QString::fromUtf8(found.value()) : defaultValue;
}

void SetAttribute(pugi::xml_node element, const char* attribute, const QString& value) {
    pugi::xml_attribute found = element.attribute(attribute);
    if (!found)
        found = element.append_attribute(attribute);
    found.set_value(value.toUtf8().constData());
}

bool TryParse(const QString& text, bool& value) {
    const QString word = text.trimmed().toLower();
    value = word == "true";
    return value || word == "false";
}

bool TryParse(const QString& text, double& value) {
    bool parsed = false;
    value = PlainNumber(text).toDouble(&parsed);
    if (!parsed || !std::isfinite(value))
        value = 0;
    return parsed;
}

bool TryParse(const QString& text, qint64& value) {
    bool parsed = false;
    // Tried first because a double holds whole numbers exactly only up to 2^53; longer ones could
    // lose their last digits.
    value = PlainNumber(text).toLongLong(&parsed);
    if (parsed)
        return true;
    // "12.0" and "1.5e3" are whole numbers, too.
    constexpr double Limit = 9.2e18;
    // The limit lies just below 2^63, as converting a larger double to qint64 is undefined.
    // "1.5e3" gives 1500; "12.5" differs from its whole part and fails.
    double number = 0;
    parsed = TryParse(text, number) && number == std::trunc(number) && std::abs(number) < Limit;
    value = parsed ? qint64(number) : 0;
    return parsed;
}

bool TryGetBool(const pugi::xml_node& element, const char* attribute, bool& value) {
    return TryGet(element, attribute, value);
}

bool TryGetLong(const pugi::xml_node& element, const char* attribute, qint64& value) {
    return TryGet(element, attribute, value);
}

bool TryGetDouble(const pugi::xml_node& element, const char* attribute, double& value) {
    return TryGet(element, attribute, value);
}

bool TryGetInt(const pugi::xml_node& element, const char* attribute, int& value) {
    // Read in 64 bits, so that "3000000000" is seen to be out of range and fails.
    qint64 number = 0;
    const bool parsed = TryGetLong(element, attribute, number) && number >= std::numeric_limits<int>::min() &&
                        number <= std::numeric_limits<int>::max();
    value = parsed ? int(number) : 0;
    return parsed;
}

// The default also replaces a value that is there but can't be read, even an empty one, whereas
// GetAttribute gives its default only for a missing attribute.
bool GetBoolAttribute(const pugi::xml_node& element, const char* attribute, bool defaultValue) {
    bool value;
    return TryGetBool(element, attribute, value) ? value : defaultValue;
}

int GetIntAttribute(const pugi::xml_node& element, const char* attribute, int defaultValue) {
    int value;
    return TryGetInt(element, attribute, value) ? value : defaultValue;
}

qint64 GetLongAttribute(const pugi::xml_node& element, const char* attribute, qint64 defaultValue) {
    qint64 value;
    return TryGetLong(element, attribute, value) ? value : defaultValue;
}

double GetDoubleAttribute(const pugi::xml_node& element, const char* attribute, double defaultValue) {
    double value;
    return TryGetDouble(element, attribute, value) ? value : defaultValue;
}

}
