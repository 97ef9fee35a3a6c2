// The connection problem icons, built from plates.
#pragma once

#include "engine/scene/SceneObject.h"

struct ConnectionIcons {
    static constexpr float Size = 96;  ///< in units of the canvas

    /// One object for each ConnectionProblemView::WindowIcon, in its order, all in the middle of the parent.
    static std::vector<engine::Ref<engine::SceneObject>> BuildAll(engine::SceneObject& parent);
};
