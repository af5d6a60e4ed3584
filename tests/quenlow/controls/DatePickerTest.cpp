/*
 * Steps through months and years in the date picker, picks days in it by pressing them and opens
 * it from a field. Each picker reports through its result event, whose answers the fixture
 * collects in order. Waits of 600ms separate the presses, so that each one counts.
 */
#include "TypingTest.h"

#include "controls/DatePicker.h"

namespace Quenlow {
namespace {

struct DatePickerTest : TypingTest {
    Ref<DatePicker> Open(QDate start, bool allowNone = false) {
        const Ref<DatePicker> picker = Make<DatePicker>(*window, start.startOfDay(), allowNone);
        // An empty answer is kept as well, so "no date" can be told from "no answer".
        picker->Result.Add(picker, [this](const std::optional<QDateTime>& date) { answers.push_back(date); });
        stage.Frame(2);
        return picker;
    }

    std::vector<std::optional<QDateTime>> answers;
};

TEST_F(DatePickerTest, AStepStaysInTheMonth) {
    // With Control a step is a year instead of a month. If the day doesn't exist there, the last
    // one of the month is taken: January 31 becomes February 28, or February 29 in 2024.
    const struct {
        QDate start;
        bool next, control;
        QDate end;
    } cases[] = {
        {{2026, 1, 31}, true, false, {2026, 2, 28}},  {{2024, 1, 31}, true, false, {2024, 2, 29}},
        {{2026, 3, 31}, false, false, {2026, 2, 28}}, {{2025, 12, 24}, true, false, {2026, 1, 24}},
        {{2024, 2, 29}, true, true, {2025, 2, 28}},   {{2024, 2, 29}, false, true, {2023, 2, 28}},
    };
    for (const auto& c : cases) {
        const Ref<DatePicker> picker = Open(c.start);
        if (c.control)
            stage.KeyDown(Engine::KeyRightControl);
        c.next ? picker->OnNext() : picker->OnPrevious();
        EXPECT_EQ(picker->Current().date(), c.end);
        // Ends the hold before the next case, which may want steps of a month.
        stage.KeyUp(Engine::KeyRightControl);
        picker->Purge();
    }
}

TEST_F(DatePickerTest, AnswersWhatWasPicked) {
    Open({2026, 8, 3});
    EXPECT_TRUE(stage.Shows("August 2026"));
    stage.Save("date-picker.png");
    stage.Click("31");
    stage.Run(600ms);
    stage.Click("OK");
    stage.Run(600ms);
    Open({2026, 8, 3}, true);
    stage.Click("None");
    stage.Run(600ms);
    Open({2026, 8, 3}, false);
    stage.Click("Cancel");
    stage.Run(600ms);
    // Three pickers give two answers, as Cancel reports nothing. None reports an empty date.
    ASSERT_EQ(answers.size(), 2u);
    EXPECT_EQ(answers[0], QDate(2026, 8, 31).startOfDay());
    EXPECT_FALSE(answers[1]);
}

TEST_F(DatePickerTest, AFieldOpensItWithoutAKeyboard) {
    const Ref<DatePickerField> field = Make<DatePickerField>(*dialog, 200, true);
    field->Place(60, 100);
    stage.Frame(2);
    EXPECT_EQ(field->Text(), "3/2/2026");
    Touch(*field);
    stage.Run(600ms);
    EXPECT_FALSE(window->GetKeyboard());
    stage.Click("14");
    stage.Run(600ms);
    stage.Click("OK");
    stage.Run(600ms);
    EXPECT_EQ(field->Value(), QDate(2026, 3, 14));
    // This time the picker is opened with keys instead of a touch.
    stage.Press(Engine::KeyTab);
    stage.Press(Engine::KeyReturn);
    stage.Run(600ms);
    stage.Click("15");
    stage.Run(600ms);
    stage.Click("OK");
    stage.Run(600ms);
    EXPECT_EQ(field->Value(), QDate(2026, 3, 15));
    field->SetText("soon");
    // Text that can't be read as a date leaves the field without a value.
    EXPECT_FALSE(field->Value());
}

}
}
