// The records of weapons that strike. Times are in seconds, lengths in metres.
#pragma once

#include "game/weapons/core/data/WeaponData.h"

struct MeleeSettings {
    float attackDistance = 0;
    float attackRadius = 0;
};
BOOST_DESCRIBE_STRUCT(MeleeSettings, (), (attackDistance, attackRadius))

struct MeleeData : WeaponData {
    MeleeSettings meleeSettings;
};
BOOST_DESCRIBE_STRUCT(MeleeData, (WeaponData), (meleeSettings))

struct MeleeStandardData : MeleeData {};
BOOST_DESCRIBE_STRUCT(MeleeStandardData, (MeleeData), ())

struct ChainsawData : MeleeData {
    float damageTickRate = 0;  ///< between two hits on the same target
    float attackRunDelay = 0;
    float speedMultiplier = 0;  ///< player speed factor in the run attack
    float ammoConsumption = 0;  ///< fuel a second
    float ammoRecoveryDelay = 0;
    float ammoRecovery = 0;
};
BOOST_DESCRIBE_STRUCT(ChainsawData, (MeleeData),
                      (damageTickRate, attackRunDelay, speedMultiplier, ammoConsumption, ammoRecoveryDelay,
                       ammoRecovery))

struct AltAttackSettings {
    float timeAttackDelay = 0;
    float timeAttackEnd = 0;
    float timeCooldown = 0;
    float distance = 0;
    float radius = 0;
};
BOOST_DESCRIBE_STRUCT(AltAttackSettings, (), (timeAttackDelay, timeAttackEnd, timeCooldown, distance, radius))

struct KnifeData : MeleeData {
    AltAttackSettings altAttack;
    float speedMultiplier = 1.2f;  ///< player speed factor while held
};
BOOST_DESCRIBE_STRUCT(KnifeData, (MeleeData), (altAttack, speedMultiplier))

/// Its ability is a dash.
struct ScytheData : MeleeData {
    float abilityCooldownTime = 0;
    float distance = 0;
    float dashTime = 0;
};
BOOST_DESCRIBE_STRUCT(ScytheData, (MeleeData), (abilityCooldownTime, distance, dashTime))
