#include "hub/StudentSync.h"

#include "avatars/AvatarPreferences.h"
#include "files/Error.h"
#include "host/Window.h"
#include "hub/Hub.h"
#include "hub/HubConnect.h"
#include "hub/HubRecords.h"
#include "hub/ResultsUpload.h"
#include "hub/S3.h"
#include "hub/SharedSettings.h"
#include "hub/StudentNames.h"
#include "hub/UsageUpload.h"
#include "resources/SystemLanguage.h"
#include "results/Results.h"
#include "users/Preferences.h"
#include "users/SystemPreferences.h"
#include "users/UserIcon.h"
#include "users/UserManager.h"

#include <QFileInfo>

#include <algorithm>

namespace Quenlow {

namespace {

using Texts = SystemLanguage::Teacher;
using Students = std::vector<Ref<UserIcon>>;
using Running = Ref<Engine::RunningRoutine>;

// The account's students

/// A student of the device's account, and what he is called here.
struct Member {
    QString id, name;
    /// Others of the class don't use this program.
    bool belongsHere = false;
    /// Without the number that tells him from others who are called alike.
    QString plainName;

    bool Is(const UserIcon& student) const { return IsNameOf(student, name); }
    static bool IsNameOf(const UserIcon& student, const QString& name) {
        return name.compare(StudentNames::Here(student.ToString()), Qt::CaseInsensitive) == 0;
    }
};

struct ClassList {
    std::vector<Member> members;
    /// One that broke off would look like a smaller class.
    bool isWhole = false;
};

/// In a family's account there is one student.
Engine::Routine LoadClassList(QString hubId, QString homeStudentId, std::shared_ptr<ClassList> list, Ref<HubRun> run) {
    const bool isFamily = !homeStudentId.isEmpty();
    const QString from = QStringLiteral(" from students where %1 = ?").arg(isFamily ? "student_id" : "hub_id");
    const QString uses = isFamily ? "1"
                                  : "exists (select * from software_preferences where cloud_enabled = 1 and "
                                    "software_preferences.student_id = students.student_id)";
    const QVariantList values{isFamily ? homeStudentId : hubId};
    const AuroraRequest askNumber(AuroraRequest::Software, "select count(*)" + from, values);
    const AuroraRequest askList(AuroraRequest::Software, "select students.*, " + uses + " as belongs_here" + from,
                                values);
    const HubReply number = co_await HubRequest(askNumber);
    const HubReply reply = co_await HubRequest(askList);
    run->Check(number, "HubLoadTeacherId: ");
    run->Check(reply, "HubLoadTeacherId: ");
    list->isWhole = number.Count() == int(reply.rows.size());
    if (!list->isWhole)
        run->SetFailed();
    std::map<QString, QString> names = StudentNames::Of(reply.All<HubResultStudent>());
    for (const QJsonObject& row : reply.rows) {
        const QString id = row["student_id"].toString();
        list->members.push_back({id, names[id], row["belongs_here"].toVariant().toInt() == 1,
                                 StudentNames::Here(row["username"].toString())});
    }
}

// One student

/// In the class, in any case of letters, and whatever blanks were typed around the name. To the hub, "Zoe" and "Zoë"
/// are the same text, but not the same student.
AuroraRequest FindByName(const UserIcon& student, const QString& hubId) {
    const QString query = "select student_id from students where hub_id = ? and "
                          "lower(trim(convert(username using utf8mb4))) = binary lower(convert(? using utf8mb4)) "
                          "order by student_id limit 1";
    return {AuroraRequest::Software, query, {hubId, student.ToString().trimmed()}};
}

void NoteId(Window& window, UserIcon& student, const QString& id) {
    student.HubStudentId = id;
    const Ref<Preferences> settings = window.UserManager()->SettingsOf(student.ToString());
    if (!settings)
        return;
    settings->Hub_StudentId()->SetValue(id);
    // Not a change of settings: those on the hub may well be the newer ones.
    settings->BasePreferences::Save(true);
}

Engine::Routine SendPicture(QString studentId, QString file, Ref<HubRun> run) {
    S3PutObjectPartRequest request;
    request.Bucket = "student_icons";
    request.Key = studentId;
    const S3::UploadDelegate report = [run](const S3PutObjectPartRequest&, int percentage) {
        if (percentage < 0)
            run->SetFailed();
    };
    const Running sending = Window::RunRoutine(S3::UploadEnumerator(request, file, S3::PartSize, report));
    co_await Engine::Finish(sending);
}

/// Enters a student whom the class doesn't have, unless another device is faster.
Engine::Routine Enter(Ref<Window> window, Ref<UserIcon> student, QString hubId, Ref<HubRun> run) {
    const AuroraRequest find = FindByName(*student, hubId);
    const AuroraRequest insert(AuroraRequest::Software,
                               "insert into students (student_id, username, hub_id) values (uuid(), ?, ?)",
                               {student->ToString(), hubId});
    const HubReply entered = co_await HubFindOrInsert(find, insert);
    if (!run->Check(entered, "HubLoadTeacherId: ") || !entered.Found())
        co_return;
    const QString id = entered.First<HubResultStudent>().student_id;
    NoteId(*window, *student, id);
    const QString picture = window->UserManager()->GetUserIconFilename(student->ToString());
    if (QFileInfo::exists(picture)) {
        const Running sending = Window::RunRoutine(SendPicture(id, picture, run));
        co_await Engine::Finish(sending);
    }
}

void TakeOff(Window& window, const UserIcon& student) {
    // Whoever is current would be saved, which makes the folder anew.
    if (UserIcon::Same(window.User(), &student))
        window.SetUser(nullptr);
    window.UserManager()->SetAside(student.ToString());
}

/// A student who was deleted on the hub leaves the device, too. Without an answer he stays.
Engine::Routine FollowDeletion(Ref<Window> window, Ref<UserIcon> student, Ref<HubRun> run) {
    const QVariantList id{student->HubStudentId};
    const AuroraRequest count(AuroraRequest::Software, "select count(*) from students where student_id = ?", id);
    const HubReply known = co_await HubRequest(count);
    run->Check(known, "HubLoadTeacherId: ");
    if (!known.Count())
        run->SetFailed();
    if (known.Count() == 0 && !run->Failed())
        TakeOff(*window, *student);
}

/// Whether somebody else on this device is called alike but for the form of an apostrophe.
bool HasNamesake(Window& window, const UserIcon& student) {
    const auto name = [](const Ref<UserIcon>& other) { return StudentNames::Here(other->ToString()); };
    const Students students = window.UserManager()->ListUserIcons();
    return std::ranges::count(students, StudentNames::Here(student.ToString()), name) > 1;
}

/// Finds out who the student is in the account. A class takes in whom it doesn't know. A family's account has its own
/// child alone: brothers and sisters aren't in the class, where others may be called like them.
Engine::Routine Find(Ref<Window> window, Ref<UserIcon> student, std::shared_ptr<ClassList> list, Ref<HubRun> run) {
    const Ref<SystemPreferences> device = window->SystemPreferences();
    const QString hubId = device->Hub_Id(), home = device->Hub_HomeStudentId();
    if (!list->isWhole) {
        list->members.clear();
        const Running loading = Window::RunRoutine(LoadClassList(hubId, home, list, run));
        co_await Engine::Finish(loading);
    }
    if (!list->isWhole || run->Lost())
        co_return;
    // Those two the hub only tells apart by how their names are written there.
    const bool isOneOfTwo = home.isEmpty() && HasNamesake(*window, *student);
    for (const Member& member : list->members)
        if (!isOneOfTwo && member.Is(*student)) {
            NoteId(*window, *student, member.id);
            co_return;
        }
    if (!home.isEmpty())
        co_return;
    const Running entering = Window::RunRoutine(Enter(window, student, hubId, run));
    co_await Engine::Finish(entering);
}

Engine::Routine Nothing() {
    co_return;
}

/// His settings and his looks, in both directions. They are always those of the current user.
Engine::Routine ExchangeStudent(Ref<Window> window, Ref<UserIcon> student, Ref<HubRun> run) {
    // Whoever is it already may be scanning, and would have to begin again.
    if (!UserIcon::Same(window->User(), student))
        window->SetUser(student);
    const Ref<Preferences> settings = window->ProgramPreferences();
    if (settings->Hub_StudentId()->Value().isEmpty() && !student->HubStudentId.isEmpty())
        NoteId(*window, *student, student->HubStudentId);
    const Running first = Window::RunRoutine(SharedSettings::Exchange(settings, run));
    co_await Engine::Finish(first);
    if (run->Lost())
        co_return;
    const Ref<AvatarPreferences> look = Make<AvatarPreferences>(*window, *student);
    const Running second = Window::RunRoutine(SharedSettings::Exchange(look, run));
    co_await Engine::Finish(second);
}

Engine::Routine ExchangeAll(Ref<Window> window, Students students, Ref<HubRun> run) {
    for (const Ref<UserIcon>& student : students) {
        if (student->HubStudentId.isEmpty())
            continue;
        const Running running = Window::RunRoutine(ExchangeStudent(window, student, run));
        co_await Engine::Finish(running);
        if (run->Lost())
            co_return;
    }
}

// All of them

Engine::Routine AttachTo(const std::shared_ptr<ClassList>& list, const Ref<Window>& window,
                         const Ref<UserIcon>& student, const Ref<HubRun>& run) {
    if (!student->HubStudentId.isEmpty())
        return FollowDeletion(window, student, run);
    return window->SystemPreferences()->ValidHub() ? Find(window, student, list, run) : Nothing();
}

Engine::Routine AttachAll(Ref<Window> window, Ref<HubRun> run) {
    const auto list = std::make_shared<ClassList>();
    const Students students = window->UserManager()->ListUserIcons();
    for (const Ref<UserIcon>& student : students) {
        const Running running = Window::RunRoutine(AttachTo(list, window, student, run));
        co_await Engine::Finish(running);
        if (run->Lost())
            co_return;
    }
}

/// Those of this device who are on the hub, but not on the list. Somebody of the same name may be a student of another
/// class, from which the device has come.
Students Others(Window& window, const ClassList& list) {
    // Two who have been here under both forms of a name keep them: as "O'Neil2" one would be taken for the other.
    const auto hasName = [&window](const UserIcon& student, const Member& member) {
        return member.Is(student) || (Member::IsNameOf(student, member.plainName) && HasNamesake(window, student));
    };
    Students others = window.UserManager()->ListUserIcons();
    std::erase_if(others, [&](const Ref<UserIcon>& student) {
        return student->HubStudentId.isEmpty() || std::ranges::any_of(list.members, [&](const Member& member) {
                   return member.belongsHere && member.id == student->HubStudentId && hasName(*student, member);
               });
    });
    return others;
}

/// False when somebody couldn't be taken off, as on a full disk.
bool TakeOffOthers(Window& window, const ClassList& list) {
    for (const Ref<UserIcon>& student : Others(window, list))
        TakeOff(window, *student);
    return Others(window, list).empty();
}

/// Takes off the device who isn't on the list, and adds who is on the list only.
Engine::Routine FollowClassList(Ref<Window> window, std::shared_ptr<Students> added, Ref<HubRun> run) {
    const Ref<SystemPreferences> device = window->SystemPreferences();
    const auto list = std::make_shared<ClassList>();
    const Running loading = Window::RunRoutine(LoadClassList(device->Hub_Id(), device->Hub_HomeStudentId(), list, run));
    co_await Engine::Finish(loading);
    if (run->Lost())
        co_return;
    if (!run->Failed())
        TakeOffOthers(*window, *list);
    const Students known = window->UserManager()->ListUserIcons();
    for (const Member& member : list->members) {
        const auto isHere = [&member](const Ref<UserIcon>& student) {
            return member.Is(*student) || member.id == student->HubStudentId;
        };
        if (!member.belongsHere || std::ranges::any_of(known, isHere))
            continue;
        if (const Ref<UserIcon> student = window->UserManager()->AddUser(member.name, member.id)) {
            NoteId(*window, *student, member.id);
            added->push_back(student);
        } else {
            Error::WriteLine("No student can have this name here: " + member.name);
        }
    }
}

/// Joins everybody with the account, and sends and fetches what is new.
Engine::Routine Exchange(Ref<HubConnect> dialog, Ref<HubRun> run) {
    const Ref<Window> window = dialog->Window();
    // What waits for room on the disk would be lost with a student who leaves the device.
    if (!Results::SaveWaiting())
        run->SetFailed();
    dialog->SetMessage(*Texts::AttachingUsers());
    const Running attaching = Window::RunRoutine(AttachAll(window, run));
    co_await Engine::Finish(attaching);
    if (run->Lost())
        co_return;
    const Students students = window->UserManager()->ListUserIcons();
    dialog->SetMessage(*Texts::UploadingResults());
    const Running exchanging = Window::RunRoutine(ExchangeAll(window, students, run));
    co_await Engine::Finish(exchanging);
    if (run->Lost())
        co_return;
    const Running sending = Window::RunRoutine(StudentSync::SendNews(dialog, run));
    co_await Engine::Finish(sending);
}

}

Engine::Routine StudentSync::Attach(Ref<Window> window, Ref<UserIcon> student, Ref<HubRun> run) {
    return AttachTo(std::make_shared<ClassList>(), window, student, run);
}

Engine::Routine StudentSync::Meet(Ref<Window> window, Ref<UserIcon> student, Ref<HubRun> run) {
    return ExchangeStudent(window, student, run);
}

Engine::Routine StudentSync::MeetHomeStudent(Ref<HubConnect> dialog, Ref<HubRun> run) {
    const Ref<Window> window = dialog->Window();
    const Running meeting = Window::RunRoutine(ExchangeStudent(window, window->User(), run));
    co_await Engine::FinishWithin(meeting, HubSync::LoginPatience);
    if (!meeting->Finished())
        run->SetLost();
}

Engine::Routine StudentSync::SendNews(Ref<HubConnect> dialog, Ref<HubRun> run) {
    const Ref<Window> window = dialog->Window();
    dialog->SetMessage(*Texts::UploadingResults());
    const Running results = Window::RunRoutine(ResultsUpload::SendAll(window, run));
    co_await Engine::Finish(results);
    if (run->Lost())
        co_return;
    const Running rules = Window::RunRoutine(SharedSettings::Exchange(window->SystemPreferences(), run));
    co_await Engine::Finish(rules);
    if (run->Lost())
        co_return;
    const Ref<UserIcon> current = window->User();
    const Running students = Window::RunRoutine(ExchangeAll(window, Hub::StudentsWithNews(*window), run));
    co_await Engine::Finish(students);
    if (run->Lost())
        co_return;
    window->SetUser(current);
    dialog->SetMessage(*Texts::UploadingUsageData());
    const Running usage = Window::RunRoutine(UsageUpload::SendAll(window, run));
    co_await Engine::Finish(usage);
}

Engine::Routine StudentSync::SendAll(Ref<HubConnect> dialog, Ref<HubRun> run) {
    const Ref<Window> window = dialog->Window();
    const Running sending = Window::RunRoutine(Exchange(dialog, run));
    co_await Engine::Finish(sending);
    if (run->Lost())
        co_return;
    // The hub has no word for a change that it has made, nor for one that got lost, and there may be no next time.
    const Students students = window->UserManager()->ListUserIcons();
    const Running checking = Window::RunRoutine(ExchangeAll(window, students, run));
    co_await Engine::Finish(checking);
}

Engine::Routine StudentSync::Run(Ref<HubConnect> dialog, Ref<HubRun> run) {
    const Ref<Window> window = dialog->Window();
    const auto added = std::make_shared<Students>();
    const Running sending = Window::RunRoutine(Exchange(dialog, run));
    co_await Engine::Finish(sending);
    if (run->Lost())
        co_return;
    const Running following = Window::RunRoutine(FollowClassList(window, added, run));
    co_await Engine::Finish(following);
    if (run->Lost())
        co_return;
    const Running meeting = Window::RunRoutine(ExchangeAll(window, *added, run));
    co_await Engine::Finish(meeting);
}

bool StudentSync::IsJoined(const Window& window, const HubAccount& account) {
    const Ref<SystemPreferences> device = window.SystemPreferences();
    const bool isSameClass = device->Hub_Id() == account.hubId;
    return device->Hub_HomeStudentId() == account.homeStudentId && (isSameClass || !account.homeStudentId.isEmpty());
}

Engine::Routine StudentSync::Join(Ref<HubConnect> dialog, HubAccount account, Ref<HubRun> run) {
    const Ref<Window> window = dialog->Window();
    const Ref<SystemPreferences> device = window->SystemPreferences();
    const bool isAnother = !IsJoined(*window, account);
    if (isAnother) {
        const auto list = std::make_shared<ClassList>();
        const Running loading = Window::RunRoutine(LoadClassList(account.hubId, account.homeStudentId, list, run));
        co_await Engine::Finish(loading);
        if (!run->Failed() && (device->ValidHub() || !Others(*window, *list).empty())) {
            const Running sending = Window::RunRoutine(SendAll(dialog, run));
            co_await Engine::Finish(sending);
        }
        // Students first: a device that is switched off in between lacks some, but has no wrong ones.
        if (run->Failed() || !TakeOffOthers(*window, *list)) {
            run->SetLost();
            co_return;
        }
    }
    device->JoinHub(account.hubId, account.homeStudentId, account.username, account.password, account.isRemembered);
    const Running joining = Window::RunRoutine(Run(dialog, run));
    co_await Engine::Finish(joining);
    // Whoever has just typed the password is still there, and can try again.
    if (isAnother && run->Failed())
        run->SetLost();
}

void StudentSync::Leave(Window& window) {
    TakeOffOthers(window, {});
    window.SystemPreferences()->LeaveHub();
}

void StudentSync::FindHomeStudent(Window& window) {
    const Ref<SystemPreferences> device = window.SystemPreferences();
    const QString id = device->Hub_HomeStudentId();
    device->Hub_SingleUser = nullptr;
    for (const Ref<UserIcon>& student : window.UserManager()->ListUserIcons())
        if (!id.isEmpty() && student->HubStudentId == id)
            device->Hub_SingleUser = student;
}

}
