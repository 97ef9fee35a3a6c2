// Finds usability problems in a menu: texts that don't fit, controls that can't be tapped.
#pragma once

#include "engine/scene/SceneObject.h"

#include <string>
#include <vector>

namespace engine::test {

/// Call it for each shape of screen that counts. What is scrolled out of sight is left out.
std::vector<std::string> WidgetProblems(const SceneObject& root);

/// What keeps a finger from pressing the control, at its middle or further out. Empty when nothing does.
std::string PressProblem(const SceneObject& control);

}  // namespace engine::test
