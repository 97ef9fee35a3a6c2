// The fortune wheel: spins, slows down, and settles on a piece chosen at random.
#pragma once

#include "engine/animation/Animator.h"
#include "game/shop/minigames/GameWindow.h"
#include "game/shop/minigames/WheelController.h"

namespace FortuneWheel {

/// The pointer at the rim, flicked by every piece that passes.
class Stopper : public engine::Component {
public:
    void Play() { anim->SetTrigger("isPlay"); }

    void OnCreate() override { anim = Object().Get<engine::Animator>(); }
    void OnEnable() override { Object().SetLocalRotation(engine::Identity); }

private:
    engine::Ref<engine::Animator> anim;
};

class GameController : public MiniGames::WheelController {
public:
    // Set by the scene
    float _rotationTime = 5;
    engine::Ref<engine::PushButton> _turnButton;
    engine::Ref<Stopper> _stopper;
    engine::Ref<engine::Picture> _rewardImageHeader;  ///< the piece under the pointer
    engine::Ref<engine::Label> _rewardTextHeader;
    engine::Ref<engine::AudioSource> _audioTick;

    void TryTurnWheel() { TryStart(); }
    void TurnWheel();
    void ResetGame();
    void SetHeader(int index);
    float WheelLocalAngl() const override { return LocalAngle(_wheelAngle); }

private:
    void Build() override;
    void StartPlay() override { TurnWheel(); }
    void AfterHandOver() override { _turnButton->SetInteractable(true); }

    static float LocalAngle(float degrees) { return std::fmod(std::abs(degrees), 360.f); }
    engine::Routine TurnRoutine(float start, float target);
    void SetAngle(float degrees);

    float _wheelAngle = 0;
};

class LuckyWheel : public MiniGames::GameWindow<GameController, LuckyWheelSettings> {
public:
    // Set by the scene
    engine::Ref<engine::AudioSource> _audioOpen;
    engine::Ref<engine::Animator> _animator;

    void Open() override;
    void Hide() override;
};

}  // namespace FortuneWheel
