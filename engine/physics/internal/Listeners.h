// Who hears of what happens to a collider.
#pragma once

#include "engine/physics/Collision.h"
#include "engine/physics/Rigidbody.h"

namespace engine::physics {

/// Calls the listening components on the collider's object and on that of its body. An error of one is logged and
/// the others are still called.
template <class Listener, class Call>
void TellListeners(const Ref<Collider>& collider, Call call) {
    auto tell = [&](SceneObject& object) {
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
    };
    if (!collider) return;
    Ref<SceneObject> object = collider->Object();
    Ref<Rigidbody> body = object->GetInParents<Rigidbody>();
    tell(*object);
    if (body && &body->Object() != object.Get()) tell(body->Object());
}

}  // namespace engine::physics
