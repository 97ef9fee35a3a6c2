// Where a component class keeps its current instance. The class decides whether the first or the newest one wins.
#pragma once

#include "engine/core/Ref.h"

/// One slot per type. It reads as null once the object is destroyed, so nothing has to unregister.
template <class T>
engine::Ref<T>& InstanceSlot() {
    static auto& instance = *new engine::Ref<T>;
    return instance;
}
