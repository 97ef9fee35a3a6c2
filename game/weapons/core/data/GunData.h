// The records of weapons that shoot. Times are in seconds, lengths in metres.
#pragma once

#include "engine/draw/Gradient.h"
#include "game/weapons/core/data/WeaponData.h"

struct GunData : WeaponData {
    int32_t poolCapacity = 0;  ///< the most bullets that are kept for reuse
    BulletsSettings bullets;
};
BOOST_DESCRIBE_STRUCT(GunData, (WeaponData), (poolCapacity))

struct ExogunData : GunData {
    float explodeRadius = 0;
    float ownerDamageMultiplier = 0;  ///< the fraction of a blast's damage that the shooter takes
};
BOOST_DESCRIBE_STRUCT(ExogunData, (GunData), (explodeRadius, ownerDamageMultiplier))

struct FreezeRayData : GunData {
    float freezeTime = 0;
};
BOOST_DESCRIBE_STRUCT(FreezeRayData, (GunData), (freezeTime))

struct GrenadeLauncherData : GunData {
    float explodeRadius = 0;
    float ownerDamageMultiplier = 1;
    float blastKnockBackPower = 0;
};
BOOST_DESCRIBE_STRUCT(GrenadeLauncherData, (GunData), (explodeRadius, ownerDamageMultiplier, blastKnockBackPower))

struct GunBowData : GunData {
    float pullTime = 0;              ///< to the full draw
    float pullDamageMultiplier = 0;  ///< at full draw
    float pullPowerMultiplier = 0;
};
BOOST_DESCRIBE_STRUCT(GunBowData, (GunData), (pullTime, pullDamageMultiplier, pullPowerMultiplier))

struct GunMinigunData : GunData {
    float warmingUpTime = 1;
    float speedDefault = 0.8f;   ///< player speed factor while held
    float speedAttaking = 0.5f;  ///< while it fires
};
BOOST_DESCRIBE_STRUCT(GunMinigunData, (GunData), (warmingUpTime, speedDefault, speedAttaking))

struct GunPaintballData : GunData {
    engine::Gradient color;  ///< each ball takes a random colour from it
};
BOOST_DESCRIBE_STRUCT(GunPaintballData, (GunData), ())

/// A pump action, which takes its cartridges one by one: in the first reload time if it is empty, then in the second.
struct GunPumpData : GunData {};
BOOST_DESCRIBE_STRUCT(GunPumpData, (GunData), ())

struct GunRevolverData : GunData {
    float heavyFireShotDelay = 0;  ///< between the shots of the heavy burst
};
BOOST_DESCRIBE_STRUCT(GunRevolverData, (GunData), (heavyFireShotDelay))

struct GunRifleData : GunData {
    int32_t numberOfShotsInQueue = 3;
    float intervalBetweenShotsInQueue = 0.05f;
};
BOOST_DESCRIBE_STRUCT(GunRifleData, (GunData), (numberOfShotsInQueue, intervalBetweenShotsInQueue))

struct GunSlingshotData : GunData {
    int32_t bouncesNumber = 0;
    float bounciness = 0;
    float bounceDamageMultiplier = 0;  ///< after a bounce
    float pullTime = 0;
    float pullDamageMultiplier = 0;
    float pullPowerMultiplier = 0;
};
BOOST_DESCRIBE_STRUCT(GunSlingshotData, (GunData),
                      (bouncesNumber, bounciness, bounceDamageMultiplier, pullTime, pullDamageMultiplier,
                       pullPowerMultiplier))

struct GunAWPData : GunData {
    float rechamberTime = 1;
};
BOOST_DESCRIBE_STRUCT(GunAWPData, (GunData), ())

struct RPGData : GunData {
    int32_t explosionDamage = 0;
    float activateDistance = 0;  ///< a closer hit does not explode
    float explodeRadius = 0;
    float ownerDamageMultiplier = 1;
    float blastKnockBackPower = 0;
    float speedMultiplier = 0.8f;  ///< player speed factor while held
};
BOOST_DESCRIBE_STRUCT(RPGData, (GunData),
                      (explosionDamage, activateDistance, explodeRadius, ownerDamageMultiplier, blastKnockBackPower,
                       speedMultiplier))
