// Shows the log console's opener, once it is known whether players of this build may see it.
#pragma once

#include "engine/scene/Component.h"

class DebugConsoleActivator : public engine::Component {
public:
    // Set by the scene.
    engine::Ref<engine::SceneObject> _debugConsole;

    void OnStart() override;

private:
    void Apply();
};
