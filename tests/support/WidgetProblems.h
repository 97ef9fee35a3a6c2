// What a player would stumble over in a menu: texts that have no room, controls that no finger reaches.
#pragma once

#include "engine/scene/SceneObject.h"

#include <string>
#include <vector>

namespace engine::test {

/// Call it for each shape of screen that counts. What is scrolled out of sight is left out.
std::vector<std::string> WidgetProblems(const SceneObject& root);

}  // namespace engine::test
