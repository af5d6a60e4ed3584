/*
 * Logs a student in on a window without activities and gives tests the steps to open the results
 * browser and click on texts, letting the stage run after each step so that the window can follow.
 */
#pragma once

#include "Stage.h"
#include "suite/KopWindow.h"
#include "users/UserIcon.h"
#include "users/UserManager.h"

#include <gtest/gtest.h>

namespace Quenlow {

/// Ann has logged in, and her teacher looks at what she did.
class TeacherTest : public testing::Test {
protected:
    void SetUp() override {
        stage.Run(1s);
        ann = window->UserManager()->AddUser("Ann");
        window->OnLogin(ann);
        stage.Run(1s);
    }
    void OpenResults() {
        window->Dialogs().ResultsBrowser(*window);
        stage.Run(1s);
    }
    void Click(const QString& text) {
        stage.Click(text);
        stage.Run(700ms);
    }

    Stage stage;
    Ref<Kopari::KopWindow> window = stage.Start<Kopari::KopWindow>(Kopari::KopWindow::Activities{});
    Ref<UserIcon> ann;
};

}
