// The picture of a map for the vote: the map itself from above at a slant, in front of its sky.
#pragma once

#include "engine/draw/Sprite.h"

namespace Content {

struct MapDefinition;

engine::SpriteRef DrawMap(const MapDefinition& map);

}  // namespace Content
