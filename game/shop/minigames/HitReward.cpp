/*
 * Lets a knife fly at a turning wheel and awards the piece it hits. The knife moves in physics
 * steps and reports through OnHit; the wheel moves in OnUpdate according to _motion. StartKnife
 * launches the knife, PlayHitAnim fixes the prize at the moment of the hit, and the wheel then
 * slows, returns to the angle of the hit and shows the reward. Claiming it resets the knife and
 * sets the wheel turning again.
 */
#include "game/shop/minigames/HitReward.h"

using namespace engine;

namespace HitRewardSpace {

/// After this long a miss counts as a hit, so that every play ends.
constexpr float MaxFlightSeconds = 2;

void Knife::OnPhysicsStep() {
    if (!_flightTime) return;
    Object().SetPosition(Object().Position() + Object().Up() * _speed * Time::FixedDelta());
    *_flightTime += Time::FixedDelta();
    if (*_flightTime < MaxFlightSeconds) return;
    // Stopped before the event, so that neither another step nor a trigger can report the same
    // flight twice.
    Stop();
    OnHit.Raise();
}

// The trigger must be a child of its piece. As a child of that piece, the knife then turns with
// the wheel.
void Knife::OnTriggerEnter(Body2D& area) {
    if (!_flightTime) return;
    SceneObject& piece = *area.Object().Parent();
    piece.SetSiblingIndex(0);  // or the blade would lie over those that are drawn before it
    Object().SetParent(&piece);
    Object().SetSiblingIndex(0);
    Stop();
    OnHit.Raise();
}

void GameController::Build() {
    CreateWheel(Order::Clockwise);
    if (_knife) _knife->Object().Destroy();
    const Template& chosen = *_knifePrefabs.at(Random::Shared().Range(0, int(_knifePrefabs.size())));
    _knife = chosen.Instantiate(_knifeContainer.Get()).Get<Knife>();
    // Each knife has its own event, so a new one needs a new subscription.
    _knife->OnHit.Subscribe(*this, [this] { PlayHitAnim(); });
    ResetKnife();
}

// Half a turn away from the container's own angle: 270 becomes 450 and wraps to 90.
float GameController::WheelLocalAngl() const { return std::fmod(_pieceContainer->LocalEulerAngles().z + 180, 360.f); }

void GameController::WheelTurn() {
    _currentSpeed = Random::Shared().Range(_rotationSpeed.x, _rotationSpeed.y);
    _motion = Motion::Turning;
}

void GameController::StartKnife() {
    if (!BeginPlay("It is not possible to start the knife until the wheel is initialized")) return;
    DrawSmallest();
    // Scales with the distance to the hub, so the flight takes equally long in any layout: 400
    // units at a _knifeSpeed of 8 give 3200 a second, or an eighth of a second.
    _knife->SetSpeed(Length(Vector2(_pieceContainer->Position() - _knifeContainer->Position())) * _knifeSpeed);
    _hitButton->SetInteractable(false);
    _knife->Play();
    Play(_clipStartKnife);
}

void GameController::PlayHitAnim() {
    // Must happen now, while the wheel stands at the angle of the hit; it replaces the smallest
    // prize drawn at the start.
    Draw(CurrentRewardIndex());
    _animaor->SetBool("isKnifeHit", true);
    Play(_clipEndKnife);
    _hitRotation = _pieceContainer->LocalRotation();
    _progress = 0;
    _motion = Motion::Slowing;
}

void GameController::OnUpdate() {
    switch (_motion) {
        case Motion::Still: return;
        case Motion::Turning: return Turn(_currentSpeed);
        case Motion::Slowing: return SlowDown();
        case Motion::Returning: return Return();
    }
}

void GameController::Turn(float speed) {
    const Quaternion step = Euler(0, 0, speed * Time::Delta());
    // Normalised on each step, as rounding errors would otherwise build up over many
    // multiplications.
    _pieceContainer->SetLocalRotation(glm::normalize(_pieceContainer->LocalRotation() * step));
}

// The speed falls evenly to zero: 340 degrees a second over 2.5 seconds turns the wheel about 425
// degrees further.
void GameController::SlowDown() {
    _progress += Time::Delta() / _slowdownsTime;
    if (_progress < 1) return Turn(_currentSpeed * (1 - _progress));
    _stopRotation = _pieceContainer->LocalRotation();
    _progress = 0;
    _motion = Motion::Returning;
}

void GameController::Return() {
    const float u = _progress += Time::Delta();
    // Takes one second and eases at both ends: u = 0.25 gives 0.1 of the way, 0.5 gives half.
    if (u < 1)
        return _pieceContainer->SetLocalRotation(Lerp(_stopRotation, _hitRotation, u * u / (2 * (u * u - u) + 1)));
    _pieceContainer->SetLocalRotation(_hitRotation);
    WheelStop();
    _animaor->SetBool("isKnifeHit", false);
    ShowReward();
}

// ResetGame stops the wheel, so turning has to start after it.
void GameController::AfterHandOver() {
    ResetGame();
    WheelTurn();
}

void GameController::ResetGame() {
    Settle();
    WheelStop();
    ResetKnife();
    _popupPanel->Hide();
    _hitButton->SetInteractable(true);
}

// The knife may still be the child of a piece; it goes back to its container before its local pose
// is cleared. Before the first Build there is none.
void GameController::ResetKnife() {
    if (!_knife) return;
    _knife->Stop();
    _knife->Object().SetParent(_knifeContainer.Get(), false);
    _knife->Object().SetLocalPose(Zero, Identity);
}

void GameController::Play(const AudioClipPtr& clip) {
    _audioKnife->clip = clip;
    _audioKnife->Play();
}

void HitReward::Open() {
    MiniGame::Open();
    _gameController->ResetGame();
    _gameController->WheelTurn();
    _animator->SetTrigger("Open");
}

}  // namespace HitRewardSpace
