#pragma once

#include <QByteArray>
#include <QString>

#include <vector>

namespace Quenlow {

/// Reads an answer of the hub, which comes in pieces that end anywhere, line by line.
class HubLineReader {
public:
    struct Line {
        QString text;
        bool isError = false;
    };

    /// The lines that are complete with this piece; empty ones are left out.
    std::vector<Line> Add(const QByteArray& piece);
    /// The answer is complete, and with it the last line.
    std::vector<Line> End();

    /// Whether a line tells of an error: an exception of the script, or a page that the web server shows instead.
    static bool IsError(const QString& text);

private:
    static bool IsPage(const QString& text);

    QByteArray _pending;
};

}
