// The camera and the ear of a scene, which follow the player's view.
#pragma once

namespace engine {
class Camera;
}

namespace Content {

engine::Camera& AddMainCamera();

}  // namespace Content
