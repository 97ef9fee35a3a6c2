/*
 * Takes a pooled bullet through one use: Init binds the shot, a launch moves it, events go to the
 * server, and Release hands it back. One kind moves by casting its own flight against the world,
 * the other as a rigid body, and both pass their contacts to a virtual Hit. The flag _isReleased,
 * cleared in OnEnable, blocks launches, events and a second release. The latest event is kept with
 * its time and version, so that a snapshot can repeat it.
 */
#include "game/weapons/kinds/bullets/Bullet.h"

#include "engine/Engine.h"
#include "engine/net/NetworkManager.h"
#include "game/match/objects/RoomWeaponObjectState.h"
#include "game/weapons/views/pools/BulletProjectileKeeper.h"
#include "game/weapons/views/projectiles/BulletView.h"

using namespace engine;

namespace WeaponSpace {

static double ServerTime() {
    const auto network = NetworkManager::Instance();
    return network ? network->ServerTime() : 0;
}

void Bullet::Init(AttackPtr shot) {
    attack = std::move(shot);
    roomColor = Color::White;
    // Reset leaves the event alone, so it is cleared here, or a snapshot of this shot would show
    // the event of the one before. The timer stops too, so StartAutoRelease has to come after
    // Init.
    _roomEvent.clear();
    _roomEventTime = 0;
    _roomEventVersion = 0;
    StopAutoRelease();
}

void Bullet::StartAutoRelease() {
    // Sets a deadline, so a second call starts the life time afresh.
    if (!_isReleased) _roomReleaseTime = Time::Now() + lifeTime;
}

void Bullet::OnUpdate() {
    if (_roomReleaseTime && Time::Now() >= *_roomReleaseTime) Release();
}

void Bullet::ReleaseWhenComplete(BulletView& view) {
    view.OnComplete.Subscribe(*this, [this] { Release(); });
}

void Bullet::Release() {
    // The flag is set before anything is raised, so a listener that calls Release again gets no
    // further than this.
    if (std::exchange(_isReleased, true)) return;
    StopAutoRelease();
    // Has to come before Reset, which drops the attack and the index that listeners may still
    // need. OnReleaseEvent comes last, when the bullet is clean for its next use.
    OnDestroyEvent.Raise(*this);
    Reset();
    OnReleaseEvent.Raise(*this);
}

void Bullet::Reset() {
    attack.reset();
    attackIndex = 0;
    if (const auto view = Object().GetInChildren<BulletView>(true)) view->Reset();
}

void Bullet::OnDestroy() {
    // An object destroyed in play never went through Release, so a networked bullet announces its
    // end here.
    if (!std::exchange(_isReleased, true) && attackIndex != 0) OnDestroyEvent.Raise(*this);
}

void Bullet::EnableNetworkTracking(uint32_t index) {
    if (attackIndex != 0) {
        Log::Warning(
            "[Bullet] EnableNetworkTracking: Attempted to make the bullet networked, but it is already networked. "
            "Index old:{}, new:{}",
            attackIndex, index);
    }
    attackIndex = index;
    if (auto* keeper = BulletProjectileKeeper::Instance()) keeper->AddOwnerBullet(*this);
}

void Bullet::SendToServer(std::vector<Vector3> vectors) {
    if (_isReleased) return;
    // The first event gets version 1, so 0 means that none has happened. An empty vector list is
    // an event too, and only the version tells it from none.
    ++_roomEventVersion;
    _roomEvent = std::move(vectors);
    _roomEventTime = ServerTime();
    if (attackIndex == 0) {
        Log::Error(
            "[Bullet] SendToServer: Cannot send bullet data to the server: attack index 0 indicates a non-networked "
            "bullet.");
    } else if (auto* keeper = BulletProjectileKeeper::Instance()) {
        keeper->SendToServer(attackIndex, _roomEvent, _roomEventVersion);
    }
}

RoomWeaponObjectState Bullet::CaptureRoomState() const {
    RoomWeaponObjectState state;
    if (const auto view = Object().GetInChildren<BulletView>(true)) {
        state.hasView = true;
        state.modelVisible = view->Model().IsActive();
        state.viewPosition = view->Object().LocalPosition();
        state.viewRotation = view->Object().LocalRotation();
    }
    state.color = roomColor;
    state.weapon = attack ? attack->weaponKey : WeaponKey::None;
    state.position = Object().Position();
    state.rotation = Object().Rotation();
    state.event = _roomEvent;
    state.eventTime = _roomEventTime;
    state.eventVersion = _roomEventVersion;
    state.hasSnapshot = true;
    // With 7 s of life begun 2 s ago this is 5, and -1 means that no timer runs.
    state.remainingLifetime = _roomReleaseTime ? float(std::max(*_roomReleaseTime - Time::Now(), 0.0)) : -1;
    state.snapshotTime = ServerTime();
    return state;
}

void BulletBallistic::OnCreate() {
    _ballistic.Carry(Object());
    _ballistic.OnHitEvent.Subscribe(*this, [this](const RaycastHit& hit) { Hit(hit); });
}

void BulletBallistic::OnUpdate() {
    Bullet::OnUpdate();
    _ballistic.Update();
}

void BulletBallistic::SetBallisticSettings(const WSettings::Ballistic& settings) {
    _ballistic.SetGravity(settings.gravity);
    _ballistic.SetRadius(settings.radius);
    _speed = settings.speed;
}

void BulletBallistic::Launch(const Vector3& direction) {
    if (IsReleased()) return;
    _startPosition = Object().Position();
    _ballistic.Launch(_startPosition, direction, _speed);
}

void BulletBallistic::Release() {
    _ballistic.Deactivate();
    Bullet::Release();
}

RoomWeaponObjectState BulletBallistic::CaptureRoomState() const {
    RoomWeaponObjectState state = Bullet::CaptureRoomState();
    state.position = _ballistic.Position();
    state.velocity = _ballistic.Velocity();
    state.moving = _ballistic.IsActive();
    return state;
}

void BulletProjectile::OnCreate() { _rigidbody = Object().Get<Rigidbody>(); }

void BulletProjectile::Launch(const Vector3& direction) {
    if (IsReleased()) return;
    _startPosition = Object().Position();
    _rigidbody->SetPose(_startPosition, Object().Rotation());
    // Adds to the speed that the body has, which Reset has brought to zero. A force of 15 and a
    // direction of length 0.5 add a speed of 7.5.
    _rigidbody->AddVelocity(direction * _force);
}

void BulletProjectile::OnCollisionStart(const Collision& collision) {
    // A frozen body is kinematic, so a bullet that freezes itself in Hit gets no further hits.
    if (!IsReleased() && !_rigidbody->IsKinematic()) Hit(collision);
}

void BulletProjectile::Reset() {
    Bullet::Reset();
    SetFreez(false);
    _rigidbody->SetVelocity(Zero);
    _rigidbody->SetAngularVelocity(Zero);
}

RoomWeaponObjectState BulletProjectile::CaptureRoomState() const {
    RoomWeaponObjectState state = Bullet::CaptureRoomState();
    state.position = _rigidbody->Position();
    state.rotation = _rigidbody->Rotation();
    state.velocity = _rigidbody->Velocity();
    state.angularVelocity = _rigidbody->AngularVelocity();
    state.moving = !_rigidbody->IsKinematic();
    return state;
}

}  // namespace WeaponSpace
