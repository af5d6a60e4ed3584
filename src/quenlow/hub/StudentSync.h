#pragma once

#include "hub/HubRun.h"

namespace Quenlow {

class HubConnect;
class UserIcon;
class Window;

/// What somebody has logged in to: a school's account, or that of one of its students at home.
struct HubAccount {
    QString hubId, homeStudentId;
    /// As they were typed.
    QString username, password;
    bool isRemembered = false;
};

/// Joins the students of this device with those of its account, and brings all that belongs to them in step. What is on
/// the device goes to the hub before anybody is taken off the device, and nobody is as long as an answer is missing. In
/// a family's account there is one student, and whoever else plays at home has nothing to do with the hub.
class StudentSync {
public:
    /// After a log-in to the hub. The device changes to another account only when all that was done under the last one
    /// is on the hub; until then it stays where it was.
    static Engine::Routine Join(Ref<HubConnect> dialog, HubAccount account, Ref<HubRun> run);
    /// Whether the device belongs to the account already. A family stays the same when its student changes class.
    static bool IsJoined(const Window& window, const HubAccount& account);
    /// At the start of the program, and after each log-in to the hub.
    static Engine::Routine Run(Ref<HubConnect> dialog, Ref<HubRun> run);
    /// All that the hub hasn't got yet of the account's students, before they leave the device.
    static Engine::Routine SendAll(Ref<HubConnect> dialog, Ref<HubRun> run);
    /// Before somebody logs off: only what is new on this device, and the settings and looks of who is logged in.
    static Engine::Routine SendNews(Ref<HubConnect> dialog, Ref<HubRun> run);
    /// Makes the student the current one, and exchanges his settings and his look.
    static Engine::Routine Meet(Ref<Window> window, Ref<UserIcon> student, Ref<HubRun> run);
    /// The same for a family's child, who is logged in again without choosing a name, and without waiting for long.
    static Engine::Routine MeetHomeStudent(Ref<HubConnect> dialog, Ref<HubRun> run);
    /// Finds out who the student is in the device's account, and notes his id on the device. A class takes in whom it
    /// doesn't know yet.
    static Engine::Routine Attach(Ref<Window> window, Ref<UserIcon> student, Ref<HubRun> run);
    /// The device belongs to no account any more, and the account's students are taken off it.
    static void Leave(Window& window);
    /// Looks who is logged in without being asked, as the home student is. Needs no network.
    static void FindHomeStudent(Window& window);
};

}
