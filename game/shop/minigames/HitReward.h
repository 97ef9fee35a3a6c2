// The knife wheel: the piece that the thrown knife sticks in is won.
#pragma once

#include "engine/animation/Animator.h"
#include "engine/physics2d/Body2D.h"
#include "game/shop/minigames/GameWindow.h"
#include "game/shop/minigames/WheelController.h"

namespace HitRewardSpace {

/// Flies upwards until it enters a trigger, and attaches itself to that trigger's parent.
class Knife : public engine::Component, public engine::Body2DListener {
public:
    engine::Event<> OnHit;

    void SetSpeed(float speed) { _speed = speed; }
    void Play() { _flightTime = 0; }
    void Stop() { _flightTime.reset(); }

    void OnPhysicsStep() override;
    void OnTriggerEnter(engine::Body2D& area) override;

private:
    float _speed = 8;
    std::optional<float> _flightTime;  ///< while it flies
};

class GameController : public MiniGames::WheelController {
public:
    // Set by the scene
    engine::Ref<engine::Animator> _animaor;
    float _slowdownsTime = 2.5f;
    engine::Vector2 _rotationSpeed{330, 360};  ///< min and max, in degrees per second
    engine::Ref<MiniGames::CustomButton> _hitButton;
    float _knifeSpeed = 8;  ///< in distances to the hub per second
    engine::Ref<engine::SceneObject> _knifeContainer;
    std::vector<const engine::Template*> _knifePrefabs;
    engine::Ref<engine::AudioSource> _audioKnife;
    engine::AudioClipPtr _clipStartKnife, _clipEndKnife;

    void SetPaidStartAmount(int32_t price) { SetPaidStart(price); }
    void TryStartKnife() { TryStart(); }
    void StartKnife();
    void PlayHitAnim();
    void ResetGame();
    void ResetKnife();
    /// Starts turning at a new random speed.
    void WheelTurn();
    void WheelStop() { _motion = Motion::Still; }
    float WheelLocalAngl() const override;

    void OnUpdate() override;

private:
    /// After a hit the wheel slows to a stop, and then turns back to its angle at the hit.
    enum class Motion { Still, Turning, Slowing, Returning };

    void Build() override;
    void StartPlay() override { StartKnife(); }
    void AfterHandOver() override;

    void Turn(float speed);
    void SlowDown();
    void Return();
    void Play(const engine::AudioClipPtr& clip);

    engine::Ref<Knife> _knife;
    Motion _motion = Motion::Still;
    float _currentSpeed = 0;
    float _progress = 0;  ///< of slowing or returning, 0..1
    engine::Quaternion _hitRotation = engine::Identity;
    engine::Quaternion _stopRotation = engine::Identity;
};

class HitReward : public MiniGames::GameWindow<GameController, HitRewardSettings> {
public:
    // Set by the scene
    engine::Ref<engine::Animator> _animator;

    void Open() override;
};

}  // namespace HitRewardSpace
