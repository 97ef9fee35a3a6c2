/*
 * Shoots two linked portals, one for each button, and keeps both objects for the life of the
 * weapon. Shoot records the mode, the module's handlers copy it into the beam and the outgoing
 * attack data, and the beam's event later opens the matching portal. A skin or a new room index is
 * applied to both portals at once.
 */
#include "game/weapons/kinds/placers/PortalGun.h"

#include "engine/math/Random.h"
#include "game/match/rooms/NetworkRoom.h"
#include "game/skins/WeaponSkinData.h"
#include "game/weapons/core/data/GunData.h"
#include "game/weapons/core/modules/AttackModule.h"
#include "game/weapons/kinds/placers/PlacerBullets.h"
#include "game/weapons/views/effects/Portals.h"

using namespace engine;

namespace WeaponSpace {

void PortalGun::Init(WeaponKey key, std::shared_ptr<WeaponData> data) {
    Placer::Init(key, std::move(data));
    const auto& gun = DataAs<GunData>();
    InitPlacer(gun.bullets.owner, gun.poolCapacity);

    for (auto& portal : _portals) {
        portal = _playerPortalTemplate->Instantiate().Get<PortalGunOwnerPortal>();
        portal->Init();
    }
    // Linked in both directions, so each portal knows the other. Both must exist first.
    _portals[0]->Link(*_portals[1]);
    _portals[1]->Link(*_portals[0]);
    // Above those of jump pads, and low enough to travel exactly in a float.
    SetRoomNetworkIndex(2 * Random::Shared().Range(5'000'001, 8'000'000));
}

void PortalGun::OnDestroy() {
    Placer::OnDestroy();
    for (auto& portal : _portals) {
        if (portal) portal->Object().Destroy();
    }
}

// The skin

void PortalGun::SetSkinData(AddrUsageHandle<WeaponSkinData> skin) {
    // A skin of another type gives null here, and the default images are used.
    _portalSkin = std::dynamic_pointer_cast<PortalGunSkinData>(skin);
    for (int slot : {0, 1}) {
        if (_portals[slot]) _portals[slot]->SetImage(GetPortalImage(slot));
    }
}

SpriteRef PortalGun::GetPortalImage(int index) const {
    SpriteRef image = _portalSkin ? _portalSkin->GetPlayerPortal(index) : nullptr;
    // The fallback works per image: a skin with only one portal image keeps it, and the other
    // comes from the default.
    return image ? image : _defaultPortalSkin->GetPlayerPortal(index);
}

// Shooting

void PortalGun::OnUpdate() {
    if (!IsReady()) return;
    if (_input.attack.pressDown) {
        // If both buttons go down in the same frame, the first portal wins.
        Shoot(ShootMode::One);
    } else if (_input.altAction.pressDown) {
        Shoot(ShootMode::Two);
    }
    ReadInspectKey();
}

void PortalGun::Shoot(ShootMode mode) {
    // Set before the attack, because the handlers for the bullet and the attack data read it.
    _lastShootMode = mode;
    AttackM().Attack();
    OutputStartAttak();
}

void PortalGun::OnCreateBulletHandler(Bullet& bullet) {
    auto& beam = dynamic_cast<BulletPortalGun&>(bullet);
    beam.SetPortalIndex(int(_lastShootMode));
    // The attack index is copied, since further shots may be fired before this beam arrives.
    beam.OnOpenPortalEvent.Subscribe(*this, [this, index = beam.attackIndex](int slot, const HitToGroundData& hit) {
        OpenPortal(slot, hit, index);
    });
}

void PortalGun::OnMakeAttackHandler(const HitToGroundData& hit) {
    OutputAttackData({hit.startPoint, hit.endPoint, hit.normal, {int(_lastShootMode), _portalNetworkIndex, 0}},
                     MainAttackId, AttackModule::LastAttackIndex());
}

void PortalGun::OpenPortal(int slot, const HitToGroundData& hit, uint32_t attackIndex) {
    // A beam that hit nothing leaves its portal as it was.
    if (!hit.IsHited() || !_portals[slot]) return;
    _portals[slot]->SetupPortal(slot, hit.endPoint, hit.normal, GetPortalImage(slot));
    _portals[slot]->SetActive(true);
    if (auto room = CurrentObjectRoom()) {
        room->ActivateRoomPortalServerRpc(attackIndex, room->roomVariantIndex.Value(), RoomObjectEpoch());
    }
}

// The room

void PortalGun::SetRoomNetworkIndex(int index) {
    _portalNetworkIndex = index;
    for (int slot : {0, 1}) {
        // An index of 10'000'002 gives the portals 10'000'002 and 10'000'003. The even start in
        // Init keeps the pairs drawn there from overlapping by just one.
        if (_portals[slot]) _portals[slot]->SetNetworkIndex(index + slot);
    }
}

void PortalGun::ClearRoomPlacement() {
    for (auto& portal : _portals) {
        if (portal) portal->SetActive(false);
    }
}

}  // namespace WeaponSpace
