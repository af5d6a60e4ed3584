#pragma once

#include "controls/ModalDialog.h"
#include "results/UsageSource.h"

#include <QDate>

#include <optional>
#include <vector>

namespace Quenlow {

class DropList;
class GelButton;
class PrintPage;
class UsageChart;

/// Shows the teacher for how long the program was used on each day of a month, by everybody or by one student.
class UsageDialog : public ModalDialog {
public:
    /// What this device has recorded.
    void Init(Quenlow::Window& window);
    void Init(Quenlow::Window& window, UsageSource& source);

    bool HandleCommand(const CommandInfo& info) override;

protected:
    ~UsageDialog() override;

private:
    void AddButtons();
    Ref<DropList> AddList(TextResource* caption, double x, double width);

    /// Shows the last one when they are there.
    void LoadMonths();
    /// Counts in `_months`; -1 shows that there is nothing to show.
    void ShowMonth(int index);
    /// Of the month that is shown.
    void ShowRecords(const std::vector<UsageSource::Record>& records);
    /// In place of the bars, which can neither be printed nor deleted then.
    void ShowMessage(TextResource* message);
    void ListUsers();
    void ShowUser();
    void FollowUser();
    /// Of whoever is chosen.
    std::vector<int> MinutesPerDay() const;
    void PrintMonth();
    void DrawPage(PrintPage& page) const;
    void AskToDelete();
    void DeleteMonth();
    void RemoveMonth(QDate month);
    /// The last month with records up to this one; the first of all when there is none before.
    int LastUpTo(QDate month) const;

    Ref<GelButton> _ok, _delete, _print, _previous, _next;
    Ref<UsageChart> _chart;
    Ref<DropList> _year, _month, _user;
    Ref<Text> _total;
    CommandInfo _deleteConfirmed = CommandInfo::Create();

    Ref<UsageSource> _source;
    /// The first days of all months with records, in their order, and which one is shown.
    std::vector<QDate> _months;
    int _shown = -1;
    /// Whom the teacher has chosen.
    QString _followed;
    std::vector<UsageSource::Record> _records;
    /// Who can be chosen: everybody for nothing, the guest for an empty name.
    std::vector<std::optional<QString>> _users;
};

}
