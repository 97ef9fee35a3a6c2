// Reports to analytics that a mode starts, and whether that is the player's first time.
#pragma once

#include "game/base/terms/GameModeType.h"

/// For Deathmatch, duel and range.
void ReportModeStarted(GameModeType mode);
