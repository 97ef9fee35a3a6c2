// What the scenes of matches and of the range do with the local player's shooter.
#pragma once

#include "game/match/players/PlayerNetworkShooter.h"

namespace LocalShooter {

/// Throws MissingReference if there is none. A scene room starts only once it exists.
inline PlayerNetworkShooter& Get() { return *PlayerNetworkShooter::LocalOwnerNetworkShooter(); }

/// Teleports to the point, facing its direction.
inline void MoveTo(const engine::SceneObject& point) {
    Get().ForceSetPositionOwner(point.Position(), point.EulerAngles().y, point.EulerAngles().x);
}

/// Through the server, which also restores the health.
inline void RespawnAt(const engine::SceneObject& point) {
    Get().RespawnOwnerServerRpc(point.Position(), point.EulerAngles().y, point.EulerAngles().x);
}

}  // namespace LocalShooter
