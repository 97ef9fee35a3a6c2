// PlayerNetworkShooter: what the others see of the owner's weapons and body.
#include "game/match/players/PlayerNetworkShooter.h"

using namespace engine;

void PlayerNetworkShooter::ForceSetPositionOwner(const Vector3&, float, float) {
    Log::Error("ForceSetPositionOwner: IsOwner = {}, owner is null = {}", IsOwner(), true);
}

void PlayerNetworkShooter::OnSpawn() {}
void PlayerNetworkShooter::OnDespawn() {}
