// For progress that runs from 0 to 1 over a duration.
#pragma once

#include "engine/frame/Time.h"

/// The part of the duration that this frame takes. A duration of 0 is over at once, also while the game is paused.
inline float FrameShare(float duration) { return duration > 0 ? engine::Time::Delta() / duration : 1; }
