#pragma once

#include "core/Ref.h"

#include <QBuffer>
#include <QPainter>
#include <QPdfWriter>

#include <memory>

namespace Quenlow::Engine {

/// Puts pages on paper, as a PDF document. Units are hundredths of an inch from the corner of the printable area.
class PdfPrinter : public Object {
public:
    static constexpr int Dpi = 100;

    void Init(const QString& title, bool landscape);

    /// Draws on the page at hand; the first one is there from the start.
    QPainter& Painter() { return _painter; }
    QSizeF PrintableSize() const;
    void NextPage();
    /// Ends the last page; the finished document.
    QByteArray Finish();

private:
    QBuffer _document;
    std::unique_ptr<QPdfWriter> _writer;
    QPainter _painter;
};

}
