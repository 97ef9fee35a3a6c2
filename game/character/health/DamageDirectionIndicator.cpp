/*
 * Shows where damage came from with marks taken from a pool. A hit takes a ready mark, or a new
 * one if there is none, and plays it; once faded or stopped, the mark raises its release event,
 * which puts it back. The player's death stops all that are in use.
 */
#include "game/character/health/DamageDirectionIndicator.h"

#include "engine/render/cameras/Camera.h"
#include "game/character/OwnerController.h"
#include "game/character/PlayerComponents.h"

using namespace engine;

void DamageIndicatorPoint::Init(OwnerController& player) {
    _player = player;
    Object().SetActive(false);
}

void DamageIndicatorPoint::Play(const Vector3& position) {
    if (_isActive) return Log::Error("An attempt to launch a pointer when it is already running");
    _isActive = true;
    _lookPosition = position;
    Object().SetActive(true);
    Show(0);
}

void DamageIndicatorPoint::Stop() {
    // Deactivating the object calls Stop again through OnDisable; the cleared flag ends that call,
    // so the mark is released once.
    if (!std::exchange(_isActive, false)) return;
    OnRelease.Raise(*this);
    Object().SetActive(false);
}

void DamageIndicatorPoint::OnUpdate() {
    const float progress = _progress + Time::Delta() / _visibilityTime;
    progress < 1 ? Show(progress) : Stop();
}

void DamageIndicatorPoint::Show(float progress) {
    _progress = progress;
    _indicatorImage->color.a = std::clamp(_transparencyCurve.Evaluate(progress), 0.f, 1.f);
    const auto camera = Camera::Main();
    if (!camera) return;
    const float yaw = EulerAngles(LookRotation(_lookPosition - _player->Object().Position())).y;
    // Worked out anew in each update, so the mark keeps to its source as the player turns: a
    // camera at yaw 90 and a source at yaw 0 give a quarter turn.
    Object().SetLocalRotation(Euler(0, 0, camera->Object().EulerAngles().y - yaw));
}

void DamageDirectionIndicator::OnStart() {
    _playerController = PlayerComponents::Instance()->_ownerController;
    _playerController->OnTakeDamageEvent.Subscribe(*this, [this](auto&, const Vector3& source) { Point(source); });
    _playerController->OnDieEvent.Subscribe(*this, [this] { StopAll(); });
    Create();
}

void DamageDirectionIndicator::Create() {
    const auto point = _damageIndicatorPrefab->Instantiate(_pointsContainer.Get()).Get<DamageIndicatorPoint>();
    point->Init(*_playerController);
    point->OnRelease.Subscribe(*this, [this](DamageIndicatorPoint& released) {
        std::erase(_used, Ref(released));
        _ready.push_back(released);
    });
    _ready.push_back(point);
}

void DamageDirectionIndicator::Point(const Vector3& source) {
    // The killing hit is reported after the death: its mark would wait, hidden, for the respawn.
    if (!_playerController->IsAlive() || Same(source, _playerController->Object().Position())) return;
    for (const auto& point : _used) {
        // Another hit from the same place renews its mark instead of laying a second one over it.
        if (Same(point->LookPosition(), source)) return point->Restart();
    }
    if (_ready.empty()) Create();
    _used.push_back(_ready.front());
    _ready.erase(_ready.begin());
    _used.back()->Play(source);
}

void DamageDirectionIndicator::StopAll() {
    // Goes through a copy, because each Stop erases its mark from the used ones.
    for (const auto& point : std::vector(_used)) point->Stop();
    if (_used.empty()) return;
    Log::Error("StopAll: some damage direction indicators remained active after stopping. Check OnRelease calls.");
}
