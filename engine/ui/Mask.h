// Hides what its children show outside its rectangle, and keeps pointers from reaching them there.
#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {

class Mask final : public Component {
public:
    void OnParentChange(bool keptWorldPose) override;
};

}  // namespace engine
