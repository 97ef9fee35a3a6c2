// The records of what is thrown or placed. Times are in seconds, lengths in metres.
#pragma once

#include "game/weapons/core/data/WeaponData.h"

struct ProjectileData : WeaponData {
    float throwForce = 0;
    int32_t poolCapacity = 0;  ///< the most projectiles that are kept for reuse
    BulletsSettings bullets;
};
BOOST_DESCRIBE_STRUCT(ProjectileData, (WeaponData), (throwForce, poolCapacity))

struct ThrowableProjectileData : ProjectileData {
    float timeThrowPreparation = 0;
};
BOOST_DESCRIBE_STRUCT(ThrowableProjectileData, (ProjectileData), (timeThrowPreparation))

struct FlashGrenadeData : ThrowableProjectileData {
    float explodeTime = 0;
    engine::Curve blindingIntensityCurve;  ///< by the distance from the eye to the flash
};
BOOST_DESCRIBE_STRUCT(FlashGrenadeData, (ThrowableProjectileData), (explodeTime, blindingIntensityCurve))

struct GrenadeData : ThrowableProjectileData {
    float timeToExplosion = 0;
    float explodeRadius = 0;
    float ownerDamageMultiplier = 1;  ///< the fraction of the blast's damage that the thrower takes
};
BOOST_DESCRIBE_STRUCT(GrenadeData, (ThrowableProjectileData), (timeToExplosion, explodeRadius, ownerDamageMultiplier))

struct FlameSettings {
    int32_t count = 0;  ///< blobs of fire in a bottle
    float radius = 0;
    float burningTime = 0;
    WSettings::Ballistic ballistic;
    float damageTickTime = 0;
    float lifetime = 0;
    int32_t maxReflectCount = 0;
    float reflectAngle = 0;  ///< in degrees
};
BOOST_DESCRIBE_STRUCT(FlameSettings, (),
                      (count, radius, burningTime, ballistic, damageTickTime, lifetime, maxReflectCount, reflectAngle))

struct MolotovData : ThrowableProjectileData {
    FlameSettings flameSettings;
    const engine::Template* flameFragmentOwner = nullptr;
    const engine::Template* flameFragmentRemote = nullptr;
};
BOOST_DESCRIBE_STRUCT(MolotovData, (ThrowableProjectileData), (flameSettings))

struct SmokeGrenadeData : ThrowableProjectileData {
    float smokeTime = 0;
    float smokeRadius = 0;
    engine::Curve smokeDensityCurve;  ///< over the smoke's life
};
BOOST_DESCRIBE_STRUCT(SmokeGrenadeData, (ThrowableProjectileData), (smokeTime, smokeRadius, smokeDensityCurve))

struct SubspaceTripmineData : ProjectileData {
    float explodeRadius = 0;
    float ownerDamageMultiplier = 1;
    float tossPower = 0;
    float armingDuration = 0;
    float ownerActivationDelay = 1;  ///< until it also goes off for its owner
    float armingLinearSpeed = 0.08f;
    float armingAngularSpeed = 0.15f;
};
BOOST_DESCRIBE_STRUCT(SubspaceTripmineData, (ProjectileData),
                      (explodeRadius, ownerDamageMultiplier, tossPower, armingDuration, ownerActivationDelay,
                       armingLinearSpeed, armingAngularSpeed))

struct JumpPadPlacerData : WeaponData {
    int32_t poolCapacity = 0;
    BulletsSettings bullets;
    const engine::Template* jumpPadTemplate = nullptr;
    float tossHeight = 5;          ///< how high a pad launches
    float maxPlacementAngle = 46;  ///< the steepest ground in degrees
};
BOOST_DESCRIBE_STRUCT(JumpPadPlacerData, (WeaponData), (poolCapacity, tossHeight, maxPlacementAngle))
