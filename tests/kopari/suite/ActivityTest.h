#pragma once

#include "Stage.h"
#include "controls/Button.h"
#include "engine/Image.h"
#include "framework/View.h"
#include "host/ScanGroup.h"
#include "host/ScanManager.h"
#include "resources/AssetFolder.h"
#include "resources/SpeechResource.h"
#include "results/XmlDataRepository.h"
#include "suite/KopWindow.h"
#include "suite/MoneyResource.h"
#include "users/UserIcon.h"
#include "users/UserManager.h"

#include <gtest/gtest.h>

#include <QDir>
#include <QDirIterator>
#include <QTemporaryDir>

#include <filesystem>

namespace Kopari {

using namespace Quenlow;

/// A device on which Ann, or a guest, works with an activity.
class ActivityTest : public testing::Test {
public:
    /// How a student presses a button.
    using Press = void (ActivityTest::*)(Button&);

    virtual KopWindow::Activities Activities() const = 0;

    void SetUp() override {
        Start();
        window->UserManager()->AddUser("Ann");
        Start();
    }
    void Start() { StartFrom(folder); }
    void StartFrom(const QTemporaryDir& disk) {
        window = nullptr;
        stage = nullptr;
        stage = std::make_unique<Stage>(disk.path());
        window = stage->Start<KopWindow>(Activities());
        stage->Run(1s);
    }
    /// Changes Ann's settings and starts the program anew:
    /// `Prepare([](auto& ann) { ann.SetScanType(ScanType::SingleSwitch); })`.
    template <class Action>
    void Prepare(Action action) {
        window->SetUser(window->UserManager()->GetUserIcon("Ann"));
        action(*window->Settings());
        window->SavePreferences();
        window->SetUser(nullptr);
        Start();
    }
    /// Starts a program in which everything in these folders is damaged.
    void StartDamaged(const QStringList& folders) {
        for (const QString& root : Engine::Assets::DefaultRoots())
            for (const QString& broken : folders)
                for (QDirIterator file(root + '/' + broken, QDir::Files, QDirIterator::Subdirectories); file.hasNext();)
                    package.Add(QDir(root).relativeFilePath(file.next()), "broken");
        package.Open();
        Start();
    }

    void LogInAsAnn() {
        stage->Click("OK");
        stage->Run(1s);
        ASSERT_TRUE(window->User());
    }
    void LogInAsGuest() {
        for (const char* button : {"Guest", "3", "OK"}) {
            stage->Click(button);
            stage->Run(1s);
        }
        ASSERT_FALSE(stage->Shows("Log in"));
    }

    template <class T>
    Ref<T> Page() const {
        return window->Page().As<T>();
    }
    /// All buttons that can be pressed now, on the page or on the dialog above it, from back to front.
    std::vector<Ref<Button>> Buttons() const {
        return ButtonsIn(window->Page()->IsActive() ? *window->Page() : *window->TopViewInChildren());
    }
    static std::vector<Ref<Button>> ButtonsIn(View& view) {
        std::vector<Ref<Button>> found;
        const std::function<void(NativeElement&)> visit = [&](NativeElement& element) {
            for (const Ref<NativeElement>& child : element.ChildElements()) {
                if (const Ref<Button> button = child.As<Button>(); button && button->Active() && button->Visible())
                    found.push_back(button);
                visit(*child);
            }
        };
        visit(view);
        return found;
    }
    static QString Words(const std::vector<Ref<SoundResource>>& speech) {
        QStringList words;
        for (const Ref<SoundResource>& sound : speech)
            words += sound.As<SpeechResource>()->Text()->Text().trimmed();
        return words.join(' ');
    }
    /// The button that says this when it is scanned.
    virtual Ref<Button> Find(const QString& name) const {
        for (const Ref<Button>& button : Buttons())
            if (Words(button->ScanSpeakSounds()) == name)
                return button;
        return nullptr;
    }

    /// Whoever lets scanning go on and on is led out last.
    bool ScansLast(const Ref<Button>& button) const {
        return button && window->Page()->Scanning()->List().back().As<Button>() == button;
    }

    void Touch(Button& button) { stage->Click(*button.SceneObject()); }
    void TouchSlowly(Button& button) {
        const QPointF place = stage->CenterOf(*button.SceneObject());
        stage->MouseDown(place.x(), place.y());
        stage->Run(400ms);
        stage->MouseUp(place.x(), place.y());
    }
    void TapEightTimes(Button& button) {
        const QPointF place = stage->CenterOf(*button.SceneObject());
        for (int i = 0; i < 8; ++i) {
            stage->Click(place.x(), place.y());
            stage->Run(220ms);
        }
    }
    /// A calm hand means each of its taps, a shaking one means one. What was tapped before
    /// is undone.
    void ExpectTapsToCount(Button& button, const std::function<int()>& counted) {
        const struct {
            const char* hand;
            int taps;
            TimeSpan every, held, unevenness;
            int count;
        } hands[] = {{"calm", 4, 550ms, 200ms, 0ms, 4},
                     {"calm, but uneven", 4, 500ms, 200ms, 100ms, 4},
                     {"slow", 4, 550ms, 400ms, 0ms, 4},
                     {"shaking", 8, 225ms, 200ms, 0ms, 1},
                     {"slow, with a contact that breaks off", 2, 430ms, 350ms, 0ms, 1}};
        for (const auto& [hand, taps, every, usually, unevenness, count] : hands) {
            while (Find("undo"))
                Choose("undo");
            const int before = counted();
            const QPointF place = stage->CenterOf(*button.SceneObject());
            for (int i = 0; i < taps; ++i) {
                const TimeSpan held = usually + (i % 2 ? -unevenness : unevenness);
                stage->MouseDown(place.x(), place.y());
                stage->Run(held);
                stage->MouseUp(place.x(), place.y());
                stage->Run(every - usually);
            }
            stage->Run(600ms);
            EXPECT_EQ(counted() - before, count) << hand;
        }
    }
    /// The mouse shows where the keys begin, then Tab leads on.
    void UseKeys(Button& button) {
        if (!NativeControl::FocusControl() || !NativeControl::FocusControl()->Visible()) {
            Touch(button);
            return;
        }
        for (int i = 0; i < 30 && NativeControl::VisibleFocus() != &button; ++i)
            stage->Press(Engine::KeyTab);
        stage->Press(Engine::KeyReturn);
    }
    /// For a student whose settings have one switch: see `Prepare`.
    void UseSwitch(Button& button) {
        const auto isThere = [&] { return window->ScanManager()->CurrentScannable().As<Button>() == &button; };
        ASSERT_TRUE(stage->RunUntil(isThere, 60s))
            << "scanning never gets to " << qPrintable(Words(button.ScanSpeakSounds()));
        EXPECT_TRUE(button.HighlightInfo()) << qPrintable(Words(button.ScanSpeakSounds())) << " has no frame";
        stage->Press(Engine::KeySpace);
    }
    void UseSwitchTwice(Button& button) {
        UseSwitch(button);
        stage->Run(250ms);
        stage->Press(Engine::KeySpace);
    }
    /// The first switch leads on, the second one chooses.
    void UseTwoSwitches(Button& button) {
        const auto isThere = [&] { return window->ScanManager()->CurrentScannable().As<Button>() == &button; };
        for (int step = 0; step < 60 && !isThere(); ++step) {
            stage->Press(Engine::KeySpace);
            stage->Run(300ms);
        }
        ASSERT_TRUE(isThere()) << "scanning never gets to " << qPrintable(Words(button.ScanSpeakSounds()));
        stage->Press(Engine::KeyReturn);
    }
    void HoldSwitch(Button& button) {
        UseSwitch(button);
        stage->KeyDown(Engine::KeySpace);
        stage->Run(700ms);
        stage->KeyUp(Engine::KeySpace);
    }
    void Choose(Button& button) {
        (this->*press)(button);
        stage->Run(600ms);
    }
    /// Waits for the button that says this, and presses it.
    void Choose(const QString& name) {
        ASSERT_TRUE(RunUntil([&] { return bool(Find(name)); })) << "no " << qPrintable(name);
        Choose(*Find(name));
    }
    static bool ShowsBack(NativeSprite& piece, MoneyResource& money) {
        return piece.Native().As<Engine::Image>()->Source()->Part() != money.SpritesSource().front()->Part();
    }
    /// Runs until something holds, also on a tablet that falls asleep again and again.
    bool RunUntil(const std::function<bool()>& holds) {
        constexpr TimeSpan Nap = 10s;
        int frames = 0;
        return stage->RunUntil(
            [&] {
                if (napping && ++frames % 20 == 0)
                    stage->Device().now += Nap;
                return holds();
            },
            napping ? 1h : 60s);
    }
    /// The student's runs of the activity that are stored, with their answers.
    std::vector<Ref<Results>> Stored() const {
        std::vector<Ref<Results>> results = XmlDataRepository::GetResults(*window->UserManager()->GetUserIcon("Ann"));
        for (const Ref<Results>& result : results)
            result->Load();
        return results;
    }
    /// What is on the disk at this moment, as it stays when the program is killed.
    std::shared_ptr<QTemporaryDir> CopyDisk() const {
        const auto copy = std::make_shared<QTemporaryDir>();
        std::filesystem::copy(folder.path().toStdString(), copy->path().toStdString(),
                              std::filesystem::copy_options::recursive);
        return copy;
    }

    Press press = &ActivityTest::Touch;
    bool napping = false;
    QTemporaryDir folder;
    AssetFolder package;
    std::unique_ptr<Stage> stage;
    Ref<KopWindow> window;
};

}
