#pragma once

#include <QString>

#include <ostream>

/// How a text stands in the message of a test that fails.
inline void PrintTo(const QString& text, std::ostream* out) {
    *out << '"' << text.toStdString() << '"';
}
