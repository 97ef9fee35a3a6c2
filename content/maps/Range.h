// The shooting range: lanes with marked distances, targets, dummies, the damage meter and the basket of weapons.
#pragma once

#include "engine/scene/SceneObject.h"

namespace Content {

/// Into the scene that is being built, with its sky and its ambience. Returns where players begin.
engine::SceneObject& AddRange();

}  // namespace Content
