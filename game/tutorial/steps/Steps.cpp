/*
 * Runs the steps for moving, aiming and shooting runners. Each hides the enemies left from before,
 * shows its card and targets, and then checks its goal once per frame. A Finally guard takes down
 * hints and markers however the step ends. The aim and runners steps close that guard's scope
 * before their final delay, while the move step returns as soon as the ring is reached.
 */
#include "game/tutorial/steps/Steps.h"

#include "engine/core/Finally.h"
#include "engine/render/cameras/Camera.h"
#include "game/input/InputListeneer.h"
#include "game/profile/DataBase.h"

using namespace engine;
using Texts = TutorialTexts;

// A step is also cancelled when its scene unloads, so each clean-up first checks that the scene still exists.

Task<StepResult> MoveStep::RunAsync(TutorialContext c, CancellationToken ct) {
    c.HideAllEnemies();
    c.Ui->Card().ShowStep(
        c.StepNumber, c.Ui->IconRun(), false, c.Text(Texts::MoveTitle),
        c.IsMobile ? c.Text(Texts::MoveMobile)
                   : c.Text(Texts::MovePc, TextOf(Button::W), TextOf(Button::A), TextOf(Button::S), TextOf(Button::D)));
    const Ref<SceneObject> ring = c.Map->Ring->Object();
    ring->SetActive(true);
    c.Ui->Hints().ShowMoveHint();
    const Finally cleanUp([&] {
        if (c.Ui) c.Ui->Hints().HideMoveHint();
        if (ring) ring->SetActive(false);
    });

    bool hintVisible = true;
    float moved = 0;
    // Height is ignored, so only the horizontal distance to the ring's centre counts.
    while (FlatDistance(c.Player->Position(), ring->Position()) >= c.Settings->RingReachRadius) {
        co_await NextFrame(ct);
        // Only time spent pushing the stick beyond its dead zone is added up, so the hint stays
        // for a player who stands still. With a limit of 2 seconds, moving for 1.5, resting, and
        // moving for another 0.6 hides it. Once hidden, it does not return.
        if (!hintVisible || Length(InputListeneer::InputMotion().move) <= StickDeadZone) continue;
        moved += StepDelta();
        hintVisible = moved <= c.Settings->MoveHintHideSeconds;
        if (!hintVisible) c.Ui->Hints().HideMoveHint();
    }
    co_return StepResult{Texts::MoveDone};
}

Texts::Translate AimStep::AfterTurnSubtitle(const TutorialContext& c) {
    const bool shootsByItself = DataBase::PlayerData().settings.controlSettings.isToggleAutoShooting;
    return c.ByPlatform(shootsByItself ? Texts::AimAuto : Texts::AimFireMobile, Texts::AimFirePc);
}

Task<StepResult> AimStep::RunAsync(TutorialContext c, CancellationToken ct) {
    const TutorialSettings& settings = *c.Settings;
    c.HideAllEnemies();
    TutorialEnemy& enemy = *c.Standing;
    enemy.Show(c.Map->StandingEnemy->Position(), settings.StandingEnemyHealth, settings.EnemyPopSeconds);
    enemy.FacePlayer = true;
    c.Ui->Card().ShowStep(c.StepNumber, c.Ui->IconAim(), false, c.Text(Texts::AimTitle),
                          c.ByPlatform(Texts::AimMobile, Texts::AimPc));
    c.Ui->Markers().SetTarget(&enemy);
    {
        const Finally cleanUp([&] {
            if (!c.Ui) return;
            c.Ui->Hints().SetTurnHint(false, false);
            c.Ui->Markers().ClearTarget();
        });
        const float started = c.Clock->Now();
        float turned = 0, previousYaw = c.Player->Yaw(), offscreen = 0;
        bool looked = false;
        while (enemy.IsAlive()) {
            co_await NextFrame(ct);
            // The remainder takes the short way round: from 359 to 1 degrees counts as 2, not 358.
            // The absolute value adds up turns in both directions, so looking left and back again
            // also counts.
            turned += std::abs(std::remainder(c.Player->Yaw() - previousYaw, 360.f));
            previousYaw = c.Player->Yaw();
            if (!looked && turned >= settings.TurnDegreesForSubtitle) {
                looked = true;
                c.Ui->Card().SetSubtitle(AfterTurnSubtitle(c));
            }

            const Ref<Camera> camera = Camera::Main();
            if (!camera) continue;
            const Vector3 chest = enemy.Position() + Up * ChestHeight;
            // Counts the time that the chest has been out of view without a break; a single frame
            // in view sets it back to 0. The step's delta is 0 during a pause, so an open window
            // adds nothing.
            offscreen = TutorialMarkers::IsOnScreen(*camera, chest, 0.125f) ? 0 : offscreen + StepDelta();
            // After the initial delay the hint shows until the player has turned far enough. From
            // then on it returns only if the enemy stays out of view for too long.
            const bool needsHint = c.Clock->Now() - started > settings.SwipeHintDelaySeconds &&
                                   (!looked || offscreen > settings.OffscreenHintSeconds);
            // The sign of the chest's x in the camera's own space chooses the side to which the
            // hint points.
            c.Ui->Hints().SetTurnHint(needsHint, camera->Object().PointToLocal(chest).x < 0);
        }
    }
    co_await c.DoneDelay(settings.AimDoneDelaySeconds, ct);
    co_return StepResult{Texts::AimDone};
}

// Returns null when nobody is alive. Height does not count, and of two equally distant enemies the
// earlier one wins.
static const TutorialEnemy* NearestLiving(std::span<TutorialEnemy* const> enemies, const Vector3& from) {
    const TutorialEnemy* nearest = nullptr;
    float least = INFINITY;
    for (const TutorialEnemy* enemy : enemies) {
        const float distance = TutorialStep::FlatDistance(enemy->Position(), from);
        if (!enemy->IsAlive() || distance >= least) continue;
        nearest = enemy;
        least = distance;
    }
    return nearest;
}

Task<StepResult> RunnersStep::RunAsync(TutorialContext c, CancellationToken ct) {
    const TutorialSettings& settings = *c.Settings;
    c.HideAllEnemies();
    if (c.Player->CurrentWeapon() != WeaponKey::SCAR) c.Player->SelectSlot(TutorialPlayer::MainSlot);
    // The smaller of the two sizes keeps the index valid for both lists.
    for (size_t i = 0; i < std::min(c.Runners.size(), c.Map->RunnerLanes.size()); ++i) {
        const auto& lane = c.Map->RunnerLanes[i];
        c.Runners[i]->ShowRunner(lane.A->Position(), lane.B->Position(), settings.RunnerHealth,
                                 settings.EnemyPopSeconds);
    }

    // Capped by the number of runners, so that the step never asks for more kills than there are
    // enemies.
    const int need = std::min(settings.RunnersToKill, int(c.Runners.size()));
    c.Ui->Card().ShowStep(c.StepNumber, c.Ui->IconSkull(), false, c.Text(Texts::RunnersTitle),
                          c.Text(Texts::RunnersLeft, need));
    {
        const Finally cleanUp([&] {
            if (c.Ui) c.Ui->Markers().ClearTarget();
        });
        for (int left = need; left > 0;) {
            co_await NextFrame(ct);
            // Counts the dead afresh each frame, which relies on killed runners staying dead
            // during the step. With 3 needed and 2 already dead, two more kills in one frame give
            // -1; that is why the loop and the subtitle test for more than 0 and not for equality.
            const int remaining = need - int(std::ranges::count(c.Runners, false, &TutorialEnemy::IsAlive));
            if (remaining != left && remaining > 0) c.Ui->Card().SetSubtitle(c.Text(Texts::RunnersLeft, remaining));
            left = remaining;
            c.Ui->Markers().SetTarget(NearestLiving(c.Runners, c.Player->Position()));
        }
    }
    co_await c.DoneDelay(settings.RunnersDoneDelaySeconds, ct);
    co_return StepResult{Texts::RunnersDone};
}
