// Calls to whichever components of an object implement an interface.
#pragma once

#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"

namespace engine {

/// Calls the enabled ones, in order. An exception is logged, and the others are still called. Returns whether there was
/// one.
template <class Listener, class Call>
bool TellListeners(SceneObject& object, Call call) {
    bool isHeard = false;
    for (const Ref<Component>& component : object.Components()) {
        Ref<Listener> listener = component.As<Listener>();
        if (!listener || !component->IsActiveAndEnabled()) continue;
        isHeard = true;
        const Component& told = *component;
        try {
            call(*listener);
        } catch (const std::exception& error) {
            Log::Exception(error, ShortTypeName(typeid(told)));
        }
    }
    return isHeard;
}

}  // namespace engine
