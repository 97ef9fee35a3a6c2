// Dispatch of a collider's events to its listeners.
#pragma once

#include "engine/physics/Collision.h"
#include "engine/physics/Rigidbody.h"
#include "engine/scene/Listeners.h"

namespace engine::physics {

/// The listening components on the collider's object and on that of its body.
template <class Listener, class Call>
void TellListeners(const Ref<Collider>& collider, Call call) {
    if (!collider) return;
    Ref<SceneObject> object = collider->Object();
    Ref<Rigidbody> body = object->GetInParents<Rigidbody>();
    engine::TellListeners<Listener>(*object, call);
    if (body && &body->Object() != object.Get()) engine::TellListeners<Listener>(body->Object(), call);
}

}  // namespace engine::physics
