/*
 * Passes kills on to three process-wide events, which listeners reach through the static
 * accessors. A kill from the server raises all three in turn: the pair, the killer, the victim.
 * The local registrations raise one each, in the local player's name.
 */
#include "game/world/KillManager.h"

#include "game/match/players/MultiplayerManager.h"

namespace {

struct Events {
    engine::Event<const PlayerKilledPlayerInfo&> playerKilledPlayer;
    engine::Event<const PlayerKillInfo&> playerMadeKill;
    engine::Event<const PlayerDiedInfo&> playerDied;
};

Events& All() {
    // Created on first use and never deleted, so the references stay valid even for code that runs
    // during static destruction at exit.
    static auto& events = *new Events;
    return events;
}

}  // namespace

void KillManager::SI_RegisterKill(uint64_t killerId, uint64_t deadId, WeaponKey weaponKey, DamageType damageType) {
    if (!MultiplayerManager::Instance()) return;
    const uint64_t me = MultiplayerManager::GetMyNetworkID();
    All().playerKilledPlayer.Raise({killerId, deadId, weaponKey, damageType});
    All().playerMadeKill.Raise({killerId, weaponKey, damageType, killerId == me});
    // Each isMe compares its own id with the local one. If the local player is both killer and
    // victim, both events carry true.
    All().playerDied.Raise({deadId, weaponKey, damageType, deadId == me});
}

void KillManager::RegisterKill(const std::string&, WeaponKey weaponKey, DamageType damageType) {
    if (!MultiplayerManager::Instance()) return;
    // The name isn't passed on, and isMe is true without a comparison.
    All().playerMadeKill.Raise({MultiplayerManager::GetMyNetworkID(), weaponKey, damageType, true});
}

void KillManager::RegisterDie(const std::string&, WeaponKey weaponKey, DamageType damageType) {
    if (!MultiplayerManager::Instance()) return;
    All().playerDied.Raise({MultiplayerManager::GetMyNetworkID(), weaponKey, damageType, true});
}

engine::Event<const PlayerKilledPlayerInfo&>& KillManager::OnPlayerKilledPlayer() { return All().playerKilledPlayer; }
engine::Event<const PlayerKillInfo&>& KillManager::OnPlayerMadeKill() { return All().playerMadeKill; }
engine::Event<const PlayerDiedInfo&>& KillManager::OnPlayerDied() { return All().playerDied; }
