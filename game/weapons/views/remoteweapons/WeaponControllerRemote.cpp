/*
 * Holds another player's weapons, each as a pair of weapon and model, and shows one of them at a
 * time. Incoming attacks get a replay time and wait in _attacks, so that automatic fire keeps its
 * rhythm although messages arrive in clumps. Replay uses the weapon shown at that moment, so the
 * queue is played out before the weapon or the set changes, and also before a reload or death. The
 * latest weapon info is kept for whichever weapon is shown next.
 */
#include "game/weapons/views/remoteweapons/WeaponControllerRemote.h"

#include "engine/scene/Template.h"
#include "game/match/replicas/AnimationControllerRemote.h"
#include "game/match/rooms/NetworkRoom.h"
#include "game/profile/DataBase.h"
#include "game/weapons/core/WeaponStorege.h"
#include "game/weapons/core/data/GunData.h"
#include "game/weapons/core/models/WeaponAudio.h"
#include "game/weapons/views/remoteweapons/WeaponRemote.h"
#include "game/weapons/views/thirdperson/WeaponModelTPS.h"

using namespace engine;

namespace {

constexpr double longestWait = 0.05;  ///< the server relays every 33 ms, and lines add to that

/// From one shot of automatic fire to the next. 0 for slower weapons, whose rhythm nobody hears.
double ShotInterval(const WeaponData& data) {
    constexpr double slow = 0.2, untilNextFrame = 0.003;  // of the shooter, on average
    double interval = data.settings.timeBetweenAttack;
    if (const auto* rifle = dynamic_cast<const GunRifleData*>(&data)) interval = rifle->intervalBetweenShotsInQueue;
    if (const auto* revolver = dynamic_cast<const GunRevolverData*>(&data)) interval = revolver->heavyFireShotDelay;
    // An interval of 0.1 becomes 0.103 and one of 0.5 becomes 0. A rifle or revolver is judged by
    // its own shot delay instead of the general time between attacks.
    return interval < slow ? interval + untilNextFrame : 0;
}

}  // namespace

void WeaponControllerRemote::Entry::SetActive(bool enabled) const {
    if (!*this) return;
    enabled ? weapon->Show() : weapon->Hide();
    model->Object().SetActive(enabled);
}

void WeaponControllerRemote::Init(AnimationControllerRemote& animationRemote) { _animationRemote = animationRemote; }

const WeaponControllerRemote::Entry* WeaponControllerRemote::Shown() const {
    // The cast turns a negative index into a huge one, which fails the bounds check. An empty
    // entry also counts as nothing shown. The pointer leads into _weapons and is void once that
    // changes.
    return size_t(_currWeapIndex) < _weapons.size() && _weapons[_currWeapIndex] ? &_weapons[_currWeapIndex] : nullptr;
}

void WeaponControllerRemote::SetWeaponSet(std::vector<WeaponIdIndex> ids) {
    // Has to come first, as the waiting attacks need the old weapon.
    ReplayAttacks();
    DestroyWeapons();
    _currWeapIndex = 0;
    if (ids.empty()) return _animationRemote->SetUseGun(false);

    // Fists go to the end, so the indexes of the given weapons stay as they were.
    if (std::ranges::count(ids, WeaponKey::Fists, &WeaponIdIndex::weaponKey) == 0) ids.push_back({WeaponKey::Fists});
    // A weapon that can't be made still takes its place as an empty entry, or the indexes after it
    // would shift.
    for (const WeaponIdIndex& id : ids) _weapons.push_back(MakeEntry(id));
    ForceChangeWeapon(0);
}

WeaponControllerRemote::Entry WeaponControllerRemote::MakeEntry(const WeaponIdIndex& id) {
    const auto item = DataBase::StaticData().weaponStorege->GetWeaponItem(id.weaponKey);
    if (!item || !item->weaponTemplates.remote) return {};
    const Ref<WeaponModelTPS> model = WeaponModelTPS::Create(item->key, *_modelContainerL, *_modelContainerR);
    // The model is made before the weapon, so giving up here leaves no weapon object behind.
    if (!model) return {};
    model->SetSkin(id);

    WeaponRemote& weapon = *item->weaponTemplates.remote->Instantiate(&*_weaponContainer).Get<WeaponRemote>();
    weapon.Init(item->key, item->weaponData);
    weapon.SetAttackPoint(model->AttackPoint());
    weapon.SetWeaponAudio(_weaponAudio);
    weapon.OnChangeAttackHoldEvent.Subscribe(*this, [this](bool isHold) { _animationRemote->SetAttackHold(isHold); });
    model->Init(weapon);

    const Entry entry{weapon, model};
    entry.SetActive(false);
    return entry;
}

void WeaponControllerRemote::DestroyWeapons() {
    // The list is emptied first, so Shown() finds nothing while the objects are being destroyed.
    for (const Entry& entry : std::exchange(_weapons, {})) {
        if (entry.weapon) entry.weapon->Object().Destroy();
        if (entry.model) entry.model->Destroy();
    }
}

void WeaponControllerRemote::ChangeWeapon(int index, bool force) {
    if (force || index != _currWeapIndex) ForceChangeWeapon(index);
}

void WeaponControllerRemote::ForceChangeWeapon(int index) {
    if (_weapons.empty()) return;
    if (index < 0 || size_t(index) >= _weapons.size()) {
        return Log::Error(
            "Impossible to change the weapon to index: {}, since there are no weapons with this index. "
            "Total weapons: {}",
            index, _weapons.size());
    }
    // Shots fired with the old weapon would otherwise be replayed by the new one, or find none
    // shown at all.
    ReplayAttacks();
    // Stores the new index and hides the entry at the old one: going from 0 to 2 hides 0, after
    // which Shown() gives 2.
    _weapons[std::exchange(_currWeapIndex, index)].SetActive(false);
    if (const Entry* entry = Shown()) {
        entry->SetActive(true);
        // Info that arrived while another weapon was shown reached only that one, so it is passed
        // on here.
        entry->weapon->UpdateWeaponInfo(_weaponInfo);
        _animationRemote->SetWeaponAnimationSet(entry->model->animationSet);
    }
    _animationRemote->SetUseGun(IsHaveWeapon());
}

void WeaponControllerRemote::SetWeaponInfo(const WeaponInfo& info) {
    _weaponInfo = info;
    if (const Entry* entry = Shown()) entry->weapon->UpdateWeaponInfo(info);
}

void WeaponControllerRemote::Attack(WeaponKey source, int32_t attackId, const Attacker& bulletKey,
                                    std::span<const Vector3> vectors) {
    const Entry* entry = Shown();
    // An attack from a weapon that isn't the one shown is dropped, not played by the wrong weapon.
    if (!entry || entry->weapon->Key() != source) return;
    const double now = Time::Now();
    // With the last shot at 10.000 and an interval of 0.103, a shot arriving at 10.060 is played
    // at 10.103. One arriving at 10.020 is held only until 10.070, the longest wait, and one after
    // a pause plays at once. The times never decrease, so the queue stays sorted.
    _lastAttackTime = std::clamp(_lastAttackTime + ShotInterval(entry->weapon->Data()), now, now + longestWait);
    _attacks.push_back({_lastAttackTime, attackId, bulletKey, {vectors.begin(), vectors.end()}});
    ReplayAttacks(now);
}

void WeaponControllerRemote::ReplayAttacks(double until) {
    while (!_attacks.empty() && _attacks.front().time <= until) {
        // Taken out of the queue before it is played, so that a nested call can't play it again.
        const TimedAttack attack = std::move(_attacks.front());
        _attacks.pop_front();
        Replay(attack);
    }
}

void WeaponControllerRemote::Replay(const TimedAttack& attack) {
    // Shown() can't be null here as long as attacks are queued only for a shown weapon and played
    // out before it changes.
    WeaponRemote& weapon = *Shown()->weapon;
    const auto& vectors = attack.vectors;
    // A portal shot without a surface opens no portal, so the room has no object for it.
    const bool isMissedPortalShot =
        weapon.Key() == WeaponKey::PortalGun && vectors.size() == 4 && Same(vectors[2], Zero);
    // The projectile of a room weapon comes as a room object, so a full attack here would show it
    // twice.
    if (isMissedPortalShot || !NetworkRoom::IsRoomWeapon(weapon.Key())) {
        weapon.Attack(attack.attackId, attack.bulletKey, vectors);
    } else {
        weapon.PlayRoomAttack();
    }
    _animationRemote->Attack(attack.attackId);
}

void WeaponControllerRemote::Recharge() {
    // Shots fired before the reload are played before it.
    ReplayAttacks();
    if (const Entry* entry = Shown()) entry->weapon->Reload();
}

void WeaponControllerRemote::Die() {
    ReplayAttacks();
    _weaponAudio->StopHandling();
    if (const Entry* entry = Shown()) {
        entry->model->SetActiveDrop(true);
        entry->weapon->SetMute(true);
    }
}

void WeaponControllerRemote::Revive() {
    // Or a reload would go on in the new life. A duel's next round also revives the living.
    _weaponAudio->StopHandling();
    _animationRemote->ChangeWeapon();
    // Covers the whole set and not just the weapon shown, since another may have been in hand at
    // the time of death.
    for (const Entry& entry : _weapons) {
        if (!entry) continue;
        entry.model->SetActiveDrop(false);
        entry.model->Reset();
        entry.weapon->SetMute(false);
    }
}
