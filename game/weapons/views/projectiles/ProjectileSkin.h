// How a weapon's skin reaches what it throws or places. Projectiles are pooled, so they wear a skin only while in use.
#pragma once

#include "engine/render/Renderer.h"
#include "game/base/inhouse/AddrUsageHandle.h"
#include "game/base/terms/WeaponKey.h"

class Weapon;
struct WeaponSkinData;

/// On a weapon: holds its skin and puts it on each projectile.
class WeaponProjectileSkin : public engine::Component {
public:
    static bool Supports(WeaponKey key);

    /// Follows the projectiles of a local weapon. A replica calls Apply itself.
    void Init(Weapon& weapon);
    void SetSkin(AddrUsageHandle<WeaponSkinData> handle) { _skinHandle = std::move(handle); }
    /// For the object of a bullet or of a jump pad.
    void Apply(engine::Ref<engine::SceneObject> target);

    void OnDestroy() override { _skinHandle.reset(); }

private:
    AddrUsageHandle<WeaponSkinData> _skinHandle;
    bool _isBound = false;
};

/// On a projectile's model: swaps its materials for a skin's, whole or not at all, until it is disabled.
class ProjectileSkinLease : public engine::Component {
public:
    /// Dresses the model of a bullet or a jump pad. False when the object has no model.
    static bool Dress(engine::SceneObject& target, const AddrUsageHandle<WeaponSkinData>& handle);

    void SetSkin(AddrUsageHandle<WeaponSkinData> handle, bool useWeaponMaterials);
    void ReleaseSkin();

    void OnDisable() override { ReleaseSkin(); }
    void OnDestroy() override { ReleaseSkin(); }

private:
    struct Part {
        engine::Ref<engine::MeshRenderer> renderer;
        std::vector<engine::MaterialRef> originalMaterials;
    };

    std::vector<Part> _parts;
    AddrUsageHandle<WeaponSkinData> _skinHandle;
};
