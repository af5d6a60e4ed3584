/*
 * Takes texts apart call by call: BreakOnTag cuts the next piece off text, which it changes, and
 * puts plain words into first. Words and a tag never share a call in these cases: words return
 * None, and a tag leaves first empty.
 */
#include "framework/TagHandling.h"

#include <gtest/gtest.h>

namespace Quenlow {

TEST(TagHandling, BringsWordsAndTagsInTheirOrder) {
    using enum TagHandling::TagValue;
    const struct {
        const char* text;
        std::vector<std::pair<QString, TagHandling::TagValue>> pieces;
    } cases[] = {
        {"a<B>b</b>", {{"a", None}, {"", BoldOn}, {"b", None}, {"", BoldOff}}},
        {"x<sup>2</sup><i>", {{"x", None}, {"", SuperscriptOn}, {"2", None}, {"", SuperscriptOff}, {"", ItalicOn}}},
        {"1 < 2", {{"1 < 2", None}}},
    };
    for (const auto& c : cases) {
        QString text = c.text, first;
        for (const auto& [words, tag] : c.pieces) {
            EXPECT_EQ(TagHandling::BreakOnTag(text, first), tag) << c.text;
            EXPECT_EQ(first, words) << c.text;
        }
        EXPECT_TRUE(text.isEmpty()) << c.text;
    }
}

}
