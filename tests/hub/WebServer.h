#pragma once

#include <QTcpServer>
#include <QTcpSocket>
#include <QThread>

#include <functional>
#include <memory>
#include <optional>
#include <vector>

namespace HubServer {

/// A form that was posted to the hub, or the address of a file that was asked for.
struct Request {
    struct Field {
        QString name;
        QByteArray value;
    };

    QByteArray operator[](const QString& name) const;

    QString path;
    /// In the order in which they came.
    std::vector<Field> fields;
};

struct Reply {
    QByteArray body;
    int status = 200;
};

/// What goes wrong with a request. A statement in it has run only when the reply was cut.
enum class Failure {
    Refused,     ///< nobody takes the connection
    ErrorStatus, ///< 500, with a page that says so
    ErrorPage,   ///< the same page, with the status of a success
    Exception,   ///< a line that begins "Exception:"
    Empty,       ///< a success without a word: the script has broken off
    Cut,         ///< the connection ends in the middle of the reply
    Silence,     ///< the connection stays, and nothing comes
};

/// The hub's web server, on this machine only. It answers in a thread of its own, one request after the other, and each
/// request on a connection of its own.
class WebServer {
public:
    using Script = std::function<Reply(const Request&)>;

    /// Port 0 takes a free one. Throws `std::runtime_error` when there's none.
    WebServer(int port, Script script);
    ~WebServer() { Stop(); }

    int Port() const { return _port; }

    /// The requests from `first` to `last` fail, the next one being 1. Whoever refuses one refuses all that follow.
    void Fail(Failure how, int first, int last);
    void Recover();

    std::vector<Request> Requests() const;
    void ForgetRequests();

    /// Does something between two requests, in their thread.
    void Between(const std::function<void()>& action) const;

private:
    struct PlannedFailure {
        Failure how;
        size_t first, last;
    };

    void Stop();
    void Listen();
    /// A hub that refuses the next request stops listening before the client can send it.
    void RefuseWhenDue();
    void OnData(QTcpSocket& socket);
    void Answer(QTcpSocket& socket, const Request& request);

    Script _script;
    QThread _thread;
    /// Lives in the thread, as the sockets do.
    QObject _inThread;
    std::unique_ptr<QTcpServer> _server;
    int _port;

    std::vector<Request> _requests;
    size_t _count = 0;
    std::optional<PlannedFailure> _failure;
};

}
