/*
 * Passes the button's click to the leaderboard of TessaroInit, whose instance must exist by then.
 */
#include "game/sdk/portal/PortalButtons.h"

#include "game/sdk/TessaroInit.h"

namespace Tessaro {

void LeaderboardButton::OnEnable() {
    _btn->clicked.Subscribe(*this, [this] { Show(); });
}

void LeaderboardButton::Show() { TessaroInit::Instance()->LeaderboardManager().ShowLeaderboard(); }

}  // namespace Tessaro
