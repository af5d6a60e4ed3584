/*
 * Sends letters in three ways, and queues the caller's command on the window when one is on its
 * way. Post either opens the device's mail program or starts one Send routine for each address;
 * PostThroughSmtp hands a form to a script of the hub. The two ways over the network hold the
 * window weakly: it may be closed before the answer comes, and then the command is dropped. Their
 * failures are logged, and the command isn't queued.
 */
#include "hub/Mailer.h"

#include "engine/Scene.h"
#include "files/Error.h"
#include "host/Window.h"
#include "hub/HubScript.h"
#include "users/Deployment.h"

#include <QRegularExpression>

namespace Quenlow {

namespace {

/// One letter to the maker's web site, which has an address of its own.
Engine::Routine Send(Weak<Window> window, Engine::HttpForm form, CommandInfo onSend) {
    const QUrl script(qEnvironmentVariable("KOPARI_WEB_SITE", KOPARI_WEB_SITE) + "/email_scripts/app_error.php");
    const Ref<Engine::HttpRequest> request = Make<Engine::HttpRequest>(script, form);
    while (request->State() == Engine::HttpRequest::Outcome::Running) {
        co_await Engine::News(request);
        // Only the outcome matters here, so the body of the answer is taken and thrown away.
        request->Take();
    }
    if (request->State() != Engine::HttpRequest::Outcome::Success)
        Error::WriteLine("Mailer.Send error: " + request->ErrorText());
    else if (const Ref<Window> open = window.Live())
        open->QueueCommand(onSend);
}

}

bool Mailer::HasConnectivity() {
    // This asks the device alone; no request is made, so a server may still be out of reach.
    return Engine::Scene::Current()->Device().HasNetwork();
}

void Mailer::Post(Window& window, const QString& subject, const QString& mailto, const QString& body,
                  const CommandInfo& onSend, bool throughEmailClient) {
    if (throughEmailClient) {
        Window::OpenMail(mailto, subject, body);
        window.QueueCommand(onSend);
        return;
    }
    CommandInfo command = onSend;
    for (const QString& address : mailto.split(QRegularExpression("[,;]"))) {
        const Engine::HttpForm form{{{"mailto", address}, {"subject", subject}, {"body", body}}, {}, {}};
        // The exchange gives the command to the first letter and leaves an empty one for the
        // others: with "a;b;c" the caller's command goes along with a. The letters don't wait for
        // each other, and if the first one fails, the command never comes.
        Window::RunRoutine(Send(&window, form, std::exchange(command, {})));
    }
}

Ref<Engine::RunningRoutine> Mailer::PostThroughSmtp(Window& window, const QString& subject, const QString& to,
                                                    const QString& toName, const QString& from, const QString& fromName,
                                                    const QString& body, bool html, const CommandInfo& onSend,
                                                    const QString& bcc) {
    Engine::HttpForm form{{{"Subject", subject}, {"Body", body}, {"To", to}}, {}, {}};
    // Optional fields are left out of the form altogether when they have no value, instead of
    // being sent empty.
    const auto addIf = [&](bool isGiven, const QString& field, const QString& value) {
        if (isGiven)
            form.fields.emplace_back(field, value);
    };
    addIf(html, "IsHtml", "true");
    addIf(!toName.isEmpty(), "ToName", toName);
    addIf(true, "From", from);
    addIf(!fromName.isEmpty(), "FromName", fromName);
    addIf(!bcc.isEmpty(), "Bcc", bcc);
    const Weak<Window> sender = &window;
    // Do calls back with an empty error on success. A failure is logged even when the window is
    // gone.
    return HubScript::Do("/utils/email.php", form, [sender, onSend](const QString& error) {
        const Ref<Window> open = sender.Live();
        if (!error.isEmpty())
            Error::WriteLine(error);
        else if (open)
            open->QueueCommand(onSend);
    });
}

}
