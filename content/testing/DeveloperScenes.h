// The scenes of testers and developers, which `halvex --scene NAME` starts in place of the lobby. They hold cheats and
// keys that players must not get, and are not even registered in a client that was started without that option.
#pragma once

#include <string>
#include <vector>

namespace Content::DeveloperScenes {

std::vector<std::string> Names();
void Register();

}  // namespace Content::DeveloperScenes
