/*
 * Films through Qt Multimedia and gives the newest picture on request. Frames arrive by signal and
 * replace each other; only the one present when somebody asks is converted. All that a running
 * camera needs lives in one object, so stopping means deleting it.
 */
#include "engine/Camera.h"

#include "engine/Log.h"
#include "engine/VideoPicture.h"

#include <QCamera>
#include <QCameraDevice>
#include <QMediaCaptureSession>
#include <QMediaDevices>
#include <QVideoFrame>
#include <QVideoSink>

#include <algorithm>

namespace Quenlow::Engine {

namespace {

/// The cameras that the system knows.
class DeviceCamera : public Camera {
public:
    QStringList Devices() override;
    void Start(const QString& device) override;
    void Stop() override { _film.reset(); }
    QImage Picture() override;

private:
    // The session points to the camera and the sink, so it is declared last and destroyed first.
    // The frame handler keeps `this`, so a film must stay where it was made.
    struct Film {
        explicit Film(const QCameraDevice& device) : camera(device) {
            session.setCamera(&camera);
            session.setVideoSink(&sink);
            QObject::connect(&camera, &QCamera::errorOccurred, &camera, [](QCamera::Error, const QString& problem) {
                Log::Write(LogKind::Error, "Camera: " + problem);
            });
            QObject::connect(&sink, &QVideoSink::videoFrameChanged, &sink,
                             [this](const QVideoFrame& frame) { next = frame; });
            camera.start();
        }

        /// The newest picture, until somebody asks for it.
        QVideoFrame next;
        QImage picture;
        QCamera camera;
        QVideoSink sink;
        QMediaCaptureSession session;
    };
    std::unique_ptr<Film> _film;
};

QStringList DeviceCamera::Devices() {
    QStringList names;
    for (const QCameraDevice& device : QMediaDevices::videoInputs())
        names.push_back(device.description());
    return names;
}

// A name that no camera bears leaves nothing running; of two with the same name the first is
// taken.
void DeviceCamera::Start(const QString& name) {
    Stop();
    const QList<QCameraDevice> devices = QMediaDevices::videoInputs();
    const auto device = std::ranges::find(devices, name, &QCameraDevice::description);
    if (device != devices.end())
        _film = std::make_unique<Film>(*device);
}

QImage DeviceCamera::Picture() {
    if (!_film)
        return {};
    // Taking the frame out leaves an invalid one, so asking again before the next frame returns
    // the picture already converted.
    if (const QVideoFrame next = std::exchange(_film->next, {}); next.isValid())
        _film->picture = PictureOf(next);
    return _film->picture;
}

Ref<Camera>& Chosen() {
    static Ref<Camera> camera;
    return camera;
}

}

Ref<Camera> Camera::Current() {
    if (!Chosen())
        Chosen() = Make<DeviceCamera>();
    return Chosen();
}

// After null, Current makes a device camera again.
void Camera::SetCurrent(Camera* camera) {
    Chosen() = camera;
}

}
