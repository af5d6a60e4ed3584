/*
 * Runs a Script on the stage's clock and reads its progress from the commands that SoundWindow
 * notes. Steps are added first, then Start() names the command that follows the last of them. Each
 * wait is chosen to end just before or after a step is due.
 */
#include "resources/SoundWindow.h"

#include "resources/Script.h"

namespace Quenlow {

class ScriptTest : public SoundStage {
protected:
    void SetUp() override {
        SoundStage::SetUp();
        script = Make<Script>();
    }
    static CommandInfo Note(const QString& name) { return CommandInfo::Create().SubCommand(name); }

    Ref<Script> script;
};

TEST_F(ScriptTest, GoesThroughItsSteps) {
    script->Add(Note("first"));
    script->Add(*Recording(0.5));
    script->Add(TimeSpan(1s));
    script->Add(*Make<ScriptEvent>([this] { window->QueueCommand(Note("called")); }));
    script->Start(Note("end"));
    script->Add(Note("too late"));
    // The recording and the pause take 0.5 s + 1 s, so at 1.4 s only the first command has come.
    stage.Run(1400ms);
    EXPECT_EQ(window->finished, QStringList("first"));
    stage.Run(1s);
    EXPECT_EQ(window->finished, (QStringList{"first", "called", "end"}));
}

TEST_F(ScriptTest, PausesAndStops) {
    script->Add(TimeSpan(1s));
    script->Start(Note("stopped"));
    stage.Run(500ms);
    script->Stop();
    stage.Run(2s);
    EXPECT_TRUE(window->finished.empty());

    script->Start(Note("end"));
    script->Paused = true;
    stage.Run(2s);
    EXPECT_TRUE(window->finished.empty());
    script->Paused = false;
    // The end command was held back by the pause alone and needs no further second.
    stage.Frame(2);
    EXPECT_EQ(window->finished, QStringList("end"));

    script->Clear();
    script->Start(Note("nothing to do"));
    stage.Frame(2);
    EXPECT_EQ(window->finished.back(), "nothing to do");
}

}
