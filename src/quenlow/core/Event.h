#pragma once

#include "core/Ref.h"

#include <algorithm>
#include <functional>
#include <vector>

namespace Quenlow {

/// Something that others can listen to. A listener is held weakly: its handler goes with it.
template <class... Args>
class Event {
public:
    using Handler = std::function<void(Args...)>;

    void Add(Object* listener, Handler handler) { _entries.push_back({Weak<Object>(listener), std::move(handler)}); }
    void Remove(Object* listener) {
        std::erase_if(_entries, [listener](const Entry& entry) { return entry.listener.Get() == listener; });
    }
    void Clear() { _entries.clear(); }
    bool Empty() const { return _entries.empty(); }

    /// Calls the handlers of all who still listen, in the order in which they came. Handlers may add and remove.
    void operator()(Args... args) {
        std::erase_if(_entries, [](const Entry& entry) { return !entry.listener.Live(); });
        const std::vector<Entry> calls = _entries;
        for (const Entry& call : calls)
            if (const Ref<Object> listener = call.listener.Live())
                call.handler(args...);
    }

private:
    struct Entry {
        Weak<Object> listener;
        Handler handler;
    };
    std::vector<Entry> _entries;
};

}
