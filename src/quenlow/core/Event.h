#pragma once

#include "core/Ref.h"

#include <forward_list>
#include <functional>
#include <iterator>

namespace Quenlow {

/// Something that others can listen to. A listener is held weakly: its handler goes with it.
template <class... Args>
class Event {
public:
    using Handler = std::function<void(Args...)>;

    void Add(Object* listener, Handler handler) {
        auto last = _entries.before_begin();
        while (std::next(last) != _entries.end())
            ++last;
        _entries.insert_after(last, {Weak<Object>(listener), std::move(handler)});
    }
    void Remove(Object* listener) {
        std::erase_if(_entries, [listener](const Entry& entry) { return entry.listener.Get() == listener; });
    }
    void Clear() { _entries.clear(); }
    bool Empty() const { return _entries.empty(); }

    /// Calls the handlers of all who still listen, in the order in which they came. Handlers may add and remove.
    void operator()(Args... args) {
        if (Empty())
            return;
        std::erase_if(_entries, [](const Entry& entry) { return !entry.listener.Live(); });
        const std::forward_list<Entry> calls = _entries;
        for (const Entry& call : calls)
            if (const Ref<Object> listener = call.listener.Live())
                call.handler(args...);
    }

private:
    struct Entry {
        Weak<Object> listener;
        Handler handler;
    };
    /// Takes the least room while it is empty, as nearly all events on the screen are.
    std::forward_list<Entry> _entries;
};

}
