#include "engine/Http.h"

#include "engine/Scene.h"

#include <QCoreApplication>
#include <QHostAddress>
#include <QNetworkAccessManager>
#include <QNetworkReply>
#include <QUuid>

#include <algorithm>

namespace Quenlow::Engine {

namespace {

constexpr TimeSpan LongestSilence = std::chrono::seconds(30);
/// While the device sleeps, nobody is silent.
constexpr TimeSpan LongestFrame = std::chrono::seconds(1);
/// What may wait here between two frames; most of the rest waits at the server.
constexpr qint64 ReadBuffer = 256 * 1024;
constexpr qint64 LongestAnswer = 64 * 1024 * 1024;
/// So much can be dealt with in a frame.
constexpr qint64 AtOnce = 1024 * 1024;

/// Shared by all requests, so that they share connections; ends with the application.
QNetworkAccessManager& Network() {
    static std::unique_ptr<QNetworkAccessManager> manager;
    if (!manager) {
        manager = std::make_unique<QNetworkAccessManager>();
        qAddPostRoutine([] { manager.reset(); });
    }
    return *manager;
}

bool IsThisMachine(const QString& host) {
    return host == "localhost" || QHostAddress(host).isLoopback();
}

bool IsSafe(const QUrl& url) {
    return url.scheme() == "https" || (url.scheme() == "http" && IsThisMachine(url.host()));
}

TimeSpan Now() {
    const Ref<Scene> scene = Scene::Current();
    return scene ? scene->Now() : TimeSpan();
}

/// What is sent, once only: Qt would send it again when the connection ends early, but the script may have done its
/// work by then.
class Body : public QIODevice {
public:
    explicit Body(const QByteArray& data) : _data(data) { open(ReadOnly | Unbuffered); }

    qint64 size() const override { return _data.size(); }
    bool reset() override { return false; }

protected:
    qint64 readData(char* data, qint64 atMost) override {
        const qint64 size = std::min(atMost, _data.size() - _sent);
        std::copy_n(_data.begin() + _sent, size, data);
        _sent += size;
        return size;
    }
    qint64 writeData(const char*, qint64) override { return -1; }

private:
    QByteArray _data;
    qint64 _sent = 0;
};

/// As a browser sends a form without a file.
QByteArray UrlEncoded(const HttpForm& form) {
    QByteArray text;
    for (const auto& [name, value] : form.fields) {
        if (!text.isEmpty())
            text += '&';
        text += QUrl::toPercentEncoding(name) + '=' + QUrl::toPercentEncoding(value).replace("%20", "+");
    }
    return text;
}

/// As a browser sends a form with a file: in parts with a line between them that occurs nowhere else.
QByteArray MultiPart(const HttpForm& form, const QByteArray& boundary) {
    QByteArray text;
    const auto add = [&](const QString& name, const QByteArray& header, const QByteArray& value) {
        text += "--" + boundary + "\r\nContent-Disposition: form-data; name=\"" + name.toUtf8() + '"' + header +
                "\r\n\r\n" + value + "\r\n";
    };
    for (const auto& [name, value] : form.fields)
        add(name, {}, value.toUtf8());
    add(form.fileField, "; filename=\"file\"\r\nContent-Type: application/octet-stream", form.file);
    return text + "--" + boundary + "--\r\n";
}

}

void HttpRequest::Init(const QUrl& url) {
    if (!IsSafe(url))
        return End(Outcome::NetworkError, "not a safe address");
    QNetworkRequest request(url);
    request.setAttribute(QNetworkRequest::RedirectPolicyAttribute, url.scheme() == "https"
                                                                       ? QNetworkRequest::NoLessSafeRedirectPolicy
                                                                       : QNetworkRequest::SameOriginRedirectPolicy);
    Follow(Network().get(request));
}

void HttpRequest::Init(const QUrl& url, const HttpForm& form) {
    if (!IsSafe(url))
        return End(Outcome::NetworkError, "not a safe address");
    QNetworkRequest request(url);
    // A form that is sent on elsewhere would arrive empty.
    request.setAttribute(QNetworkRequest::RedirectPolicyAttribute, QNetworkRequest::ManualRedirectPolicy);
    const QByteArray boundary = QUuid::createUuid().toByteArray(QUuid::Id128);
    const bool hasFile = !form.fileField.isEmpty();
    request.setHeader(QNetworkRequest::ContentTypeHeader,
                      hasFile ? "multipart/form-data; boundary=" + boundary : "application/x-www-form-urlencoded");
    for (const auto& [name, value] : form.headers)
        request.setRawHeader(name, value);
    const auto body = std::make_shared<Body>(hasFile ? MultiPart(form, boundary) : UrlEncoded(form));
    _body = body;
    Follow(Network().post(request, body.get()));
}

void HttpRequest::Follow(QNetworkReply* reply) {
    _reply.reset(reply);
    _reply->setReadBufferSize(ReadBuffer);
    _checkedAt = Now();
    const auto heard = [this] { _heard = true; };
    QObject::connect(reply, &QNetworkReply::uploadProgress, heard);
    QObject::connect(reply, &QNetworkReply::metaDataChanged, heard);
    QObject::connect(reply, &QNetworkReply::readyRead, heard);
}

bool HttpRequest::HasNews() {
    if (_outcome != Outcome::Running)
        return true;
    const qint64 waiting = _reply->bytesAvailable();
    if (!_mayBeLong && _taken + waiting > LongestAnswer)
        End(Outcome::NetworkError, "too long an answer");
    else if (!_reply->isFinished())
        CheckSilence();
    else if (waiting == 0)
        CheckEnd();
    return _outcome != Outcome::Running || waiting > 0;
}

void HttpRequest::CheckEnd() {
    const int status = Status();
    if (status >= 300)
        return End(Outcome::HttpError, QStringLiteral("%1 %2").arg(status).arg(
                                           _reply->attribute(QNetworkRequest::HttpReasonPhraseAttribute).toString()));
    if (_reply->error() == QNetworkReply::NoError)
        return End(Outcome::Success);
    // What Qt says when it may not send the form again tells nobody anything.
    const bool isOver = _reply->error() == QNetworkReply::ContentReSendError;
    QString text = isOver ? QStringLiteral("Connection closed") : _reply->errorString();
    // Some of these texts name the address, which may hold a key.
    const QUrl url = _reply->url();
    for (const QString& address : {url.toString(), url.toDisplayString(), url.toString(QUrl::FullyEncoded)})
        text.replace(address, url.host());
    End(Outcome::NetworkError, text);
}

void HttpRequest::CheckSilence() {
    const TimeSpan now = Now();
    _silence = _heard ? TimeSpan() : _silence + std::min(now - _checkedAt, LongestFrame);
    _heard = false;
    _checkedAt = now;
    if (_silence >= LongestSilence)
        End(Outcome::NetworkError, "no answer");
}

void HttpRequest::End(Outcome outcome, const QString& errorText) {
    _outcome = outcome;
    _errorText = errorText;
}

QByteArray HttpRequest::Take(qint64 atMost) {
    const QByteArray next = _reply ? _reply->read(atMost > 0 ? atMost : AtOnce) : QByteArray();
    _taken += next.size();
    return next;
}

int HttpRequest::Status() const {
    return _reply ? _reply->attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt() : 0;
}

bool HttpRequest::IsAnswered() const {
    return Status() >= 200 && Status() < 300;
}

qint64 HttpRequest::AnnouncedLength() const {
    return _reply ? _reply->header(QNetworkRequest::ContentLengthHeader).toLongLong() : 0;
}

}
