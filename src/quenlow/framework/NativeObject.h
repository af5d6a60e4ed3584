#pragma once

#include "core/Ref.h"
#include "engine/Node.h"

namespace Quenlow {

/// The root of everything that shows or plays something: it owns one node of the scene and hears its frames.
/// `Purge()` takes it out of use at once; it leaves the scene at the end of the frame.
class NativeObject : public Engine::NodeHandler {
public:
    void Init();

    QString Name() const;
    void SetName(const QString& name);
    bool Destroyed() const override { return _destroyed; }
    /// An inactive object and all below it are not drawn and get no frames.
    void SetActive(bool active);

    virtual void Purge();

    void OnFirstFrame() override {}
    void OnFrame() override {}
    void OnLateFrame() override {}
    void OnEnabled() override {}
    void OnDisabled() override {}
    /// The node is gone, also when it went with something above it.
    void OnDestroyed() override { _destroyed = true; }

    /// The node of the scene, also once it is gone: `Destroyed()` tells that.
    const Ref<Engine::Node>& SceneObject() const { return _node; }

protected:
    /// Takes over a node that stands in the scene already.
    void Init(Engine::Node& node);

private:
    Ref<Engine::Node> _node;
    bool _destroyed = false;
};

/// The name of an object's own class, without its namespace.
QString ClassName(const Object& object);

}
