// Turns its object steadily.
#pragma once

#include "engine/scene/SceneObject.h"

class Rotate : public engine::Component {
public:
    // Set by the scene
    engine::Vector3 _rotateVelocity{0};  ///< degrees per second about the object's own axes

    void SetVelocity(const engine::Vector3& velocity) { _rotateVelocity = velocity; }
    void Reset() { Object().SetRotation(engine::Identity); }

    void OnUpdate() override {
        const engine::Quaternion turn = engine::Euler(_rotateVelocity * engine::Time::Delta());
        Object().SetLocalRotation(Object().LocalRotation() * turn);
    }
};
