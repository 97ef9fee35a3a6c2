// The camera and the audio listener of a scene, which follow the player's view.
#pragma once

namespace engine {
class Camera;
}

namespace Content {

engine::Camera& AddMainCamera();
/// With a second one on top for the first-person weapon, so that it never clips into walls.
engine::Camera& AddMatchCamera();

}  // namespace Content
