#pragma once

#include "controls/ScrollListToggle.h"

namespace Quenlow {

class BoolPreference;

/// A row that can be ticked. Its setting, when it has one, follows every change at once.
class ScrollListCheckbox : public ScrollListToggle {
public:
    void Init(ScrollList& list, TextResource* text, BoolPreference* preference = nullptr);
    void Init(ScrollListTreeItem& owner, TextResource* text, BoolPreference* preference = nullptr);

    bool IsChecked() const { return IsDown(); }
    void SetIsChecked(bool checked) { SetIsDown(checked); }
    /// Queues the toggle command.
    void Toggle() override;

private:
    void ShowPreference();
};

}
