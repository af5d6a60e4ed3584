#include "geometry/Colors.h"

#include <gtest/gtest.h>

#include <stdexcept>

using namespace Quenlow;

TEST(Color, IsReadFromText) {
    const std::pair<const char*, Color> cases[] = {
        {"#1a2B3c", {26, 43, 60}},
        {"#801a2b3c", {128, 26, 43, 60}},
        {"#fff", {240, 240, 240}},
        {"#1234g", Colors::Transparent()},
        {"#", Colors::Transparent()},
        {"rgb(255,0,0)", Colors::Red()},
        {"rgb(100%, 50%, 0%)", {255, 127, 0}},
        {"rgb( 1 , 200% , -5% )", {1, 255, 0}},
        {"rgb(1,2)", Colors::Transparent()},
        {"Dark-Orange", {255, 140, 0}},
        {"darkorange", Colors::Transparent()},
        {"", Colors::Transparent()},
    };
    for (const auto& [text, expected] : cases)
        EXPECT_TRUE(Color::Parse(text) == expected) << text << ": " << qPrintable(Color::Parse(text).ToString());

    for (const char* text : {"#12345g", "#+1+1+1", "rgb(1,2,256)", "rgb(-1,2,3)", "rgb(1,,3)", "rgb(x%,2,3)"})
        EXPECT_THROW(Color::Parse(text), std::invalid_argument) << text;
}

TEST(Color, SurvivesTheWayToTheScreenAndBack) {
    for (int byte = 0; byte < 256; ++byte) {
        const Color color(byte, 255 - byte, byte / 2, byte);
        EXPECT_EQ(Color::FromNative(color.Native()), color);
        EXPECT_EQ(Color::ToByte(byte / 255.0), byte);
        EXPECT_EQ(color.Brightness(0), color);
    }
    EXPECT_EQ(Color(0.5, 1.0, 0.0, 7.0), Color(127, 255, 0, 255));
}

TEST(Color, HasLighterAndDarkerVariants) {
    const Color color(90, 200, 100, 50);
    const std::pair<Color, Color> cases[] = {
        {color.Brightness(-0.5), {90, 100, 50, 25}},
        {color.Brightness(2), {90, 255, 255, 255}},
        {color.Brightness(-1), {90, 0, 0, 0}},
        {color.Alpha(1), {1, 200, 100, 50}},
        {color.Alpha(1.0), {255, 200, 100, 50}},
        {Color::DisabledColor(color), {90, 237, 204, 187}},
        {Color::AccentColor(color), {90, 228, 178, 153}},
        {Color::ShadowColor(color), {90, 100, 50, 25}},
        {Color::ColorToGrayscale(color), {118, 118, 118}},
        {Color::ColorToGrayscale(Colors::White()), Colors::White()},
    };
    for (const auto& [actual, expected] : cases)
        EXPECT_TRUE(actual == expected) << qPrintable(actual.ToString()) << " is not "
                                        << qPrintable(expected.ToString());
}
