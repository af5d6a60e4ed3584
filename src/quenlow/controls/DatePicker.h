#pragma once

#include "controls/Button.h"
#include "controls/ModalDialog.h"
#include "controls/TextBox.h"

#include <QDate>

namespace Quenlow {

class DatePicker;

/// A day in the calendar.
class DatePickerDay : public Button {
public:
    static constexpr double Side = 64;

    void Init(DatePicker& picker, QDate day);

    QDate Day() const { return _day; }
    void SetDay(QDate day);
    void SetVisualState(ButtonState state) override;

private:
    void Place(const Rect& client);

    Weak<DatePicker> _picker;
    QDate _day;
};

/// A calendar that shows one month and asks for a day.
class DatePicker : public ModalDialog {
public:
    /// Above the weeks, for the arrows.
    static constexpr double TopSpacing = 75;

    /// Without a start it opens on today. With `allowNone` the answer may be no date at all.
    void Init(Quenlow::Window& window, std::optional<QDateTime> start, bool allowNone);

    /// The answer; not raised when the dialog was closed without one.
    Event<std::optional<QDateTime>> Result;
    bool AllowNone() const { return _allowNone; }
    const QDateTime& Current() const { return _current; }
    /// Carries the day that was pressed.
    const CommandInfo& PickDayCommand() const { return _pickDay; }

    void OnPickDay(const QDateTime& pick);
    /// A month on or back; a year while Control is held.
    void OnNext() { Step(1); }
    void OnPrevious() { Step(-1); }
    bool HandleCommand(const CommandInfo& info) override;

private:
    void MakeButtons();
    void Step(int direction);
    void ShowMonth();
    DatePickerDay& DayButton(const QDateTime& date) { return *_days[size_t(date.date().day() - 1)]; }

    Ref<Button> _ok, _cancel, _previous, _next;
    std::vector<Ref<DatePickerDay>> _days;
    QDateTime _current;
    CommandInfo _pickDay = CommandInfo::Create();
    bool _allowNone = false;
};

/// Shows a date and opens the calendar when it is pressed. Nobody types in it, so no keyboard covers the calendar.
class DatePickerField : public TextBox {
public:
    void Init(View& owner, FontDef* font, double width, bool allowNone);
    void Init(View& owner, double width, bool allowNone) { Init(owner, nullptr, width, allowNone); }

    bool AllowNone() const { return _allowNone; }
    std::optional<QDate> Value() const;
    void SetValue(std::optional<QDate> date);

    void ScanSelect() override { OpenPicker(); }
    void OnMouseDown(Point mouse, int clicks) override;
    /// Blank and Enter open the calendar.
    bool OnFocusedKeyDown(KeyDownEvent& key) override;

protected:
    bool UsesKeyboard() const override { return false; }
    /// Without a cursor.
    void OnGetFocus() override { NativeControl::OnGetFocus(); }

private:
    void OpenPicker();

    bool _allowNone = false;
};

}
