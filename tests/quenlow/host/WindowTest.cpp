/*
 * Drives a TestWindow on a simulated Stage and checks which view is in use, where the pointer
 * goes, how screens are mapped, who is logged in and what is left after the end. A test changes
 * the window or the simulated device, lets frames or time pass on the stage, and then looks at the
 * state. Queued commands and actions take effect in a frame, so the checks come after Frame or
 * Run. The fixture starts a new stage and window for each test.
 */
#include "Stage.h"
#include "TestWindow.h"

#include "controls/ModalDialog.h"
#include "files/Error.h"
#include "files/FilePath.h"
#include "framework/View.h"
#include "host/IOverlay.h"
#include "host/IUserListener.h"
#include "users/SystemPreferences.h"
#include "users/UserIcon.h"
#include "users/UserManager.h"

#include <gtest/gtest.h>

namespace Quenlow {
namespace {

struct WindowTest : testing::Test {
    Ref<View> Page(int z) {
        const Ref<View> page = Make<View>(*window);
        page->SetZ(z);
        return page;
    }
    Ref<ModalDialog> Dialog(const char* title) {
        return Make<ModalDialog>(*window, Make<TextResource>(title), 400, 300);
    }

    // Has to stand before window, which is started on it and is therefore let go first at the end.
    Stage stage;
    Ref<TestWindow> window = stage.Start<TestWindow>();
};

TEST_F(WindowTest, OnlyTheTopDialogIsInUse) {
    EXPECT_EQ(window->GetNextViewZ(false), 1);
    EXPECT_EQ(window->GetNextViewZ(true), 10001);
    const Ref<View> page = Page(5);
    const Ref<ModalDialog> first = Dialog("first"), second = Dialog("second");
    // Both dialogs now have the same z, and the one made later has to count as the top.
    first->SetZ(second->Z());
    stage.Frame();
    // Pages are numbered apart from dialogs: above the page at 5 comes 6, although two dialogs are
    // open.
    EXPECT_EQ(window->GetNextViewZ(false), 6);
    EXPECT_EQ(window->TopView(), second);
    EXPECT_TRUE(second->IsActive());
    EXPECT_FALSE(first->IsActive() || page->IsActive());
    EXPECT_TRUE(window->CanViewAcceptKeydown(*second));
    EXPECT_FALSE(window->CanViewAcceptKeydown(*first) || window->CanViewAcceptKeydown(*page));
    second->Purge();
    first->Purge();
    stage.Frame();
    EXPECT_TRUE(page->IsActive());
    EXPECT_TRUE(window->CanViewAcceptKeydown(*page));
    EXPECT_EQ(window->TopView(), page);
}

TEST_F(WindowTest, OverlaysAreOnlySeen) {
    struct Notice : View, IOverlay {};
    const Ref<View> page = Page(1);
    const Ref<Notice> notice = Make<Notice>(*window);
    // Far above the page, yet the notice neither becomes the top view nor raises the z for the
    // next dialog.
    notice->SetZ(32767);
    stage.Frame();
    EXPECT_EQ(window->TopView(), page);
    EXPECT_EQ(window->GetNextViewZ(true), 10001);
}

/// Notes what the window brings: "d" and "u" with the place in the view, "g" for a stroke.
class PointerView : public View {
public:
    // The place is relative to the view: a press at 150 on a view that begins at 100 is noted as
    // d50.
    void OnMouseDown(Point mouse, int clicks) override {
        log += QStringLiteral("d%1").arg(mouse.X);
        View::OnMouseDown(mouse, clicks);
    }
    void OnMouseUp(Point mouse) override { log += QStringLiteral("u%1").arg(mouse.X); }
    // The points are those of the window, unlike the places of press and release. Returning true
    // takes the stroke, and then no release follows.
    bool OnGesture(const std::vector<Point>& gesture) override {
        log += QStringLiteral("g%1-%2").arg(gesture.front().X).arg(gesture.back().X);
        return takesGestures;
    }
    QStringList log;
    bool takesGestures = false;
};

TEST_F(WindowTest, BringsThePointerToTheTopViewOrWhoHoldsIt) {
    const auto page = [this](double x) {
        const Ref<PointerView> view = Make<PointerView>(*window, Rect(x, 0, 200, 200));
        view->SetBackColor(Color(255, 0, 0));
        return view;
    };
    const Ref<PointerView> left = page(100), right = page(300);
    stage.Frame();
    stage.Drag({150, 50}, {250, 50});
    EXPECT_EQ(left->log, QStringList({"d50", "g150-250", "u150"}));
    // A stroke that leaves every common view is none.
    left->log.clear();
    stage.Drag({150, 50}, {350, 50});
    EXPECT_EQ(left->log, QStringList({"d50"}));
    // The release goes to the view under the pointer, at 350 - 300 = 50.
    EXPECT_EQ(right->log, QStringList({"u50"}));

    left->log.clear();
    right->log.clear();
    EXPECT_TRUE(window->CaptureMouse(*left));
    EXPECT_FALSE(window->CaptureMouse(*right));
    stage.Drag({350, 50}, {900, 50});
    // The holder hears all of it in its own coordinates, even outside its bounds: 350 - 100 = 250
    // and 900 - 100 = 800.
    EXPECT_EQ(left->log, QStringList({"d250", "g350-900", "u800"}));
    left->takesGestures = true;
    stage.Drag({350, 50}, {900, 50});
    EXPECT_FALSE(window->CapturedMouse()) << "the release was never heard, so nobody else could let go";
    window->CaptureMouse(*left);
    // The view goes while it holds the pointer, which must then reach the others again.
    left->Purge();
    stage.Drag({350, 50}, {360, 50});
    EXPECT_EQ(right->log.first(), "d50");
}

TEST_F(WindowTest, MapsEveryScreenToTheSameCoordinates) {
    struct Case {
        QSize screen;
        Rect visible;
    };
    // The height is always 768 units and the middle stays in place. A screen of 3072 x 1536 has
    // two pixels to a unit and is 1536 units wide, so it begins at (1368 - 1536) / 2 = -84.
    // Upright screens count as if they lay on their side.
    const Case cases[] = {
        {{1368, 768}, {0, 0, 1368, 768}},
        {{3072, 1536}, {-84, 0, 1536, 768}},
        {{1024, 768}, {172, 0, 1024, 768}},
        {{768, 1024}, {172, 0, 1024, 768}},
    };
    for (const Case& c : cases) {
        stage.Scene().SetScreenPixels(c.screen);
        stage.Frame();
        EXPECT_EQ(window->VisibleBounds(), c.visible);
        // The same point is the lower left corner on all of these screens, so it is not given in
        // pixels.
        EXPECT_EQ(window->GetLocation(QPointF(0, 768)), c.visible.BottomLeft());
    }
    EXPECT_EQ(Window::SafeBounds(), Rect(172, 0, 1024, 768));
}

/// Who is logged in by the command `Login`, for each payload.
TEST_F(WindowTest, LogsIn) {
    int dialogs = 0;
    window->Dialogs().Login = [&dialogs](Window&) { ++dialogs; };
    // The guest's log-in comes by itself between 240 and 290 ms after the start.
    stage.Run(240ms);
    EXPECT_EQ(window->logins, 0);
    stage.Run(50ms);
    EXPECT_EQ(window->logins, 1) << "the guest, since there are no students";
    const Ref<UserIcon> ann = window->UserManager()->AddUser("Ann", {});
    const auto login = [&](const CommandInfo& command) {
        window->logins = dialogs = 0;
        window->QueueCommand(command);
        stage.Frame();
        // Log-ins, dialogs and user: "1/0/Ann" means that Ann was logged in without a dialog.
        return QStringLiteral("%1/%2/%3")
            .arg(window->logins)
            .arg(dialogs)
            .arg(window->User() ? window->User()->ToString() : "");
    };
    const CommandInfo& command = Window::Command::Login();
    EXPECT_EQ(login(command), "0/1/");
    EXPECT_EQ(login(command.SubCommand(ann)), "1/0/Ann");
    // A text that names nobody opens the dialog, and Ann stays logged in meanwhile.
    EXPECT_EQ(login(command.SubCommand("x")), "0/1/Ann");
    EXPECT_EQ(window->SystemPreferences()->LastUser(), "Ann");
    EXPECT_EQ(login(command.SubCommand("")), "1/0/");
    EXPECT_EQ(login(Window::Command::LogoutRequest()), "0/1/");
    EXPECT_TRUE(window->ForceNextLogin());
}

TEST_F(WindowTest, TellsWhoUsesIt) {
    class Listener : public Object, public IUserListener {
    public:
        void Init() {}
        void UserChanging(UserIcon* user) override { heard += user ? user->ToString() : "guest"; }
        QStringList heard;
    };
    QStringList usage;
    // Refers to a local list, so it is taken back at the end of the test, before the list is gone
    // and while the window still exists.
    window->Dialogs().NoteSession = [&usage](UsageEvent event, const QString& user) {
        usage += QString::number(int(event)) + user;
    };
    const Ref<Listener> listener = Make<Listener>();
    window->AddUserListener(listener);
    // Added twice, the listener still hears of each change once.
    window->AddUserListener(listener);
    const Ref<UserIcon> ann = Make<UserIcon>("Ann"), ben = Make<UserIcon>("Ben"), cem = Make<UserIcon>("Cem");
    window->SetClass({ann, ben});
    // Another object with Ann's name. The log-in of ann that follows is no change of user for the
    // listener, which hears "Ann" once.
    window->SetUser(Make<UserIcon>("Ann"));
    window->OnLogin(ann);
    EXPECT_EQ(window->GetClass().size(), 2u);
    window->OnLogin(cem);
    EXPECT_EQ(window->GetClass(), std::vector{cem}) << "who was here before is no class any more";
    window->OnLogin(nullptr);
    EXPECT_EQ(listener->heard, QStringList({"Ann", "Cem", "guest"}));
    EXPECT_EQ(usage, QStringList({"0Ann,Ben", "0Cem", "0"}));
    window->Dialogs().NoteSession = nullptr;
}

TEST_F(WindowTest, DeletesTheErrorLogOnlyOnceItWasSent) {
    // More than a link may hold. The beginning has to be dropped, since the link is checked for
    // its size and for the last words of the log.
    Error::WriteLine(QString(300'000, 'x') + "the end");
    stage.Device().opensUrls = false;
    window->QueueCommand(Window::Command::ErrorLogConfirm());
    stage.Frame(2);
    EXPECT_TRUE(Error::HasLog());
    EXPECT_TRUE(stage.Shows("No letter can be written. Is there a mail program on this device?"));
    stage.Device().opensUrls = true;
    window->QueueCommand(Window::Command::ErrorLogConfirm());
    stage.Frame(2);
    EXPECT_FALSE(Error::HasLog());
    const QString link = stage.Device().opened.back();
    EXPECT_LT(link.size(), 100'000);
    EXPECT_TRUE(link.startsWith("mailto:?subject=ErrorLog%3A%20Test%20"));
    EXPECT_TRUE(link.endsWith("the%20end%0A"));
}

TEST_F(WindowTest, RunsWithoutComplaints) {
    Page(1);
    stage.Run(3s);
    EXPECT_EQ(stage.ErrorLog(), QString());
}

TEST(Window, AProgramThatEndsLeavesNothingBehind) {
    const auto run = [] {
        {
            Stage stage;
            const Ref<TestWindow> window = stage.Start<TestWindow>();
            Make<ModalDialog>(*window, Make<TextResource>("dialog"), 400, 300);
            stage.Run(1s);
            Window::SetDisableKeyEvents(true);
        }
        EXPECT_FALSE(Window::MainWindow());
        EXPECT_FALSE(Window::DisableKeyEvents());
        return Object::LiveCount();
    };
    // The first run may create objects that stay for the whole program. The second must not add
    // any to them.
    const int shared = run();
    EXPECT_EQ(run(), shared);
}

TEST_F(WindowTest, KeepsTheScreenAwakeForAWhile) {
    Window::DelaySleepTimer(10s);
    // The shorter delay must not cut the longer one: the screen is still awake after 309 s and no
    // longer after 310.1 s.
    Window::DelaySleepTimer(1s);
    stage.Run(309s);
    EXPECT_TRUE(stage.Device().awake);
    stage.Run(1100ms);
    EXPECT_FALSE(stage.Device().awake);
}

TEST_F(WindowTest, ChoosesAResolutionForFullScreen) {
    // The shape of the native screen needn't be met exactly: in the second case 1280 x 800 is
    // chosen although 1280 x 720 is there too. Without a list the native resolution stays.
    const struct {
        QSize native;
        std::vector<QSize> others;
        QSize chosen;
    } cases[] = {
        {{1920, 1080}, {{800, 600}, {1024, 768}, {1280, 720}, {1600, 900}, {1920, 1080}}, {1280, 720}},
        {{1920, 1080}, {{1024, 768}, {1280, 800}, {1920, 1080}, {1280, 720}}, {1280, 800}},
        {{1024, 768}, {{800, 600}, {1024, 768}}, {1024, 768}},
        {{2560, 1080}, {}, {2560, 1080}},
    };
    for (const auto& test : cases) {
        stage.Device().resolution = test.native;
        stage.Device().resolutions = test.others;
        EXPECT_EQ(Window::GetResolution(false), test.chosen);
        EXPECT_EQ(Window::GetResolution(true), test.native);
    }
    Window::SetResolution(true, true);
    Window::SetResolution(false, true);
    stage.Frame(3);
    // The window is in this state already, so no third entry appears.
    Window::SetResolution(false, true);
    stage.Frame(3);
    EXPECT_EQ(stage.Device().screens, (std::vector<std::pair<QSize, bool>>{{{2560, 1080}, true}, {{1368, 768}, false}}))
        << "one after another";
}

TEST_F(WindowTest, RunsWhatOtherThreadsHandOver) {
    QStringList done;
    // The action hands over another one while it runs and then throws. Neither may keep the second
    // from running in the same frame.
    Window::EnqueueOnMainThread([&done] {
        Window::EnqueueOnMainThread([&done] { done += "second"; });
        done += "first";
        throw std::runtime_error("broken action");
    });
    stage.Frame();
    EXPECT_EQ(done, QStringList({"first", "second"}));
}

}
}
