#pragma once

#include "engine/Platform.h"
#include "engine/Scene.h"

#include <QBackingStore>
#include <QDBusConnection>
#include <QDBusMessage>
#include <QDBusPendingReply>
#include <QElapsedTimer>
#include <QTimer>
#include <QWindow>

namespace Quenlow::Engine {

/// A computer with a desktop.
class DesktopPlatform : public Platform {
public:
    void Init();

    TimeSpan Now() override;
    QDateTime Today() override { return QDateTime::currentDateTime(); }
    bool HasSoundDevice() override { return _hasSound; }
    QString DataFolder() override { return _dataFolder; }
    QString ClipboardText() override;
    void SetClipboardText(const QString& text) override;
    bool OpenUrl(const QString& url) override;
    void KeepAwake(bool awake) override;
    QSize NativeResolution() override;
    bool IsFullScreen() override;
    /// The screen itself stays as the desktop has set it.
    void SetResolution(QSize size, bool fullScreen) override;
    bool HasNetwork() override;
    QString Culture() override;

private:
    QElapsedTimer _clock;
    QString _dataFolder;
    bool _hasSound = false;
    bool _staysAwake = false;
    /// What the desktop calls our wish to stay awake.
    QDBusPendingReply<quint32> _awakeCookie;
};

/// The program's window on the desktop: it drives the frames, paints them and stores what mouse, fingers and keys do.
class DesktopWindow : public QWindow {
    Q_OBJECT

public:
    DesktopWindow(Scene& scene, const QString& title);

    /// Behind a locked or dark screen the program rests, as when it is minimised. The desktop tells on its bus.
    void RestWithScreen(QDBusConnection bus);

protected:
    void exposeEvent(QExposeEvent*) override;
    void resizeEvent(QResizeEvent*) override;
    bool event(QEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void wheelEvent(QWheelEvent* event) override;
    void touchEvent(QTouchEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void keyReleaseEvent(QKeyEvent* event) override;
    void focusOutEvent(QFocusEvent*) override;

private slots:
    void OnScreenSaver(bool active, const QDBusMessage& message);

private:
    void SetScreenSaved(bool saved);
    void TellIfInFront();
    void RunFrame();
    void Paint();
    void Resize();
    QPointF ToCanvas(QPointF position) const;
    void StoreMouse(QMouseEvent& event, Input::Phase phase);

    Ref<Scene> _scene;
    QBackingStore _backing;
    QTimer _frames;
    /// What each key of the keyboard counted as when it went down: with Shift up again it would be another one.
    std::map<quint32, int> _keys;
    bool _isScreenSaved = false;
    /// On screens with several device pixels for each of the desktop's.
    QImage _picture;
};

}
