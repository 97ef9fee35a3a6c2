#pragma once

#include "engine/scene/SceneObject.h"

namespace Content {

/// What each key does, as rows of a settings page.
void AddKeyTable(engine::SceneObject& page);

}  // namespace Content
