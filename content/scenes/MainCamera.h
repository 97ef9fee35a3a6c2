// The camera and the ear of a scene, which follow the player's view.
#pragma once

namespace engine {
class Camera;
}

namespace Content {

engine::Camera& AddMainCamera();
/// With a second one on top for the first-person weapon, which so never sinks into a wall.
engine::Camera& AddMatchCamera();

}  // namespace Content
