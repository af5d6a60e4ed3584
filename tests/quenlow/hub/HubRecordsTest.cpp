/*
 * Checks how hub records travel between JSON rows, typed structs and SQL statements, which texts
 * count as user names or email addresses, and how an item with attributes is loaded and saved. The
 * record tests are pure conversions: JSON is read into a struct, or a struct is turned into a
 * query with its parameters, and the outcome is compared. The last test instead runs real requests
 * against a scripted server, whose lambda reads local variables by reference. Its steps share one
 * item, so their order matters.
 */
#include "hub/HubRecords.h"
#include "Network.h"
#include "host/TestWindow.h"
#include "hub/HubUtils.h"
#include "hub/S3.h"
#include "hub/ScriptServer.h"
#include "hub/SimpleDbItem.h"
#include "hub/SqlUsers.h"

#include <QJsonDocument>

#include <gtest/gtest.h>

namespace Quenlow {

namespace {

TEST(HubRecords, ReadsARowAsTheHubWritesIt) {
    // Numbers and booleans may arrive as strings or as JSON numbers, and an unknown key is
    // ignored.
    const QByteArray row = R"({"student_id":"7","date":"2026-03-02 09:00:00","gender":null,"scan_type":"",
        "auto_scan_delay":"250","auditory_rollover":"1","onscreen_keyboard":0,"debounce":1e99,"unknown":"x"})";
    const auto read = HubJson::To<HubUserPreferences>(QJsonDocument::fromJson(row).object());
    EXPECT_EQ(read.student_id, "7");
    EXPECT_EQ(HubUtils::ToSql(read.date), "2026-03-02 09:00:00");
    EXPECT_TRUE(read.gender.isNull());
    // An empty string stays distinct from null, which gender above is read as.
    EXPECT_TRUE(read.scan_type.isEmpty() && !read.scan_type.isNull());
    EXPECT_EQ(read.auto_scan_delay, 250);
    EXPECT_EQ(read.auditory_rollover, true);
    EXPECT_EQ(read.onscreen_keyboard, false);
    EXPECT_FALSE(read.music_volume);
    // 1e99 doesn't fit an int, so it is clamped to the largest one.
    EXPECT_EQ(read.debounce, std::numeric_limits<int>::max());

    const auto item = HubJson::To<HubResultItem>(QJsonObject{{"score_partial", 3}, {"score_total", QJsonValue()}});
    EXPECT_EQ(item.score_partial, 3);
    EXPECT_FALSE(item.score_total);
    // The column is spelled "tranportation_id" while the member is transportation_id; the mapping
    // must keep both spellings.
    EXPECT_EQ(HubJson::To<HubAvatarPreferences>(QJsonObject{{"tranportation_id", "wheelchair"}}).transportation_id,
              "wheelchair");
}

TEST(HubRecords, ReadsDates) {
    // The zero date and empty text both become year 1. 02:30 on 29 March 2026 falls in the hour
    // that much of Europe skips for summer time, so a conversion through local time could shift
    // it.
    const struct {
        QString text, date;
    } cases[] = {
        {"2026-03-02 09:00:00", "2026-03-02 09:00:00"}, {"2026-03-02T09:00:00Z", "2026-03-02 09:00:00"},
        {"0001-01-01 00:00:00", "0001-01-01 00:00:00"}, {"0000-00-00 00:00:00", "0001-01-01 00:00:00"},
        {"2026-03-29 02:30:00", "2026-03-29 02:30:00"}, {"", "0001-01-01 00:00:00"},
    };
    for (const auto& [text, date] : cases)
        EXPECT_EQ(HubUtils::ToSql(HubUtils::FromSql(text)), date) << qPrintable(text);
    // Unreadable text sorts before real dates, so it can't pass for a recent one.
    EXPECT_LT(HubUtils::FromSql("no date"), HubUtils::FromSql("1900-01-01 00:00:00"));
    const auto file = HubJson::To<S3Object>(QJsonObject{{"last-modified", "Mon, 02 Mar 2026 09:00:00 GMT"}});
    EXPECT_EQ(HubUtils::ToSql(file.LastModified), "2026-03-02 09:00:00");
}

TEST(HubRecords, MakesStatementsFromItsFields) {
    HubAvatarPreferences avatar;
    avatar.student_id = "7";
    avatar.date = HubUtils::Never();
    avatar.transportation_id = "wheelchair";
    const AuroraRequest find = HubRows::Find(avatar, {"student_id"});
    EXPECT_EQ(find.Query(), "select * from avatar_preferences where student_id = ? limit 1");
    const AuroraRequest insert = HubRows::Insert(avatar, {"student_id", "date", "hat_id"});
    EXPECT_EQ(insert.Query(), "insert into avatar_preferences (student_id, date, hat_id) values (?, ?, ?)");
    EXPECT_EQ(insert.ParamList(), QVariantList({"7", "0001-01-01 00:00:00", ""}));
    const AuroraRequest update = HubRows::Update(avatar, {"student_id"}, {"is_boy", "transportation_id"});
    EXPECT_EQ(update.Query(), "update avatar_preferences set is_boy = ?, tranportation_id = ? where student_id = ?");
    // Parameters follow the placeholders: the set values first, the key last. The types match them
    // one by one, so 0, "wheelchair", "7" gives "iss".
    EXPECT_EQ(update.ParamList(), QVariantList({0, "wheelchair", "7"}));
    EXPECT_EQ(update.ParamTypes(), "iss");
    // Without a list of fields the update binds 17 values, so a new field in the record changes
    // this number.
    EXPECT_EQ(HubRows::Update(avatar, {"student_id"}).ParamList().size(), 17);
}

TEST(SqlUsers, KnowsNamesAndAddresses) {
    const struct {
        QString text;
        bool isName, isAddress;
    } cases[] = {
        {"Ms Smith-2", true, false},
        {"ms_smith", false, false},
        {"J\u00fcrgen", false, false},
        {"\u212a", false, false},
        {"", false, false},
        {"ann@school.org", false, true},
        {"ann.b+c@school", false, true},
        {"Ann B <ann@school.org>", false, true},
        {"\"ann b\"@school.org", false, true},
        {"ann@", false, false},
        {"@school.org", false, false},
        {"ann..b@school.org", false, false},
        {"ann@b@school.org", false, false},
        {"ann@school.org, bob@school.org", false, false},
        {"ann@school.org>", false, false},
    };
    for (const auto& [text, isName, isAddress] : cases) {
        EXPECT_EQ(SqlUsers::IsValidUsername(text), isName) << qPrintable(text);
        EXPECT_EQ(SqlUsers::IsValidEmail(text), isAddress) << qPrintable(text);
    }
}

TEST(SimpleDbItem, SavesWhatWasChanged) {
    QByteArray stored = R"({"name":"cat","colours":["red","black"],"age":3,"born":"2026-03-02T09:00:00Z"})";
    QStringList saved;
    ScriptServer::Answer answer;
    ScriptServer server([&](ScriptServer::Form form) {
        if (form["Function"] == "GetAttributes")
            return ScriptServer::Answer{stored};
        // Requests are recorded before they are answered, so a refused save counts too.
        saved += form["Request"];
        return answer;
    });
    Stage stage;
    stage.Start<TestWindow>();
    const Ref<SimpleDbItem> item = Make<SimpleDbItem>("animals", "7");
    const auto wait = [&](const SimpleDb::Handle& running) {
        // ASSERT_TRUE leaves only this lambda, so the test goes on after a timeout.
        ASSERT_TRUE(RunWithNetwork(stage, [&] { return running->Finished(); }));
    };
    wait(item->Load());
    EXPECT_EQ(item->GetAttributeValueAsText("colours"), "red|black");
    // A number isn't given out as text, while a missing attribute yields an empty string.
    EXPECT_EQ(item->GetAttributeValueAsText("age"), SimpleDbItem::UnknownAttribute);
    EXPECT_EQ(item->GetAttributeValueAsText("none"), "");

    // False replaces the value and true adds to it: name drops "cat" and ends as dog, fox, while
    // age keeps its loaded 3 and gains 4.
    item->SetAttributeValue("name", "dog", false);
    item->SetAttributeValue("name", "fox", true);
    item->SetAttributeValue("age", "4", true);
    item->SetAttributeValue("food", "fish", true);
    answer = {"Exception: busy "};
    wait(item->UpdateValues());
    EXPECT_EQ(item->ErrorMessage(), "busy");
    answer = {};
    // What couldn't be saved goes with the next one.
    wait(item->UpdateValues());
    EXPECT_EQ(saved.back(), R"({"Attributes":{"age":{"value":["3","4"]},"food":{"value":"fish"},)"
                            R"("name":{"replace":true,"value":["dog","fox"]}},"DomainName":"animals","ItemName":"7"})");
    EXPECT_EQ(saved.size(), 2);
    // With nothing left to save there is no handle to wait for.
    EXPECT_FALSE(item->UpdateValues());

    stored = "Exception: no such item ";
    wait(item->Load());
    EXPECT_EQ(item->ErrorMessage(), "no such item");
    // A failed load also drops the attributes read before.
    EXPECT_TRUE(item->AttributesKeys().isEmpty());
}

}

}
