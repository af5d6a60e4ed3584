/*
 * Opens the user management twice, without and with an address, and looks among the sprites for
 * the button that sends the log. With an address, it confirms the question and checks the mail
 * link and the log's removal. Each round starts its own stage, so one link is expected.
 */
#include "Stage.h"
#include "controls/Button.h"
#include "files/Error.h"
#include "framework/View.h"
#include "suite/KopWindow.h"

#include <gtest/gtest.h>

namespace Quenlow {

namespace {

struct AddressedWindow : Kopari::KopWindow {
    void Init(const QString& to) {
        // Set first, so that the base class finds the address if it asks during its Init.
        address = to;
        KopWindow::Init({});
    }
    QString ErrorLogAddress() const override { return address; }
    QString address;
};

}

/// The options offer to mail the error log only to somebody, and it goes only when it was sent.
TEST(ErrorLogButton, NeedsAnAddress) {
    for (const QString address : {"", "help@example.org"}) {
        Stage stage;
        const Ref<AddressedWindow> window = stage.Start<AddressedWindow>(address);
        stage.Run(1s);
        Error::WriteLine("something went wrong");
        window->UserManagement();
        stage.Run(1s);
        Ref<Button> send;
        for (const Ref<NativeSprite>& sprite : window->TopView()->GetSprites())
            if (const Ref<Button> button = sprite.As<Button>();
                button && button->Command() == Window::Command::ErrorLog())
                send = button;
        ASSERT_EQ(bool(send), !address.isEmpty());
        // The round with the empty address ends here.
        if (!send)
            continue;
        stage.Click(*send->SceneObject());
        stage.Run(1s);
        // The click alone must not remove the log; that waits for the answer.
        EXPECT_TRUE(Error::HasLog());
        stage.Click("Yes");
        stage.Run(1s);
        ASSERT_EQ(stage.Device().opened.size(), 1u);
        EXPECT_TRUE(stage.Device().opened[0].startsWith("mailto:help@example.org?subject="));
        EXPECT_FALSE(Error::HasLog());
    }
}

}
