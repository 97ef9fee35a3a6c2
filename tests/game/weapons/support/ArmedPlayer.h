// The local player with real weapons on an empty floor, facing along z, and things to shoot at.
#pragma once

#include "game/character/OwnerController.h"
#include "game/character/OwnerShooterController.h"
#include "game/weapons/core/WeaponsController.h"
#include "game/weapons/kinds/hits/HitBox.h"
#include "tests/game/support/Stage.h"

namespace engine::test {

/// A target that only counts hits.
struct Victim : Component {
    std::vector<Damage> hits;
    float Total() const;
};

class ArmedPlayer : public testing::Test {
protected:
    static constexpr double frame = 1.0 / 60;

    /// What the player's weapons sent to the others.
    struct Output {
        int attackId;
        uint32_t index;
        std::vector<Vector3> vectors;
        double time;
    };

    ArmedPlayer() { NewScene(); }
    void TearDown() override { EXPECT_THAT(log.Errors(), testing::IsEmpty()); }

    void NewScene();
    /// The first one is in hand and ready afterwards.
    WeaponOwner& Carry(const std::vector<WeaponKey>& keys);
    template <class Kind = WeaponOwner>
    Kind& Equip(WeaponKey key) {
        return dynamic_cast<Kind&>(Carry({key}));
    }
    WeaponOwner& Weapon() const { return *weapons->CurrentWeapon(); }
    ::Ammo& Ammo() const { return dynamic_cast<IHaveAmmo&>(Weapon()).Ammo(); }
    OwnerController& Body() const { return player->OwnerController(); }
    static Vector3 Eye();
    void Look(float yaw, float pitch);

    /// Wide enough for any spread, with its front this far ahead and its middle at eye level.
    Victim& AddVictim(float distance);
    Victim& AddVictim(const Vector3& middle, const Vector3& size);
    static SceneObject& AddWall(const Vector3& middle, const Vector3& size);

    // The buttons. Each change takes a frame.
    void Hold(bool attack, bool alt = false);
    void Release() { Hold(false); }
    void Tap(bool alt = false);
    void PressReload();
    /// Guns fire while the button is down, throws leave when it goes up. `sent` then holds this attack alone.
    void AttackOnce();

    void Wait(double seconds) { stage.frames.Run(int(std::ceil(seconds / frame)), frame); }
    bool WaitUntil(const std::function<bool()>& condition, double atMost = 10) {
        return stage.frames.RunUntil(condition, atMost, frame);
    }
    bool WaitFor(WeaponState state) {
        return WaitUntil([&] { return Weapon().State() == state; });
    }

    Stage stage;
    LogRecorder log;
    Ref<OwnerShooterController> player;
    Ref<WeaponsController> weapons;
    std::vector<Output> sent;
    bool mayRun = true;

private:
    void Send(const InputWeapons& input);

    InputWeapons _held;
};

}  // namespace engine::test
