#pragma once

#include "hub/HubRun.h"

namespace Quenlow {

class HubConnect;
class UserIcon;
class Window;

/// Joins the students of this device with those of its account, and brings all that belongs to them in step. What is on
/// the device goes to the hub before anybody is taken off the device, and nobody is as long as an answer is missing.
class StudentSync {
public:
    /// After a log-in to the hub, or at the start of the program. On a family's device there is a home student, and he
    /// alone stays.
    static Engine::Routine Run(Ref<HubConnect> dialog, QString hubId, QString homeStudentId, Ref<HubRun> run);
    /// Before somebody logs off: only what is new on this device, and the settings and looks of who is logged in.
    static Engine::Routine SendNews(Ref<HubConnect> dialog, Ref<HubRun> run);
    /// Finds the student in the account, or enters him there, and notes his id on the device.
    static Engine::Routine Enter(Ref<UserIcon> student, QString hubId, Ref<HubRun> run);
    /// Looks who is logged in without being asked, as the home student is. Needs no network.
    static void FindHomeStudent(Window& window);
};

}
