#pragma once

#include "core/Object.h"

#include <concepts>
#include <cstddef>
#include <functional>
#include <utility>

namespace Quenlow {

/// Keeps an object alive for as long as the reference exists.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) : _object(object) {
        if (_object)
            Root()->Keep();
    }
    Ref(const Ref& other) : Ref(other._object) {}
    Ref(Ref&& other) noexcept : _object(std::exchange(other._object, nullptr)) {}
    template <class U>
        requires std::convertible_to<U*, T*>
    Ref(const Ref<U>& other) : Ref(static_cast<T*>(other.Get())) {}
    ~Ref() {
        if (_object)
            Root()->Release();
    }

    Ref& operator=(Ref other) noexcept {
        std::swap(_object, other._object);
        return *this;
    }

    T* Get() const { return _object; }
    T* operator->() const { return _object; }
    T& operator*() const { return *_object; }
    explicit operator bool() const { return _object != nullptr; }
    /// A reference may stand wherever a plain pointer is a parameter.
    operator T*() const { return _object; }

    template <class U>
    Ref<U> As() const { return Ref<U>(dynamic_cast<U*>(_object)); }

private:
    /// Interfaces aren't objects themselves, but whoever implements one is.
    Object* Root() const {
        if constexpr (std::derived_from<T, Object>)
            return const_cast<std::remove_const_t<T>*>(_object);
        else
            return dynamic_cast<Object*>(const_cast<std::remove_const_t<T>*>(_object));
    }

    T* _object = nullptr;
};

/// Looks at an object without keeping it; reads as null once the object is gone.
template <class T>
class Weak {
public:
    Weak() = default;
    Weak(std::nullptr_t) {}
    Weak(T* object) : _object(object) {
        if (!_object)
            return;
        if constexpr (std::derived_from<T, Object>)
            _life = &static_cast<Object*>(const_cast<std::remove_const_t<T>*>(_object))->Life();
        else
            _life = &dynamic_cast<Object*>(const_cast<std::remove_const_t<T>*>(_object))->Life();
        ++_life->watchers;
    }
    template <class U>
        requires std::convertible_to<U*, T*>
    Weak(const Ref<U>& object) : Weak(static_cast<T*>(object.Get())) {}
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
    Ref<T> Lock() const { return Ref<T>(_life && _life->object ? _object : nullptr); }
    /// The object as long as it is in use: what is `Destroyed` counts as gone.
    Ref<T> Live() const {
        return Ref<T>(_life && _life->object && !_life->object->Destroyed() ? _object : nullptr);
    }
    T* Get() const { return _life && _life->object ? _object : nullptr; }
    T* operator->() const { return Get(); }
    explicit operator bool() const { return Get() != nullptr; }
    operator T*() const { return Get(); }

private:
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
