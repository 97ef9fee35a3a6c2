/*
 * Draws a reward's amount on first use and keeps it until the next reset.
 */
#include "game/shop/minigames/MiniGamesSettings.h"

#include "engine/math/Random.h"

namespace MiniGames {

void Reward::ResetCurrentAmount() {
    _currentAmount = Amounts.empty() ? 0 : Amounts[engine::Random::Shared().Range(0, int(Amounts.size()))];
}

int32_t Reward::CurrentAmount() {
    // A drawn amount of 0 counts as unpicked and is drawn again.
    if (_currentAmount == 0) ResetCurrentAmount();
    return _currentAmount;
}

}  // namespace MiniGames
