/*
 * Answers HTTP requests on a free port of this machine, and puts its address into the variable
 * KOPARI_HUB for as long as it lives. Bytes gather per connection until a request is whole; its
 * path and fields then go to the script as a form, and the script's answer decides what is sent,
 * cut short or held back. Everything runs on Qt signals, so a test must let events be processed
 * before an answer can come.
 */
#pragma once

#include <QTcpServer>
#include <QTcpSocket>
#include <QUrl>

#include <functional>
#include <map>
#include <memory>

namespace Quenlow {

/// A web server whose answers a test writes down. While it lives, it is the program's hub.
class ScriptServer {
public:
    using Form = std::map<QString, QByteArray>;

    struct Answer {
        QByteArray body;
        int status = 200;
        /// The connection ends after so many bytes; with 0 before the answer begins.
        int cutAfter = -1;
        bool isSilent = false;
    };

    explicit ScriptServer(std::function<Answer(const Form& form)> script) : _script(std::move(script)) {
        // Without a port given, the system picks a free one. It is known only after this call, so
        // the address can't be published earlier.
        _server.listen(QHostAddress::LocalHost);
        qputenv("KOPARI_HUB", Address().toUtf8());
        QObject::connect(&_server, &QTcpServer::newConnection, [this] {
            QTcpSocket* socket = _server.nextPendingConnection();
            const auto received = std::make_shared<QByteArray>();
            QObject::connect(socket, &QTcpSocket::readyRead, [this, socket, received] {
                *received += socket->readAll();
                if (!IsWhole(*received))
                    return;
                _head = received->left(received->indexOf("\r\n\r\n")).toLower();
                Send(*socket, _script(FormOf(*received)));
            });
        });
    }
    // This clears the variable rather than restoring an older value, so two servers shouldn't live
    // at the same time.
    ~ScriptServer() { qunsetenv("KOPARI_HUB"); }

    QString Address() const { return "http://127.0.0.1:" + QString::number(_server.serverPort()); }
    /// What comes before the fields of the last request, in small letters.
    const QByteArray& Head() const { return _head; }

private:
    static QByteArray Header(const QByteArray& request, const QByteArray& name) {
        // The search runs over a copy in small letters, so the name must be given in small letters
        // too. The value is cut from the request itself, because a boundary must keep its
        // capitals. The 4 skips the line break before the name and the colon and space after it.
        const qsizetype at = request.toLower().indexOf("\r\n" + name + ": ");
        return at < 0 ? QByteArray() : request.mid(at + name.size() + 4).split('\r').front();
    }

    static bool IsWhole(const QByteArray& request) {
        const qsizetype end = request.indexOf("\r\n\r\n");
        // A request without a content-length gives an empty value, which counts as 0, so it is
        // whole at the blank line.
        return end >= 0 && request.size() >= end + 4 + Header(request.left(end + 2), "content-length").toLongLong();
    }

    /// The fields, and under an empty name the path.
    static Form FormOf(const QByteArray& request) {
        Form form{{"", request.split(' ')[1]}};
        const qsizetype end = request.indexOf("\r\n\r\n");
        const QByteArray type = Header(request.left(end + 2), "content-type"), body = request.mid(end + 4);
        if (const qsizetype at = type.indexOf("boundary="); at >= 0) {
            const QByteArray boundary = "--" + type.mid(at + 9).replace('"', "");
            // Each part reaches from one boundary to the next, less the line break before that
            // one. After the closing boundary the search gives -1 and the loop ends.
            for (qsizetype part = 0, next; (next = body.indexOf(boundary, part + 1)) > 0; part = next) {
                const QByteArray text = body.mid(part, next - part - 2);
                const qsizetype name = text.indexOf("name=\"") + 6;
                form[text.mid(name, text.indexOf('"', name) - name)] = text.mid(text.indexOf("\r\n\r\n") + 4);
            }
            return form;
        }
        // A plus becomes a space before the percent signs are decoded, so that %2B still arrives
        // as a plus.
        for (QByteArray field : body.isEmpty() ? QByteArrayList() : body.split('&'))
            form[field.split('=').front()] = QByteArray::fromPercentEncoding(field.replace('+', ' ').split('=').back());
        return form;
    }

    static void Send(QTcpSocket& socket, const Answer& answer) {
        // The socket stays open without an answer, so the client has to give up by itself.
        if (answer.isSilent)
            return;
        // The length is that of the full body even when the answer is cut, which lets the client
        // notice that bytes are missing.
        const QByteArray head = "HTTP/1.1 " + QByteArray::number(answer.status) +
                                " Reason\r\nContent-Length: " + QByteArray::number(answer.body.size()) +
                                "\r\nConnection: close\r\n\r\n";
        if (answer.cutAfter != 0)
            socket.write(head + answer.body.left(answer.cutAfter < 0 ? answer.body.size() : answer.cutAfter));
        socket.disconnectFromHost();
    }

    std::function<Answer(const Form& form)> _script;
    QByteArray _head;
    // Declared last and so destroyed first: the sockets belong to it, and their handlers use the
    // members above.
    QTcpServer _server;
};

}
