// What the local player's bodies in the lobby and in a match have in common.
#pragma once

#include "engine/render/cameras/VirtualCamera.h"
#include "game/character/OwnerController.h"
#include "game/character/camera/CameraOutsideController.h"

namespace Content {

inline constexpr float EyeHeight = 1.62f;

/// The capsule that walks, and its sounds.
OwnerController& AddOwnBody(engine::SceneObject& root);

struct BodyPivots {
    engine::SceneObject& around;  ///< the yaw pivot, parent of the other two
    engine::SceneObject& head;    ///< the pitch pivot, at eye height
    engine::SceneObject& body;    ///< carries the figure
};
/// Below a root that has its capsule.
BodyPivots AddPivots(engine::SceneObject& root, const char* name);

/// With the player's field of view.
engine::VirtualCamera& AddViewCamera(engine::SceneObject& parent, int priority = 0);
/// A camera at that distance from the head, pulled closer by walls.
CameraOutsideController& AddBoom(engine::SceneObject& head, const engine::Vector3& offset, int priority = 0);

}  // namespace Content
