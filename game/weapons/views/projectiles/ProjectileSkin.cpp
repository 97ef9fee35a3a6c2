/*
 * Carries a weapon's skin to its projectiles and takes it off again when they are disabled. The
 * weapon side listens for new bullets and picks the object to dress; the model side swaps the
 * materials. A lease records the original materials once, checks the whole skin against them, and
 * only then changes a renderer. Its skin handle is kept for as long as the skin is worn.
 */
#include "game/weapons/views/projectiles/ProjectileSkin.h"

#include "game/skins/WeaponSkinData.h"
#include "game/weapons/core/WeaponOwner.h"
#include "game/weapons/core/modules/AttackModule.h"
#include "game/weapons/kinds/placers/PlacerBullets.h"
#include "game/weapons/views/projectiles/BulletView.h"
#include "game/world/interaction/JumpPad.h"

using namespace engine;
using WeaponSpace::Bullet;
using WeaponSpace::BulletJumpPadPlacer;

bool WeaponProjectileSkin::Supports(WeaponKey key) {
    using enum WeaponKey;
    constexpr WeaponKey supported[] = {Grenade, Molotov, SmokeGrenade, JumpPadPlacer, Bow, SubspaceTripmine};
    return std::ranges::count(supported, key) > 0;
}

void WeaponProjectileSkin::Init(Weapon& weapon) {
    auto* owner = dynamic_cast<WeaponOwner*>(&weapon);
    auto* spawner = owner ? dynamic_cast<IBulletSpawner*>(owner->GetModule<AttackModule>()) : nullptr;
    // The flag is set only once a spawner is found, thanks to the short circuit, so a failed Init
    // can be repeated while a successful one never subscribes twice.
    if (!spawner || std::exchange(_isBound, true)) return;
    spawner->OnCreateBulletEvent.Subscribe(*this, [this](Bullet& bullet) {
        auto* placing = dynamic_cast<BulletJumpPadPlacer*>(&bullet);
        if (!placing) return Apply(bullet.Object());
        // For a jump pad placer the skin goes on the pad, not on the bullet that places it;
        // without a pad nothing is dressed.
        if (auto pad = placing->Pad()) Apply(pad->Object());
    });
}

void WeaponProjectileSkin::Apply(Ref<SceneObject> target) {
    if (target && _skinHandle && !ProjectileSkinLease::Dress(*target, _skinHandle)) {
        Log::Error("[WeaponProjectileSkin] Apply: Projectile model is missing on '{}'.", target->name);
    }
}

bool ProjectileSkinLease::Dress(SceneObject& target, const AddrUsageHandle<WeaponSkinData>& handle) {
    const bool isPad = target.Get<JumpPad>() != nullptr;
    Ref<SceneObject> model = target;
    if (!isPad) {
        Ref<BulletView> view = target.GetInChildren<BulletView>(true);
        model = view ? view->_model : nullptr;
    }
    // The lease sits on the model and is reused, so a pooled projectile keeps its record of
    // original materials between launches.
    if (model) model->GetOrAdd<ProjectileSkinLease>().SetSkin(handle, isPad);
    return model != nullptr;
}

void ProjectileSkinLease::SetSkin(AddrUsageHandle<WeaponSkinData> handle, bool useWeaponMaterials) {
    if (!handle) return;
    // Recorded only the first time, while the renderers still wear their own materials.
    if (_parts.empty()) {
        for (auto& renderer : Object().GetAllInChildren<MeshRenderer>(true)) {
            _parts.push_back({renderer, renderer->sharedMaterials});
        }
    }
    // Runs before the checks, so a skin that is absent or does not fit leaves the projectile in
    // its original look, not in the previous skin.
    ReleaseSkin();
    const auto& groups = useWeaponMaterials ? handle->skinRenderMaterials : handle->bulletSkinRenderMaterials;
    if (groups.empty()) return;

    // A single group serves every renderer; otherwise groups and renderers pair by index. For
    // three renderers, one group or three will do, but two are refused below.
    auto materialsOf = [&](size_t part) -> auto& { return groups[groups.size() == 1 ? 0 : part].materials; };
    if (_parts.empty() || (groups.size() != 1 && groups.size() != _parts.size())) {
        return Log::Error(
            "[ProjectileSkinLease] SetSkin: Skin '{}' does not match the projectile renderer groups on '{}'.",
            handle->key, Object().name);
    }
    // All parts are checked before the first is changed, so a mismatch in a later one cannot leave
    // the model half dressed.
    for (size_t i = 0; i < _parts.size(); ++i) {
        if (materialsOf(i).empty() || materialsOf(i).size() != _parts[i].originalMaterials.size()) {
            return Log::Error("[ProjectileSkinLease] SetSkin: Skin '{}' does not match the material slots on '{}'.",
                              handle->key, _parts[i].renderer->Object().name);
        }
    }
    for (size_t i = 0; i < _parts.size(); ++i) _parts[i].renderer->sharedMaterials = materialsOf(i);
    // Moved last, because groups refers to data reached through this handle.
    _skinHandle = std::move(handle);
}

void ProjectileSkinLease::ReleaseSkin() {
    for (const Part& part : _parts) {
        // Renderers may already be gone when this runs from OnDestroy. Repeated calls merely write
        // the originals again.
        if (part.renderer) part.renderer->sharedMaterials = part.originalMaterials;
    }
    _skinHandle.reset();
}
