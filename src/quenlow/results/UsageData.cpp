/*
 * Turns a stretch of use into an XML element and back, and tells whether its numbers make sense
 * and whose it is. Read takes whatever is there and puts in defaults, so whoever lists records has
 * to ask Valid.
 */
#include "results/UsageData.h"

#include "files/XmlUtils.h"
#include "host/Window.h"
#include "users/UserManager.h"

#include <QRegularExpression>

namespace Quenlow {

UsageData UsageData::Read(const pugi::xml_node& element) {
    UsageData data;
    data.User = XmlUtils::GetAttribute(element, "User");
    data.Day = XmlUtils::GetIntAttribute(element, "Day", 0);
    data.Start = XmlUtils::GetIntAttribute(element, "Start", -1);
    data.Stop = XmlUtils::GetIntAttribute(element, "Stop", -1);
    data.HubId = XmlUtils::GetAttribute(element, "HubId");
    if (const QString ids = XmlUtils::GetAttribute(element, "StudentIds"); !ids.isEmpty())
        data.StudentIds = ids.split(',');
    return data;
}

void UsageData::Write(pugi::xml_node element) const {
    XmlUtils::SetAttribute(element, "User", User);
    XmlUtils::SetAttribute(element, "Day", QString::number(Day));
    XmlUtils::SetAttribute(element, "Start", QString::number(Start));
    XmlUtils::SetAttribute(element, "Stop", QString::number(Stop));
    // HubId isn't written, and without ids an older StudentIds attribute stays in the element.
    if (!StudentIds.isEmpty())
        XmlUtils::SetAttribute(element, "StudentIds", StudentIds.join(','));
}

// Missing numbers were read as 0 or -1 and fail here. Stop may be 1440, the midnight that ends the
// day.
bool UsageData::Valid() const {
    return Day >= 1 && Day <= 31 && Start >= 0 && Start <= Stop && Stop <= MinutesPerDay;
}

QStringList UsageData::Users() const {
    // A name may have a comma in it, too, but none begins with a blank.
    const Ref<Window> window = Window::MainWindow();
    const bool isOne = window && window->UserManager()->UserExists(User);
    // "Lee, Ann,Bob" gives "Lee, Ann" and "Bob"; an empty text gives one empty name, the guest's.
    static const QRegularExpression separator(",(?! )");
    return isOne ? QStringList(User) : User.split(separator);
}

bool UsageData::IsSameTime(const UsageData& other) const {
    return User == other.User && Day == other.Day && Start == other.Start && Stop == other.Stop;
}

}
