// Follows a party that plays the same mode again, from the finished match into the next one.
#pragma once

#include "game/base/terms/GameModeType.h"

#include <cstdint>

class PartyRematch {
public:
    /// The player is still at the finish of a match of that mode.
    static bool IsRematch(GameModeType nextMode);

    static void Prepare(GameModeType nextMode, int32_t partySize);
    /// The party takes its member into the next match.
    static void TransitionStarted(GameModeType nextMode);
    static void Entered(GameModeType mode);
};
