/*
 * Lists the screens of the program together with a way to open each, so that tests can be run once
 * for every screen. An entry pairs a name with a function that takes the window. Most student
 * screens are opened by queueing a command, some dialogs by creating them directly, and the
 * credits through the activity they belong to. The lists are built without a window, and one is
 * needed only when an entry is opened.
 */
#pragma once

#include "avatars/GuestAvatar.h"
#include "host/EventManager.h"
#include "lumbrey/LuActivity.h"
#include "lumbrey/PageId.h"
#include "suite/KopView.h"
#include "suite/KopWindow.h"
#include "tezzaro/TzActivity.h"
#include "tezzaro/TzCommand.h"
#include "users/AddUser.h"
#include "users/UserSettings.h"
#include "velloro/MallMap.h"
#include "velloro/Trip.h"
#include "velloro/VlActivity.h"
#include "velloro/VlCommand.h"

namespace Kopari {

/// A page or dialog of the program, and how it opens.
struct Screen {
    // Also becomes the name of the parameterized test, so it has to be unique within its
    // instantiation and consist of letters, digits or underscores.
    const char* name;
    std::function<void(KopWindow&)> open;

    // GoogleTest finds this by argument lookup and prints the name in its messages instead of the
    // bytes of the struct.
    friend void PrintTo(const Screen& screen, std::ostream* out) { *out << screen.name; }
};

inline KopWindow::Activities AllActivities() {
    // The order is relied on elsewhere: the credits below are opened by index, 0 for Lumbrey, 1
    // for Velloro and 2 for Tezzaro, and a test of the options takes the first entry for Lumbrey.
    // Each call makes new activities, so windows don't share them.
    return {Make<Lumbrey::LuActivity>(), Make<Velloro::VlActivity>(), Make<Tezzaro::TzActivity>()};
}

/// What a student can meet.
inline std::vector<Screen> StudentScreens() {
    using Lumbrey::PageId;
    const auto page = [](const CommandInfo& command) {
        // Keeps its own copy of the command, because the function is called long after the
        // argument is gone.
        return [command](KopWindow& window) { window.QueueCommand(command); };
    };
    const auto about = [](size_t activity) {
        // The activity is looked up when the screen is opened. The window must therefore have been
        // started with AllActivities(), or the index would point to another activity or past the
        // end.
        return [activity](KopWindow& window) { window.AllActivities()[activity]->OpenAbout(window); };
    };
    const auto lumbrey = [&](PageId id) { return page(Lumbrey::Commands::Load(id)); };
    const auto velloro = [&](Velloro::Page id) { return page(Velloro::VlCommand::LoadPage(id)); };
    const auto tezzaro = [&](Tezzaro::Page id) { return page(Tezzaro::TzCommand::LoadPage(id)); };
    // GoogleTest asks for this list while it registers the tests, before a stage exists. Whatever
    // is called here directly has to work without a window; anything that needs one belongs inside
    // the functions.
    return {
        {"FrontPage", page(KopWindow::KopIntroCommand())},
        {"CoinsMenu", lumbrey(PageId::Intro)},
        {"Name", lumbrey(PageId::Name)},
        {"Sort", lumbrey(PageId::Sort)},
        {"Match", lumbrey(PageId::Match)},
        {"Vending", lumbrey(PageId::Vending)},
        {"Reward", lumbrey(PageId::Reward)},
        {"MallMenu", velloro(Velloro::Page::Intro)},
        {"Mall", velloro(Velloro::Page::Shop)},
        {"MallMap",
         [](KopWindow& window) {
             Make<Velloro::MallMap>(window,
                                    *Make<Velloro::Trip>(CountryType::UnitedStates, Velloro::Shops::fromInt(255), 3));
         }},
        {"MallQuiz", velloro(Velloro::Page::Quiz)},
        {"RegisterMenu", tezzaro(Tezzaro::Page::Intro)},
        {"Register", tezzaro(Tezzaro::Page::Change)},
        {"RegisterQuiz", tezzaro(Tezzaro::Page::Quiz)},
        {"LogIn", page(Quenlow::Window::Command::LogoutRequest())},
        {"GuestAvatar", [](KopWindow& window) { Make<Quenlow::GuestAvatar>(window, CommandInfo::Create()); }},
        {"AvatarEditor", page(Quenlow::Window::Command::EditAvatar())},
        {"Guide", page(Quenlow::Window::Command::UsersGuide())},
        {"About", [](KopWindow& window) { window.OnAbout(); }},
        {"AboutCoins", about(0)},
        {"AboutMall", about(1)},
        {"AboutRegister", about(2)},
    };
}

/// What a teacher opens.
inline std::vector<Screen> TeacherScreens() {
    return {
        {"Options", [](KopWindow& window) { window.UserManagement(); }},
        {"Settings", [](KopWindow& window) { Make<Quenlow::UserSettings>(window); }},
        {"AddStudent", [](KopWindow& window) { Make<Quenlow::AddUser>(window); }},
        {"Results", [](KopWindow& window) { window.Dialogs().ResultsBrowser(window); }},
        {"Usage", [](KopWindow& window) { window.Dialogs().UsageReport(window); }},
    };
}

}
