// Finds usability problems in a menu: texts that don't fit, controls that can't be tapped.
#pragma once

#include "engine/scene/SceneObject.h"

#include <string>
#include <vector>

namespace engine::test {

/// Call it for each shape of screen that counts. What is scrolled out of sight is left out.
std::vector<std::string> WidgetProblems(const SceneObject& root);

}  // namespace engine::test
