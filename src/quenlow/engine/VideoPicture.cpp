#include "engine/VideoPicture.h"

#include <QVideoFrame>

#include <algorithm>

namespace Quenlow::Engine {

namespace {

/// A copy that Qt 6.4 can make a picture of. It writes beyond its memory over sizes that are odd, and over as many
/// lines of colour as of light, which many webcams send.
QVideoFrame Harmless(QVideoFrame frame, bool hasAllColors, QSize size) {
    QVideoFrame copy(QVideoFrameFormat(size, hasAllColors ? QVideoFrameFormat::Format_YUV420P : frame.pixelFormat()));
    if (size.isEmpty() || !frame.map(QVideoFrame::ReadOnly))
        return {};
    if (!copy.map(QVideoFrame::WriteOnly)) {
        frame.unmap();
        return {};
    }
    for (int plane = 0; plane < std::min(frame.planeCount(), copy.planeCount()); ++plane) {
        const int from = frame.bytesPerLine(plane) * (hasAllColors && plane > 0 ? 2 : 1);
        const int to = copy.bytesPerLine(plane);
        const int lines = std::min(frame.mappedBytes(plane) / from, copy.mappedBytes(plane) / to);
        for (int line = 0; line < lines; ++line)
            std::copy_n(frame.bits(plane) + line * from, std::min(frame.bytesPerLine(plane), to),
                        copy.bits(plane) + line * to);
    }
    copy.unmap();
    frame.unmap();
    return copy;
}

}

QImage PictureOf(const QVideoFrame& frame) {
    const bool hasAllColors = frame.pixelFormat() == QVideoFrameFormat::Format_YUV422P;
    const QSize size(frame.width() & ~1, frame.height() & ~1);
    return (hasAllColors || size != frame.size() ? Harmless(frame, hasAllColors, size) : frame).toImage();
}

}
