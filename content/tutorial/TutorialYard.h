// The tutorial's level: a walled garden, small and open enough that nobody gets lost in it.
#pragma once

#include "engine/scene/Template.h"

namespace Tutorial {

inline constexpr float RingRadius = 1.2f;
inline constexpr int GroupSize = 3;
inline constexpr int RunnerCount = 5;

extern const engine::Template Yard;

}  // namespace Tutorial
