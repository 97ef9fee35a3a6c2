// A place to look from. The main camera takes the pose and the view of the one that is live.
#pragma once

#include "engine/scene/Listed.h"

namespace engine {

class VirtualCamera : public Listed<VirtualCamera> {
public:
    // Set by the scene
    float fieldOfView = 60;  ///< vertical, in degrees
    int priority = 0;

    /// The enabled one of the highest priority, and of several the one enabled last.
    static Ref<VirtualCamera> Live();
    /// Happens after each late update. Earlier, for whoever reads the main camera in the same frame.
    static void LeadMainCamera();

    void OnEnable() override;
};

}  // namespace engine
