// Hangs the body of its object on another body, at the object's origin, as a limb hangs on a trunk. The two do not
// collide with each other.
#pragma once

#include "engine/physics/Rigidbody.h"

namespace engine {

class Joint : public Component {
public:
    // Set by the scene; read when the joint is switched on
    Ref<Rigidbody> connectedBody;
    /// How far it turns about each axis, in degrees from the rotation of the connected body. The twist about y must
    /// stay well within a quarter turn.
    Vector3 minAngles{0};
    Vector3 maxAngles{0};

    void OnEnable() override;
    void OnDisable() override;
};

}  // namespace engine
