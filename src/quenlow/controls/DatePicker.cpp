/*
 * Runs a month calendar as a dialog, together with its day buttons and the field that opens it.
 * The picker makes 31 day buttons once and reuses them for each month, button i standing for day i
 * + 1. A pressed day sends its date as a command to HandleCommand, while the arrows go through
 * Step; both end in OnPickDay, which moves the pressed state and shows another month if needed.
 * The answer leaves through Result, and the field keeps it only as text.
 */
#include "controls/DatePicker.h"

#include "controls/GelButton.h"
#include "engine/Scene.h"
#include "framework/LookAndFeel.h"
#include "host/KeyEvent.h"
#include "host/ScanGroup.h"
#include "host/Window.h"
#include "resources/Embedded.h"
#include "resources/SystemLanguage.h"

#include <QLocale>

namespace Quenlow {

namespace {

constexpr int MaxDays = 31;
constexpr int DaysInWeek = 7;
constexpr double ButtonMargin = 50;

QLocale DeviceLocale() {
    return QLocale(Engine::Scene::Current()->Device().Culture());
}

/// The device's short form, with whole years: two digits could mean another century.
QString ShortDateFormat() {
    // Only a lone "yy" is widened, as in "dd.MM.yy" to "dd.MM.yyyy"; replacing inside "yyyy" would
    // double it to eight letters.
    QString format = DeviceLocale().dateFormat(QLocale::ShortFormat);
    return format.contains("yyyy") ? format : format.replace("yy", "yyyy");
}

bool IsControlHeld() {
    const Engine::Input& input = Engine::Scene::Current()->Input();
    return input.KeyHeld(Engine::KeyLeftControl) || input.KeyHeld(Engine::KeyRightControl);
}

QDate FirstOfMonth(QDate day) {
    return {day.year(), day.month(), 1};
}

}

// A day

void DatePickerDay::Init(DatePicker& picker, QDate day) {
    Button::Init(picker, Quenlow::Size(Side, Side), Embedded::RoundedRect21());
    _picker = &picker;
    SetPushButton(true);
    SetOnlyPush(true);
    SetCaptionOutline(true);
    SetDay(day);
}

void DatePickerDay::SetDay(QDate day) {
    // An unset _day has the number 0, so the first call makes the caption. Later only buttons past
    // a month's end change their number: the last one is 31 in January but 3 in a February of 28
    // days.
    const bool newNumber = day.day() != _day.day();
    _day = day;
    const Ref<DatePicker> picker = _picker.Live();
    if (!picker)
        return;
    // The command carries the whole date, so it is renewed even when the number stays the same.
    SetCommand(picker->PickDayCommand().SubCommand(day));
    if (newNumber)
        SetButtonCaption(Make<ButtonCaption>(Make<TextResource>(LanguageId::DoNotLocalize, QString::number(day.day())),
                                             LookAndFeel::Fonts::DialogsTitle(), ButtonColors(Colors::White()),
                                             CaptionShadow::False));
    Place(picker->ClientBounds());
}

void DatePickerDay::Place(const Rect& client) {
    // Eight equal gaps stand between and around the seven columns: a client 550 wide would leave
    // 550 - 448 = 102, or 12.75 each.
    const double gap = (client.Width - DaysInWeek * Side) / (DaysInWeek + 1);
    // Weeks begin on Sunday.
    const int column = _day.dayOfWeek() % DaysInWeek;
    // Counts the empty places before the first of the month. If that is a Saturday there are 6, so
    // day 1 is in row (6 + 0) / 7 = 0, day 2 in row 1 and day 31 in row 5.
    const int row = (FirstOfMonth(_day).dayOfWeek() % DaysInWeek + _day.day() - 1) / DaysInWeek;
    Button::Place(client.X + gap + (gap + Side) * column, client.Y + DatePicker::TopSpacing + (gap + Side) * row, 100);
}

void DatePickerDay::SetVisualState(ButtonState state) {
    SetBackColor(state == ButtonState::Down       ? Colors::Red()
                 : state == ButtonState::Rollover ? Colors::Yellow()
                 : state == ButtonState::Disabled ? Colors::LightGray()
                                                  : Colors::Gray());
    Button::SetVisualState(state);
}

// The calendar

void DatePicker::Init(Quenlow::Window& window, std::optional<QDateTime> start, bool allowNone) {
    ModalDialog::Init(window, Make<TextResource>(LanguageId::SystemLanguage, QString()), 550, 660);
    SetCloseButton(true);
    // Has to be set before MakeButtons, which chooses the red button's label by it.
    _allowNone = allowNone;
    _current = start.value_or(Engine::Scene::Current()->Device().Today());
    MakeButtons();
    for (int i = 0; i < MaxDays; ++i) {
        _days.push_back(Make<DatePickerDay>(*this, FirstOfMonth(_current.date()).addDays(i)));
        Scanning()->Add(_days.back());
    }
    ShowMonth();
    DayButton(_current).SetState(PushState::Down);
}

void DatePicker::MakeButtons() {
    const Rect client = ClientBounds();
    const auto add = [this](const Ref<Button>& button, double x, double y, int z) {
        button->Place(x, y, z);
        Scanning()->Add(button);
        return button;
    };
    const Ref<TextResource> no = _allowNone ? SystemLanguage::Teacher::None() : SystemLanguage::Teacher::Cancel();
    const Quenlow::Size pill = GelButton::PillSize(), mini = GelButton::PillMiniSize();
    const double bottom = client.Bottom() - 15 - pill.Height, right = client.Right() - pill.Width - ButtonMargin;
    _ok = add(Make<GelButton>(*this, GelColor::Green, ButtonStyle::Pill, SystemLanguage::Teacher::Ok()), right, bottom,
              500);
    _ok->SetKeyCommand(KeyInfo::Enter());
    _cancel = add(Make<GelButton>(*this, GelColor::Red, ButtonStyle::Pill, no), right - pill.Width - ButtonMargin,
                  bottom, 500);
    _cancel->SetKeyCommand(KeyInfo::Escape());
    const double arrowY = client.Y + (TopSpacing - mini.Height) / 2;
    _previous =
        add(Make<GelButton>(*this, GelColor::Blue, ButtonStyle::PillMini, GelArrow::Left), client.X + 10, arrowY, 1000);
    _next = add(Make<GelButton>(*this, GelColor::Blue, ButtonStyle::PillMini, GelArrow::Right),
                client.Right() - mini.Width - 10, arrowY, 1000);
}

void DatePicker::ShowMonth() {
    const QDate first = FirstOfMonth(_current.date());
    SetTitle(
        Make<TextResource>(LanguageId::SystemLanguage, DeviceLocale().toString(first, QStringLiteral("MMMM yyyy"))));
    for (int i = 0; i < MaxDays; ++i) {
        _days[size_t(i)]->SetDay(first.addDays(i));
        // Buttons past the month's end hold days of the next month and are hidden; with 30 days
        // that is i = 30.
        _days[size_t(i)]->SetVisible(i < first.daysInMonth());
    }
}

void DatePicker::OnPickDay(const QDateTime& pick) {
    // DayButton goes by the day's number alone, so the old button must come up before _current
    // changes; afterwards it would no longer be found.
    DayButton(_current).SetState(PushState::Up);
    const bool newMonth = FirstOfMonth(pick.date()) != FirstOfMonth(_current.date());
    _current = pick;
    DayButton(_current).SetState(PushState::Down);
    if (newMonth)
        ShowMonth();
}

void DatePicker::Step(int direction) {
    // Qt cuts the day to the length of the new month: 31 January goes on to 28 or 29 February, and
    // from there back to 28 or 29 January.
    OnPickDay(IsControlHeld() ? _current.addYears(direction) : _current.addMonths(direction));
}

bool DatePicker::HandleCommand(const CommandInfo& info) {
    // Keeps the picker alive to the end, should a handler of Result or Close drop the other
    // references.
    const Ref<DatePicker> self = this;
    if (info == _ok->Command() || info == _cancel->Command()) {
        const bool accepted = info == _ok->Command();
        if (accepted || _allowNone)
            Result(accepted ? std::optional(_current) : std::nullopt);
        Close();
    } else if (const QDate* day = info == _pickDay ? info.Value<QDate>() : nullptr) {
        OnPickDay(day->startOfDay());
    } else if (info == _next->Command()) {
        OnNext();
    } else if (info == _previous->Command()) {
        OnPrevious();
    } else {
        return ModalDialog::HandleCommand(info);
    }
    return true;
}

// The field

void DatePickerField::Init(View& owner, FontDef* font, double width, bool allowNone) {
    TextBox::Init(owner, font, width, Quenlow::TextBoxType::AlphaNumeric);
    _allowNone = allowNone;
    SetValue(Engine::Scene::Current()->Device().Today().date());
}

std::optional<QDate> DatePickerField::Value() const {
    // Reads back what SetValue wrote, so both need the same locale and format; an empty text gives
    // no date.
    const QDate date = DeviceLocale().toDate(Text(), ShortDateFormat());
    return date.isValid() ? std::optional(date) : std::nullopt;
}

void DatePickerField::SetValue(std::optional<QDate> date) {
    SetText(date ? DeviceLocale().toString(*date, ShortDateFormat()) : QString());
}

void DatePickerField::OnMouseDown(Point mouse, int clicks) {
    NativeSprite::OnMouseDown(mouse, clicks);
    if (clicks == 1)
        OpenPicker();
}

bool DatePickerField::OnFocusedKeyDown(KeyDownEvent& key) {
    if (!key.IsPress())
        return false;
    OpenPicker();
    return true;
}

void DatePickerField::OpenPicker() {
    const Ref<Quenlow::Window> window = Window();
    if (!window)
        return;
    const std::optional<QDate> value = Value();
    const Ref<DatePicker> picker =
        Make<DatePicker>(*window, value ? std::optional(value->startOfDay()) : std::nullopt, _allowNone);
    // The field keeps its date when nothing is raised, while an empty answer clears the text.
    picker->Result.Add(this, [this](const std::optional<QDateTime>& date) {
        SetValue(date ? std::optional(date->date()) : std::nullopt);
    });
}

}
