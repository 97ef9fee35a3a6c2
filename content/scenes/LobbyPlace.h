// What stands in the lobby: a square with a fountain, a club house with a terrace on its roof, a way up over boxes, a
// market, trees and places to sit.
#pragma once

#include "engine/scene/SceneObject.h"

namespace Content {

void BuildLobbyPlace(engine::SceneObject& place);

}  // namespace Content
