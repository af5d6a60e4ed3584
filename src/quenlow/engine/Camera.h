#pragma once

#include "core/Ref.h"

#include <QImage>
#include <QStringList>

namespace Quenlow::Engine {

/// Films with the cameras of the device, one at a time.
class Camera : public Object {
public:
    /// The device's own cameras, until something else is set.
    static Ref<Camera> Current();
    static void SetCurrent(Camera* camera);

    void Init() {}

    virtual QStringList Devices() = 0;
    virtual void Start(const QString& device) = 0;
    virtual void Stop() = 0;
    /// What the camera saw last; a null picture until it has delivered one.
    virtual QImage Picture() = 0;
};

}
