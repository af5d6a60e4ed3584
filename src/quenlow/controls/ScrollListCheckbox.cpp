/*
 * Ties a checkbox row to the BoolPreference it carries as its info: Init takes the state from it,
 * Toggle writes the state back and then queues the row's command.
 */
#include "controls/ScrollListCheckbox.h"

#include "controls/ScrollList.h"
#include "controls/ScrollListTreeItem.h"
#include "framework/View.h"
#include "resources/Embedded.h"
#include "users/Preference.h"

namespace Quenlow {

void ScrollListCheckbox::Init(ScrollList& list, TextResource* text, BoolPreference* preference) {
    ScrollListToggle::Init(list, *Embedded::CheckOff(), *Embedded::CheckOn(), text, preference);
    ShowPreference();
}

void ScrollListCheckbox::Init(ScrollListTreeItem& owner, TextResource* text, BoolPreference* preference) {
    ScrollListToggle::Init(owner, *Embedded::CheckOff(), *Embedded::CheckOn(), text, preference);
    ShowPreference();
}

void ScrollListCheckbox::ShowPreference() {
    // Without a BoolPreference as info, the state stays as it is.
    if (const Ref<BoolPreference> preference = Info().As<BoolPreference>())
        SetIsDown(preference->Value());
}

void ScrollListCheckbox::Toggle() {
    // Goes first, so that IsDown() below gives the new state.
    ScrollListToggle::Toggle();
    if (const Ref<BoolPreference> preference = Info().As<BoolPreference>())
        preference->SetValue(IsDown());
    if (const Ref<View> view = Owner(); view && ToggleCommand())
        view->QueueCommand(ToggleCommand());
}

}
