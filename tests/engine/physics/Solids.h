// Building blocks for the physics tests' small worlds.
#pragma once

#include "engine/physics/Physics.h"
#include "tests/support/Frames.h"

namespace engine::test {

inline BoxCollider& MakeBox(const Vector3& center, const Vector3& size, const Quaternion& rotation = Identity) {
    SceneObject& object = SceneObject::Create("Box");
    object.SetPose(center, rotation);
    auto& box = object.Add<BoxCollider>();
    box.SetSize(size);
    return box;
}

inline SphereCollider& MakeSphere(const Vector3& center, float radius) {
    SceneObject& object = SceneObject::Create("Sphere");
    object.SetPosition(center);
    auto& sphere = object.Add<SphereCollider>();
    sphere.SetRadius(radius);
    return sphere;
}

/// The top lies at y = 0.
inline BoxCollider& MakeFloor() { return MakeBox({0, -1, 0}, {200, 2, 200}); }

/// Compares two vectors component by component.
inline void ExpectNear(const Vector3& actual, const Vector3& expected, float tolerance = 1e-3f) {
    EXPECT_NEAR(actual.x, expected.x, tolerance);
    EXPECT_NEAR(actual.y, expected.y, tolerance);
    EXPECT_NEAR(actual.z, expected.z, tolerance);
}

}  // namespace engine::test
