// The small white pictures that effects and marks are made of, each made once.
#pragma once

#include "engine/draw/Image.h"

#include <memory>

namespace EffectPictures {

using Picture = std::shared_ptr<const engine::Image>;

Picture Puffs();   ///< of smoke: four, two by two
Picture Blazes();  ///< the same of fire
Picture Dust();    ///< a soft puff
Picture Cloud();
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
