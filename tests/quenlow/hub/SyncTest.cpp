#include "hub/TestHub.h"
#include "quenlow/hub/Tablet.h"
#include "results/XmlDataRepository.h"

#include <gtest/gtest.h>

#include <QDirIterator>
#include <QJsonDocument>

namespace Quenlow {
namespace {

/// All that must be the same however often the network failed: what is on the hub, and what is on the device.
QStringList Everything(TestHub& hub, Tablet& tablet) {
    // With the account before each name: two classes may have students who are called alike.
    const QString students = "from (select student_id, concat(users.username, '/', students.username) username "
                             "from students join quenlow_hub.users on user_id = students.hub_id) students";
    QStringList lines;
    const auto add = [&](const QString& statement) {
        for (const QJsonObject& row : hub.Query(QString(statement).replace("from students", students)))
            lines.push_back(QJsonDocument(row).toJson(QJsonDocument::Compact));
    };
    add("select username, count(*) n from students group by username order by username");
    add("select username, debounce, music_volume, count(*) n from students join user_preferences using (student_id) "
        "group by username, debounce order by username");
    add("select username, pref_data, count(*) n from students join software_preferences using (student_id) "
        "group by username order by username");
    add("select username, count(*) n from students join avatar_preferences using (student_id) group by username "
        "order by username");
    add("select username, activity, problems, score, count(*) n from students join results using (student_id) "
        "group by username, date order by username, date");
    add("select sort, text, score_partial, count(*) n from result_item group by results_id, sort order by sort, text");
    add("select username, day, start, stop, count(*) n from students join usage_data using (student_id) where stop - "
        "start = 10 "
        "group by username, day, start order by username, start");
    for (const Ref<UserIcon>& student : tablet.window->UserManager()->ListUserIcons())
        lines.push_back(QStringLiteral("%1: debounce %2, %3 runs")
                            .arg(student->ToString())
                            .arg(tablet.Debounce(student->ToString()))
                            .arg(XmlDataRepository::GetResults(*student).size()));
    return lines;
}

/// Students of other accounts who can be picked on the device.
QStringList Strangers(TestHub& hub, const Tablet& tablet) {
    const QString account = tablet.window->SystemPreferences()->Hub_Id();
    QStringList strangers;
    for (const Ref<UserIcon>& student : tablet.window->UserManager()->ListUserIcons()) {
        const QString id = student->HubStudentId;
        if (!id.isEmpty() && hub.Value("select hub_id from students where student_id = ?", {id}) != account)
            strangers.push_back(student->ToString());
    }
    return strangers;
}

/// One way in which a device meets its account. The device and the hub are made, then the road is taken.
struct Road {
    const char* name;
    std::function<void(TestHub& hub, const QString& folder)> prepare;
    std::function<void(Tablet& tablet)> take;
};

constexpr char Teacher[] = "smith", Password[] = "secret", FamilyPassword[] = "cottage";

/// Ann and Dora are on the device, Cleo and Dora on the hub; everybody has something new.
void MakeClass(TestHub& hub, const QString& folder) {
    const QString account = hub.AddTeacher(Teacher, Password, "smith@example.org");
    hub.AddStudent(account, "Cleo");
    const QString dora = hub.AddStudent(account, "Dora");
    hub.AddFamily(dora, FamilyPassword, "dora@example.org");
    Tablet tablet(folder);
    tablet.Add("Ann");
    tablet.Play("Ann", 10);
    tablet.Add("dora");
    tablet.Play("dora", 11);
    tablet.SetDebounce("Ann", 2);
}

/// The same after the teacher has logged the device in, and with one more quiz.
void MakeJoinedClass(TestHub& hub, const QString& folder, bool remember) {
    MakeClass(hub, folder);
    Tablet tablet(folder);
    tablet.LogIn(Teacher, Password, remember);
    tablet.stage.Device().network = false;
    tablet.SetDebounce("Ann", 3);
    tablet.window->Settings()->StoredQuizProblems()->SetValue(20);
    tablet.window->SavePreferences();
    // In the meantime another device has been at work.
    hub.Query("update user_preferences set music_volume = 40");
    hub.Query("update software_preferences set pref_data = '{\"MoneyPenny\":\"false\"}'");
    tablet.Play("Cleo", 12);
}

void MakeTwoClasses(TestHub& hub, const QString& folder) {
    MakeJoinedClass(hub, folder, true);
    const QString account = hub.AddTeacher("jones", "hidden");
    hub.AddStudent(account, "Ann");
    hub.AddStudent(account, "Zoe");
}

const Road Roads[] = {
    {"TeacherLogsIn", MakeClass, [](Tablet& tablet) { tablet.LogIn(Teacher, Password); }},
    {"FamilyLogsIn", MakeClass, [](Tablet& tablet) { tablet.LogIn("dora@example.org", FamilyPassword); }},
    {"Start", [](TestHub& hub, const QString& folder) { MakeJoinedClass(hub, folder, false); }, [](Tablet&) {}},
    {"RememberedStart", [](TestHub& hub, const QString& folder) { MakeJoinedClass(hub, folder, true); },
     [](Tablet& tablet) {
         tablet.stage.Click("Log in");
         tablet.Settle();
     }},
    {"LogOff", [](TestHub& hub, const QString& folder) { MakeJoinedClass(hub, folder, true); },
     [](Tablet& tablet) {
         tablet.stage.Device().network = false;
         tablet.stage.Click("Log in");
         tablet.Settle();
         tablet.stage.Device().network = true;
         tablet.LogOff("Ann");
     }},
    {"AnotherAccount", MakeTwoClasses,
     [](Tablet& tablet) {
         tablet.LogIn("jones", "hidden", true);
         if (tablet.stage.Shows("Hub Password:"))
             tablet.Unlock(Password);
     }},
};

/// A failure of the hub, or none: then the device is switched off in the middle.
struct Loss {
    const Road* road;
    std::optional<HubFailure> how;
};

class NothingIsLost : public testing::TestWithParam<Loss> {
protected:
    /// Takes the road with a failure, if there is one, and then all over again without.
    QStringList Take(int failingRequest, int* requests = nullptr) {
        TestHub hub;
        QTemporaryDir folder;
        GetParam().road->prepare(hub, folder.path());
        hub.ForgetRequests();
        if (failingRequest > 0 && GetParam().how)
            hub.FailAt(failingRequest, *GetParam().how);
        Tablet::SwitchOffWhen = [&hub, failingRequest] {
            return failingRequest > 0 && !GetParam().how && hub.RequestCount() >= failingRequest;
        };
        {
            Tablet tablet(folder.path());
            GetParam().road->take(tablet);
            if (requests)
                *requests = hub.RequestCount();
            hub.Recover();
            if (!tablet.isOff && tablet.stage.Shows("Skip"))
                tablet.stage.Click("Skip");
            tablet.Settle();
            EXPECT_EQ(Strangers(hub, tablet), QStringList()) << "request " << failingRequest;
        }
        Tablet::SwitchOffWhen = nullptr;
        for (int again = 0; again < 2; ++again) {
            Tablet tablet(folder.path());
            GetParam().road->take(tablet);
        }
        Tablet tablet(folder.path());
        for (const char* secret : {Password, FamilyPassword})
            EXPECT_FALSE(tablet.stage.ErrorLog().contains(secret));
        return Everything(hub, tablet);
    }
};

TEST_P(NothingIsLost, WhicheverRequestFails) {
    int requests = 0;
    const std::string whole = Take(0, &requests).join('\n').toStdString();
    // All of them take minutes. They come with KOPARI_EVERY_REQUEST, and always a few.
    const bool all = qEnvironmentVariableIsSet("KOPARI_EVERY_REQUEST");
    for (int request = all ? 1 : 1 + 5 * int(GetParam().how.value_or(HubFailure::Refused)); request <= requests;
         request += all ? 1 : 25)
        EXPECT_EQ(Take(request).join('\n').toStdString(), whole) << "request " << request;
}

std::vector<Loss> AllLosses() {
    std::vector<Loss> losses;
    for (const Road& road : Roads) {
        losses.push_back({&road, {}});
        for (int how = 0; how <= int(HubFailure::Silence); ++how)
            losses.push_back({&road, HubFailure(how)});
    }
    return losses;
}

std::string NameOf(const testing::TestParamInfo<Loss>& info) {
    constexpr const char* Ways[] = {"Refused", "ErrorStatus", "ErrorPage", "Exception", "Empty", "Cut", "Silence"};
    return info.param.road->name + std::string(info.param.how ? Ways[int(*info.param.how)] : "SwitchedOff");
}

INSTANTIATE_TEST_SUITE_P(Hub, NothingIsLost, testing::ValuesIn(AllLosses()), NameOf);

}
}
