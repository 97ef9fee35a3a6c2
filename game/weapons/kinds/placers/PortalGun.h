// Keeps a pair of linked portals. Each button shoots one of them, which opens where the beam arrives.
#pragma once

#include "game/weapons/kinds/placers/Placer.h"

#include <array>

class PortalGunOwnerPortal;
struct PortalGunSkinData;

namespace WeaponSpace {

class PortalGun : public Placer {
public:
    enum class ShootMode { One = 0, Two = 1 };

    // Set by the scene
    const engine::Template* _playerPortalTemplate = nullptr;  ///< carries a PortalGunOwnerPortal
    std::shared_ptr<PortalGunSkinData> _defaultPortalSkin;

    void Init(WeaponKey key, std::shared_ptr<WeaponData> data) override;
    void SetSkinData(AddrUsageHandle<WeaponSkinData> skin) override;
    void Shoot(ShootMode mode);
    engine::SpriteRef GetPortalImage(int index) const;

    engine::Event<bool> OnChangeAltAttackEvent;  ///< never raised: both portals are shot in the same way

    void OnUpdate() override;
    void OnDestroy() override;

private:
    void OnCreateBulletHandler(Bullet& bullet) override;
    void OnMakeAttackHandler(const HitToGroundData& hit) override;
    void SetRoomNetworkIndex(int index) override;
    void ClearRoomPlacement() override;
    void OpenPortal(int slot, const HitToGroundData& hit, uint32_t attackIndex);

    std::array<engine::Ref<PortalGunOwnerPortal>, 2> _portals;
    std::shared_ptr<PortalGunSkinData> _portalSkin;
    ShootMode _lastShootMode = ShootMode::One;
    int _portalNetworkIndex = 0;  ///< of the first portal; the second has the next one
};

}  // namespace WeaponSpace
