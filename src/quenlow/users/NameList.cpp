/*
 * Finds the entry for a typed name, and the next one for a switch. The switch users are read on
 * first use and kept until somebody forgets them, or until `WantsToScan` has found no target with
 * a list older than ten seconds.
 */
#include "users/NameList.h"

#include "host/Window.h"
#include "users/UserIcon.h"
#include "users/UserManager.h"

namespace Quenlow {

namespace {

/// "Zoé" becomes "Zoe", and "O’Neil" "O'Neil".
QString WithoutAccents(const QString& name) {
    // Form D splits "é" into "e" and a combining mark, which can then be removed by itself.
    QString letters = UserManager::PlainName(name).normalized(QString::NormalizationForm_D);
    letters.removeIf([](QChar c) { return c.category() == QChar::Mark_NonSpacing; });
    return letters;
}

}

int NameList::FindName(const QString& typed) const {
    const QString name = typed.trimmed();
    // With "Zoé" and "Zoè" listed, "Zoe" gives -1, as two are alike, while "zoé" returns the first
    // at once.
    int alike = -1, count = 0;
    for (int i = 0; i < Count(); ++i) {
        const QString& listed = Items()[size_t(i)].Text;
        if (listed.compare(name, Qt::CaseInsensitive) == 0)
            return i;
        if (WithoutAccents(listed).compare(WithoutAccents(name), Qt::CaseInsensitive) == 0) {
            alike = i;
            ++count;
        }
    }
    return count == 1 ? alike : -1;
}

const QStringList& NameList::SwitchUsers() const {
    if (!_switchUsers) {
        _switchUsers = Window()->UserManager()->SwitchUsers();
        _lookedAt = Window::Now();
    }
    return *_switchUsers;
}

bool NameList::WantsToScan() const {
    constexpr TimeSpan LookAgain = std::chrono::seconds(10);
    if (!Active() || !Visible())
        return false;
    // Whoever is missing here can't be reached, and his settings may be back.
    if (NextForSwitch() < 0 && Window::Now() > _lookedAt + LookAgain)
        _switchUsers.reset();
    return NextForSwitch() >= 0;
}

int NameList::NextForSwitch() const {
    for (int step = 1; step < Count(); ++step) {
        // With five entries and index 3 selected, this looks at 4, 0, 1 and 2, never at the
        // selected one.
        const int index = (std::max(0, Selection()) + step) % Count();
        if (SwitchUsers().contains(Items()[size_t(index)].Text))
            return index;
    }
    return -1;
}

}
