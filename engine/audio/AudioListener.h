// The ear. Of several, the one that was enabled last hears.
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
