#pragma once

#include "core/Object.h"

#include <cassert>
#include <concepts>
#include <cstddef>
#include <functional>
#include <utility>

namespace Quenlow {

template <class T>
class Weak;

/// The object behind a pointer. Interfaces aren't objects themselves, but whoever implements one is.
template <class T>
Object* RootOf(T* pointer) {
    if constexpr (std::derived_from<T, Object>)
        return const_cast<std::remove_const_t<T>*>(pointer);
    else
        return dynamic_cast<Object*>(const_cast<std::remove_const_t<T>*>(pointer));
}

/// Keeps an object alive for as long as the reference exists. Only making one from a plain pointer needs the whole
/// class; to pass it on, a forward declaration will do.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) : Ref(object, RootOf(object)) {}
    Ref(const Ref& other) : Ref(other._object, other._root) {}
    Ref(Ref&& other) noexcept
        : _object(std::exchange(other._object, nullptr)), _root(std::exchange(other._root, nullptr)) {}
    template <class U>
    requires std::convertible_to<U*, T*> Ref(const Ref<U>& other) : Ref(static_cast<T*>(other._object), other._root) {}
    ~Ref() {
        if (_root)
            _root->Release();
    }

    Ref& operator=(Ref other) noexcept {
        std::swap(_object, other._object);
        std::swap(_root, other._root);
        return *this;
    }

    T* Get() const { return _object; }
    T* operator->() const {
        assert(_object);
        return _object;
    }
    T& operator*() const {
        assert(_object);
        return *_object;
    }
    explicit operator bool() const { return _object != nullptr; }
    /// A reference may stand wherever a plain pointer is a parameter.
    operator T*() const { return _object; }

    template <class U>
    Ref<U> As() const {
        return Ref<U>(dynamic_cast<U*>(_object));
    }

private:
    template <class U>
    friend class Ref;
    template <class U>
    friend class Weak;

    Ref(T* object, Object* root) : _object(object), _root(root) {
        if (_root)
            _root->Keep();
    }

    T* _object = nullptr;
    Object* _root = nullptr;
};

/// Looks at an object without keeping it; reads as null once the object is gone.
template <class T>
class Weak {
public:
    Weak() = default;
    Weak(std::nullptr_t) {}
    Weak(T* object) : Weak(object, RootOf(object)) {}
    template <class U>
    requires std::convertible_to<U*, T*> Weak(const Ref<U>& object)
        : Weak(static_cast<T*>(object._object), object._root) {}
    Weak(const Weak& other) : _object(other._object), _life(other._life) {
        if (_life)
            ++_life->watchers;
    }
    Weak(Weak&& other) noexcept
        : _object(std::exchange(other._object, nullptr)), _life(std::exchange(other._life, nullptr)) {}
    ~Weak() {
        if (_life && --_life->watchers == 0 && !_life->object)
            delete _life;
    }

    Weak& operator=(Weak other) noexcept {
        std::swap(_object, other._object);
        std::swap(_life, other._life);
        return *this;
    }

    /// The object as long as it exists, also after it was taken out of use.
    Ref<T> Lock() const { return _life && _life->object ? Ref<T>(_object, _life->object) : Ref<T>(); }
    /// The object as long as it is in use: what is `Destroyed` counts as gone.
    Ref<T> Live() const {
        return _life && _life->object && !_life->object->Destroyed() ? Ref<T>(_object, _life->object) : Ref<T>();
    }
    T* Get() const { return _life && _life->object ? _object : nullptr; }
    T* operator->() const {
        assert(Get());
        return Get();
    }
    explicit operator bool() const { return Get() != nullptr; }
    operator T*() const { return Get(); }

private:
    Weak(T* object, Object* root) : _object(object) {
        if (!root)
            return;
        _life = &root->Life();
        ++_life->watchers;
    }

    T* _object = nullptr;
    ObjectLife* _life = nullptr;
};

/// Makes an object in two steps, so that everything works inside `Init`: `this` may be handed out and overrides answer.
template <class T, class... Args>
auto Make(Args&&... args) {
    Ref<T> object(new T());
    try {
        object->Init(std::forward<Args>(args)...);
        static_cast<Object&>(*object).OnMade();
    } catch (...) {
        if constexpr (requires { object->Purge(); })
            object->Purge();
        throw;
    }
    return object;
}

}

template <class T>
struct std::hash<Quenlow::Ref<T>> {
    std::size_t operator()(const Quenlow::Ref<T>& ref) const noexcept { return std::hash<T*>()(ref.Get()); }
};
