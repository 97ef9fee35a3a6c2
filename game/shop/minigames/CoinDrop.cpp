#include "game/shop/minigames/CoinDrop.h"

#include "engine/draw/Screen.h"
#include "engine/math/Rounding.h"

using namespace engine;

namespace DropGame {

constexpr double MaxFallSeconds = 10;
/// Units a second, to either side. The physics repeats itself exactly: without it, each place would have its own prize.
constexpr float MaxNudge = 60;
constexpr double SecondsToPopup = 2;

void RewardElement::Set(SpriteRef sprite, int32_t amount) {
    _image->sprite = std::move(sprite);
    _text->SetText(std::to_string(amount));
}

// Restores the bounciness that the last landing set to 0. The nudge follows the coin's world
// scale: at 0.5 it lies between -30 and 30.
void CoinObject::Drop() {
    _rigidbody2D->SetKinematic(false);
    _rigidbody2D->SetBounciness(_materialBounce);
    _rigidbody2D->SetVelocity({Random::Shared().Range(-MaxNudge, MaxNudge) * Object().WorldScale().x, 0});
}

// Kinematic again, so that MoveCoin alone places the coin. The reward index is kept, because
// ResetGame still needs it to reset the winning element.
void CoinObject::Reset() {
    _rigidbody2D->SetKinematic(true);
    collisitonDetected = false;
}

// The first slot wins; the flag makes later contacts count for nothing. Areas without a Slot are
// ignored.
void CoinObject::OnTriggerEnter(Body2D& area) {
    if (collisitonDetected) return;
    if (const auto slot = area.Object().Get<DropGame::Slot>()) SetRewardIndex(slot->Index);
}

// The index is stored before the event is raised, because ShowRewardResults reads it during that
// call.
void CoinObject::SetRewardIndex(int index) {
    collisitonDetected = true;
    _rewardIndex = index;
    OnResultObtained.Raise();
    _rigidbody2D->SetBounciness(0);
}

void GameController::Build() {
    ShowAmounts();
    // Init sets _isInit only after Build, so this subscribes on the first Init alone. A second
    // subscription would handle each landing twice.
    if (!_isInit) _coinObject->OnResultObtained.Subscribe(*this, [this] { ShowRewardResults(); });
}

void GameController::ShowAmounts() {
    for (int i = 0; i < int(Positions()); ++i) {
        const Prize prize = PrizeAt(i);
        _rewardElements[i]->Set(prize.icon, prize.amount);
    }
}

// Settle comes first: it credits the drawn prize at its present amount, which the loop below then
// resets. After a claim the play is no longer running, and Settle does nothing.
void GameController::ResetGame() {
    Settle();
    _coinObject->Reset();
    _coinObject->Object().SetLocalPose(_coinStartPosition, Identity);
    for (MiniGames::Reward& reward : _rewards) reward.ResetCurrentAmount();
    if (_isInit) ShowAmounts();
    StopAllRoutines();
    StartRoutine(MoveCoin());
    _dropButton->SetInteractable(true);
    _rewardElements[_coinObject->RewardIndex()]->Reset();
    _popupPanel->Hide();
}

Routine GameController::MoveCoin() {
    for (;;) {
        SceneObject& coin = _coinObject->Object();
        // Multiplying by the direction lets one test serve both sides: with a limit of 300, x =
        // -300 and direction -1 give 300, and the coin turns. That frame only flips the direction.
        if (RoundToInt(coin.LocalPosition().x) * _moveDirection >= _horizontalLimit) {
            _moveDirection = -_moveDirection;
        } else {
            const float way = float(_moveDirection) * coinSpeed * 100 * Time::Delta();
            // A long frame must not carry it into the wall.
            const float x = std::clamp(coin.LocalPosition().x + way, -float(_horizontalLimit), float(_horizontalLimit));
            coin.SetLocalPosition({x, _coinStartPosition.y, _coinStartPosition.z});
        }
        co_yield {};
    }
}

void GameController::DropCoin() {
    if (!BeginPlay("It is impossible to drop the coin until the board is initialized")) return;
    DrawSmallest();
    _dropButton->SetInteractable(false);
    // MoveCoin has to stop here, or it would keep putting the coin back at its starting height.
    StopAllRoutines();
    // The board scales with the screen, which may have been resized since the last drop.
    _coinObject->SetGravityScale(Screen::Height() / 5.5f);
    _coinObject->Drop();
    StartRoutine(LandStuckCoin());
}

// Ends a play whose coin never reaches a slot, by awarding the element horizontally nearest to it.
// A normal landing stops this routine through ShowRewardResults.
Routine GameController::LandStuckCoin() {
    co_yield RoutineWait::Seconds(MaxFallSeconds);
    const auto nearest = std::ranges::min_element(_rewardElements, {}, [this](const Ref<RewardElement>& element) {
        return std::abs(element->Object().Position().x - _coinObject->Object().Position().x);
    });
    _coinObject->SetRewardIndex(int(nearest - _rewardElements.begin()));
}

// Replaces the smallest prize drawn at the start, so an interruption during the wait for the popup
// credits the slot that was really hit.
void GameController::ShowRewardResults() {
    Draw(_coinObject->RewardIndex());
    _rewardElements[_coinObject->RewardIndex()]->PlayCollect();
    _audioSelectRewardElement->Play();
    StopAllRoutines();
    StartRoutine(ShowRewardPanelLater());
}

Routine GameController::ShowRewardPanelLater() {
    co_yield RoutineWait::Seconds(SecondsToPopup);
    ShowRewardPanel();
}

void CoinDrop::Open() {
    MiniGame::Open();
    _gameController->ResetGame();
}

}  // namespace DropGame
