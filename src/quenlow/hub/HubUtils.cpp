/*
 * Converts dates to and from the text form of the hub's databases, and makes ids, codes and search
 * texts. ToSql writes what the date's own clock shows, while FromSql takes every text as universal
 * time, so only dates in UTC survive the way there and back.
 */
#include "hub/HubUtils.h"

#include "engine/Scene.h"

#include <QRandomGenerator>
#include <QRegularExpression>
#include <QTimeZone>
#include <QUuid>

namespace Quenlow {

QString HubUtils::ToSql(const QDateTime& date) {
    return date.toString(u"yyyy-MM-dd HH:mm:ss");
}

QDateTime HubUtils::FromSql(const QString& text) {
    // 19 characters reach up to the seconds; a fraction behind them is cut off.
    const QDateTime date = QDateTime::fromString(text.left(19) + 'Z', Qt::ISODate);
    return date.isValid() ? date : Never();
}

QDateTime HubUtils::Never() {
    return QDateTime(QDate(1, 1, 1), QTime(0, 0), QTimeZone::utc());
}

QDateTime HubUtils::Now() {
    const QDateTime now = Engine::Scene::Current()->Device().Today().toUTC();
    // Without milliseconds the date equals what FromSql reads from its ToSql text.
    return now.addMSecs(-now.time().msec());
}

QString HubUtils::NewId() {
    return QUuid::createUuid().toString(QUuid::WithoutBraces);
}

QString HubUtils::Sanitize(const QString& search) {
    // Letters with accents are dropped, not replaced: "Café-2!" becomes "caf-2".
    static const QRegularExpression others("[^A-Za-z0-9 -]");
    return QString(search).remove(others).toLower();
}

QString HubUtils::RemoveLastCharacter(const QString& text, QChar character) {
    const qsizetype last = text.lastIndexOf(character);
    // What follows the character goes as well: "a/b/c" with '/' becomes "a/b".
    return last < 0 ? text : text.left(last);
}

QString HubUtils::GenerateCode(int length) {
    QString code;
    while (code.size() < length)
        code += CodeCharacters[QRandomGenerator::system()->bounded(int(CodeCharacters.size()))];
    return code;
}

}
