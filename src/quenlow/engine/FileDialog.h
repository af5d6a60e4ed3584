#pragma once

#include "engine/FileQuestion.h"

#include <QDBusConnection>
#include <QDBusServiceWatcher>
#include <QObject>
#include <QVariantMap>

#include <functional>

class QDBusError;
class QDBusMessage;

namespace Quenlow::Engine {

/// The desktop's own dialog for files, in which people find a USB stick as everywhere else. It belongs to another
/// program, the desktop's portal, which is asked over D-Bus.
class FileDialog : public QObject {
    Q_OBJECT

public:
    /// Takes the name of what was chosen; it is empty when nothing was.
    using Answer = std::function<void(const QString& filename)>;

    explicit FileDialog(const QDBusConnection& bus);

    /// Calls back once the desktop has said that it has such a dialog. Without one the call never comes.
    void WhenFound(std::function<void()> found);
    /// The answer comes when the dialog closes, whatever closes it. A new question closes an open dialog, which then
    /// isn't answered.
    void Ask(const FileQuestion& question, Answer answer);

private slots:
    void OnFound() { _found(); }
    void OnRefused(const QDBusError& error);
    void OnResponse(uint outcome, const QVariantMap& results, const QDBusMessage& message);

private:
    void Finish(const QString& filename);

    QDBusConnection _bus;
    QDBusServiceWatcher _portal;
    std::function<void()> _found;
    Answer _answer;
    /// The path under which the portal answers the last question.
    QString _request;
    int _questions = 0;
};

}
