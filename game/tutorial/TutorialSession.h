// Plays one run of the tutorial in its scene: builds the level, runs the steps, rewards, and asks where to go next.
#pragma once

#include "game/tutorial/FirstSessionTutorial.h"
#include "game/tutorial/steps/TutorialStep.h"

struct WeaponSkinData;

/// The tutorial's scene or level is incomplete. Analytics reports the class name.
class InvalidOperation : public std::logic_error {
    using std::logic_error::logic_error;
};

class TutorialSession : public engine::Component {
public:
    struct RunnerSlot {
        engine::Ref<Mannequin> Unit;
        engine::Ref<engine::SceneObject> PointA;  ///< the end points of its patrol
        engine::Ref<engine::SceneObject> PointB;
    };

    // Set by the scene. The level has a place for each grenade enemy, and a lane for each runner.
    engine::Ref<OwnerShooterController> _player;
    engine::Ref<TutorialUi> _ui;
    engine::Ref<engine::SceneObject> _levelParent;
    engine::Ref<Mannequin> _standingEnemy;
    std::vector<engine::Ref<Mannequin>> _grenadeEnemies;
    std::vector<RunnerSlot> _runners;

    /// The result screen goes without the skin's icon when that takes longer.
    static constexpr float SkinIconTimeoutSeconds = 3;

    /// Hands the run over while the scene loads.
    static std::shared_ptr<TutorialRun>& Pending();
    static engine::Ref<TutorialSession> Active();

    engine::Task<TutorialExit> RunAsync(std::shared_ptr<TutorialRun> run, engine::CancellationToken cancellation);

    void OnCreate() override;
    void OnUpdate() override;
    void OnDestroy() override;

private:
    using Skin = std::shared_ptr<WeaponSkinData>;

    TutorialContext CreateContext(const TutorialSettings& settings, bool isMobile);
    TutorialEnemy* Track(std::unique_ptr<TutorialEnemy> enemy);
    static void GiveControl(TutorialRun& run);
    /// True when the player skipped.
    engine::Task<bool> RunStepsAsync(TutorialContext context, std::shared_ptr<TutorialRun> run,
                                     engine::CancellationToken cancellation);
    void Finish(const TutorialContext& context, TutorialRun& run, bool skipped);
    static engine::Task<Skin> LoadSkinAsync(std::string skinKey);
    void LeaveScene();

    engine::Ref<engine::SceneObject> _level;
    engine::Ref<TutorialMapMarkers> _map;
    TutorialClock _clock;
    bool _isTicking = false;
    std::optional<TutorialPlayer> _playerAdapter;
    std::vector<std::unique_ptr<TutorialEnemy>> _enemies;
    engine::Vector2 _runnerPause{0};
    int32_t _kills = 0;
    float _damage = 0;
};
