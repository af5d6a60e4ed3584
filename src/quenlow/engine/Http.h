#pragma once

#include "core/Ref.h"
#include "core/TimeSpan.h"
#include "engine/Routine.h"

#include <QByteArray>
#include <QString>
#include <QUrl>

#include <memory>
#include <utility>
#include <vector>

class QNetworkReply;

namespace Quenlow::Engine {

/// What a script on a web server is sent: texts in their order, and at most one file.
struct HttpForm {
    std::vector<std::pair<QString, QString>> fields;
    QString fileField;
    QByteArray file;
    /// Lines of the request's head, such as a key that the server asks for.
    std::vector<std::pair<QByteArray, QByteArray>> headers = {};
};

/// A question to a web server. Ask once per frame whether there is news; nothing here waits. Whoever lets go of it
/// cancels it. Only https is taken, with the usual check of certificates, and plain http from this machine itself.
class HttpRequest : public Object {
public:
    enum class Outcome {
        Running,
        Success,
        /// The server answered, but with an error; `Take` gives the page that tells about it.
        HttpError,
        /// No answer, or only a part of one, or half a minute without a byte in either direction.
        NetworkError
    };

    /// Fetches what is found there.
    void Init(const QUrl& url);
    /// Posts a form.
    void Init(const QUrl& url, const HttpForm& form);

    /// Whether something has arrived that wasn't taken yet, or the request has ended.
    bool HasNews();
    /// As of the last `HasNews`. An answer that arrives has ended when all of it was taken.
    Outcome State() const { return _outcome; }
    /// What comes next of the answer, as far as it has arrived: as much as a frame can deal with, or as many bytes.
    QByteArray Take(qint64 atMost = 0);
    /// For files that go to the disk piece by piece. Other answers are kept in memory, and break off after 64 MB.
    void AllowAnyLength() { _mayBeLong = true; }
    /// Whether what arrives is what was asked for, and not a page about an error.
    bool IsAnswered() const;
    /// How many bytes there will be; 0 when the server doesn't tell.
    qint64 AnnouncedLength() const;
    /// What went wrong, without anything that was sent or received.
    const QString& ErrorText() const { return _errorText; }

private:
    void Follow(QNetworkReply* reply);
    int Status() const;
    void CheckEnd();
    void CheckSilence();
    void End(Outcome outcome, const QString& errorText = {});

    /// Sent while the request lasts.
    std::shared_ptr<QObject> _body;
    std::shared_ptr<QNetworkReply> _reply;
    Outcome _outcome = Outcome::Running;
    QString _errorText;
    bool _mayBeLong = false;
    qint64 _taken = 0;
    bool _heard = false;
    TimeSpan _checkedAt{}, _silence{};
};

/// `co_await News(request)`: waits until something has arrived, or the request has ended.
class News : public Until {
public:
    explicit News(Ref<HttpRequest> request) : Until([request] { return request->HasNews(); }) {}
};

}
