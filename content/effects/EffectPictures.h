// The small white pictures that effects and marks are made of, each made once.
#pragma once

#include "engine/draw/Image.h"

#include <memory>

namespace EffectPictures {

using Picture = std::shared_ptr<const engine::Image>;

Picture Puff();   ///< of smoke or fire: dense, with a billowing edge
Picture Cloud();  ///< many puffs in a ball
Picture Flame();  ///< a tongue, pointing up
Picture Star();
Picture Ring();
Picture Chip();    ///< a sharp splinter
Picture Drop();    ///< a plain disc
Picture Streak();  ///< for lines and trails: soft at both sides
Picture Casing();
Picture Hole();
Picture Splats();  ///< four, two by two

}  // namespace EffectPictures
