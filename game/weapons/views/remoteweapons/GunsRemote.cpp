/*
 * Replays the shots of other players' guns. Attack picks the directions out of the received
 * vectors, and Trace sends one bullet per direction from the muzzle to the point that Target
 * finds; the energy rifle instead launches a single bullet along a series of points. The minigun
 * keeps a spin-up share, which OnUpdate moves towards the state last given to UpdateWeaponInfo and
 * from which it picks the sound.
 */
#include "game/weapons/views/remoteweapons/GunsRemote.h"

#include "game/base/inhouse/FrameShare.h"
#include "game/weapons/core/data/GunData.h"
#include "game/weapons/core/models/WeaponAudio.h"
#include "game/weapons/kinds/hits/Expandings.h"
#include "game/weapons/views/pools/ScenePools.h"
#include "game/weapons/views/remotebullets/RayBulletsRemote.h"

using namespace engine;
using WeaponSpace::Expandings;

void TraceGunRemote::Trace(Vectors directions) {
    const Vector3 start = AttackPoint();
    for (const Vector3& direction : directions) {
        auto& bullet = GetBullet<BulletHitScanRemote>(start);
        const auto target = Target(direction);
        // Where the ray meets nothing there is no point to aim at, so the bullet takes the plain
        // direction from the muzzle.
        target ? bullet.LaunchAt(*target) : bullet.Launch({&direction, 1});
    }
}

std::optional<RaycastHit> TraceGunRemote::Target(const Vector3& direction) const {
    auto hits = Physics::RaycastAll(Object().Position(), direction, Physics::Endless, Expandings::BulletRayCastMask(),
                                    TriggerQuery::Include);
    // The loop below relies on the nearest hit coming first.
    std::ranges::sort(hits, {}, &RaycastHit::distance);
    const auto shooter = Object().GetInParents<HitBoxesOwner>();
    std::optional<RaycastHit> target;
    for (const RaycastHit& hit : hits) {
        const Ref<HitBox> box = HitBox::Of(hit.collider);
        // The ray starts at the shooter, whose own hit boxes may lie in its way.
        if (box && box->Owner() == shooter) continue;
        target = hit;
        // With a body at 10 m and a wall at 25 m, an AWP overwrites the body with the wall and
        // stops there; other guns stop at the body. If nothing follows the last body, that body
        // stays the target.
        if (!box || Key() != WeaponKey::AWP) break;
    }
    return target;
}

void TraceGunRemote::Attack(int32_t, const Attacker&, Vectors vectors) {
    OnAttackEvent.Raise();
    if (!vectors.empty()) Trace(vectors.first(1));
}

void GunStandardRemote::Init(WeaponKey key, std::shared_ptr<WeaponData> data) {
    TraceGunRemote::Init(key, std::move(data));
    const auto& gun = DataAs<GunData>();
    // The record was moved into the base Init, so it is read back through DataAs, and only after
    // that call.
    _reservations.push_back(BulletPool::Instance()->ReserveHitMarks(gun.bullets.remote, gun));
}

void GunStandardRemote::Attack(int32_t attackId, const Attacker& attackKey, Vectors vectors) {
    OnAttackEvent.Raise();
    // Exactly one direction is expected. Zero or several are logged and leave no trace, though the
    // attack event has already been raised.
    if (vectors.size() == 1) return Trace(vectors);
    Json data = Json::array();
    for (const Vector3& vector : vectors) data.push_back({{"x", vector.x}, {"y", vector.y}, {"z", vector.z}});
    Log::Error(
        "Data set does not match the expected format for 'Attack' in 'GunStandardRemote': \nId:{} \nKey:{} \nData'{}'",
        attackId, attackKey.ToString(), ToText(data));
}

void GunShootInPatternRemote::Attack(int32_t, const Attacker&, Vectors vectors) {
    OnAttackEvent.Raise();
    // Nine vectors make eight traces, each with its own raycast. The check matters because an
    // empty span has no subspan from 1.
    if (!vectors.empty()) Trace(vectors.subspan(1));
}

void EnergyRifleRemote::Attack(int32_t, const Attacker&, Vectors vectors) {
    // The muzzle as seen here comes first, so points[0] exists even when no vectors arrive.
    std::vector points{AttackPoint()};
    points.insert(points.end(), vectors.begin(), vectors.end());
    OnAttackEvent.Raise();
    GetBullet(points[0]).Launch(points);
}

// Minigun

void MinigunRemote::OnUpdate() {
    using enum AudioWarmingUpState;
    // The ends of the range are tested before the direction: at 1 the loop goes on until the share
    // has really dropped, and at 0 the start sound waits for the first step up.
    Sound(_warmingUpProgress >= 1   ? Overheated
          : _warmingUpProgress <= 0 ? CooledDown
          : _isWarmingUp            ? HeatingUp
                                    : CoolingDown);
    const float step = FrameShare(DataAs<GunMinigunData>().warmingUpTime);
    _warmingUpProgress = MoveTowards(_warmingUpProgress, _isWarmingUp ? 1 : 0, step);
}

void MinigunRemote::Sound(AudioWarmingUpState state) {
    // Stores the new state and compares the old one, so a sound starts only on a change and not on
    // every update.
    if (state == std::exchange(_audioWarmingUpState, state)) return;
    _audioWarmingUp->Stop();
    // After a reversal the opposite sound continues from the matching point.
    switch (state) {
        case AudioWarmingUpState::CooledDown: return;
        case AudioWarmingUpState::HeatingUp: return Play("WarmingUpStart", false, _warmingUpProgress);
        case AudioWarmingUpState::Overheated: return Play("WarmingUpLoop", true, 0);
        // If the spin-up is broken off at 0.3, a stop clip of 2 seconds starts at 0.7 of its
        // length, which is 1.4 seconds.
        case AudioWarmingUpState::CoolingDown: return Play("WarmingUpStop", false, 1 - _warmingUpProgress);
    }
}

void MinigunRemote::Play(std::string_view key, bool loop, float fromShare) {
    const WeaponAudioSetting* sound = _weaponAudio->FindAudioSetting(key);
    if (!sound || !sound->clip) return;
    GetClipSetting(*sound).SetInAudio(*_audioWarmingUp);
    _audioWarmingUp->AudioSource().loop = loop;
    _audioWarmingUp->Play();
    _audioWarmingUp->AudioSource().SetPlayTime(float(sound->clip->length) * fromShare);
}

void MinigunRemote::OnDisable() {
    // The gun starts from a standstill when enabled again. WeaponControllerRemote passes on the
    // weapon info after Show, which sets _isWarmingUp anew.
    _audioWarmingUpState = AudioWarmingUpState::CooledDown;
    _warmingUpProgress = 0;
    _isWarmingUp = false;
}
