/*
 * Turns text, fractions and other colours into colours of four bytes. Parse chooses a reader by
 * how the text begins and ends: hexadecimal digits, the three parts of rgb(), or else a name
 * looked up in a table. A shape or name it doesn't know ends as Colors::Transparent, while a bad
 * digit or number throws through NotANumber. Fractions are brought into their range and then cut
 * off, not rounded.
 */
#include "geometry/Color.h"

#include "files/Error.h"
#include "geometry/Colors.h"
#include "geometry/NumberUtils.h"

#include <QStringList>

#include <stdexcept>
#include <vector>

namespace Quenlow {

int Color::ToByte(double fraction) {
    // RangeCheck also turns a NaN into 0, as its comparisons fail and the lower limit is what
    // remains.
    return int(NumberUtils::RangeCheck(fraction, 0, 1) * 255);
}

Color Color::Brightness(double value) const {
    value = NumberUtils::RangeCheck(value, -1, 1);
    const auto change = [value](int byte) {
        const double part = byte / 255.0;
        // Below 0 the channel shrinks towards 0, above 0 it covers that part of the gap to 1:
        // white at -0.5 and black at 0.5 both give 127.
        return ToByte(value < 0 ? part * (1 + value) : part + value * (1 - part));
    };
    return {A, change(R), change(G), change(B)};
}

Color Color::ColorToGrayscale(Color color) {
    const int gray = int((color.R + color.G + color.B) / 3 * 0.98 + 5.1);
    return {gray, gray, gray};
}

Color Color::DisabledColor(Color color) {
    // A third of the distance to 255 stays, so 0 becomes 170 and 255 stays 255.
    return {color.A, 255 - (255 - color.R) / 3, 255 - (255 - color.G) / 3, 255 - (255 - color.B) / 3};
}

Color Color::AccentColor(Color color) {
    return {color.A, 128 + color.R / 2, 128 + color.G / 2, 128 + color.B / 2};
}

Color Color::ShadowColor(Color color) {
    return {color.A, color.R / 2, color.G / 2, color.B / 2};
}

static std::invalid_argument NotANumber(const QString& text) {
    return std::invalid_argument("Color.Parse: not a number: " + text.toStdString());
}

static Color ParseHexadecimal(const QString& text) {
    const auto count = text.size() - 1;
    if (count != 3 && count != 6 && count != 8) {
        Error::WriteLine("Color.Parse error: " + text);
        return Colors::Transparent();
    }
    std::vector<int> digits;
    for (const QChar character : text.sliced(1)) {
        bool isDigit = false;
        digits.push_back(QString(character).toInt(&isDigit, 16));
        if (!isDigit)
            throw NotANumber(text);
    }
    if (count == 3)
        return {digits[0] * 16, digits[1] * 16, digits[2] * 16};
    const auto byte = [&digits](int at) { return digits[at] * 16 + digits[at + 1]; };
    // Only eight digits carry an alpha, and it comes first: #80ff0000 is red with alpha 128.
    return count == 6 ? Color(byte(0), byte(2), byte(4)) : Color(byte(0), byte(2), byte(4), byte(6));
}

static int ParseComponent(const QString& text) {
    // A percentage out of range is clamped, a plain number isn't: 120% gives 255, but 300 throws.
    if (text.endsWith('%'))
        return Color::ParsePercent(text);
    bool isNumber = false;
    const int value = text.toInt(&isNumber);
    if (!isNumber || value < 0 || value > 255)
        throw NotANumber(text);
    return value;
}

static Color ParseName(const QString& text) {
    struct Named {
        const char* name;
        Color color;
    };
    // Names must be in lower case here, because the text is lowered before it is compared.
    static constexpr Named names[] = {
        {"aqua", {0, 255, 255}},    {"black", {0, 0, 0}},        {"blue", {0, 0, 255}},
        {"dark-blue", {0, 0, 139}}, {"dark-green", {0, 100, 0}}, {"dark-orange", {255, 140, 0}},
        {"dark-red", {139, 0, 0}},  {"fuchsia", {255, 0, 255}},  {"gray", {128, 128, 128}},
        {"green", {0, 128, 0}},     {"lime", {0, 255, 0}},       {"maroon", {128, 0, 0}},
        {"navy", {0, 0, 128}},      {"olive", {128, 128, 0}},    {"orange", {255, 165, 0}},
        {"purple", {128, 0, 128}},  {"red", {255, 0, 0}},        {"silver", {192, 192, 192}},
        {"teal", {0, 128, 128}},    {"white", {255, 255, 255}},  {"yellow", {255, 255, 0}},
    };
    const QString name = text.toLower();
    for (const Named& known : names)
        if (name == QLatin1String(known.name))
            return known.color;
    Error::WriteLine("SVGUtils.ParseColor Unsupported color: " + text);
    return Colors::Transparent();
}

Color Color::Parse(const QString& text) {
    if (text.startsWith('#'))
        return ParseHexadecimal(text);
    if (!text.startsWith("rgb(") || !text.endsWith(')'))
        return ParseName(text);
    // The tests above ensure there are five characters to cut; "rgb()" leaves one empty part and
    // so gives Transparent.
    const QStringList parts = text.sliced(4).chopped(1).split(',');
    if (parts.size() != 3)
        return Colors::Transparent();
    // Blanks around a part are allowed, also after its percent sign.
    return {ParseComponent(parts[0].trimmed()), ParseComponent(parts[1].trimmed()), ParseComponent(parts[2].trimmed())};
}

int Color::ParsePercent(const QString& text) {
    bool isNumber = false;
    // Cuts the last character without looking at it, so the caller must make sure it is the
    // percent sign.
    const double percent = text.chopped(1).toDouble(&isNumber);
    if (!isNumber)
        throw NotANumber(text);
    return int(NumberUtils::RangeCheck(percent * 255 / 100, 0, 255));
}

QString Color::ToString() const {
    return QStringLiteral("[Color: A=%1, R=%2, G=%3, B=%4]").arg(A).arg(R).arg(G).arg(B);
}

}
