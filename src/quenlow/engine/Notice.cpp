/*
 * Sets up a centred window of fixed size that starts its clip on construction and draws everything
 * anew in each paintEvent. The button is only painted, since a release anywhere closes the window.
 */
#include "engine/Notice.h"

#include "engine/Assets.h"
#include "engine/Clip.h"

#include <QGuiApplication>
#include <QPainter>
#include <QScreen>
#include <QTimer>

namespace Quenlow::Engine {

namespace {

constexpr QSize WindowSize(560, 240);
constexpr QColor Page(255, 255, 255), Ink(30, 30, 30), Button(0, 128, 0);
// Both areas are centred across the window's 560: (560 - 500) / 2 is 30, and (560 - 140) / 2 is
// 210.
constexpr QRect TextArea(30, 20, 500, 130), ButtonArea(210, 165, 140, 50);
constexpr double LetterSize = 24;
/// Nobody may be there to close it.
constexpr std::chrono::minutes Time(1);

}

Notice::Notice(const QString& text, const QString& speech) : _text(text), _voice(Make<Voice>()) {
    resize(WindowSize);
    setMinimumSize(WindowSize);
    setMaximumSize(WindowSize);
    setPosition(screen()->availableGeometry().center() - QRect({0, 0}, WindowSize).center());
    _voice->SetClip(Clip::Decode(Assets::Read(speech, AssetKind::Sound), speech));
    _voice->Play();
    // With the window as context, the timer lapses if the window is destroyed sooner.
    QTimer::singleShot(Time, this, [this] { close(); });
}

void Notice::paintEvent(QPaintEvent*) {
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.fillRect(QRect({0, 0}, size()), Page);
    // Without this font the painter's default one writes the message.
    if (const Ref<Font> font = Assets::Font("Embedded/LSANS"))
        painter.setFont(font->At(LetterSize, false, false));
    painter.setPen(Ink);
    painter.drawText(TextArea, Qt::AlignCenter | Qt::TextWordWrap, _text);
    painter.setPen(Qt::NoPen);
    painter.setBrush(Button);
    painter.drawRoundedRect(ButtonArea, ButtonArea.height() / 2., ButtonArea.height() / 2.);
    painter.setPen(Page);
    painter.drawText(ButtonArea, Qt::AlignCenter, "OK");
}

}
