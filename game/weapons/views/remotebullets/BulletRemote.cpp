/*
 * Runs the shared life cycle of replicas: enable, launch, update, perhaps a restore from a room
 * snapshot, and release. Release is the common exit for the life time, a completed view and the
 * owner's events; it resets the object and then announces it. The ballistic kind steps a
 * BallisticFlight and the thrown kind drives a rigid body. Both extend the base RestoreRoomState
 * and must check IsReleased after it, because a restored event can end the object.
 */
#include "game/weapons/views/remotebullets/BulletRemote.h"

#include "engine/net/NetworkManager.h"
#include "game/weapons/core/data/GunData.h"
#include "game/weapons/core/data/ProjectileData.h"
#include "game/weapons/kinds/hits/Expandings.h"
#include "game/weapons/kinds/hits/HitBox.h"
#include "game/weapons/views/pools/BulletProjectileKeeper.h"
#include "game/weapons/views/projectiles/BulletView.h"

using namespace engine;

BulletRemote::Supply BulletRemote::SupplyOf(const WeaponData& data) {
    const auto supply = [](const auto& record) -> Supply {
        if (!record.bullets.remote) throw std::logic_error("The weapon has no remote bullet");
        return {*record.bullets.remote, record.poolCapacity};
    };
    if (auto* gun = dynamic_cast<const GunData*>(&data)) return supply(*gun);
    if (auto* thrown = dynamic_cast<const ProjectileData*>(&data)) return supply(*thrown);
    // The cast to a reference throws std::bad_cast for a record of any other kind, where the
    // pointer casts above just give null.
    return supply(dynamic_cast<const JumpPadPlacerData&>(data));
}

Quaternion BulletRemote::StartRotation(Vectors attack) {
    // With fewer than three vectors the second one is read, so the attack must hold at least two.
    return attack.size() < 3 ? WeaponSpace::Expandings::GetProjectileSpawnRotation(attack[1]) : Euler(attack[2]);
}

float BulletRemote::SecondsSince(double serverTime) {
    // Without a network manager a snapshot counts as fresh, with no time passed.
    const Ref<NetworkManager> network = NetworkManager::Instance();
    return network ? float(network->ServerTime() - serverTime) : 0;
}

void BulletRemote::OnEnable() {
    _isReleased = false;
    // Versions start again with each use. A number left from the previous shot would make
    // RestoreRoomState skip the new shot's events.
    MarkRoomEvent(0, 0);
}

void BulletRemote::Launch(Vectors) {
    if (auto* keeper = BulletProjectileKeeper::Instance()) keeper->AddRemoteBullet(*this);
    SetRoomLifetime(lifeTime);
}

void BulletRemote::SetRoomLifetime(float seconds) { _releaseTime = Time::Now() + seconds; }

void BulletRemote::OnUpdate() {
    if (_releaseTime && Time::Now() >= *_releaseTime) Release();
}

void BulletRemote::ReleaseWhenComplete(BulletView& view) {
    view.OnComplete.Subscribe(*this, [this] { Release(); });
}

void BulletRemote::Release() {
    // The flag is set before anything else, so a call that leads back here from Reset or a handler
    // does nothing.
    if (std::exchange(_isReleased, true)) return;
    StopAutoRelease();
    if (auto* keeper = BulletProjectileKeeper::Instance()) keeper->RemoveRemoteBullet(*this);
    // The reset comes before the event, so its handlers receive an object that is ready for reuse.
    Reset();
    OnReleaseEvent.Raise(*this);
}

void BulletRemote::Reset() {
    if (const auto view = Object().GetInChildren<BulletView>(true)) view->Reset();
}

void BulletRemote::MarkRoomEvent(uint64_t revision, uint32_t version) {
    _lastRoomRevision = revision;
    _lastRoomEventVersion = version;
}

void BulletRemote::RestoreRoomState(const RoomWeaponObjectState& state) {
    // Only an event newer than the last one marked is replayed. An event time of 0 means there is
    // none to replay, which RestoreWithoutEvent relies on.
    if (_lastRoomEventVersion < state.eventVersion && state.eventTime > 0) {
        RestoreRoomEvent(state.event, state.eventTime);
    }
    // The replayed event may have released the object. Going on would start a timer and move a
    // replica that is already back in its pool.
    if (_isReleased) return;
    MarkRoomEvent(state.revision, state.eventVersion);
    if (state.remainingLifetime >= 0) {
        // The snapshot's age is taken off. With 2 seconds remaining and a snapshot 3 seconds old
        // the result is -1, and the next OnUpdate releases the object. A negative value in the
        // snapshot itself means no time limit.
        SetRoomLifetime(state.remainingLifetime - SecondsSince(state.snapshotTime));
    } else {
        StopAutoRelease();
    }
    Object().SetPose(state.position, state.rotation);
    if (const auto view = Object().GetInChildren<BulletView>(true); view && state.hasView) {
        view->Object().SetLocalPose(state.viewPosition, state.viewRotation);
        view->SetActiveModel(state.modelVisible);
    }
}

// Ballistic

void BulletBallisticRemote::OnCreate() {
    _ballistic.Carry(Object());
    _ballistic.OnHitEvent.Subscribe(*this, [this](const RaycastHit& hit) { Hit(hit); });
}

void BulletBallisticRemote::Configure(const WeaponData& data) {
    const auto* settings = data.settings.GetSetting<WSettings::Ballistic>();
    if (!settings) return;
    _ballistic.SetGravity(settings->gravity);
    _ballistic.SetRadius(settings->radius);
    _speed = settings->speed;
}

void BulletBallisticRemote::Launch(Vectors vectorData) {
    BulletRemote::Launch(vectorData);
    _ballistic.Launch(Object().Position(), vectorData[0], _speed);
}

void BulletBallisticRemote::LaunchOverride(const Vector3& direction, float speed) {
    _speed = speed;
    // The span covers the caller's single vector without copying it, so it is valid only during
    // this call. Launch is virtual, so a derived kind's launch runs too.
    Launch({&direction, 1});
}

void BulletBallisticRemote::Fly(const Vector3& position, const Vector3& velocity) {
    _ballistic.Launch(position, velocity, Length(velocity));
}

void BulletBallisticRemote::OnUpdate() {
    // The flight moves first because the base update may release the object, and nothing should
    // carry it after its reset.
    _ballistic.Update();
    BulletRemote::OnUpdate();
}

void BulletBallisticRemote::RestoreRoomState(const RoomWeaponObjectState& state) {
    BulletRemote::RestoreRoomState(state);
    if (IsReleased()) return;
    Fly(state.position, state.velocity);
    if (!state.moving) _ballistic.Deactivate();
}

void BulletBallisticRemote::Reset() {
    _ballistic.Deactivate();
    BulletRemote::Reset();
}

// Thrown

void BulletProjectileRemote::Launch(Vectors vectorData) {
    BulletRemote::Launch(vectorData);
    _rigidbody->SetPose(Object().Position(), Object().Rotation());
    _rigidbody->AddVelocity(vectorData[0]);
}

void BulletProjectileRemote::OnCollisionStart(const Collision& collision) {
    // Contacts are ignored once the object is released or frozen, so a stopped one does not react
    // again.
    if (!IsReleased() && !_rigidbody->IsKinematic()) Hit(collision);
}

void BulletProjectileRemote::StopAtWall(const Collision& collision) {
    if (!HitBox::Of(collision.other)) SetFreez(true);
}

void BulletProjectileRemote::StopAt(const Vector3& position) {
    SetFreez(true);
    _rigidbody->SetPosition(position);
}

/// Until it strikes a body, it flies like the owner's, apart from the line's changing delay.
bool BulletProjectileRemote::IsOnItsWay(const RoomWeaponObjectState& snapshot) const {
    constexpr float delay = 0.3f, tolerance = 0.3f;
    // At a speed of 10 the snapshot may lie up to 3 units from the body. Only horizontal
    // velocities are compared, since gravity keeps changing the vertical part during the delay.
    return snapshot.moving && Distance(snapshot.position, _rigidbody->Position()) < delay * Length(snapshot.velocity) &&
           Length(ProjectOnPlane(snapshot.velocity - _rigidbody->Velocity(), Up)) < tolerance;
}

void BulletProjectileRemote::RestoreRoomState(const RoomWeaponObjectState& state) {
    if (!state.isReplay && IsOnItsWay(state)) return;  // it would leap
    BulletRemote::RestoreRoomState(state);
    if (IsReleased()) return;
    // The body is unfrozen before it gets its velocities; a resting one is only placed.
    SetFreez(!state.moving);
    _rigidbody->SetPose(state.position, state.rotation);
    if (!state.moving) return;
    _rigidbody->SetVelocity(state.velocity);
    _rigidbody->SetAngularVelocity(state.angularVelocity);
    if (!state.isReplay) PlayHit();  // the owner's has just bounced
}

void BulletProjectileRemote::RestoreWithoutEvent(RoomWeaponObjectState state) {
    // The state is a copy, so the caller's stays as it was. The qualified call below avoids
    // virtual dispatch, so an override can call this method without recursing into itself.
    state.eventTime = 0;
    BulletProjectileRemote::RestoreRoomState(state);
}

void BulletProjectileRemote::Reset() {
    SetFreez(false);
    // Launch adds its velocity to what the body already has, so any remainder would bend the next
    // throw.
    _rigidbody->SetVelocity(Zero);
    _rigidbody->SetAngularVelocity(Zero);
    BulletRemote::Reset();
}
