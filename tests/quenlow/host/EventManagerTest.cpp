#include "Stage.h"
#include "TestWindow.h"

#include "host/CommandEvent.h"
#include "host/IEventHandler.h"
#include "host/IPeriodical.h"

#include <gtest/gtest.h>

namespace Quenlow {
namespace {

/// Notes what it is offered in a common list, and does what the test wants on top.
class Recorder : public Object, public ICommandHandler, public IPeriodical {
public:
    void Init(const QString& name, QStringList& log) {
        _name = name;
        _log = &log;
    }
    bool HandleCommand(const CommandInfo& command) override {
        const QString* text = command.Value<QString>();
        if (!text)
            return false;
        *_log += _name + ":" + *text;
        return act ? act() : handles;
    }
    void PeriodicAction() override { *_log += _name; }
    bool Destroyed() const override { return destroyed; }

    std::function<bool()> act;
    bool handles = false, destroyed = false;

private:
    QString _name;
    QStringList* _log = nullptr;
};

struct EventManagerTest : testing::Test {
    EventManagerTest() {
        stage.Run(500ms);
        for (const char* name : {"a", "b", "c"}) {
            handlers.push_back(Make<Recorder>(name, log));
            window->EventManager()->AddLink(handlers.back());
        }
    }
    void Queue(const QString& text, TimeSpan delay = {}) { window->QueueCommand(command.SubCommand(text), delay); }
    /// What happened in a frame.
    QStringList Frame() {
        log.clear();
        stage.Frame();
        return log;
    }

    Stage stage;
    Ref<TestWindow> window = stage.Start<TestWindow>();
    QStringList log;
    std::vector<Ref<Recorder>> handlers;
    CommandInfo command = CommandInfo::Create();
};

TEST_F(EventManagerTest, AsksInLinkOrderUntilSomebodyHandles) {
    handlers[1]->handles = true;
    Queue("x");
    EXPECT_EQ(Frame(), QStringList({"a:x", "b:x", "a", "b", "c"}));
    window->EventManager()->AddLink(handlers[0]);
    Queue("x");
    EXPECT_EQ(Frame(), QStringList({"b:x", "b", "c", "a"}));
    window->EventManager()->RemoveLink(handlers[1]);
    handlers.erase(handlers.begin() + 2);
    EXPECT_EQ(Frame(), QStringList({"a"})) << "a link keeps nobody alive";
}

TEST_F(EventManagerTest, DeliversWhenTheTimeHasCome) {
    handlers[0]->act = [this] {
        if (log.size() == 1)
            Queue("follow-up");
        return true;
    };
    Queue("late", 2s);
    Queue("now");
    EXPECT_EQ(Frame(), QStringList({"a:now", "a:follow-up", "a", "b", "c"}));
    stage.Run(1900ms);
    EXPECT_FALSE(log.contains("a:late"));
    stage.Run(100ms);
    EXPECT_EQ(log.count("a:late"), 1);
}

TEST_F(EventManagerTest, SurvivesHandlersThatThrowOrEnd) {
    handlers[0]->act = []() -> bool { throw std::runtime_error("broken handler"); };
    Queue("x");
    Queue("y");
    EXPECT_EQ(Frame(), QStringList({"a:x", "a:y", "a", "b", "c"}));
    EXPECT_TRUE(stage.ErrorLog().contains("broken handler"));
    handlers[0]->act = [this] {
        handlers[1]->destroyed = true;
        return false;
    };
    Queue("z");
    EXPECT_EQ(Frame(), QStringList({"a:z", "c:z", "a", "c"}));
}

TEST_F(EventManagerTest, TakesEventsOutOfTheQueue) {
    Queue("x");
    window->EventManager()->FlushEvents(EventType::MouseDown);
    window->EventManager()->FlushEvents(EventType::KeyDown);
    EXPECT_TRUE(Frame().contains("a:x"));
    Queue("x");
    window->EventManager()->FlushEvents(EventType::Command);
    EXPECT_FALSE(Frame().contains("a:x"));
    Queue("x");
    window->EventManager()->RemoveCommand(CommandInfo::Create());
    EXPECT_TRUE(Frame().contains("a:x"));
    Queue("x");
    window->EventManager()->RemoveCommand(command);
    EXPECT_FALSE(Frame().contains("a:x"));
}

TEST_F(EventManagerTest, AQueuedCommandKeepsItsObject) {
    Ref<Recorder> about = Make<Recorder>("about", log);
    const Weak<Recorder> watched = about;
    window->QueueCommand(command.SubCommand(about), 1s);
    about = nullptr;
    stage.Run(900ms);
    EXPECT_TRUE(watched);
    stage.Run(200ms);
    EXPECT_FALSE(watched);
}

TEST(EventManager, CommandsWaitForTheEndOfStartUp) {
    struct EarlyWindow : TestWindow {
        void OnStartup() override { QueueCommand(Command::Login().SubCommand(QString())); }
        void OnLogin(UserIcon* user) override {
            EXPECT_TRUE(IsReady());
            TestWindow::OnLogin(user);
        }
    };
    Stage stage;
    const Ref<EarlyWindow> window = stage.Start<EarlyWindow>();
    stage.Run(100ms);
    EXPECT_EQ(window->logins, 1);
}

}
}
