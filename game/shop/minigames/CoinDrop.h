// The coin drop: a coin slides from side to side, falls through the pegs, and wins the slot that it lands in.
#pragma once

#include "engine/animation/Animator.h"
#include "engine/physics2d/Body2D.h"
#include "game/shop/minigames/GameControllerBase.h"
#include "game/shop/minigames/GameWindow.h"

namespace DropGame {

/// On the trigger area of a slot.
class Slot : public engine::Component {
public:
    // Set by the scene
    int Index = 0;
};

/// Plays a sound when the coin hits its peg.
class TouchAudio : public engine::Component, public engine::Body2DListener {
public:
    // Set by the scene
    engine::Ref<engine::AudioSource> _audio;

    void OnCollisionStart(engine::Body2D&) override { _audio->Play(); }
};

/// Displays a slot's reward.
class RewardElement : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::Picture> _image;
    engine::Ref<engine::Label> _text;
    engine::Ref<engine::Animator> _animator;

    void Set(engine::SpriteRef sprite, int32_t amount);
    void PlayCollect() { _animator->SetTrigger("RewardFly"); }
    void Reset() { _animator->SetTrigger("Reset"); }
};

class CoinObject : public engine::Component, public engine::Body2DListener {
public:
    // Set by the scene
    engine::Ref<engine::Body2D> _rigidbody2D;
    float _materialBounce = 0;  ///< its bounciness until it has landed

    engine::Event<> OnResultObtained;

    void Drop();
    void Reset();
    void SetGravityScale(float gravity) { _rigidbody2D->SetGravityScale(gravity); }
    /// The slot of its last landing.
    int RewardIndex() const { return _rewardIndex; }
    void SetRewardIndex(int index);

    void OnTriggerEnter(engine::Body2D& area) override;

private:
    int _rewardIndex = 0;
    bool collisitonDetected = false;
};

class GameController : public MiniGames::LineUpController {
public:
    // Set by the scene
    std::vector<engine::Ref<RewardElement>> _rewardElements;  ///< indexed by Slot::Index; each lies below its slot
    engine::Ref<CoinObject> _coinObject;
    float coinSpeed = 5;  ///< hundreds of units per second
    int _horizontalLimit = 0;
    engine::Ref<MiniGames::CustomButton> _dropButton;
    engine::Ref<engine::AudioSource> _audioSelectRewardElement;
    engine::Vector3 _coinStartPosition{0, 780, 0};

    void TryDropCoin() { TryStart(); }
    void DropCoin();
    void ResetGame();
    void ShowRewardResults();
    void ShowRewardPanel() { ShowReward(); }

private:
    size_t Positions() const override { return _rewardElements.size(); }
    void Build() override;
    void StartPlay() override { DropCoin(); }
    void AfterHandOver() override { ResetGame(); }

    void ShowAmounts();
    engine::Routine MoveCoin();
    engine::Routine LandStuckCoin();
    engine::Routine ShowRewardPanelLater();

    int _moveDirection = 1;
};

class CoinDrop : public MiniGames::GameWindow<GameController, CoinDropSettings> {
public:
    void Open() override;
};

}  // namespace DropGame
