#pragma once

#include <cstdint>

namespace Quenlow {

class Object;

/// What weak references share: it outlives its object and tells that it is gone.
struct ObjectLife {
    Object* object = nullptr;
    std::uint32_t watchers = 0;
};

/// The root of everything that is handed around by reference. Objects are made with `Make`, kept by `Ref` and
/// watched by `Weak`; nobody deletes one.
class Object {
public:
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;

    /// True once the object has been taken out of use, though somebody may still hold it.
    virtual bool Destroyed() const { return false; }

    /// How many objects exist in the program; pages and dialogs that were closed must not leave any behind.
    static int LiveCount() { return _liveCount; }

protected:
    Object() { ++_liveCount; }
    virtual ~Object();

    /// Called once after the whole `Init` of the object's own class is done.
    virtual void OnMade() {}

private:
    template <class T>
    friend class Ref;
    template <class T>
    friend class Weak;
    template <class T, class... Args>
    friend auto Make(Args&&... args);

    void Keep() { ++_keepers; }
    void Release();
    ObjectLife& Life();

    std::uint32_t _keepers = 0;
    ObjectLife* _life = nullptr;
    static int _liveCount;
};

}
