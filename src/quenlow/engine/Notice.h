#pragma once

#include "engine/Voice.h"

#include <QRasterWindow>

namespace Quenlow::Engine {

/// A small window with one message, for a program that can't open its own. It says a clip, too. Any key, click or touch
/// closes it.
class Notice : public QRasterWindow {
public:
    Notice(const QString& text, const QString& speech);

protected:
    void paintEvent(QPaintEvent*) override;
    void mouseReleaseEvent(QMouseEvent*) override { close(); }
    void keyPressEvent(QKeyEvent*) override { close(); }

private:
    QString _text;
    Ref<Voice> _voice;
};

}
