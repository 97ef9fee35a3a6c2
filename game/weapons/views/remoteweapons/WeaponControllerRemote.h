// The weapons of another player's replica: builds the loadout, shows the one in hand, and replays its attacks.
#pragma once

#include "engine/scene/SceneObject.h"
#include "game/base/terms/WeaponId.h"
#include "game/match/players/WeaponInfo.h"
#include "game/weapons/core/Attacker.h"

#include <deque>
#include <limits>
#include <span>

class AnimationControllerRemote;
class WeaponAudio;
class WeaponModelTPS;
class WeaponRemote;

class WeaponControllerRemote : public engine::Component {
public:
    // Set by the scene
    engine::Ref<WeaponAudio> _weaponAudio;              ///< shared by all the weapons
    engine::Ref<engine::SceneObject> _weaponContainer;  ///< at the eyes: shots start here when the muzzle is in a wall
    engine::Ref<engine::SceneObject> _modelContainerL;
    engine::Ref<engine::SceneObject> _modelContainerR;

    /// Once, before any loadout.
    void Init(AnimationControllerRemote& animationRemote);

    /// Replaces the loadout and shows its first weapon. Fists are added where they are missing. Needs a BulletPool.
    void SetWeaponSet(std::vector<WeaponIdIndex> ids);
    void ChangeWeapon(int index, bool force);
    void SetWeaponInfo(const WeaponInfo& info);
    bool IsHaveWeapon() const { return Shown() != nullptr; }

    /// Dropped unless it is an attack of the weapon that is shown. Automatic fire keeps its rhythm: a shot that arrives
    /// too soon after the last one waits for its moment.
    void Attack(WeaponKey source, int32_t attackId, const Attacker& bulletKey,
                std::span<const engine::Vector3> vectors);
    void Recharge();
    /// Drops the model that is held.
    void Die();
    void Revive();

    void OnUpdate() override { ReplayAttacks(engine::Time::Now()); }
    void OnDisable() override { _attacks.clear(); }
    void OnDestroy() override { DestroyWeapons(); }

private:
    /// Empty for a weapon that this version of the game doesn't know.
    struct Entry {
        engine::Ref<WeaponRemote> weapon;
        engine::Ref<WeaponModelTPS> model;

        explicit operator bool() const { return weapon && model; }
        void SetActive(bool enabled) const;
    };

    struct TimedAttack {
        double time;
        int32_t attackId;
        Attacker bulletKey;
        std::vector<engine::Vector3> vectors;
    };

    const Entry* Shown() const;
    Entry MakeEntry(const WeaponIdIndex& id);
    void ForceChangeWeapon(int index);
    void DestroyWeapons();
    void ReplayAttacks(double until = std::numeric_limits<double>::infinity());
    void Replay(const TimedAttack& attack);

    std::vector<Entry> _weapons;
    engine::Ref<AnimationControllerRemote> _animationRemote;
    WeaponInfo _weaponInfo;
    int _currWeapIndex = 0;
    std::deque<TimedAttack> _attacks;  ///< that wait for their moment
    double _lastAttackTime = 0;
};
