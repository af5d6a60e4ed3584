#include "hub/StudentNames.h"

#include "users/UserManager.h"

#include <algorithm>

namespace Quenlow {

namespace {

/// The hub makes its ids from the time, whose higher digits stand in the middle.
QString Age(const HubResultStudent& student) {
    const QString& id = student.student_id;
    return id.section('-', 2, 2) + id.section('-', 1, 1) + id;
}

QString Numbered(const QString& name, int number) {
    const QString digits = QString::number(number);
    if (name.size() + digits.size() <= UserManager::MaxNameLength)
        return name + digits;
    QString start = name.chopped(digits.size());
    // An emoji goes as a whole.
    if (start.back().isHighSurrogate())
        start.chop(1);
    return start + digits;
}

}

QString StudentNames::Here(const QString& name) {
    return UserManager::PlainName(name)
        .normalized(QString::NormalizationForm_C)
        .simplified()
        .replace('/', '-')
        .replace('\\', '-');
}

std::map<QString, QString> StudentNames::Of(std::vector<HubResultStudent> students) {
    std::ranges::sort(students, {}, Age);
    std::map<QString, QString> names;
    QStringList taken;
    const auto give = [&](const HubResultStudent& student, const QString& name) {
        if (name.isEmpty() || names.contains(student.student_id) || taken.contains(name, Qt::CaseInsensitive))
            return;
        names[student.student_id] = name;
        taken += name;
    };
    // Who has been called "Emma2" by the teacher keeps that name.
    for (const HubResultStudent& student : students)
        give(student, Here(student.username));
    for (const HubResultStudent& student : students)
        for (int number = 2; !names.contains(student.student_id); ++number)
            give(student, Numbered(Here(student.username), number));
    return names;
}

}
