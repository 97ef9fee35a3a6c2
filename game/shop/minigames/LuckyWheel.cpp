/*
 * Spins the wheel to a result that is settled before it moves. TurnWheel chooses the target angle
 * and draws the piece there; TurnRoutine only animates towards it, updates the header and shows
 * the reward. _wheelAngle holds the angle with its full turns, which the rotation itself cannot
 * express.
 */
#include "game/shop/minigames/LuckyWheel.h"

using namespace engine;

namespace FortuneWheel {

void GameController::Build() {
    CreateWheel(Order::Counterclockwise);
    SetAngle(-_anglsePiecehalfTurn);
    SetHeader(CurrentRewardIndex());
}

void GameController::SetAngle(float degrees) {
    _wheelAngle = degrees;
    _pieceContainer->SetLocalRotation(Euler(0, 0, degrees));
}

void GameController::SetHeader(int index) {
    const Prize prize = PrizeAt(index);
    _rewardImageHeader->sprite = prize.icon;
    _rewardTextHeader->SetText(std::to_string(prize.amount));
}

void GameController::TurnWheel() {
    if (!BeginPlay("It is impossible to start the wheel until it is initialized")) return;
    _turnButton->SetInteractable(false);
    const int pieces = Random::Shared().Range(0, int(Positions())), fullCircles = Random::Shared().Range(5, 8);
    const float start = _wheelAngle;
    // Whole pieces and whole circles keep the starting offset within a piece. With 8 pieces, 3
    // pieces and 5 circles from -22.5 lead to -1957.5.
    const float target = start - (_angleOnePiece * float(pieces) + 360.f * float(fullCircles));
    Draw(PieceAt(LocalAngle(target)));
    StartRoutine(TurnRoutine(start, target));
}

Routine GameController::TurnRoutine(float start, float target) {
    // Overshoots or falls short by up to a quarter of a piece; the second loop corrects this in
    // half a second.
    const float rest = target + Random::Shared().Range(-_anglsePiecehalfTurn / 2, _anglsePiecehalfTurn / 2);

    int index = CurrentRewardIndex();
    for (float time = 0; time < _rotationTime; time += Time::Delta()) {
        if (const int passing = CurrentRewardIndex(); passing != index) {
            SetHeader(index = passing);
            _stopper->Play();
            _audioTick->Play();
        }
        const float left = 1 - time / _rotationTime;
        // Slows towards the end: after half the time, three quarters of the way are done.
        SetAngle(Lerp(start, rest, 1 - left * left));
        co_yield {};
    }
    for (float settled = 0; settled < 1; settled += 2 * Time::Delta()) {
        SetAngle(Lerp(rest, target, settled));
        co_yield {};
    }
    SetAngle(std::fmod(target, 360.f));  // accumulated turns would cost float precision
    SetHeader(CurrentRewardIndex());     // long frames may have skipped the last piece
    ShowReward();
}

void GameController::ResetGame() {
    Settle();
    // A routine left running would reach ShowReward after Settle has cleared the drawn index, and
    // throw.
    StopAllRoutines();
    SetAngle(-_anglsePiecehalfTurn);
    _turnButton->SetInteractable(true);
    _popupPanel->Hide();
}

void LuckyWheel::Open() {
    MiniGame::Open();
    _audioOpen->Play();
    _animator->SetTrigger("Open");
}

// Hiding the window during a spin credits the drawn prize through ResetGame.
void LuckyWheel::Hide() {
    MiniGame::Hide();
    if (_gameController->IsInit()) _gameController->ResetGame();
}

}  // namespace FortuneWheel
