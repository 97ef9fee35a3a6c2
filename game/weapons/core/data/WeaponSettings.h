// The timings of a weapon, and blocks of settings for what it can do. A weapon without a block lacks that feature.
// The names of blocks and members are also those of the balance file.
#pragma once

#include "engine/core/Log.h"
#include "engine/core/TypeName.h"
#include "engine/math/Curve.h"

#include <boost/describe/class.hpp>

#include <cstdint>
#include <variant>
#include <vector>

namespace WSettings {

struct Aiming {
    float enterTime = 0;
    float exitTime = 0;
    float zoomScale = 0;
    bool hideCrosshairOnAiming = false;
};
BOOST_DESCRIBE_STRUCT(Aiming, (), (enterTime, exitTime, zoomScale, hideCrosshairOnAiming))

struct Ammo {
    int32_t capacity = 0;  ///< shots in a full magazine
    int32_t reserve = 0;
};
BOOST_DESCRIBE_STRUCT(Ammo, (), (capacity, reserve))

struct AttackDistance {
    float distance = 0;
};
BOOST_DESCRIBE_STRUCT(AttackDistance, (), (distance))

/// The flight of a non-instant shot.
struct Ballistic {
    float speed = 0;
    float gravity = 0;
    float radius = 0;
};
BOOST_DESCRIBE_STRUCT(Ballistic, (), (speed, gravity, radius))

struct Damage {
    int32_t dmg = 0;
    float dmgCritMultiplier = 0;
};
BOOST_DESCRIBE_STRUCT(Damage, (), (dmg, dmgCritMultiplier))

/// The fraction of the damage that is left at a distance.
struct DamageFalloff {
    engine::Curve damageFalloffCurve{{{.time = 0, .value = 1}}};

    float LastDistance() const { return damageFalloffCurve.keys.empty() ? 0 : damageFalloffCurve.keys.back().time; }
};
BOOST_DESCRIBE_STRUCT(DamageFalloff, (), (damageFalloffCurve))

/// Several shots at once, spread over a circle.
struct PatternAttackCircle {
    int32_t attackCount = 0;
    float angle = 0;
};
BOOST_DESCRIBE_STRUCT(PatternAttackCircle, (), (attackCount, angle))

struct Radius {
    float value = 0;
};
BOOST_DESCRIBE_STRUCT(Radius, (), (value))

/// The phases of each way to reload.
struct Recharge {
    struct Duration {
        bool useInOut = false;
        float start = 0;
        float preReload = 0;
        float postReload = 0;
        float end = 0;
    };
    std::vector<Duration> times;
};
BOOST_DESCRIBE_STRUCT(Recharge::Duration, (), (useInOut, start, preReload, postReload, end))
BOOST_DESCRIBE_STRUCT(Recharge, (), (times))

struct Spread {
    float value = 0;
    float multiplier = 0;
};
BOOST_DESCRIBE_STRUCT(Spread, (), (value, multiplier))

using Setting = std::variant<Aiming, Ammo, AttackDistance, Ballistic, Damage, DamageFalloff, PatternAttackCircle,
                             Radius, Recharge, Spread>;

}  // namespace WSettings

struct WeaponSettings {
    float timePreparation = 0;    ///< from drawing the weapon to its first attack
    float timeAttackDelay = 0;    ///< from the command to the attack
    float timeBetweenAttack = 0;  ///< from an attack to the next command
    std::vector<WSettings::Setting> settings;

    /// Null when the weapon has no block of this kind. Stays valid as long as the record.
    template <class Block>
    const Block* GetSetting() const {
        for (const auto& setting : settings) {
            if (auto* block = std::get_if<Block>(&setting)) return block;
        }
        return nullptr;
    }

    template <class Block>
    void AddSetting(Block block) {
        if (GetSetting<Block>()) {
            engine::Log::Error("Setting {} has already been added!", engine::ShortTypeName<Block>());
        } else {
            settings.push_back(std::move(block));
        }
    }
};
BOOST_DESCRIBE_STRUCT(WeaponSettings, (), (timePreparation, timeAttackDelay, timeBetweenAttack, settings))
