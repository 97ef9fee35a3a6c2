// Calls to whichever components of an object implement an interface.
#pragma once

#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"

namespace engine {

/// Calls the enabled ones, in order. An exception is logged, and the others are still called.
template <class Listener, class Call>
void TellListeners(SceneObject& object, Call call) {
    for (const Ref<Component>& component : object.Components()) {
        Ref<Listener> listener = component.As<Listener>();
        if (!listener || !component->IsActiveAndEnabled()) continue;
        const Component& told = *component;
        try {
            call(*listener);
        } catch (const std::exception& error) {
            Log::Exception(error, ShortTypeName(typeid(told)));
        }
    }
}

}  // namespace engine
