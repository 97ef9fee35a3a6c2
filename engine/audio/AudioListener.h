// The point from which sounds are heard. Of several listeners, the one enabled last is active.
#pragma once

#include "engine/scene/Listed.h"

namespace engine {

class AudioListener : public Listed<AudioListener> {
public:
    /// None while none is enabled.
    static Ref<AudioListener> Active() { return Running().empty() ? nullptr : Running().back(); }
};

}  // namespace engine
