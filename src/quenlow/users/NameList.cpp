#include "users/NameList.h"

#include "host/Window.h"
#include "users/UserIcon.h"
#include "users/UserManager.h"

namespace Quenlow {

int NameList::FindName(const QString& typed) const {
    const auto isTyped = [name = typed.trimmed()](const DropListItem& item) {
        return item.Text.compare(name, Qt::CaseInsensitive) == 0;
    };
    const auto found = std::ranges::find_if(Items(), isTyped);
    return found == Items().end() ? -1 : int(found - Items().begin());
}

const QStringList& NameList::SwitchUsers() const {
    if (!_switchUsers)
        _switchUsers = Window()->UserManager()->SwitchUsers();
    return *_switchUsers;
}

int NameList::NextForSwitch() const {
    for (int step = 1; step < Count(); ++step) {
        const int index = (std::max(0, Selection()) + step) % Count();
        if (SwitchUsers().contains(Items()[size_t(index)].Text))
            return index;
    }
    return -1;
}

}
