/*
 * Keeps a text file of error messages in the data folder, under headings with version and time.
 * Both other forms of WriteLine() lead to the one with a plain message, which has Append() drop an
 * outdated file and add the text; when that throws, the message goes to stderr instead. The time
 * of the last message and the daily setting are shared through the scene's state.
 */
#include "files/Error.h"

#include "engine/Scene.h"
#include "files/FilePath.h"

#include <QFile>
#include <QFileInfo>
#include <QIODevice>
#include <QTextStream>

#include <cstdio>
#include <stdexcept>

namespace Quenlow {

namespace {

/// A pause longer than this gets a new heading with the time.
constexpr int SecondsUnderOneHeading = 30;

struct LogState {
    QDateTime lastWrite;
    bool eraseDaily = true;
};

bool IsOutdated(const QDate& written, const QDate& today) {
    // Daily, a log last written on 31 May goes on 1 June; otherwise it stays until 1 January.
    return Error::EraseDaily() ? written < today : written.year() < today.year();
}

void Append(const QString& filename, const QString& message) {
    const Ref<Engine::Scene> scene = Engine::Scene::Current();
    if (!scene)
        throw std::runtime_error("no program is running");
    const QDateTime now = scene->Device().Today();
    if (const QFileInfo old(filename); old.exists() && IsOutdated(old.lastModified().date(), now.date()))
        QFile::remove(filename);

    QFile log(filename);
    const bool isNew = !log.exists();
    if (!log.open(QIODevice::Append | QIODevice::Text))
        throw std::runtime_error(qPrintable(log.errorString()));
    // Not valid before the first message of a run, which therefore gets a heading. The pause
    // counts from the last message, not from the heading: messages at 0, 20 and 45 seconds share
    // one.
    QDateTime& last = Engine::Scene::State<LogState>().lastWrite;
    QTextStream text(&log);
    if (!isNew && (!last.isValid() || last.secsTo(now) >= SecondsUnderOneHeading))
        text << '\n';
    if (isNew || !last.isValid() || last.secsTo(now) >= SecondsUnderOneHeading)
        text << scene->Device().Version() << '\n' << now.toString("yyyy-MM-dd HH:mm:ss") << '\n';
    text << message << '\n';
    text.flush();
    // IsOutdated() compares this date with the device's clock, so it must come from the same
    // clock. The text is flushed before, as a later write would change the time again.
    log.setFileTime(now, QFileDevice::FileModificationTime);
    last = now;
}

}

QString Error::Filename() {
    return FilePath::GetPath({}, "error log.txt");
}

void Error::WriteLine(const QString& message) {
    try {
        Append(Filename(), message);
    } catch (const std::exception& exception) {
        // Not through the engine's log, which would come back here.
        std::fprintf(stderr, "Unable to write error to Error.log: %s\n%s\n", exception.what(), qPrintable(message));
    }
}

void Error::WriteLine(const QString& message, const std::exception& exception) {
    WriteLine(message + '\n' + QString::fromUtf8(exception.what()));
}

bool Error::EraseDaily() {
    return Engine::Scene::State<LogState>().eraseDaily;
}

void Error::SetEraseDaily(bool daily) {
    Engine::Scene::State<LogState>().eraseDaily = daily;
}

bool Error::HasLog() {
    return FilePath::FileExists(Filename());
}

QString Error::EmailText() {
    QFile log(Filename());
    return log.open(QIODevice::ReadOnly | QIODevice::Text) ? QString::fromUtf8(log.readAll()) : QString();
}

void Error::DeleteLog() {
    FilePath::Delete(Filename());
}

}
