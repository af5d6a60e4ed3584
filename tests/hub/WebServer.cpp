/*
 * Answers HTTP requests on a local port from a thread of its own and makes chosen requests fail on
 * demand. The constructor starts the thread, creates the server in it and begins to listen; from
 * then on `OnData` waits for a whole request, and `Answer` records it, counts it and lets the
 * script or the planned failure decide the reply. The server, the records, the counter and the
 * plan are touched in that thread alone, which other threads reach through `Between`, so there is
 * no lock.
 */
#include "hub/WebServer.h"

#include <QRegularExpression>

#include <algorithm>
#include <stdexcept>

namespace HubServer {

namespace {

constexpr char ErrorPageText[] = "<html>\n<head><title>500 Internal Server Error</title></head>\n"
                                 "<body><h1>Internal Server Error</h1></body>\n</html>\n";

QByteArray Captured(const QByteArray& text, const QString& pattern) {
    return QRegularExpression(pattern, QRegularExpression::CaseInsensitiveOption)
        .match(QString::fromLatin1(text))
        .captured(1)
        .toLatin1();
}

std::vector<Request::Field> EncodedFields(const QByteArray& body) {
    // A plus stands for a space here and has to be replaced before the percent signs are decoded,
    // or an encoded plus ("%2B") would become a space as well.
    const auto decoded = [](QByteArray text) { return QByteArray::fromPercentEncoding(text.replace('+', ' ')); };
    std::vector<Request::Field> fields;
    for (const QByteArray& field : body.split('&')) {
        const qsizetype equals = field.indexOf('=');
        if (equals > 0)
            fields.push_back({decoded(field.left(equals)), decoded(field.mid(equals + 1))});
    }
    return fields;
}

/// Each part is a mark, a line end, its headers, an empty line, its content, and a line end before the next mark.
std::vector<Request::Field> MultipartFields(const QByteArray& body, const QByteArray& boundary) {
    const QByteArray mark = "--" + boundary;
    std::vector<Request::Field> fields;
    // A part reaches from one mark to the next, so the last mark, which closes the form, begins no
    // part.
    qsizetype start = body.indexOf(mark), end;
    for (; (end = body.indexOf(mark, start + mark.size())) > 0; start = end) {
        const qsizetype content = body.indexOf("\r\n\r\n", start) + 4;
        fields.push_back(
            {Captured(body.mid(start, content - start), "\\bname=\"([^\"]*)\""), body.mid(content, end - 2 - content)});
    }
    return fields;
}

}

QByteArray Request::operator[](const QString& name) const {
    // The first field of that name counts; without one the value is empty.
    const auto field = std::ranges::find(fields, name, &Field::name);
    return field == fields.end() ? QByteArray() : field->value;
}

WebServer::WebServer(int port, Script script) : _script(std::move(script)), _port(port) {
    _inThread.moveToThread(&_thread);
    _thread.start();
    Between([this] {
        _server = std::make_unique<QTcpServer>();
        QObject::connect(_server.get(), &QTcpServer::newConnection, &_inThread, [this] {
            while (QTcpSocket* const socket = _server->nextPendingConnection()) {
                QObject::connect(socket, &QTcpSocket::readyRead, &_inThread, [this, socket] { OnData(*socket); });
                QObject::connect(socket, &QTcpSocket::disconnected, socket, &QObject::deleteLater);
            }
        });
        Listen();
        _port = _server->serverPort();
    });
    // The port is still 0 when listening has failed. The destructor doesn't run after a throw, so
    // the thread has to be stopped here.
    if (_port)
        return;
    Stop();
    throw std::runtime_error("The hub's port is taken.");
}

void WebServer::Stop() {
    // The server is destroyed in the thread it lives in, while that still handles events; its open
    // sockets are its children and go with it.
    Between([this] { _server.reset(); });
    _thread.quit();
    _thread.wait();
}

void WebServer::Between(const std::function<void()>& action) const {
    // Blocks until the action has run, so the action may use the caller's local variables. Called
    // from the server's own thread, as from the script, it would wait for itself forever.
    QMetaObject::invokeMethod(const_cast<QObject*>(&_inThread), action, Qt::BlockingQueuedConnection);
}

void WebServer::Listen() {
    if (!_server->isListening())
        _server->listen(QHostAddress::LocalHost, _port);
}

void WebServer::Fail(Failure how, int first, int last) {
    Between([&] {
        // Counted from now: after 5 requests, `first` 3 and `last` 4 mean requests 8 and 9.
        _failure = {how, _count + first, _count + last};
        RefuseWhenDue();
    });
}

void WebServer::Recover() {
    Between([this] {
        _failure.reset();
        Listen();
    });
}

std::vector<Request> WebServer::Requests() const {
    std::vector<Request> requests;
    Between([&] { requests = _requests; });
    return requests;
}

void WebServer::ForgetRequests() {
    Between([this] { _requests.clear(); });
}

void WebServer::RefuseWhenDue() {
    if (_failure && _failure->how == Failure::Refused && _failure->first == _count + 1)
        _server->close();
}

void WebServer::OnData(QTcpSocket& socket) {
    constexpr int LongestHead = 65536;
    const QByteArray head = socket.peek(LongestHead);
    const qsizetype bodyStart = head.indexOf("\r\n\r\n") + 4;
    const qsizetype bodySize = Captured(head, "\r\ncontent-length: *(\\d+)").toLongLong();
    // The data was only peeked at, so an incomplete request stays in the socket until more
    // arrives. Without an empty line `indexOf` gives -1, and `bodyStart` is 3.
    if (bodyStart < 4 || socket.bytesAvailable() < bodyStart + bodySize)
        return;
    socket.skip(bodyStart);
    const QByteArray body = socket.read(bodySize);
    const QByteArray boundary = Captured(head.left(bodyStart), "boundary=\"?([^\"\r;]+)");
    Answer(socket, {QString::fromLatin1(head.split(' ').value(1)),
                    boundary.isEmpty() ? EncodedFields(body) : MultipartFields(body, boundary)});
}

void WebServer::Answer(QTcpSocket& socket, const Request& request) {
    // Its connection was taken just before the hub began to refuse.
    if (!_server->isListening())
        return socket.abort();
    _requests.push_back(request);
    // Kept apart from the list, so that `ForgetRequests` doesn't shift a planned failure.
    ++_count;
    // Before the reply goes out, as the client may send its next request as soon as it has this
    // one.
    RefuseWhenDue();
    std::optional<Failure> failure;
    if (_failure && _failure->first <= _count && _count <= _failure->last)
        failure = _failure->how;

    Reply reply;
    if (failure == Failure::Silence)
        return;
    if (failure == Failure::ErrorStatus || failure == Failure::ErrorPage)
        reply = {ErrorPageText, failure == Failure::ErrorStatus ? 500 : 200};
    else if (failure == Failure::Exception)
        reply.body = "Exception: Too many connections\n";
    else if (failure != Failure::Empty)
        reply = _script(request);

    // A cut reply promises one byte more than there is, so even an empty one is incomplete: of 10
    // bytes, 11 are announced and 5 sent.
    const bool cut = failure == Failure::Cut;
    socket.write("HTTP/1.1 " + QByteArray::number(reply.status) + (reply.status == 200 ? " OK" : " Error") +
                 "\r\nContent-Type: text/html; charset=UTF-8\r\nConnection: close\r\nContent-Length: " +
                 QByteArray::number(reply.body.size() + cut) + "\r\n\r\n" +
                 (cut ? reply.body.left(reply.body.size() / 2) : reply.body));
    socket.disconnectFromHost();
}

}
