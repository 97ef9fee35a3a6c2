/*
 * Sets up a player's networked object on the server and on each kind of client, and takes it down
 * again. The server sets health and registers the player at once, while a client first waits for
 * its id and then builds either the body it drives or a replica. From then on, changes of the
 * network variables reach the body through subscriptions kept in _unsubscribeClient. Deaths and
 * respawns announced before there is a body are set aside and applied after it is built. The
 * teardown drops the subscriptions before the bodies, because their handlers use those without a
 * check.
 */
#include "game/match/players/PlayerNetworkShooter.h"

#include "engine/scene/Template.h"
#include "game/character/OwnerShooterController.h"
#include "game/match/players/MultiplayerManager.h"
#include "game/match/players/PlayerNetwork.h"
#include "game/match/replicas/RemoteShooterController.h"
#include "game/weapons/views/pools/BulletProjectileKeeper.h"

using namespace engine;

/// Calls the handler with the variable's value now, and with each new one while the subscription lasts.
template <class T, class Handler>
static Subscription Follow(NetworkVariable<T>& variable, Handler handler) {
    handler(variable.Value());
    // The handler is copied into the subscription and outlives this call, so it must not capture
    // the caller's locals by reference.
    return variable.Changed().Subscribe([handler](const T&, const T& value) { handler(value); });
}

void PlayerNetworkShooter::OnSpawn() {
    if (IsClient()) return void(StartRoutine(InitWhenAdmitted()));
    currentHealth.Set(MaxHP);
    _weaponSet.Changed().Subscribe(*this, [this](const auto&) { _rules.Carry(); });
    MultiplayerManager::AddPlayerShooter(*this);
    _isRegistered = true;
}

// Id 0 means that the client isn't admitted yet. The choice between body and replica waits for a
// real id.
Routine PlayerNetworkShooter::InitWhenAdmitted() {
    while (Manager()->LocalClientId() == 0) co_yield {};
    IsOwner() ? InitOwner() : InitRemote();
    // Each announcement clears a pending one of the other kind, so the later of the two wins here.
    ApplyPendingRespawn();
    if (_pendingDeath) ApplyDeath(*_pendingDeath);
    MultiplayerManager::AddPlayerShooter(*this);
    // Set only after the registration, so a client despawned while it still waits for its id
    // removes nothing in OnDespawn.
    _isRegistered = true;
}

void PlayerNetworkShooter::InitOwner() {
    LocalOwner() = this;
    _owner = _ownerCharacter->Instantiate(_playerData.Value().position, Identity).Get<OwnerShooterController>();
    _owner->Init(this);

    auto& keep = _unsubscribeClient;
    keep.push_back(_owner->OnDieEvent.Subscribe([this] {
        // A new death replaces the report of an earlier one that still waits for its confirmation.
        StopRoutine(_reportOwnerDeath);
        _reportOwnerDeath = StartRoutine(ReportOwnerDeath());
    }));
    keep.push_back(Follow(immortal, [this](bool value) { ShowImmortal(value); }));
    _bulletProjectileKeeper = std::make_shared<BulletProjectileKeeper>();
    keep.push_back(BulletProjectileKeeper::OnSendToServer().Subscribe(
        [this](uint32_t index, const Vectors& vectors) { ReleaseBulletByIndexServerRpc(index, vectors); }));
    if (const Ref<PlayerNetwork> connection = PlayerNetwork::LocalOwnerNetwork()) {
        keep.push_back(Follow(connection->Ping, [this](int16_t ping) { Ping.Set(ping); }));
    }
}

void PlayerNetworkShooter::InitRemote() {
    const PlayerMotionData start = _playerData.Value().OrDefault();
    _replica = _remoteCharacter->Instantiate(start.position, Identity).Get<::RemoteShooterController>();
    _replica->Init(*this);
    _replica->SI_ChangePlayerData({}, start);  // where it looks, and whether it crouches
    if (userInfo.Value()) _replica->Object().name = userInfo.Value()->id;

    auto& keep = _unsubscribeClient;
    keep.push_back(_playerData.Changed().Subscribe(
        [this](const auto& previous, const auto& now) { _replica->SI_ChangePlayerData(previous, now); }));
    // Follow takes only variables. The two lists are therefore subscribed to and then shown once
    // by hand.
    keep.push_back(_weaponSet.Changed().Subscribe([this](const auto& change) { OnWeaponSetChanged(change); }));
    ShowWeaponSet();
    keep.push_back(Follow(_currentWeapon, [this](int32_t index) { _replica->SI_ChangeWeapon(index, false); }));
    keep.push_back(Follow(immortal, [this](bool value) { ShowImmortal(value); }));
    keep.push_back(Follow(currentHealth, [this](float health) { _replica->SI_SetServerHealth(health); }));
    keep.push_back(Follow(Surface, [this](SurfaceType surface) { _replica->SI_SetSurface(surface); }));
    keep.push_back(Follow(skin, [this](const std::optional<SkinData>& look) {
        if (look) _replica->SI_SetSkin(look->skinIndex);
    }));
    keep.push_back(Follow(showHeader, [this](bool isShown) { _replica->SI_SetActivePlayerInfo(isShown); }));
    keep.push_back(Follow(_currentWeaponInfo, [this](const WeaponInfo& info) { _replica->SI_SetWeaponInfo(info); }));
    // Takes any arguments, so that it serves both the change event and the direct call below.
    const auto showStates = [this](auto&&...) { _replica->SetUpPlayerState(GetPlayerStateArray()); };
    keep.push_back(_playerStateData.Changed().Subscribe(showStates));
    showStates();

    // With a pending death, InitWhenAdmitted applies it right after this and lets the replica die
    // there.
    if (!IsAlive() && !_pendingDeath) _replica->SI_Die();
    if (currentShooterMode.Value() != GameModeType::Deathmatch) return;
    keep.push_back(_weaponSet.Changed().Subscribe([this](const auto& change) {
        if (change.kind != ListChangeKind::Clear) UpdateReplicaVisibility();  // it is filled again at once
    }));
    keep.push_back(Follow(showHeader, [this](bool) { UpdateReplicaVisibility(); }));
}

/// A player joining a running Deathmatch is hidden until they have chosen a loadout.
void PlayerNetworkShooter::UpdateReplicaVisibility() {
    const bool isDeathmatch = currentShooterMode.Value() == GameModeType::Deathmatch;
    // With the header off in Deathmatch, an empty loadout hides the replica and its first entry
    // shows it.
    _replica->SI_SetVisible(showHeader.Value() || !isDeathmatch || _weaponSet.Count() > 0);
}

void PlayerNetworkShooter::OnDespawn() {
    // Goes first, so that InitWhenAdmitted can't build a body after the teardown.
    StopAllRoutines();
    _pendingRespawn.reset();
    _pendingDeath.reset();
    _confirmedAssist.reset();
    _unsubscribeClient.clear();
    if (LocalOwner() == Ref<PlayerNetworkShooter>(this)) {
        LocalOwner() = nullptr;
        if (_firstApply && HasResult()) ApplyResult(1);  // gone before it was shown
    }
    // The member is emptied before Destroy, so whatever runs during it finds no body here.
    if (const auto owner = std::exchange(_owner, nullptr)) owner->Destroy();
    if (const auto replica = std::exchange(_replica, nullptr)) replica->Destroy();
    if (std::exchange(_isRegistered, false)) MultiplayerManager::RemovePlayerShooter(*this);
    _bulletProjectileKeeper = nullptr;
}

std::optional<Vector3> PlayerNetworkShooter::TryGetRemotePosition() const {
    if (!_replica) return std::nullopt;
    return _replica->Object().Position();
}

/// The server's registry holds the players of all its rooms.
Ref<PlayerNetworkShooter> PlayerNetworkShooter::FindInRoom(ClientId client) const {
    // An unknown id and a player of another room both give null, so callers treat them like
    // somebody who has left.
    const Ref<PlayerNetworkShooter> shooter = MultiplayerManager::TryGetPlayerShooter(client);
    return shooter && shooter->roomID.Value() == roomID.Value() ? shooter : nullptr;
}
