#pragma once

#include <QImage>

class QVideoFrame;

namespace Quenlow::Engine {

/// The picture that a film or a camera shows in one of its frames; null when it can't be read.
QImage PictureOf(const QVideoFrame& frame);

}
