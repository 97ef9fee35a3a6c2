// Pooled objects currently in use, tracked so they can be released together.
#pragma once

#include "game/weapons/views/pools/Pool.h"

#include <list>

template <class T>
class ActiveObjects {
public:
    ActiveObjects() = default;
    ActiveObjects(const ActiveObjects&) = delete;

    /// It leaves the list when it is released.
    T& Add(T& object) {
        const auto entry = _entries.insert(_entries.end(), {object, {}});
        entry->onRelease =
            object.OnReleaseEvent.Subscribe([this, entry](engine::Component&) { _entries.erase(entry); });
        return object;
    }

    bool IsEmpty() const { return _entries.empty(); }

    void ReleaseAll() {
        while (!_entries.empty()) {
            const engine::Ref<T> object = _entries.front().object;
            _entries.pop_front();
            if (object) object->Release();
        }
    }

private:
    struct Entry {
        engine::Ref<T> object;
        engine::Subscription onRelease;
    };

    std::list<Entry> _entries;
};
