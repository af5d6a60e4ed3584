/*
 * Wraps a PDF writer around a buffer in memory: Init must come first, then drawing and NextPage in
 * turn, and Finish last.
 */
#include "engine/PdfPrinter.h"

#include "engine/Scene.h"

#include <QIODevice>
#include <QLocale>

namespace Quenlow::Engine {

void PdfPrinter::Init(const QString& title, bool landscape) {
    _document.open(QIODevice::WriteOnly);
    _writer = std::make_unique<QPdfWriter>(&_document);
    _writer->setTitle(title);
    _writer->setResolution(Dpi);
    const QLocale::Territory country = QLocale(Scene::Current()->Device().Culture()).territory();
    const bool isNorthAmerica = country == QLocale::UnitedStates || country == QLocale::Canada;
    // The page layout is settled before the painter begins, since later changes count only from
    // the next page. Letter in landscape leaves 1000 by 750 units.
    _writer->setPageSize(QPageSize(isNorthAmerica ? QPageSize::Letter : QPageSize::A4));
    _writer->setPageOrientation(landscape ? QPageLayout::Landscape : QPageLayout::Portrait);
    _writer->setPageMargins({0.5, 0.5, 0.5, 0.5}, QPageLayout::Inch);
    _painter.begin(_writer.get());
    _painter.setRenderHint(QPainter::Antialiasing);
}

QSizeF PdfPrinter::PrintableSize() const {
    return _writer->pageLayout().paintRectPixels(Dpi).size();
}

void PdfPrinter::NextPage() {
    _writer->newPage();
    _painter.resetTransform();
}

QByteArray PdfPrinter::Finish() {
    // Ending the painter completes the document, so the bytes are read only afterwards.
    _painter.end();
    return _document.data();
}

}
