/*
 * Subscribes on enable, so that a click opens the leaderboard through TessaroInit, which must
 * exist by then.
 */
#include "game/ads/sdk/PortalButtons.h"

#include "game/ads/sdk/TessaroInit.h"

namespace Tessaro {

void LeaderboardButton::OnEnable() {
    _btn->clicked.Subscribe(*this, [this] { Show(); });
}

void LeaderboardButton::Show() { TessaroInit::Instance()->LeaderboardManager().ShowLeaderboard(); }

}  // namespace Tessaro
