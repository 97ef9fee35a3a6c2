// The game's layers: the collision matrix, and the masks for shots and movement.
#pragma once

namespace Content {

void NameLayers();

}  // namespace Content
