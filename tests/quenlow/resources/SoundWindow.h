/*
 * Gives the sound and script tests a window, a view and silent recordings to work with. A finished
 * sound queues its command, the window's HandleCommand() notes the name with the time, and
 * RunUntilFinished() watches for it. SetUp() has to run before a sound is made, because it creates
 * the window and the view that own them.
 */
#pragma once

#include "Stage.h"

#include "engine/Voice.h"
#include "files/FilePath.h"
#include "framework/View.h"
#include "host/Window.h"
#include "resources/Sound.h"
#include "resources/SoundResource.h"
#include "resources/TextResource.h"
#include "resources/WavFile.h"
#include "users/Preferences.h"

#include <gtest/gtest.h>

#include <map>

namespace Quenlow {

/// A program that only notes which sounds have finished, and when.
class SoundWindow : public Window {
public:
    Ref<TextResource> ProgramTitle() const override { return TextResource::Empty(); }
    Ref<Preferences> InitPreferences() override { return Make<Preferences>(*this); }
    void OnStartup() override {}
    bool HandleCommand(const CommandInfo& command) override {
        // Commands without a text go on to Window as usual.
        if (const QString* name = command.Value<QString>()) {
            finished.push_back(*name);
            // Keeps the latest time of a name, while `finished` keeps each occurrence.
            finishedAt[*name] = Now();
            return true;
        }
        return Window::HandleCommand(command);
    }

    QStringList finished;
    std::map<QString, TimeSpan> finishedAt;
};

/// A sound whose device a test may handle.
class OpenSound : public Sound {
public:
    using Sound::Audio;
};

class SoundStage : public testing::Test {
protected:
    void SetUp() override {
        window = stage.Start<SoundWindow>();
        stage.Frame(5);
        view = Make<View>(*window);
    }

    /// A recording of silence on disk.
    Ref<SoundResource> Recording(double seconds, SoundType type = SoundType::Effect) {
        const QString path = FilePath::GetPath("", QString("%1s.wav").arg(seconds), true);
        // One channel with 8000 samples a second: 0.5 s are 4000 zeros.
        FilePath::Write(path, WavFile::Encode(std::vector<std::int16_t>(size_t(seconds * 8000)), 1, 8000));
        return Make<SoundResource>(path, type);
    }
    /// Its end is noted under `name`.
    Ref<OpenSound> MakeSound(const QString& name, SoundResource* resource) {
        const Ref<OpenSound> sound = Make<OpenSound>(view, resource);
        sound->SetFinishCommand(CommandInfo::Create().SubCommand(name));
        return sound;
    }
    // True at once if the name was noted earlier; clear `finished` before playing a sound again.
    bool RunUntilFinished(const QString& name, TimeSpan atMost = 20s) {
        return stage.RunUntil([&] { return window->finished.contains(name); }, atMost);
    }

    // Declared first and thus destroyed last, after the references to the window and the view.
    Stage stage;
    Ref<SoundWindow> window;
    Ref<View> view;
};

}
