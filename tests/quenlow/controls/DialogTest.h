/*
 * Sets up a running program with a single page for the tests of controls. Whatever a control
 * queues ends up in the page's list, where tests count or clear it.
 */
#pragma once

#include "Stage.h"
#include "host/TestWindow.h"

#include "controls/Button.h"
#include "framework/View.h"
#include "host/ICommandHandler.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace Quenlow {

/// A page that notes what its controls queue.
class TestPage : public View, public ICommandHandler {
public:
    bool HandleCommand(const CommandInfo& command) override {
        commands.push_back(command);
        return false;
    }
    void OnButtonClick() override { ++buttonClicks; }

    int Count(const CommandInfo& command) const { return int(std::count(commands.begin(), commands.end(), command)); }

    std::vector<CommandInfo> commands;
    int buttonClicks = 0;
};

/// The program with one empty page.
struct DialogTest : testing::Test {
    Ref<Button> AddButton(double x, double y = 100, Quenlow::Size size = {100, 50}) {
        const Ref<Button> button = Make<Button>(*page, size, static_cast<SpriteResource*>(nullptr));
        button->Place(x, y);
        // Lets the new button take its place on the stage before a test presses it.
        stage.Frame(2);
        return button;
    }
    void Press(const NativeElement& element) {
        const Rect bounds = element.ActualBounds();
        stage.Click(bounds.X + bounds.Width / 2, bounds.Y + bounds.Height / 2);
    }

    // The order of these three matters: the stage starts the window and the window holds the page,
    // so each must be set up before the next.
    Stage stage;
    Ref<TestWindow> window = stage.Start<TestWindow>();
    Ref<TestPage> page = Make<TestPage>(*window);
};

}
