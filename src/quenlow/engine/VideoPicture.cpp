#include "engine/VideoPicture.h"

#include <QVideoFrame>

#include <algorithm>

namespace Quenlow::Engine {

namespace {

/// The same with half as many lines of colour. Qt 6.4 crashes over the full number, which many webcams send.
QVideoFrame WithHalfTheColors(QVideoFrame frame) {
    QVideoFrame half(QVideoFrameFormat(frame.size(), QVideoFrameFormat::Format_YUV420P));
    if (!frame.map(QVideoFrame::ReadOnly))
        return {};
    if (!half.map(QVideoFrame::WriteOnly)) {
        frame.unmap();
        return {};
    }
    const int height = frame.height();
    for (int plane = 0; plane < 3; ++plane) {
        const int step = plane == 0 ? 1 : 2;
        const int from = frame.bytesPerLine(plane), to = half.bytesPerLine(plane);
        for (int line = 0; line * step < height; ++line)
            std::copy_n(frame.bits(plane) + line * step * from, std::min(from, to), half.bits(plane) + line * to);
    }
    half.unmap();
    frame.unmap();
    return half;
}

}

QImage PictureOf(const QVideoFrame& frame) {
    const bool hasAllColors = frame.pixelFormat() == QVideoFrameFormat::Format_YUV422P;
    return (hasAllColors ? WithHalfTheColors(frame) : frame).toImage();
}

}
