// The point from which sounds are heard. Of several listeners, the one enabled last is active.
#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {

class AudioListener : public Component {
public:
    /// None while none is enabled.
    static Ref<AudioListener> Active();

    void OnEnable() override;
    void OnDisable() override;
};

}  // namespace engine
