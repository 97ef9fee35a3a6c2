// The four steps of the tutorial, in their order.
#pragma once

#include "game/tutorial/steps/TutorialStep.h"

/// Walk into the ring.
class MoveStep : public TutorialStep {
public:
    static constexpr float StickDeadZone = 0.2f;

    const char* Id() const override { return "move"; }
    engine::Task<StepResult> RunAsync(TutorialContext c, engine::CancellationToken ct) override;
};

/// Turn to an enemy and kill it.
class AimStep : public TutorialStep {
public:
    static constexpr float ChestHeight = 0.6f;

    const char* Id() const override { return "aim"; }
    engine::Task<StepResult> RunAsync(TutorialContext c, engine::CancellationToken ct) override;

    static TutorialTexts::Translate AfterTurnSubtitle(const TutorialContext& c);
};

/// Blow up a group. Those killed in any other way come back.
class GrenadeStep : public TutorialStep {
public:
    static constexpr float DefaultGrenadeDamage = 150;
    static constexpr float DefaultFuseSeconds = 3.4f;

    enum class SubStep { None = 0, TakeGrenade = 1, Throw = 2 };
    struct Numbers {
        float damage, fuse;
        int rounds;
    };

    const char* Id() const override { return "grenade"; }
    engine::Task<StepResult> RunAsync(TutorialContext c, engine::CancellationToken ct) override;

    static Numbers GrenadeNumbers();
    /// A host may have left the grenade without rounds or damage.
    static bool CanBeDone() { return GrenadeNumbers().rounds > 0 && GrenadeNumbers().damage > 0; }
    /// The group keeps its shape, and backs away from a player who has come too close.
    static std::vector<engine::Vector3> GroupPositions(const TutorialContext& c);
    static bool AllKilledByExplosion(std::span<TutorialEnemy* const> group);
    static std::string KeyLabel();
    static void ShowTake(const TutorialContext& c, bool afterBulletKill);
    static void ShowThrow(const TutorialContext& c, bool almost);

private:
    class Run;
};

/// Kill some of the enemies that run to and fro.
class RunnersStep : public TutorialStep {
public:
    const char* Id() const override { return "runners"; }
    engine::Task<StepResult> RunAsync(TutorialContext c, engine::CancellationToken ct) override;
};
