/*
 * Asks for files and folders through the desktop portal on D-Bus, without ever waiting. A question
 * is turned into the portal's options and sent, and the choice comes later as a signal on an
 * object path made for that question. One question is open at a time, and its path tells its
 * answer from late ones. A choice, a cancelled dialog, a refusal and the end of the portal all
 * lead to Finish, which hands over the filename or an empty one.
 */
#include "engine/FileDialog.h"

#include "engine/Log.h"

#include <QDBusArgument>
#include <QDBusError>
#include <QDBusMessage>
#include <QDBusMetaType>
#include <QFile>
#include <QGuiApplication>
#include <QUrl>
#include <QWindow>

#include <utility>

namespace Quenlow::Engine {

/// One pattern of a filter, as the portal takes it.
struct FilePattern {
    /// 0 for names such as "*.png".
    uint kind = 0;
    QString pattern;
};
struct FileFilter {
    QString description;
    QList<FilePattern> patterns;
};

// The order of writing makes the D-Bus type, here (us), a number and a text. Reading must keep the
// same order.
static QDBusArgument& operator<<(QDBusArgument& out, const FilePattern& pattern) {
    out.beginStructure();
    out << pattern.kind << pattern.pattern;
    out.endStructure();
    return out;
}
static const QDBusArgument& operator>>(const QDBusArgument& in, FilePattern& pattern) {
    in.beginStructure();
    in >> pattern.kind >> pattern.pattern;
    in.endStructure();
    return in;
}
// Gives (sa(us)); the portal takes a list of these and refuses other types.
static QDBusArgument& operator<<(QDBusArgument& out, const FileFilter& filter) {
    out.beginStructure();
    out << filter.description << filter.patterns;
    out.endStructure();
    return out;
}
static const QDBusArgument& operator>>(const QDBusArgument& in, FileFilter& filter) {
    in.beginStructure();
    in >> filter.description >> filter.patterns;
    in.endStructure();
    return in;
}

namespace {

constexpr char Portal[] = "org.freedesktop.portal.Desktop", PortalPath[] = "/org/freedesktop/portal/desktop";
constexpr char Chooser[] = "org.freedesktop.portal.FileChooser", Request[] = "org.freedesktop.portal.Request";

/// "*.png" as "*.[pP][nN][gG]": the portal minds capitals, cameras write them.
QString AnyCase(const QString& pattern) {
    QString any;
    for (const QChar letter : pattern)
        any += letter.isLetter() ? QStringLiteral("[%1%2]").arg(letter.toLower()).arg(letter.toUpper()) : letter;
    return any;
}

// "Pictures|*.png;*.jpg" gives the description "Pictures" and two patterns. "*.*" becomes "*",
// since taken literally it would hide names without a dot.
FileFilter ReadFilter(const QString& filter) {
    FileFilter read{filter.section('|', 0, 0), {}};
    for (const QString& pattern : filter.section('|', 1).split(';', Qt::SkipEmptyParts))
        read.patterns.push_back({0, pattern == "*.*" ? "*" : AnyCase(pattern)});
    return read;
}

/// The name with the ending of its kind of file.
QString WithEnding(const QString& filename, const QString& filter) {
    // "Text|*.txt" gives ".txt": "notes" becomes "notes.txt", and "notes.TXT" stays. Without a
    // filter nothing is added.
    const QString ending = filter.section("|*", 1);
    return filename.endsWith(ending, Qt::CaseInsensitive) ? filename : filename + ending;
}

/// The program's window, so that the dialog stays above it.
QString WindowName() {
    const QWindowList windows = QGuiApplication::topLevelWindows();
    // The portal wants an X11 window's number in hexadecimal after "x11:". An empty name means a
    // dialog without a parent.
    return QGuiApplication::platformName() == "xcb" && !windows.isEmpty()
               ? "x11:" + QString::number(windows.front()->winId(), 16)
               : QString();
}

QVariantMap OptionsOf(const FileQuestion& question) {
    QVariantMap options;
    // The portal takes the folder as bytes with a closing null, not as text, because file names
    // needn't be valid UTF-8.
    if (!question.initialDirectory.isEmpty())
        options["current_folder"] = QFile::encodeName(question.initialDirectory) + '\0';
    if (question.kind == FileQuestion::Kind::Folder)
        options["directory"] = true;
    else if (!question.filter.isEmpty())
        options["filters"] = QVariant::fromValue(QList{ReadFilter(question.filter)});
    if (question.kind == FileQuestion::Kind::Save)
        options["current_name"] = WithEnding(question.filename, question.filter);
    return options;
}

}

FileDialog::FileDialog(const QDBusConnection& bus)
    : _bus(bus), _portal(Portal, bus, QDBusServiceWatcher::WatchForUnregistration) {
    // Qt can only put types into a message that are registered, so this comes before the first
    // question.
    qDBusRegisterMetaType<FilePattern>();
    qDBusRegisterMetaType<QList<FilePattern>>();
    qDBusRegisterMetaType<FileFilter>();
    qDBusRegisterMetaType<QList<FileFilter>>();
    // The path stays open because each question has its own; OnResponse compares it.
    _bus.connect(Portal, {}, Request, "Response", this, SLOT(OnResponse(uint, QVariantMap, QDBusMessage)));
    // A portal that ends takes its dialog along.
    connect(&_portal, &QDBusServiceWatcher::serviceUnregistered, this, [this] { Finish({}); });
}

// Asks for the version of the file chooser, which a portal without one can't give. The answer
// arrives in OnFound.
void FileDialog::WhenFound(std::function<void()> found) {
    _found = std::move(found);
    QDBusMessage ask = QDBusMessage::createMethodCall(Portal, PortalPath, "org.freedesktop.DBus.Properties", "Get");
    ask << Chooser << "version";
    _bus.callWithCallback(ask, this, SLOT(OnFound()));
}

// A new question closes the open dialog and replaces its answer, which is then never called.
void FileDialog::Ask(const FileQuestion& question, Answer answer) {
    if (_answer)
        _bus.send(QDBusMessage::createMethodCall(Portal, _request, Request, "Close"));
    _answer = std::move(answer);
    const QString token = QStringLiteral("kopari%1").arg(++_questions);
    // The portal builds the path from the caller's bus name and the token: ":1.42" becomes "1_42".
    // Knowing it before the call means that even a very quick response is recognised.
    _request = QStringLiteral("%1/request/%2/%3").arg(PortalPath, _bus.baseService().mid(1).replace('.', '_'), token);

    QVariantMap options = OptionsOf(question);
    options["handle_token"] = token;
    const QString description = question.filter.section('|', 0, 0);
    QDBusMessage ask = QDBusMessage::createMethodCall(
        Portal, PortalPath, Chooser, question.kind == FileQuestion::Kind::Save ? "SaveFile" : "OpenFile");
    ask << WindowName() << (description.isEmpty() ? QGuiApplication::applicationDisplayName() : description) << options;
    // False when the message couldn't even be sent; then no reply will come to end the question.
    if (!_bus.callWithCallback(ask, this, nullptr, SLOT(OnRefused(QDBusError))))
        Finish({});
}

void FileDialog::OnRefused(const QDBusError& error) {
    Log::Write(LogKind::Error, "FileDialog: " + error.message());
    Finish({});
}

void FileDialog::OnResponse(uint outcome, const QVariantMap& results, const QDBusMessage& message) {
    if (message.path() != _request)
        return;
    const QStringList chosen = results.value("uris").toStringList();
    Finish(outcome == 0 && !chosen.isEmpty() ? QUrl(chosen.front()).toLocalFile() : QString());
}

void FileDialog::Finish(const QString& filename) {
    // The answer is taken out before it is called, so it runs at most once, and may itself ask the
    // next question without closing anything.
    if (const Answer answer = std::exchange(_answer, nullptr))
        answer(filename);
}

}
