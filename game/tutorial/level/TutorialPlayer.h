// The scene's player as the steps need it: without a network, immortal, and never out of ammunition.
#pragma once

#include "engine/Engine.h"
#include "game/base/terms/WeaponId.h"

class OwnerShooterController;
class WeaponsController;
namespace engine {
class Rectangle;
}

class TutorialPlayer {
public:
    static constexpr int MainSlot = 0;
    static constexpr int GrenadeSlot = 3;
    static constexpr WeaponKey Loadout[] = {WeaponKey::SCAR, WeaponKey::P226, WeaponKey::Knife, WeaponKey::Grenade};

    explicit TutorialPlayer(OwnerShooterController& owner);
    TutorialPlayer(const TutorialPlayer&) = delete;

    engine::Task<> InitAsync(engine::Ref<engine::SceneObject> start, engine::CancellationToken cancellation);
    /// In the skins that the profile has selected.
    static std::vector<WeaponId> BuildLoadout();

    engine::Vector3 Position() const;
    float Yaw() const;
    WeaponKey CurrentWeapon() const;

    // These do nothing, or return none, while there is no weapon panel.
    static void SelectSlot(int slot);
    static engine::Ref<engine::Rectangle> GetSlotRect(int slot);

    void Freeze();
    void Dispose() { _attacks.End(); }

    engine::Event<> GrenadeThrown;

private:
    engine::Ref<OwnerShooterController> _owner;
    engine::Ref<WeaponsController> _weapons;
    engine::Subscription _attacks;
};
