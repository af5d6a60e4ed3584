#pragma once

#include "engine/Http.h"
#include "engine/Routine.h"

#include <QJsonValue>

#include <functional>

namespace Quenlow {

/// The scripts on the hub's web server: the only way to everything that the hub keeps.
class HubScript {
public:
    /// Without an address the program has no hub. The environment's KOPARI_HUB holds over the one it was built with.
    static QString Address();
    static bool HasHub() { return !Address().isEmpty(); }

    /// A piece of the answer, or an error, or neither.
    using Result = std::function<void(const QString& text, const QString& error)>;

    /// What is told about an error of the server: its page, or "!" when there is none. Some scripts leave out the "!",
    /// others begin with the reason.
    enum class ErrorText { Page, PageOnly, Reason };

    /// Each line of the answer, be it an error or not, then one call with neither. When there is no answer, the only
    /// call is the one that tells why.
    static Engine::Routine Lines(QString script, Engine::HttpForm form, Result result,
                                 ErrorText errorText = ErrorText::Page);
    /// The whole answer, in one call.
    static Engine::Routine Text(QString script, Engine::HttpForm form, Result result,
                                ErrorText errorText = ErrorText::Page);

    /// For what either succeeds or fails: called once, with an empty text when all went well.
    using SuccessResult = std::function<void(const QString& error)>;
    /// Starts it on the window.
    static Ref<Engine::RunningRoutine> Do(const QString& script, const Engine::HttpForm& form, SuccessResult result);

    /// Most scripts do several things, and take the name of one and what it is about.
    static Engine::HttpForm Function(const QString& function, const QJsonValue& request);
    static QUrl Url(const QString& script);
    /// What to tell of a request that failed. `page` is what the server sent in place of an answer.
    static QString Failure(const Engine::HttpRequest& request, const QByteArray& page, ErrorText errorText);
};

/// Waits inside a routine for the whole answer of a script:
///
///     const HubText answer = co_await HubAnswer(script, form);
class HubText {
public:
    QString text;
    /// Empty when all went well.
    QString error;

    bool Failed() const { return !error.isEmpty(); }
};

class HubAnswer {
public:
    HubAnswer(const QString& script, const Engine::HttpForm& form) : _script(script), _form(form) {}

    bool await_ready() const { return false; }
    void await_suspend(Engine::Routine::Handle handle);
    HubText await_resume() { return std::move(*_answer); }

private:
    QString _script;
    Engine::HttpForm _form;
    std::shared_ptr<HubText> _answer = std::make_shared<HubText>(HubText{{}, QStringLiteral("No answer")});
};

}
