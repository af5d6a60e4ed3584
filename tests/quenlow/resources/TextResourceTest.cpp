/*
 * Checks the wording of texts: replacing, joining, sorting and making one from an identifier. The
 * wording given at construction stays the native one, and SetText() only lays another over it.
 */
#include "resources/TextTable.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace Quenlow {

TEST(TextResource, KeepsItsNativeWording) {
    const Ref<TextResource> text = Make<TextResource>("Hello [user]");
    EXPECT_EQ(text->Language(), LanguageId::UserLanguage);
    text->SetText("Hallo [user], [User]");
    EXPECT_EQ(text->Text(), "Hallo [user], [User]");
    // The search minds capitals, so [User] stays.
    EXPECT_EQ(text->ReplaceText("[user]", "Ann")->NativeText(), "Hallo Ann, [User]");
    // A null string brings the native wording back, whereas an empty one is a wording of its own.
    text->SetText({});
    EXPECT_EQ(text->Text(), "Hello [user]");
    text->SetText("");
    EXPECT_EQ(text->Text(), "");
}

TEST(TextResource, JoinsWithBlanks) {
    const Ref<TextResource> a = Make<TextResource>("a"), empty = TextResource::Empty(), missing;
    // An empty text in the middle keeps its blanks on both sides; at the front it adds none.
    EXPECT_EQ(TextResource::Concat(a, empty, "b")->Text(), "a  b");
    EXPECT_EQ(TextResource::Concat(empty, a, QString("b"))->Text(), "a b");
    EXPECT_EQ(TextResource::Concat(a, missing)->Text(), "a ");
    EXPECT_EQ(TextResource::Concat({"1", "2"}, false)->Text(), "12");
}

TEST(TextResource, SortsByNativeWording) {
    std::vector<Ref<TextResource>> texts;
    for (const char* wording : {"b", "B", "a"})
        texts.push_back(Make<TextResource>(wording));
    // Sorting goes by the original "b", so this text comes last although it now reads "0".
    // Capitals come before small letters.
    texts[0]->SetText("0");
    std::sort(texts.begin(), texts.end(),
              [](const auto& one, const auto& other) { return one->CompareTo(*other) < 0; });
    EXPECT_EQ(TextResource::Concat(texts[0], texts[1], texts[2])->Text(), "B a 0");
}

TEST(TextResource, ReadsAsItIsCalled) {
    EXPECT_EQ(MakeNamedText(LanguageId::UserLanguage, "DeleteAll")->Text(), "Delete All");
    EXPECT_EQ(MakeNamedText(LanguageId::UserLanguage, "InputNum1Key")->Text(), "Input Num1 Key");
    EXPECT_EQ(MakeNamedText(LanguageId::UserLanguage, "Loading", "Loading…")->Text(), QString::fromUtf8("Loading…"));
}

}
