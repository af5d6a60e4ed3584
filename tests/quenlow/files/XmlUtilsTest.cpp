/*
 * Writes texts into attributes of a small document and reads them back as numbers and booleans,
 * and looks up elements by their text or by an attribute. What can't be read must give back the
 * caller's default, so the expected values are optionals, and an empty one stands for that
 * default.
 */
#include "files/XmlUtils.h"
#include "files/XmlDocument.h"

#include <gtest/gtest.h>

#include <optional>

namespace Quenlow {
namespace {

TEST(XmlUtils, ReadsNumbersAsPeopleWriteThem) {
    struct Case {
        const char* text;
        std::optional<int> whole;
        std::optional<double> number;
    };
    // 3000000000 is beyond the 2147483647 of a 32-bit int, so the whole number falls back while
    // the double holds it. A fraction such as 2.5 isn't rounded either, but 2.0 and 1.5e3 are
    // whole.
    const Case cases[] = {
        {"12", 12, 12},   {" 12 ", 12, 12},        {"-3", -3, -3},        {"3-", -3, -3},    {"(3)", -3, -3},
        {"+7", 7, 7},     {"1,000", 1000, 1000},   {"1.5e3", 1500, 1500}, {"2.0", 2, 2},     {".5", {}, 0.5},
        {"2.5", {}, 2.5}, {"3000000000", {}, 3e9}, {"", {}, {}},          {"seven", {}, {}}, {"(3", {}, {}},
        {"-3-", {}, {}},  {"1 2", {}, {}},         {",", {}, {}},         {".", {}, {}},     {"0x10", {}, {}},
    };
    const Ref<XmlDocument> document = Make<XmlDocument>("Data");
    for (const Case& c : cases) {
        SCOPED_TRACE(c.text);
        XmlUtils::SetAttribute(document->Root(), "n", c.text);
        // 77 and 0.25 are the result of no case, so a default can't pass for a number that was
        // read.
        EXPECT_EQ(XmlUtils::GetIntAttribute(document->Root(), "n", 77), c.whole.value_or(77));
        EXPECT_DOUBLE_EQ(XmlUtils::GetDoubleAttribute(document->Root(), "n", 0.25), c.number.value_or(0.25));
    }
    EXPECT_EQ(XmlUtils::GetIntAttribute(document->Root(), "missing", 7), 7);
    // 2^53 + 1 has no exact double; a detour through one would give 9007199254740992.
    XmlUtils::SetAttribute(document->Root(), "n", "9007199254740993");
    EXPECT_EQ(XmlUtils::GetLongAttribute(document->Root(), "n", 0), 9007199254740993);
}

TEST(XmlUtils, FindsElements) {
    const Ref<XmlDocument> document = Make<XmlDocument>();
    document->Parse("<a><b n='1'>one</b><b n=''>two</b><b>two</b></a>");
    const auto elements = document->Root().children("b");
    const auto place = [&](const pugi::xml_node& found) {
        return found ? int(std::distance(elements.begin(), std::find(elements.begin(), elements.end(), found))) : -1;
    };
    EXPECT_EQ(place(XmlUtils::GetElement(elements, "two")), 1);
    EXPECT_EQ(place(XmlUtils::GetElement(elements, "tw")), -1);
    EXPECT_EQ(place(XmlUtils::GetElement(elements, "n", "1")), 0);
    // An empty string asks for an attribute that is there and empty, a null one for an element
    // without it.
    EXPECT_EQ(place(XmlUtils::GetElement(elements, "n", "")), 1);
    EXPECT_EQ(place(XmlUtils::GetElement(elements, "n", QString())), 2);
}

TEST(XmlUtils, ReadsOnlyTrueAndFalseAsBooleans) {
    const std::pair<const char*, std::optional<bool>> cases[] = {{"true", true}, {" TRUE ", true}, {"False", false},
                                                                 {"yes", {}},    {"1", {}},        {"", {}}};
    const Ref<XmlDocument> document = Make<XmlDocument>("Data");
    for (const auto& [text, value] : cases) {
        XmlUtils::SetAttribute(document->Root(), "b", text);
        // With one default alone, a text that wrongly fell back to it could still look right.
        for (const bool byDefault : {true, false})
            EXPECT_EQ(XmlUtils::GetBoolAttribute(document->Root(), "b", byDefault), value.value_or(byDefault)) << text;
    }
}

}
}
