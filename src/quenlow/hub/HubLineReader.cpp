#include "hub/HubLineReader.h"

namespace Quenlow {

bool HubLineReader::IsPage(const QString& text) {
    return text.startsWith("<html", Qt::CaseInsensitive) || text.startsWith("<!doctype", Qt::CaseInsensitive);
}

bool HubLineReader::IsError(const QString& text) {
    return text.startsWith("Exception", Qt::CaseInsensitive) || IsPage(text);
}

std::vector<HubLineReader::Line> HubLineReader::Add(const QByteArray& piece) {
    std::vector<Line> lines;
    _pending += piece;
    for (qsizetype end; (end = _pending.indexOf('\n')) >= 0;) {
        const QString line = QString::fromUtf8(_pending.left(end)).trimmed();
        // From here on everything belongs to the page.
        if (IsPage(line))
            break;
        _pending.remove(0, end + 1);
        if (!line.isEmpty())
            lines.push_back({line, IsError(line)});
    }
    return lines;
}

std::vector<HubLineReader::Line> HubLineReader::End() {
    const QString line = QString::fromUtf8(std::exchange(_pending, {})).trimmed();
    return line.isEmpty() ? std::vector<Line>() : std::vector{Line{line, IsError(line)}};
}

}
