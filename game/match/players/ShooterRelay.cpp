// PlayerNetworkShooter: what the others see of the owner's weapons and body. Each feature's full path is kept together:
// the owner sends, the server relays, the others display.
#include "game/character/OwnerController.h"
#include "game/character/OwnerShooterController.h"
#include "game/match/objects/RoomWeaponObjectRules.h"
#include "game/match/players/PlayerNetworkShooter.h"
#include "game/match/players/WeaponLimits.h"
#include "game/match/replicas/RemoteShooterController.h"
#include "game/weapons/core/Attacker.h"
#include "game/weapons/views/pools/BulletProjectileKeeper.h"

using namespace engine;

/// The first vector is where a shotgun points, and each of the others a trace that everybody draws.
static bool HasTooManyPellets(WeaponKey weapon, size_t vectors) {
    const WeaponLimits* limits = WeaponLimits::Of(weapon);
    const bool isShotgun = weapon == WeaponKey::SawedOff || weapon == WeaponKey::Remington870;
    // A shotgun without limits is refused whatever it sends. With hits of 8, nine vectors pass:
    // the aim and eight traces.
    return isShotgun && !(limits && vectors <= size_t(limits->hits) + 1);
}

// Shots, their ends and reloads

void PlayerNetworkShooter::RelayShot(WeaponKey weapon, int32_t attackId, uint32_t index, const Vectors& vectors,
                                     Ref<NetworkRoom> room, uint32_t epoch) {
    // The waiting hits are taken out before any check, so a refused shot loses them and the next
    // shot can't deal them.
    const auto hits = std::exchange(_hitsOfNextShot, {});
    if (!room || !room->CanRelayWeaponAttack(*this, weapon, attackId, index, vectors, epoch)) return;
    if (HasTooManyPellets(weapon, vectors.size())) {
        return void(_rules.Refuse(ShooterRules::Call::Attack, "too many pellets", weapon));
    }
    // This comes after the refusals above and before the hits, since ShooterRules pays for a hit
    // only from attacks that it has already counted.
    if (!NetworkRoom::IsRoomWeapon(weapon) && !MayAttack(weapon)) return;  // the others attack with their object
    for (const auto& [hit, target] : hits) {
        // A hit that names another weapon than the one fired is dropped without a word.
        if (hit.weaponKey == weapon) Deal(hit, target);
    }
    SendShotDataClientRpc.ToAllButOwner(weapon, attackId, index, vectors);
}

void PlayerNetworkShooter::ShowShot(WeaponKey weapon, int32_t attackId, uint32_t index, const Vectors& vectors) {
    // The index alone doesn't tell the shots of two players apart, so it travels with the owner's
    // id. ShowBulletEnd uses the same pair.
    if (_replica) _replica->SI_Attack(weapon, attackId, {OwnerClientId(), index}, vectors);
}

// An end carries only the index of its bullet. Past the first check the vectors are always empty,
// and that check comes before the budget, so a refused message uses up none of it.
void PlayerNetworkShooter::RelayBulletEnd(uint32_t index, const Vectors& vectorData) {
    // What has something to tell is an object of the room.
    if (!vectorData.empty()) return void(_rules.Refuse(ShooterRules::Call::BulletEnd, "not an end"));
    if (!_rules.May(ShooterRules::Call::BulletEnd)) return;
    ReleaseBulletByIndexClientRpc.ToAllButOwner(index, vectorData);
}

void PlayerNetworkShooter::ShowBulletEnd(uint32_t index, const Vectors& vectorData) {
    if (auto* keeper = BulletProjectileKeeper::Instance())
        keeper->ReceiveFromServer({OwnerClientId(), index}, vectorData);
}

void PlayerNetworkShooter::RelayReload() {
    // A reload costs no rounds here. MayAttack works out by itself when the magazine must have
    // been changed, so this call has only a rate.
    if (_rules.May(ShooterRules::Call::Reload)) OnWeaponReloadClientRpc.ToAllButOwner();
}

void PlayerNetworkShooter::ShowReload() {
    if (!_replica) return Log::Error("isOwner is false && Remote is null");
    _replica->SI_Recharge();
}

void PlayerNetworkShooter::TakeSkin(int32_t index) {
    if (_rules.May(ShooterRules::Call::ChangeSkin)) SetSkinIndex(index);
}

// Loadout

void PlayerNetworkShooter::ChangeWeaponSet(std::span<const NetworkWeaponId> set) {
    // The others build it again, also when it is unchanged: after a change of scene, the replicas' weapons need the new
    // scene's pools. Not at each respawn, since it takes them 3 ms.
    if (!IsAlive() && std::ranges::equal(_weaponSet, set)) return;
    // The set must not be a view of _weaponSet, which is emptied before it is read. The replicas
    // ignore the Clear and wait until the Adds have filled the list.
    _weaponSet.Clear();
    for (const NetworkWeaponId& weapon : set) _weaponSet.Add(weapon);
}

void PlayerNetworkShooter::ChangeWeaponInfo(WeaponKey weaponKey, uint8_t state, uint8_t stateParam) {
    // All three fields change in one edit, so a new weapon isn't paired with the state of the one
    // before.
    _currentWeaponInfo.Edit([&](WeaponInfo& info) { info = {weaponKey, state, stateParam}; });
}

void PlayerNetworkShooter::OnWeaponSetChanged(const ListChange<NetworkWeaponId>& change) {
    // The first step of ChangeWeaponSet. The replica keeps its old weapons until the new set is
    // complete.
    if (change.kind == ListChangeKind::Clear) return;
    if (change.kind == ListChangeKind::Add) return ShowWeaponSet();
    // The kind is the index, so the names must stay in the order of ListChangeKind. Clear needs
    // none, having returned above.
    constexpr const char* names[]{"Add", "Insert", "Remove", "Value"};
    Log::Warning("Такой тип обновления WeaponSet не обрабатывается {}", names[size_t(change.kind)]);
}

void PlayerNetworkShooter::ShowWeaponSet() {
    // Each Add leads here, and a shorter list is still being filled. The replica is built at the
    // Add that completes it, not once for each weapon.
    if (_weaponSet.Count() < WeaponSetCount) return;
    _replica->SI_SetWeaponSet({_weaponSet.begin(), _weaponSet.end()});
    // The weapon in the hands is chosen after the set, because it has to be one of the weapons
    // just given.
    _replica->SI_ChangeWeapon(_currentWeapon.Value(), true);
}

std::optional<uint8_t> PlayerNetworkShooter::TryGetSkinIndexByWeaponKey(WeaponKey key) const {
    // Only the key is compared, so the first entry with it decides. Nothing comes back for a
    // weapon outside the loadout.
    const auto weapon = std::ranges::find(_weaponSet, key, &NetworkWeaponId::Key);
    if (weapon == _weaponSet.end()) return std::nullopt;
    return uint8_t(weapon->SkinIndex);
}

// Forced positions

void PlayerNetworkShooter::ForceSetPositionOwner(const Vector3& position, float bodyRotateY, float headRotateX) {
    if (!IsOwner() || !_owner) {
        return Log::Error("ForceSetPositionOwner: IsOwner = {}, owner is null = {}", IsOwner(), !_owner);
    }
    // The owner moves at once, without waiting for the server, and the relay leaves the owner out,
    // so the position doesn't come back to it.
    _owner->OwnerController().ForceSetPosition(position, bodyRotateY, headRotateX);
    ForceSetPositionServerRpc(position, bodyRotateY, headRotateX);
}

void PlayerNetworkShooter::RelayPosition(Vector3 position, float bodyRotateY, float headRotateX) {
    // PlayerMotionData takes the head's angle before the body's, the reverse of the parameters
    // here. A bad position is dropped before it can use up the budget.
    if (!ShooterRules::IsMotion({false, position, headRotateX, bodyRotateY})) return;
    if (!_rules.May(ShooterRules::Call::Jump)) return;
    ForceSetPositionNotOwnerRpc.ToAllButOwner(position, bodyRotateY, headRotateX);
}

void PlayerNetworkShooter::ShowPosition(Vector3 position, float bodyRotateY, float headRotateX) {
    if (_replica) _replica->SI_ForceSetPosition(position, bodyRotateY, headRotateX);
}

// Messages to the owner, and the states that come of them

void PlayerNetworkShooter::RelayMessage(Sender sender, int32_t id, const Vectors& data) {
    // This object is the one who receives the message, and the sender is the attacker. The
    // attacker's rules judge it, since their weapons must pay for the effect.
    const Ref<PlayerNetworkShooter> attacker = FindInRoom(sender.client);
    if (!attacker) return;
    ShooterRules& rules = attacker->_rules;
    // Somebody who can't be hurt may still be pushed, and MayPush is told so, but they can't be
    // frozen. The id is compared first, so a message asks only its own rule, and one with another
    // id goes nowhere.
    const bool isPush = id == KnockBackMessage && rules.MayPush(OwnerClientId(), CanBeHurt(), data);
    const bool isFreeze = id == FreezeMessage && CanBeHurt() && rules.MayFreeze(OwnerClientId(), data);
    if (isPush || isFreeze) ReceiveRemoteMessageOwnerRpc.ToOwner(id, data);
}

void PlayerNetworkShooter::ReceiveMessage(int32_t id, const Vectors& data) {
    if (_owner) _owner->ReceiveMessage(id, data);
}

void PlayerNetworkShooter::AddChangePlayerState(const PlayerState& state) {
    // The list holds one entry for each Id: a state that is already there is replaced in its
    // place, and a new one goes to the end.
    const auto present = std::ranges::find(_playerStateData, state.Id, &PlayerStateNetworkDto::Id);
    if (present == _playerStateData.end()) return _playerStateData.Add(PlayerStateNetworkDto(state));
    _playerStateData.Set(size_t(present - _playerStateData.begin()), PlayerStateNetworkDto(state));
}

void PlayerNetworkShooter::RemovePlayerState(const PlayerState& state) {
    // The Id alone decides, whatever data the given state has. Removing a state that isn't there
    // does nothing.
    const auto present = std::ranges::find(_playerStateData, state.Id, &PlayerStateNetworkDto::Id);
    if (present != _playerStateData.end()) _playerStateData.RemoveAt(size_t(present - _playerStateData.begin()));
}

std::vector<PlayerState> PlayerNetworkShooter::GetPlayerStateArray() const {
    std::vector<PlayerState> states;
    for (const PlayerStateNetworkDto& state : _playerStateData) states.push_back(state.ToPlayerState());
    return states;
}
