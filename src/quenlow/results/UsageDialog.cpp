/*
 * Lets a teacher page through months of recorded use, pick a user, and print or delete a month. A
 * UsageSource delivers months and records through callbacks, at once or later: LoadMonths leads to
 * ShowMonth, and that to ShowRecords, ListUsers and ShowUser. The lists are tied to the data by
 * index: _shown points into _months, and the selection in _user points into _users. ShowMessage
 * switches off the user list, delete and print until ShowRecords has records for them.
 */
#include "results/UsageDialog.h"

#include "controls/DropList.h"
#include "controls/GelButton.h"
#include "controls/MessageBox.h"
#include "framework/LookAndFeel.h"
#include "framework/Text.h"
#include "geometry/RectUtils.h"
#include "host/Window.h"
#include "resources/Print.h"
#include "resources/SystemLanguage.h"
#include "results/Usage.h"
#include "results/UsageChart.h"
#include "results/UsageDrawing.h"

#include <numeric>

namespace Quenlow {

namespace {

using Texts = SystemLanguage::Teacher;

constexpr Size DialogSize(1000, 750);
constexpr double Margin = 10, ListHeight = 500, ListGap = 30;
constexpr int ChartZ = 100, PartZ = 500;

// Done quietly because a selection command from here would lead through HandleCommand back to
// ShowMonth, which fills the lists again.
void Fill(DropList& list, const QStringList& entries, const QString& selected = {}) {
    list.ChangeQuietly([&] {
        list.SetData({entries.begin(), entries.end()});
        list.SetSelectionText(selected);
    });
}

// 125 minutes give "2:05". Hours don't wrap after a day: 1500 minutes give "25:00".
QString Hours(int minutes) {
    return QStringLiteral("%1:%2").arg(minutes / 60).arg(minutes % 60, 2, 10, QChar('0'));
}

// Reads the files of this device and answers before the call returns. The vectors are locals, so a
// callback has to copy what it wants to keep. It never passes null, which stands for a failed
// connection.
class DeviceUsage : public UsageSource {
public:
    void Init() {}

    void GetMonths(std::function<void(const std::vector<QDate>*)> result) override {
        const std::vector<QDate> months = Usage::GetMonths();
        result(&months);
    }
    void GetData(QDate month, std::function<void(const std::vector<Record>*)> result) override {
        std::vector<Record> records;
        for (const UsageData& data : Usage::GetData(month))
            records.push_back({data.Day, data.Minutes(), data.Users()});
        result(&records);
    }
    void Delete(QDate month, std::function<void(bool)> finished) override {
        Usage::Delete(month);
        // Also true when there was no file, as the month is gone either way.
        finished(true);
    }
};

}

UsageDialog::~UsageDialog() = default;

void UsageDialog::Init(Quenlow::Window& window) {
    Init(window, *Make<DeviceUsage>());
}

void UsageDialog::Init(Quenlow::Window& window, UsageSource& source) {
    const Ref<TextResource> title = TextResource::Concat(window.ProgramTitle(), QString("-"), Texts::Usage());
    ModalDialog::Init(window, title, DialogSize.Width, DialogSize.Height);
    SetCloseButton(true);
    // Comes first because the chart is fitted between the two arrows and above the OK button.
    AddButtons();

    const Rect client = ClientBounds();
    const double left = _previous->Bounds().Right() + Margin;
    _chart = Make<UsageChart>(*this, Quenlow::Size(_next->X() - Margin - left, _ok->Y() - client.Y - 2 * Margin));
    _chart->Place(left, client.Y + Margin, ChartZ);
    _year = AddList(Texts::Year(), left + 2 * Margin, 90);
    _month = AddList(Texts::Month(), _year->Bounds().Right() + ListGap, 60);
    _user = AddList(Texts::UserText(), _month->Bounds().Right() + ListGap, 190);
    _total = Make<Text>(*this, TextResource::Empty(), LookAndFeel::Fonts::DialogText(), Colors::DarkGray());
    // On a line with the chart's own caption, which also begins 36 above the lower edge.
    _total->Place(left + 2 * Margin, _chart->Bounds().Bottom() - 36, PartZ);

    _source = &source;
    // Comes last: a source may answer at once, and its callbacks need the lists, the chart and the
    // total.
    LoadMonths();
}

void UsageDialog::AddButtons() {
    const Rect client = ClientBounds();
    _ok = Make<GelButton>(*this, GelColor::Green, ButtonStyle::Pill, Texts::Ok());
    _ok->Place(client.Right() - 218, client.Bottom() - 15 - _ok->Height(), PartZ);
    _delete = Make<GelButton>(*this, GelColor::Red, ButtonStyle::PillMini, Texts::Delete());
    _delete->Place(client.Center().X + 20, _ok->Y() + 5, PartZ);
    _print = Make<GelButton>(*this, GelColor::Blue, ButtonStyle::PillMini, Texts::Print());
    _print->SetRolloverHelp(Texts::HelpText::PrintHelp());
    // Delete begins 20 to the right of the middle and this ends 20 to the left of it, so the gap
    // of 40 is centred.
    _print->Place(_delete->X() - 40 - _print->Width(), _delete->Y(), PartZ);
    _previous = Make<GelButton>(*this, GelColor::Yellow, ButtonStyle::PillMini, GelArrow::Left);
    _next = Make<GelButton>(*this, GelColor::Yellow, ButtonStyle::PillMini, GelArrow::Right);
    const double y = RectUtils::Centered(_next->Height(), client.Y, client.Height);
    _previous->Place(client.X + Margin, y, PartZ);
    _next->Place(client.Right() - Margin - _next->Width(), y, PartZ);
}

Ref<DropList> UsageDialog::AddList(TextResource* caption, double x, double width) {
    const Ref<DropList> list = Make<DropList>(*this, width, ListHeight);
    const Ref<Text> label = Make<Text>(*this, caption, LookAndFeel::Fonts::DialogText(), Colors::Black());
    label->Place(x, _chart->Y() + 2 * Margin, PartZ);
    list->PlaceWithCaption(label);
    return list;
}

// The month that is shown

int UsageDialog::LastUpTo(QDate month) const {
    // Relies on ascending months and walks back from the newest to the first that isn't later than
    // the given one. With 2023-11, 2024-02 and 2024-05, March 2024 gives 1 and December 2023 gives
    // 0. It stops at 0 even if that month is later, and gives -1 when there are no months.
    int last = int(_months.size()) - 1;
    while (last > 0 && _months[size_t(last)] > month)
        --last;
    return last;
}

void UsageDialog::LoadMonths() {
    // Empties the lists and hides both arrows, as _months is still empty. The next line replaces
    // its message.
    ShowMonth(-1);
    ShowMessage(Texts::LoadingResults());
    // Held weakly, as the dialog may be gone when the answer comes.
    _source->GetMonths([waiting = Weak<UsageDialog>(this)](const std::vector<QDate>* months) {
        const Ref<UsageDialog> dialog = waiting.Live();
        if (!dialog)
            return;
        if (!months)
            return dialog->ShowMessage(Texts::ConnectionFailed());
        dialog->_months = *months;
        // Starts with the newest month; without any the index is -1, which shows that there are no
        // results.
        dialog->ShowMonth(int(months->size()) - 1);
    });
}

void UsageDialog::ShowMonth(int index) {
    // Set before the source is asked, because the callback below compares its month with this one.
    _shown = index;
    _previous->SetVisible(index > 0);
    _next->SetVisible(index + 1 < int(_months.size()));
    if (index < 0) {
        for (const Ref<DropList>& list : {_year, _month, _user})
            Fill(*list, {});
        return ShowMessage(Texts::NoResults());
    }

    const QDate shown = _months[size_t(index)];
    QStringList years, months;
    // Years go newest first, months in ascending order and only those of the shown year. With
    // 2023-11, 2024-02 and 2024-05, showing 2024-02 lists 2024 and 2023, then 02 and 05.
    for (const QDate& month : _months) {
        years.prepend(month.toString("yyyy"));
        if (month.year() == shown.year())
            months.append(month.toString("MM"));
    }
    years.removeDuplicates();
    Fill(*_year, years, shown.toString("yyyy"));
    Fill(*_month, months, shown.toString("MM"));
    // Must come before the request: after a source that answers at once, it would wipe the records
    // just shown.
    ShowMessage(Texts::LoadingResults());
    // Keeps the date and not the index, which can mean another month after one was deleted.
    _source->GetData(shown, [waiting = Weak<UsageDialog>(this), shown](const std::vector<UsageSource::Record>* data) {
        const Ref<UsageDialog> dialog = waiting.Live();
        // The teacher may have gone on to another month.
        if (!dialog || dialog->_shown < 0 || dialog->_months[size_t(dialog->_shown)] != shown)
            return;
        if (data)
            dialog->ShowRecords(*data);
        else
            dialog->ShowMessage(Texts::ConnectionFailed());
    });
}

void UsageDialog::ShowRecords(const std::vector<UsageSource::Record>& records) {
    _records = records;
    for (const Ref<GelButton>& button : {_delete, _print})
        button->SetActive(true);
    // ShowUser does nothing while this list is off, so it is switched on first. ListUsers has to
    // come before ShowUser, too, which finds the user through _users.
    _user->SetActive(true);
    ListUsers();
    ShowUser();
}

// The old _records stay, but with the user list off ShowUser doesn't draw them.
void UsageDialog::ShowMessage(TextResource* message) {
    for (const Ref<GelButton>& button : {_delete, _print})
        button->SetActive(false);
    _user->SetActive(false);
    _chart->Clear(Colors::White());
    _total->SetValue(message);
}

void UsageDialog::ListUsers() {
    QStringList names;
    for (const UsageSource::Record& record : _records)
        names += record.users;
    names.removeDuplicates();
    // The guest comes before the students.
    if (names.removeAll(QString()) > 0)
        names.prepend(QString());
    // Has the same order as the entries in the list. No value stands for everybody, an empty name
    // for the guest. A single user needs no entry for all; with no users at all that entry is
    // still added, so index 0 always exists.
    _users.assign(names.begin(), names.end());
    if (_users.size() != 1)
        _users.insert(_users.begin(), std::nullopt);

    QStringList entries;
    for (const std::optional<QString>& user : _users)
        entries.append(!user ? Texts::AllInList()->Text() : user->isEmpty() ? Texts::GuestInList()->Text() : *user);
    // Whoever follows one student from month to month goes on with him, also after one without him.
    Fill(*_user, entries, _followed);
}

// A group's record counts once for everybody and in full for each member: 30 minutes of Ann and
// Bob are 30 for all, 30 for Ann and 30 for Bob. Days past the end of the month are left out.
std::vector<int> UsageDialog::MinutesPerDay() const {
    const std::optional<QString> user = _users[size_t(_user->Selection())];
    std::vector<int> minutes(size_t(_months[size_t(_shown)].daysInMonth()));
    for (const UsageSource::Record& record : _records)
        if (size_t(record.day) <= minutes.size() && (!user || record.users.contains(*user)))
            minutes[size_t(record.day - 1)] += record.minutes;
    return minutes;
}

void UsageDialog::ShowUser() {
    if (!_user->Active())
        return;
    const std::vector<int> minutes = MinutesPerDay();
    _chart->Show(minutes);
    const int sum = std::accumulate(minutes.begin(), minutes.end(), 0);
    _total->SetValue(TextResource::Concat(Texts::TotalTime(), Hours(sum)));
}

void UsageDialog::FollowUser() {
    // Kept as text because the same user can have another index in the next month. What ListUsers
    // selects by itself isn't noted here.
    _followed = _user->SelectionText();
    ShowUser();
}

// What the teacher does

bool UsageDialog::HandleCommand(const CommandInfo& info) {
    // A chosen year is looked up by its December, which leads to its last recorded month. A chosen
    // month is found exactly, since the list holds only recorded ones.
    if (info == _ok->Command())
        Close();
    else if (info == _previous->Command())
        ShowMonth(_shown - 1);
    else if (info == _next->Command())
        ShowMonth(_shown + 1);
    else if (info == _year->SelectionCommand())
        ShowMonth(LastUpTo(QDate(_year->SelectionText().toInt(), 12, 1)));
    else if (info == _month->SelectionCommand())
        ShowMonth(LastUpTo(QDate(_year->SelectionText().toInt(), _month->SelectionText().toInt(), 1)));
    else if (info == _user->SelectionCommand())
        FollowUser();
    else if (info == _print->Command())
        PrintMonth();
    else if (info == _delete->Command())
        AskToDelete();
    else if (info == _deleteConfirmed)
        DeleteMonth();
    else
        return ModalDialog::HandleCommand(info);
    return true;
}

void UsageDialog::PrintMonth() {
    Make<Print>(
        Window(), Title(), PrintMode::Landscape, [this](PrintPage& page, int) { DrawPage(page); }, CommandInfo(), 1);
}

// Lays the chart out anew for the size of the page instead of scaling the one on the screen. Month
// and user are those selected while the page is drawn.
void UsageDialog::DrawPage(PrintPage& page) const {
    const Quenlow::Size size(page.Width(), page.Height());
    const UsageDrawing drawing(MinutesPerDay(), size);
    for (const UsageDrawing::Box& box : drawing.boxes)
        page.DrawRectangle(box.bounds, Colors::Transparent(), box.color);
    const Ref<FontDef> small = UsageDrawing::LabelFont();
    for (const UsageDrawing::Label& label : drawing.labels) {
        const Point corner =
            label.CornerFor({page.GetStringWidth(label.text, *small), page.GetStringHeight(label.text, *small)});
        page.DrawString(label.text, *small, Colors::DarkGray(), corner.X, corner.Y);
    }

    const Ref<FontDef> face = LookAndFeel::Fonts::DialogText();
    // Grows with the page: a height of 1900 gives a size of 50.
    const Ref<FontDef> font = Make<FontDef>(*face, int(size.Height / 38));
    const double line = page.GetStringHeight("X", *font);
    page.DrawString(_total->ToString(), *font, Colors::Black(), 0, size.Height - line);
    page.DrawString(Texts::Days()->Text(), *font, Colors::Black(), Rect(0, size.Height - line, size.Width, line));
    const QString unit = drawing.unit->Text();
    // The unit is written downwards, one letter to a line, and centred: 4 letters with lines of 50
    // on a height of 1900 begin at 850. The exchange below hands out the old y and moves on by a
    // line.
    double y = (size.Height - line * double(unit.size())) / 2;
    for (const QChar letter : unit)
        page.DrawString(letter, *font, Colors::Black(), Rect(0, std::exchange(y, y + line), line, line));

    const auto choice = [](const Ref<TextResource>& caption, const DropList& list) {
        return "     " + caption->Text() + ": " + list.SelectionText();
    };
    const QString heading = Title()->Text() + choice(Texts::Year(), *_year) + choice(Texts::Month(), *_month) +
                            choice(Texts::UserText(), *_user);
    // Only the heading shrinks, one size at a time, until it fits the width or reaches size 1.
    Ref<FontDef> fitting = font;
    while (fitting->Size() > 1 && page.GetStringWidth(heading, *fitting) > size.Width)
        fitting = Make<FontDef>(*face, fitting->Size() - 1);
    page.DrawString(heading, *fitting, Colors::Black(), Rect(0, 20, size.Width, line));
}

void UsageDialog::AskToDelete() {
    // The whole month goes, not only one student's part of it.
    _user->SetSelection(0);
    // Deletes nothing yet: the confirmation comes back to HandleCommand as _deleteConfirmed, which
    // calls DeleteMonth.
    Make<MessageBox>(
        *Window(), Texts::Warning(),
        Texts::AreYouSureYouWantToDelete()->ReplaceText("[User]", _months[size_t(_shown)].toString("yyyy-MM")),
        _deleteConfirmed, CommandInfo::Create(), MessageBox::Wording::YesNo);
}

void UsageDialog::DeleteMonth() {
    // Remembered by date, as the teacher can page on before the source answers.
    const QDate month = _months[size_t(_shown)];
    _source->Delete(month, [waiting = Weak<UsageDialog>(this), month](bool isGone) {
        const Ref<UsageDialog> dialog = waiting.Live();
        if (dialog && isGone)
            dialog->RemoveMonth(month);
        else if (dialog)
            Make<MessageBox>(*dialog->Window(), Texts::Delete(), Texts::ConnectionFailed());
    });
}

void UsageDialog::RemoveMonth(QDate month) {
    // A second answer for the same month ends here. Past this point _months isn't empty, so _shown
    // can be used.
    if (std::ranges::find(_months, month) == _months.end())
        return;
    // Read before the month is erased, because that shifts the indexes behind it.
    const QDate shown = _months[size_t(_shown)];
    std::erase(_months, month);
    // If another month is shown, it stays. Otherwise the last one left in that year follows, or
    // else an earlier one, or else the first that remains: without 2024-02, the months 2023-11 and
    // 2024-05 lead to 2024-05.
    ShowMonth(LastUpTo(shown == month ? QDate(month.year(), 12, 1) : shown));
}

}
