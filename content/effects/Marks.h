// Impact decals. Each is a metre wide until it is given its size.
#pragma once

#include "engine/scene/Template.h"

namespace Effects {

extern const engine::Template bulletHole;
extern const engine::Template paintSplat;

}  // namespace Effects
