/*
 * Two guns that shoot along rays. The Exogun keeps the common shot with its magazine and changes
 * only the direction and the setup of its bullet. The EnergyRifle drives its attack module
 * directly, spends no ammunition and goes straight into the pause after each shot.
 */
#include "game/weapons/kinds/guns/EnergyGuns.h"

#include "game/weapons/core/modules/AttackRayModules.h"
#include "game/weapons/kinds/bullets/InstantBullets.h"

using namespace engine;

namespace WeaponSpace {

// Exogun

void Exogun::Init(GunData&) {
    InitGun<AttackHitScanModule>(DataAs<ExogunData>());
    SwitchProfileWithAiming();
}

void Exogun::OnUpdate() {
    if (ReadReloadKey()) return;
    if (_input.attack.pressed && IsReady()) PlayAction([this] { ShootOnce(); });
    ReadAimButton();
    ReadInspectKey();
}

void Exogun::MakeAttack() { Fire(AttackM().LookDirection()); }

void Exogun::OnCreateBullet(Bullet& bullet) {
    const auto& data = DataAs<ExogunData>();
    auto& bolt = dynamic_cast<BulletExogun&>(bullet);
    // The bolt is set up before the base call, whose event then shows subscribers a finished
    // bullet. The owner multiplier replaces the 0 from the bolt's constructor.
    bolt.SetExplosionRadius(data.explodeRadius);
    bolt.SetOwnerDamageMultiplier(data.ownerDamageMultiplier);
    Gun::OnCreateBullet(bullet);
}

// EnergyRifle

void EnergyRifle::Init(WeaponKey key, std::shared_ptr<WeaponData> data) {
    WeaponOwner::Init(key, data);
    auto* gunData = dynamic_cast<GunData*>(data.get());
    // With the wrong data the rifle is left without its attack module and the auto attack profile
    // is not activated.
    if (!gunData) return Log::Error("Initialization data does not match the expected type GunData");

    auto& laser = SetAttackModule<AttackLaserModule>(BulletSupply(*gunData));
    // The path is known only once the beam has been cast, so it is sent from the module's event.
    // Two bounces make three points: both bounces and the end, without the start.
    laser.OnMakeAttackEvent.Subscribe(*this, [this](const HitLaserData& beam) {
        std::vector<Vector3> points = beam.hits;
        points.push_back(beam.endPoint);
        OutputAttackData(points);
    });
    SwitchProfileWithAiming();
    data->autoAttackProfile.SetActive(true);
}

void EnergyRifle::OnUpdate() {
    if (_input.attack.pressed && IsReady()) PlayAction([this] { Shoot(); });
    SetPreparingAction(_input.attack.pressed);
    ReadAimButton();
    ReadInspectKey();
}

void EnergyRifle::Shoot() {
    OutputStartAttak();
    AttackM().Attack();
    StartWeaponProcces(AfterAttackProcessSetting(), true);
}

}  // namespace WeaponSpace
