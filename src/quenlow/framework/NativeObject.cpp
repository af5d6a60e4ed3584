/*
 * Ties an object to its scene node: Init creates or takes over the node, registers the object as
 * its handler and names it after its class; Purge marks the object as destroyed, then destroys the
 * node.
 */
#include "framework/NativeObject.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>
#include <typeinfo>

namespace Quenlow {

QString ClassName(const Object& object) {
    const std::unique_ptr<char, void (*)(void*)> name(
        abi::__cxa_demangle(typeid(object).name(), nullptr, nullptr, nullptr), std::free);
    // "Quenlow::Text" becomes "Text"; where demangling fails, the name is "Object".
    return QString::fromLatin1(name ? name.get() : "Object").section("::", -1);
}

void NativeObject::Init() {
    const Ref<Engine::Node> node = Make<Engine::Node>(QString());
    Init(*node);
}

void NativeObject::Init(Engine::Node& node) {
    _node = &node;
    node.SetHandler(this);
    node.SetName(ClassName(*this));
}

QString NativeObject::Name() const {
    return _node ? _node->Name() : QString();
}

void NativeObject::SetName(const QString& name) {
    if (_node)
        _node->SetName(name);
}

void NativeObject::SetActive(bool active) {
    if (_node)
        _node->SetActive(active);
}

void NativeObject::Purge() {
    if (_destroyed)
        return;
    // Set before the node is destroyed, so a Purge reached again from there returns at once.
    _destroyed = true;
    if (_node)
        _node->Destroy();
}

}
