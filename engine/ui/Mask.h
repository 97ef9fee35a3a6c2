// Clips its children to its rectangle, for both drawing and pointer hits.
#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {

class Mask final : public Component {
public:
    void OnParentChange(bool keptWorldPose) override;
};

}  // namespace engine
