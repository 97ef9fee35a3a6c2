// Other players' jump pad placers and portal guns. In a networked room the pad and the portals come as room objects
// instead (see RoomWeaponObjectFactory), and only portal shots that miss are replayed here.
#pragma once

#include "game/skins/WeaponSkinData.h"
#include "game/weapons/kinds/hits/HitRecords.h"
#include "game/weapons/views/remoteweapons/WeaponRemote.h"

class JumpPad;
class PortalModel;
struct JumpPadPlacerData;

class JumpPadPlacerRemote : public LaunchingWeaponRemote {
public:
    /// Inactive until it is placed.
    static JumpPad& MakePad(const JumpPadPlacerData& data, engine::SceneObject* parent);

    void Init(WeaponKey key, std::shared_ptr<WeaponData> data) override;
    /// The pad's forward direction, position and up direction, then its network index as x.
    void Attack(int32_t attackId, const Attacker& attackKey, Vectors vectors) override;
    void OnDestroy() override;

private:
    engine::Ref<JumpPad> _jumpPad;
};

class PortalGunRemote : public LaunchingWeaponRemote {
public:
    // Set by the scene
    const engine::Template* _portalPrefab = nullptr;
    std::shared_ptr<const PortalGunSkinData> _defaultPortalSkin;

    // The room's factory makes its portals in the same way.
    /// Inactive until it is opened.
    PortalModel& MakePortal(engine::SceneObject* parent) const;
    void Open(PortalModel& portal, const engine::Vector3& position, const engine::Vector3& normal,
              const WeaponSkinData* skin) const;

    void Init(WeaponKey key, std::shared_ptr<WeaponData> data) override;
    void SetSkinData(AddrUsageHandle<WeaponSkinData> skin) override;
    /// Start, end and surface normal, then the portal's slot as x and the pair's first network index as y.
    void Attack(int32_t attackId, const Attacker& attackKey, Vectors vectors) override;
    void OnDestroy() override;

private:
    engine::SpriteRef GetPortalImage(const WeaponSkinData* skin) const;
    void OnOpenPortal(int portalIndex, const WeaponSpace::HitToGroundData& hitData);

    AddrUsageHandle<WeaponSkinData> _portalSkinHandle;
    std::array<engine::Ref<PortalModel>, 2> _portals;
};
