#pragma once

#include "Stage.h"
#include "controls/CheckBox.h"
#include "controls/TextBox.h"
#include "hub/HubLogin.h"
#include "results/Results.h"
#include "results/Usage.h"
#include "suite/KopWindow.h"
#include "users/Preferences.h"
#include "users/SystemPreferences.h"
#include "users/UserIcon.h"
#include "users/UserManager.h"

#include <gtest/gtest.h>

#include <QCoreApplication>
#include <QThread>
#include <QTimer>

namespace Quenlow {

/// A device with its data folder, as it is switched on. Only one can be on at a time.
class Tablet {
public:
    explicit Tablet(const QString& folder, bool hasNetwork = true, const Kopari::KopWindow::Activities& activities = {})
        : stage(folder) {
        stage.Device().network = hasNetwork;
        window = stage.Start<Kopari::KopWindow>(activities);
        Settle();
    }

    // What happens on it without a hub.

    Ref<UserIcon> Add(const QString& student) { return window->UserManager()->AddUser(student); }
    /// A change that a teacher makes in the student's settings.
    void SetDebounce(const QString& student, int seconds) {
        window->SetUser(Student(student));
        window->ProgramPreferences()->SetDebounce(seconds);
        window->SavePreferences();
    }
    int Debounce(const QString& student) {
        const Ref<Preferences> settings = window->UserManager()->SettingsOf(student);
        return settings ? settings->Debounce() : -1;
    }
    void SetHour(int hour) {
        const QDateTime time(QDate(2026, 3, 2), QTime(hour, 0));
        stage.Device().start = stage.Device().start.addMSecs(stage.Device().Today().msecsTo(time));
    }
    /// The same hour as the hub writes it.
    static QString OnHub(int hour) {
        return QDateTime(QDate(2026, 3, 2), QTime(hour, 0)).toUTC().toString("yyyy-MM-dd HH:mm:ss");
    }
    /// A quiz with two answers in ten minutes of use, from that hour on.
    void Play(const QString& student, int hour) {
        SetHour(hour);
        window->OnLogin(Student(student));
        stage.Device().now += 10min;
        const Ref<Results> results = Make<Results>(Student(student), "Kopari", "Tezzaro", "Quiz");
        results->AddResponse("$ 1.50", true);
        results->AddResponse("$ 0.25", false);
        results->Store();
        Usage::HandleEvent(UsageEvent::Logoff);
    }
    Ref<UserIcon> Student(const QString& name) { return window->UserManager()->UserIconFromString(name); }
    QString Students() { return window->UserManager()->ListUsers().join(','); }

    // What happens with one.

    /// Runs until the program needs somebody. Time passes sixteen times as fast as outside, where the answers are made.
    void Settle() {
        QTimer frames;
        frames.start(1ms);
        int quiet = 0;
        stage.RunUntil(
            [&] {
                isOff |= SwitchOffWhen && SwitchOffWhen();
                if (isOff)
                    return true;
                if (IsBusy())
                    QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
                quiet = IsBusy() ? 0 : quiet + 1;
                return quiet > 30;
            },
            1h);
    }
    /// Lets so many frames pass while something may be on its way to the hub.
    void Wait(int frames) {
        for (int i = 0; i < frames; ++i) {
            QCoreApplication::processEvents(QEventLoop::AllEvents, 5);
            QThread::msleep(1);
            stage.Frame();
        }
    }
    /// Shows the dialog that the teacher finds in the options.
    void LogIn(const QString& name, const QString& password, bool remember = false) {
        const Ref<HubLogin> dialog = Make<HubLogin>(*window, Window::Command::Login(), CommandInfo());
        stage.Run(100ms);
        dialog->Input()->SetText(name);
        for (const Ref<NativeSprite>& part : dialog->GetSprites()) {
            if (const Ref<TextBox> box = part.As<TextBox>(); box && box != dialog->Input())
                box->SetText(password);
            if (const Ref<CheckBox> box = part.As<CheckBox>())
                box->SetSelected(remember);
        }
        stage.Run(100ms);
        stage.Click("Log in");
        Settle();
    }
    /// Types into the box that locks what is the teacher's.
    void Unlock(const QString& password) {
        stage.Run(500ms);
        stage.Type(password);
        stage.Run(100ms);
        stage.Click("OK");
        stage.Run(100ms);
        Settle();
    }
    /// In the dialog that a device with a remembered login begins with.
    void Disconnect(const QString& password) {
        stage.Click("Disconnect");
        stage.Run(500ms);
        stage.Click("Yes");
        Unlock(password);
    }
    /// Types into a box of the log-in dialog, and goes on.
    void Enter(const char* caption, const char* text) {
        const QPointF label = stage.CenterOf(*stage.Find(caption));
        stage.Click(label.x() + 150, label.y());
        stage.Run(1s);
        stage.Type(text);
        stage.Press(Engine::KeyReturn);
    }
    /// Whoever is chosen in the log-in dialog presses OK, and is in when it has gone. Gives how long that took.
    TimeSpan GoIn() {
        const TimeSpan start = stage.Device().now;
        stage.Click("OK");
        WaitUntilIn();
        return stage.Device().now - start;
    }
    void WaitUntilIn() {
        EXPECT_TRUE(RunUntil([this] { return !stage.Shows("Name:"); }));
    }
    /// Runs until something holds, with time as it passes outside: whoever logs in waits for the hub, but not for long.
    bool RunUntil(const std::function<bool()>& holds) {
        QTimer frames;
        frames.start(16ms);
        const auto holdsNow = [&] {
            QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
            return holds();
        };
        return stage.RunUntil(holdsNow);
    }
    void LogOff(const QString& student) {
        window->OnLogin(Student(student));
        stage.Run(100ms);
        window->LogOff();
        Settle();
    }

    /// Somebody pulls the plug: nothing runs any more after it.
    static inline std::function<bool()> SwitchOffWhen;

    Stage stage;
    Ref<Kopari::KopWindow> window;
    bool isOff = false;

private:
    /// While it exchanges something with the hub.
    bool IsBusy() const {
        const auto shows = [this](const char* text) { return stage.Shows(text); };
        return shows("Logging in...") || (shows("Quenlow Hub") && !shows("Cannot Connect to the Internet!"));
    }
};

}
