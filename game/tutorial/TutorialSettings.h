// The tutorial's settings, and its content, which is loaded on demand.
#pragma once

#include "engine/assets/AssetReference.h"
#include "engine/draw/Sprite.h"
#include "engine/math/Vector.h"

namespace engine {
class Template;
}

struct TutorialContent {
    const engine::Template* LevelPrefab = nullptr;  ///< holds one TutorialMapMarkers
    engine::SpriteRef Finger;
    engine::SpriteRef Mouse;
    engine::SpriteRef MouseLeftButton;
};

/// Distances are in metres.
struct TutorialSettings {
    engine::AssetReference<TutorialContent> Content;
    std::string SceneName = "TutorialRoom";
    float LoadStallTimeoutSeconds = 30;  ///< without any progress

    float SaveFlushTimeoutSeconds = 3;
    int32_t RewardCoins = 300;
    std::string RewardSkin = "Burnout";

    // Moving
    float RingReachRadius = 0.65f;
    float MoveHintHideSeconds = 0.6f;  ///< of movement

    // Aiming
    float StandingEnemyHealth = 150;
    float TurnDegreesForSubtitle = 15;  ///< degrees of turning before the card explains firing
    float SwipeHintDelaySeconds = 1.6f;
    float OffscreenHintSeconds = 2.5f;  ///< without the enemy in view, after which the turn hint returns
    float AimDoneDelaySeconds = 0.7f;

    // The grenade
    float GrenadeHealthShare = 0.3f;    ///< each enemy's health, as a share of the grenade's damage
    float GrenadeGroupDistance = 7.5f;  ///< minimum distance from the player along z
    float BulletReviveSeconds = 1.2f;
    float BulletToastCooldownSeconds = 5;
    float AutoTakeGrenadeSeconds = 8;
    float ThrowResultAfterFuseSeconds = 0.7f;
    float GrenadeDoneDelaySeconds = 0.9f;

    // The runners
    float RunnerHealth = 100;
    int32_t RunnersToKill = 3;
    engine::Vector2 RunnerPauseSeconds{0.2f, 0.65f};  ///< min and max pause at each end of a lane
    float RunnersDoneDelaySeconds = 0.9f;

    // What is shown
    float OkFlashSeconds = 1.9f;
    float ToastSeconds = 2.6f;
    float ResultDelaySeconds = 2.6f;
    float ResultDelayAfterSkipSeconds = 0.15f;
    float EnemyPopSeconds = 0.3f;
    float EnemyMarkerHeight = 1.55f;  ///< above an enemy's feet
    float EnemyTagHeight = 1.22f;
};
