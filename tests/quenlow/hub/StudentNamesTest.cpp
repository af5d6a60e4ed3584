/*
 * Checks the names that StudentNames::Of gives to a class list: each student gets one of his own,
 * and neither the order nor a repetition in the list may change it.
 */
#include "hub/StudentNames.h"

#include <gtest/gtest.h>

namespace Quenlow {
namespace {

/// In the order in which they were entered; the hub's ids begin with digits that say nothing about it.
std::vector<HubResultStudent> Class(const QStringList& names) {
    std::vector<HubResultStudent> students;
    for (const QString& name : names) {
        const int age = int(students.size());
        // The first digits run 9, 8, 7 and begin again, so sorting by the whole id would put the
        // third student before the first. The age stands in the second group.
        const QString id = QString("%1-%2-11f1-8000-000000000000").arg(9 - age % 3, 8).arg(age, 4, 10, QChar('0'));
        students.push_back({id, name, {}, {}, {}});
    }
    return students;
}

TEST(StudentNames, EverybodyHasOneOfHisOwn) {
    // In "Emma,Emma,Emma2" the second Emma becomes Emma3, since Emma2 is somebody's own name. At
    // fourteen characters the number replaces the last one, and a flower of two UTF-16 units goes
    // as a whole.
    const struct {
        const char *onHub, *here;
    } cases[] = {
        {"Ann,Ben", "Ann,Ben"},
        {"Emma,Emma,Emma", "Emma,Emma2,Emma3"},
        {"Emma,EMMA, emma\t", "Emma,EMMA2,emma3"},
        {"Emma,Emma,Emma2", "Emma,Emma3,Emma2"},
        {"Emma,Emma2,Emma,Emma2", "Emma,Emma2,Emma3,Emma22"},
        {"Anna  Lena,A/B,A-B", "Anna Lena,A-B,A-B2"},
        {"fourteen chars,fourteen chars,fourteen char2", "fourteen chars,fourteen char3,fourteen char2"},
        {"fourteen cha\U0001F338,fourteen cha\U0001F338", "fourteen cha\U0001F338,fourteen cha2"},
        {"Ann, ,Ben,\t", "Ann,2,Ben,3"},
        {"Zoe,Zo\u00eb,Zoe\u0308", "Zoe,Zo\u00eb,Zo\u00eb2"},
        {"O\u2019Neil,O'Neil,D\u2019Arcy", "O'Neil,O'Neil2,D'Arcy"},
    };
    for (const auto& [onHub, here] : cases) {
        std::vector<HubResultStudent> students = Class(QString(onHub).split(','));
        // The answers are read in this order, while the list itself is turned around below.
        const std::vector<HubResultStudent> inOrder = students;
        for (int turn = 0; turn < 2; ++turn) {
            std::map<QString, QString> names = StudentNames::Of(students);
            QStringList given;
            for (const HubResultStudent& student : inOrder)
                given += names[student.student_id];
            EXPECT_EQ(given.join(',').toStdString(), here);
            // However the hub lists them, and however often.
            students.push_back(students.front());
            std::ranges::reverse(students);
        }
    }
}

}
}
