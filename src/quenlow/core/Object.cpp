#include "core/Object.h"

namespace Quenlow {

int Object::_liveCount = 0;

Object::~Object() {
    --_liveCount;
    if (!_life)
        return;
    _life->object = nullptr;
    if (_life->watchers == 0)
        delete _life;
}

void Object::Release() {
    if (--_keepers > 0)
        return;
    // A destructor that hands `this` to a short-lived Ref must not end the object twice.
    _keepers = 1u << 30;
    delete this;
}

ObjectLife& Object::Life() {
    if (!_life)
        _life = new ObjectLife{this, 0};
    return *_life;
}

}
