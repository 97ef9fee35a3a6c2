// The settings of each mini-game, from its row in the table of prices.
#pragma once

namespace MiniGameRules {

void Register();

}  // namespace MiniGameRules
