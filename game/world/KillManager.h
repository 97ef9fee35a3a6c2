// Broadcasts every kill to whatever shows or counts it.
#pragma once

#include "engine/core/Event.h"
#include "game/base/terms/Damage.h"
#include "game/base/terms/WeaponKey.h"

struct PlayerKilledPlayerInfo {
    uint64_t killerId = 0;
    uint64_t deadId = 0;
    WeaponKey weaponKey = WeaponKey::None;
    DamageType damageType = DamageType::Default;
};

struct PlayerKillInfo {
    uint64_t killerId = 0;
    WeaponKey weaponKey = WeaponKey::None;
    DamageType damageType = DamageType::Default;
    bool isMe = false;  ///< the local player made it
};

struct PlayerDiedInfo {
    uint64_t deadId = 0;
    WeaponKey weaponKey = WeaponKey::None;
    DamageType damageType = DamageType::Default;
    bool isMe = false;
};

/// Without a network nothing is reported.
class KillManager {
public:
    /// A kill that the server announced.
    static void SI_RegisterKill(uint64_t killerId, uint64_t deadId, WeaponKey weaponKey, DamageType damageType);
    /// A local kill of a training target.
    static void RegisterKill(const std::string& deadName, WeaponKey weaponKey, DamageType damageType);
    static void RegisterDie(const std::string& killerName, WeaponKey weaponKey, DamageType damageType);

    static engine::Event<const PlayerKilledPlayerInfo&>& OnPlayerKilledPlayer();
    static engine::Event<const PlayerKillInfo&>& OnPlayerMadeKill();
    static engine::Event<const PlayerDiedInfo&>& OnPlayerDied();
};
