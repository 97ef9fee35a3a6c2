// The window of each mini-game.
#pragma once

#include "engine/scene/Template.h"

namespace Content {

extern const engine::Template SlotMachineWindow, LuckyWheelWindow, HitRewardWindow, CoinDropWindow;

}  // namespace Content
