#pragma once

#include <QColor>
#include <QString>

#include <cstdint>

namespace Quenlow {

/// A colour of four bytes: how opaque it is, then its red, green and blue. Whole numbers count from 0 to 255,
/// fractions from 0 to 1.
struct Color {
    std::uint8_t A = 0;
    std::uint8_t R = 0;
    std::uint8_t G = 0;
    std::uint8_t B = 0;

    constexpr Color() = default;
    constexpr Color(int a, int r, int g, int b)
        : A(std::uint8_t(a)), R(std::uint8_t(r)), G(std::uint8_t(g)), B(std::uint8_t(b)) {}
    constexpr Color(int r, int g, int b) : Color(255, r, g, b) {}
    Color(double a, double r, double g, double b) : Color(ToByte(a), ToByte(r), ToByte(g), ToByte(b)) {}
    Color(double r, double g, double b) : Color(1.0, r, g, b) {}

    static constexpr Color FromArgb(int a, int r, int g, int b) { return {a, r, g, b}; }
    static constexpr Color FromRgb(int r, int g, int b) { return {r, g, b}; }
    static Color FromArgb(double a, double r, double g, double b) { return {a, r, g, b}; }
    static Color FromRgb(double r, double g, double b) { return {r, g, b}; }

    static Color FromNative(const QColor& color) { return {color.alpha(), color.red(), color.green(), color.blue()}; }
    QColor Native() const { return {R, G, B, A}; }

    /// A fraction as a byte, cut off: half is 127.
    static int ToByte(double fraction);

    /// The same colour, but more or less opaque.
    constexpr Color Alpha(int a) const { return {a, R, G, B}; }
    Color Alpha(double a) const { return Alpha(ToByte(a)); }
    /// Lighter, up to white at 1, or darker, down to black at -1.
    Color Brightness(double value) const;

    /// An opaque grey of about the same lightness.
    static Color ColorToGrayscale(Color color);
    /// Pale, for what can't be used at the moment.
    static Color DisabledColor(Color color);
    /// Half way to a light grey.
    static Color AccentColor(Color color);
    /// Half as light.
    static Color ShadowColor(Color color);

    /// Reads "#rgb", "#rrggbb", "#aarrggbb", "rgb(r, g, b)" with numbers or percentages, or a colour's English name.
    /// Any other text gives `Colors::Transparent`; a part that should be a number and isn't throws
    /// `std::invalid_argument`.
    static Color Parse(const QString& text);
    /// The byte for a text such as "50%".
    static int ParsePercent(const QString& text);

    QString ToString() const;

    friend constexpr bool operator==(Color, Color) = default;
};

}
