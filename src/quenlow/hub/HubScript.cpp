/*
 * Sends forms to the hub's scripts and hands what comes back to a callback, line by line with
 * Lines or whole with Text. Both read the request piece by piece while it runs, and leave the
 * wording of a failure to Failure. Do and HubAnswer are built on Text: one reports just the error,
 * the other lets a routine wait for the answer.
 */
#include "hub/HubScript.h"

#include "engine/Scene.h"
#include "hub/HubFields.h"
#include "hub/HubLineReader.h"
#include "users/Deployment.h"

namespace Quenlow {

using Engine::HttpRequest;

QString HubScript::Address() {
    const QString address = qEnvironmentVariable("KOPARI_HUB", QStringLiteral(KOPARI_HUB));
    // The paths of scripts begin with a slash of their own, as in "/utils/email.php".
    return address.endsWith('/') ? address.chopped(1) : address;
}

QUrl HubScript::Url(const QString& script) {
    return HasHub() ? QUrl(Address() + script) : QUrl();
}

Engine::HttpForm HubScript::Function(const QString& function, const QJsonValue& request) {
    return {{{"Function", function}, {"Request", HubJson::Text(request)}}, {}, {}};
}

Engine::Routine HubScript::Lines(QString script, Engine::HttpForm form, Result result, ErrorText errorText) {
    const Ref<HttpRequest> request = Make<HttpRequest>(Url(script), form);
    HubLineReader reader;
    QByteArray page;
    const auto tell = [&](const std::vector<HubLineReader::Line>& lines) {
        for (const auto& [text, isError] : lines)
            isError ? result({}, text) : result(text, {});
    };
    while (request->State() == HttpRequest::Outcome::Running) {
        // The state is looked at again only after Take, so a piece that comes together with the
        // end is still read.
        co_await Engine::News(request);
        const QByteArray piece = request->Take();
        // What comes while the request doesn't count as answered is the server's page. It's kept
        // out of the reader, and told only as part of a failure.
        if (request->IsAnswered())
            tell(reader.Add(piece));
        else
            page += piece;
    }
    if (request->State() == HttpRequest::Outcome::Success) {
        tell(reader.End());
        result({}, {});
    } else {
        // Lines told before a failure stay told; this call then takes the place of the closing
        // empty one.
        result({}, Failure(*request, page, errorText));
    }
}

Engine::Routine HubScript::Text(QString script, Engine::HttpForm form, Result result, ErrorText errorText) {
    const Ref<HttpRequest> request = Make<HttpRequest>(Url(script), form);
    QByteArray answer;
    while (request->State() == HttpRequest::Outcome::Running) {
        co_await Engine::News(request);
        answer += request->Take();
    }
    // Decoded only when complete, since a piece may end in the middle of a UTF-8 character.
    const QString text = QString::fromUtf8(answer);
    if (request->State() != HttpRequest::Outcome::Success)
        result({}, Failure(*request, answer, errorText));
    else if (HubLineReader::IsError(text))
        result({}, text);
    else
        result(text, {});
}

Ref<Engine::RunningRoutine> HubScript::Do(const QString& script, const Engine::HttpForm& form, SuccessResult result) {
    const auto tell = [result](const QString&, const QString& error) {
        if (result)
            result(error);
    };
    return Engine::Scene::RunRoutine(Text(script, form, tell, ErrorText::Reason));
}

QString HubScript::Failure(const HttpRequest& request, const QByteArray& page, ErrorText errorText) {
    const QString reason = request.ErrorText();
    // Half an answer may hold a password, and whoever is told of a failure logs it.
    const QString text = request.IsAnswered() ? QString() : QString::fromUtf8(page);
    // With the reason "Not Found" and no page, Reason gives "Http ErrorNot Found!", Page gives
    // "Http Error!" and PageOnly gives "Http Error".
    if (request.State() == HttpRequest::Outcome::HttpError)
        return "Http Error" + (errorText == ErrorText::Reason ? reason : QString()) +
               (text.isEmpty() && errorText != ErrorText::PageOnly ? QStringLiteral("!") : text);
    // The reason "timeout" gives "Network Error(timeout)", and with a page "x" "Network Error
    // [x](timeout)". HubRun::Check recognizes a lost network by how this text begins, so the two
    // must change together.
    return "Network Error" + (text.isEmpty() ? text : " [" + text + ']') +
           (reason.isEmpty() ? reason : '(' + reason + ')');
}

void HubAnswer::await_suspend(Engine::Routine::Handle handle) {
    // The callback holds a share of the answer, so it can write there whatever has become of the
    // awaiter.
    const auto keep = [answer = _answer](const QString& text, const QString& error) { *answer = {text, error}; };
    Engine::FinishTogether(Engine::Scene::RunRoutine(HubScript::Text(_script, _form, keep))).await_suspend(handle);
}

}
