// The start of the web portal GamePush. It needs a browser, and logs if there is none.
#pragma once

#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"

namespace GamePush::Initialization {

class Init : public engine::Component {
public:
    void OnStart() override { engine::Log::Error("WebGL == false"); }
};

}  // namespace GamePush::Initialization
