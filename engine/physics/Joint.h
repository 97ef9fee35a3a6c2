// Attaches its object's body to another body at the object's origin, like a limb to a torso. The two do not collide
// with each other.
#pragma once

#include "engine/physics/Rigidbody.h"

namespace engine {

class Joint : public Component {
public:
    // Set by the scene; read when the joint is enabled
    Ref<Rigidbody> connectedBody;
    /// Rotation limits about each axis, in degrees relative to the rotation of the connected body. The twist about y
    /// must stay well within a quarter turn.
    Vector3 minAngles{0};
    Vector3 maxAngles{0};

    void OnEnable() override;
    void OnDisable() override;
};

}  // namespace engine
