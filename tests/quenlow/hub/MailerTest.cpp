/*
 * Checks that the mailer posts the right forms and sends its command to the window once a letter
 * is sent. MailWindow counts that command, while a ScriptServer collects the letters and chooses
 * their status. The first test covers posts to several addresses at the web site, the second a
 * single letter through the hub's script.
 */
#include "hub/Mailer.h"
#include "Network.h"
#include "host/TestWindow.h"
#include "hub/ScriptServer.h"

#include <gtest/gtest.h>

namespace Quenlow {

namespace {

class MailWindow : public TestWindow {
public:
    // Adds one for its own command and reports it as handled; the others go on to TestWindow.
    bool HandleCommand(const CommandInfo& command) override {
        sent += command == onSend;
        return command == onSend || TestWindow::HandleCommand(command);
    }

    const CommandInfo onSend = CommandInfo::Create();
    int sent = 0;
};

// Commas and semicolons both separate addresses, and a trailing one yields an empty address that
// is posted too. One refusal among three still leaves one command, but in the last case none comes
// although b@x is accepted.
TEST(Mailer, TellsOnceThatALetterWasSent) {
    const struct {
        QString addresses, refused;
        QStringList posted;
        int sent;
    } cases[] = {
        {"a@x,b@x;c@x", "b@x", {"a@x", "b@x", "c@x"}, 1},
        {"a@x;", "", {"", "a@x"}, 1},
        {"a@x,b@x", "a@x", {"a@x", "b@x"}, 0},
    };
    for (const auto& [addresses, refused, posted, sent] : cases) {
        QStringList letters;
        ScriptServer server([&](ScriptServer::Form form) {
            EXPECT_EQ(form[""], "/email_scripts/app_error.php");
            EXPECT_EQ(form["body"], "1 + 1 & more");
            letters += form["mailto"];
            // Without the check for an empty refused, the empty address of the second case would
            // match it and fail.
            return ScriptServer::Answer{{}, !refused.isEmpty() && form["mailto"] == refused ? 500 : 200};
        });
        // Must be set before posting, and is removed after each round because the server goes with
        // it.
        qputenv("KOPARI_WEB_SITE", server.Address().toUtf8());
        Stage stage;
        const Ref<MailWindow> window = stage.Start<MailWindow>();
        Mailer::Post(*window, "Errors", addresses, "1 + 1 & more", window->onSend, false);
        const auto isLogged = [&] { return stage.ErrorLog().contains("Mailer.Send error: 500 Reason"); };
        EXPECT_TRUE(RunWithNetwork(stage, [&] {
            return letters.size() == posted.size() && window->sent == sent && isLogged() == !refused.isEmpty();
        }));
        // Gives a surplus command 200 ms to turn up; running out of time is the good outcome.
        RunWithNetwork(
            stage, [&] { return window->sent > sent; }, 200ms);
        EXPECT_EQ(window->sent, sent);
        // The letters may arrive in any order, so posted is written in sorted order.
        letters.sort();
        EXPECT_EQ(letters, posted);
        qunsetenv("KOPARI_WEB_SITE");
    }
}

TEST(Mailer, SendsThroughTheHub) {
    ScriptServer::Form letter;
    int status = 500;
    ScriptServer server([&](const ScriptServer::Form& form) {
        letter = form;
        return ScriptServer::Answer{{}, status};
    });
    Stage stage;
    const Ref<MailWindow> window = stage.Start<MailWindow>();
    const auto send = [&](bool html) {
        const Ref<Engine::RunningRoutine> sending =
            Mailer::PostThroughSmtp(*window, "Results", "a@x", "Ann", "b@x", {}, "<b>5</b>", html, window->onSend, {});
        ASSERT_TRUE(RunWithNetwork(stage, [&] { return sending->Finished(); }));
        // Lets a command that is still queued reach the window before it is counted.
        stage.Frame(2);
    };
    send(false);
    EXPECT_EQ(window->sent, 0);
    EXPECT_FALSE(letter.contains("IsHtml"));
    status = 200;
    send(true);
    EXPECT_EQ(window->sent, 1);
    // Compares the whole form, so the arguments given as {} must not appear as fields.
    EXPECT_EQ(letter, ScriptServer::Form({{"", "/utils/email.php"},
                                          {"Subject", "Results"},
                                          {"Body", "<b>5</b>"},
                                          {"To", "a@x"},
                                          {"IsHtml", "true"},
                                          {"ToName", "Ann"},
                                          {"From", "b@x"}}));
}

}

}
