// Every projectile and effect, at a few moments of its life: NAME-1.png, NAME-2.png and so on.
#include "content/places/Blocks.h"
#include "content/places/Paints.h"
#include "content/places/Sky.h"
#include "content/weapons/projectiles/Pools.h"
#include "engine/render/cameras/Camera.h"
#include "game/weapons/core/WeaponStorege.h"
#include "game/weapons/core/data/GunData.h"
#include "game/weapons/kinds/bullets/BulletMolotov.h"
#include "game/weapons/kinds/bullets/BulletSubspaceTripmine.h"
#include "game/weapons/kinds/bullets/FiredBullets.h"
#include "game/weapons/kinds/bullets/Grenades.h"
#include "game/weapons/kinds/bullets/InstantBullets.h"
#include "game/weapons/kinds/placers/PlacerBullets.h"
#include "game/weapons/views/pools/ScenePools.h"
#include "tests/demo/view/Viewer.h"

namespace engine::test {

namespace {

using namespace WeaponSpace;
using enum WeaponKey;

// Launches projectiles and effects one by one in a small walled yard and saves each at set
// moments. Each entry of samples names a picture, the distance of the wall, the moments and a
// launcher; the view at the end loads a fresh yard for an entry, launches it and steps time in
// sixtieths of a second. The launchers share a chain: DataOf finds a weapon's data, Take draws a
// prepared bullet from its pool, and Fire and Throw add ballistics or force and launch it.
constexpr Vector3 eye{0, 1.7f, 0}, muzzle{0.3f, 1.45f, 0.8f};

// The cast is to a reference, so asking for a data type the weapon does not have throws
// std::bad_cast.
template <class Data>
const Data& DataOf(WeaponKey key) {
    return dynamic_cast<const Data&>(*DataBase::StaticData().weaponStorege->GetWeaponItem(key)->weaponData);
}

// Hands out a bullet that is initialised but not yet launched. The weapon's own data names the
// pool's prototype, so the pools must have been added first. Data has to fit the weapon: guns use
// the default, Throw passes ProjectileData.
template <class Kind, class Data = GunData>
Kind& Take(WeaponKey key, const Vector3& position = muzzle) {
    Kind& bullet = BulletPool::Instance()->GetPool<Kind>(*DataOf<Data>(key).bullets.owner).Get(position, Identity);
    bullet.Init(std::make_shared<Attack>());
    bullet.EnableNetworkTracking(1);
    return bullet;
}

// Ballistics are set before the launch that uses them. The bullet comes back already flying, so
// what callers chain on, such as a colour, is applied after launch but still within the same
// frame.
template <class Kind>
Kind& Fire(WeaponKey key, const Vector3& direction = Forward, const Vector3& from = muzzle) {
    Kind& bullet = Take<Kind>(key, from);
    bullet.SetBallisticSettings(*DataOf<GunData>(key).settings.template GetSetting<WSettings::Ballistic>());
    bullet.Launch(direction);
    return bullet;
}

// For projectiles thrown by force and not by ballistics. The direction is tilted upwards, so they
// fly in an arc.
template <class Kind>
Kind& Throw(WeaponKey key, float force = 7) {
    Kind& bullet = Take<Kind, ProjectileData>(key);
    bullet.SetForce(force);
    bullet.Launch({0, 0.3f, 1});
    return bullet;
}

// Shifts only x and y, so the ray always goes forward. A spread of 0.3 lands at most about 0.9 off
// centre on a wall 3 away.
Vector3 Scattered(float spread) { return Forward + Vector3(Random::Shared().InCircle() * spread, 0); }

// Dereferences the hit without a test, so the direction must meet something solid; the launchers
// here aim at the yard's wall.
HitScanData Ray(const Vector3& direction) {
    const RaycastHit hit = *Physics::Raycast(eye, direction);
    return {eye, hit.point, hit.normal, true};
}

struct Sample {
    const char* name;
    float wall;  ///< how far it is
    // Seconds since the launch was scheduled, in rising order, because time only moves forward
    // between pictures.
    std::vector<double> moments;
    // A plain function pointer, so a launcher cannot capture anything and takes all it needs from
    // the helpers above.
    void (*launch)();
};

// clang-format off
const Sample samples[] = {
    {"Trace", 14, {0.03, 0.05, 0.12}, [] { Take<BulletHitScan>(SCAR).Launch(Ray(Forward)); }},
    {"Holes", 3, {0.08, 0.2, 2}, [] {
         for (int i = 0; i < 9; ++i) Take<BulletHitScan>(SCAR).Launch(Ray(Scattered(0.3f)));
     }},
    {"Sniper", 20, {0.05, 0.2, 0.35}, [] {
         const HitScanData ray = Ray(Forward);
         Take<BulletHitScanThrough>(AWP).Launch({eye, ray.endPoint, {{ray.normal}}});
     }},
    {"Exo", 9, {0.03, 0.13, 0.35}, [] {
         auto& bolt = Take<BulletExogun>(ExoGun);
         // Set ahead of Launch, because a ray's hit is already known when it is launched.
         bolt.SetExplosionRadius(DataOf<ExogunData>(ExoGun).explodeRadius);
         bolt.Launch(Ray(Forward));
     }},
    {"Beam", 9, {0.03, 0.12, 0.25}, [] { Take<BulletLaser>(EnergyRifle).Launch({muzzle, {-4, 0, 5}, {{0, 1.7f, 9}}}); }},
    {"Portal", 14, {0.03, 0.06, 0.1}, [] { Take<BulletToGround>(PortalGun).Launch({eye, {0, 1.7f, 14}}); }},
    {"Rocket", 12, {0.25, 0.48, 0.9}, [] { Fire<BulletRPG>(RPG, {1, 0, 2}, {-5, 1.5f, 2}).SetExplosionAttack(nullptr); }},
    {"Dud", 3, {0.04, 0.3, 1.5}, [] { Fire<BulletRPG>(RPG).SetExplosionSettings(1, 0, 9); }},
    {"Shell", 10, {0.12, 0.45, 0.7}, [] { Fire<BulletGrenadeLauncher>(GrenadeLauncher, {0, 0.1f, 1}); }},
    {"Paint", 4, {0.04, 0.16, 2}, [] {
         for (int i = 0; i < 6; ++i) {
             // Hues run from 0 to 5/6, so no two of the six share a colour; a hue of 1 would be
             // red again.
             Fire<BulletPaintball>(PaintballGun, Scattered(0.4f)).SetColor(Color::Hsv(i / 6.f, 0.85f, 1));
         }
     }},
    {"Frost", 7, {0.1, 0.24, 0.45}, [] { Fire<BulletFreezeRay>(FreezeRay, {1, 0, 2}, {-3, 1.5f, 1}); }},
    {"Arrow", 3, {0.04, 0.07, 1}, [] { Fire<BulletBow>(Bow, {1, 0, 1}, {-2, 1.5f, 1}); }},
    {"Stone", 4, {0.06, 0.14, 0.2}, [] { Fire<BulletSlingshot>(Slingshot, {1, 0, 2}, {-1, 1.5f, 1}).SetBounciness(0.8f); }},
    {"Grenade", 14, {0.15, 1.62, 2}, [] { Throw<BulletExplosiveGrenade>(Grenade).ActivateTimer(1.5f); }},
    {"Flash", 14, {0.15, 1.35, 1.7}, [] { Throw<BulletFlashGrenade>(FlashGrenade).InitFlash(0.5f, {}); }},
    {"Smoke", 16, {0.15, 4, 5.9}, [] {
         const auto& data = DataOf<SmokeGrenadeData>(SmokeGrenade);
         Throw<BulletSmokeGrenade>(SmokeGrenade, 10).SetValues(data.smokeRadius, 4, data.smokeDensityCurve);
     }},
    {"Molotov", 14, {0.15, 1, 3}, [] {
         const auto& data = DataOf<MolotovData>(Molotov);
         // The burning ground is made of pooled fragments, so the bullet is given their pool along
         // with the flame settings.
         Throw<BulletMolotov>(Molotov).Init(data.flameSettings,
                                            CommonPool::Instance()->GetPool<FlameFragment>(*data.flameFragmentOwner));
     }},
    {"Mine", 14, {0.15, 1.9, 2.15}, [] {
         auto& mine = Throw<BulletSubspaceTripmine>(SubspaceTripmine, 4);
         // Longer than the last moment, 2.15, so arming does not end while pictures are taken.
         mine.SetArmingDuration(9);
         // The mine is passed as a parameter, not captured: the lambda object is gone after this
         // statement, while parameters live on in the coroutine.
         [](Ref<BulletSubspaceTripmine> mine) -> Task<> {
             // Falls between the moments 1.9 and 2.15, so one picture shows the mine whole and the
             // next its explosion.
             co_await Delay(2);
             // The reference is tested again because the mine may have gone during the wait.
             if (mine) mine->Explode();
         }(mine).Forget();
     }},
    {"Gem", 14, {0.15, 0.4, 0.9}, [] { Throw<BulletPortalGem>(PortalGem); }},
};
// clang-format on

void BuildYard(float wall) {
    Content::AddSky();
    // Must come before any launcher runs, since Take draws from these pools.
    Content::AddWeaponPools();
    SceneObject& yard = SceneObject::Create("Yard");
    Content::Add(yard, Content::Colors().paving, {.base = {0, -1, 0}, .size = {80, 1, 80}});
    // The base is the middle of the bottom, and the wall is 1 thick, so half a unit is added to
    // bring its near face to exactly the given distance.
    Content::Add(yard, Content::Colors().wall, {.base = {0, 0, wall + 0.5f}, .size = {14, 5, 1}});
    Content::Add(yard, Content::Colors().orange, {.base = {2.5f, 0, wall - 0.5f}, .size = {0.6f, 1.8f, 0.4f}});

    SceneObject& camera = SceneObject::Create("Camera");
    camera.tag = Camera::MainTag;
    camera.SetPose(eye, Euler(5, 0, 0));
    camera.Add<Camera>();
}

// An entry nobody asked for is skipped before its yard is loaded. The others each get a new scene,
// so no marks or smoke carry over.
const View effects("effect", [](Viewer& viewer) {
    for (const Sample& sample : samples) {
        if (!viewer.Wants(sample.name)) continue;
        viewer.stage.Load([&] { BuildYard(sample.wall); });
        // Lets the new scene live through one frame before the clock is read.
        viewer.stage.frames.Run(1, 1.0 / 60);
        const double start = Time::Now();
        [](const Sample* sample) -> Task<> {
            // Puts the launch inside a frame, as in play, and not between two frames.
            co_await NextFrame();
            sample->launch();
        }(&sample)
                                        .Forget();
        // The moments are reached in whole frames, so a picture can be up to a frame late: 0.03 is
        // taken after two, at about 0.033. The counter runs across all moments of the sample.
        for (int number = 1; const double moment : sample.moments) {
            while (Time::Now() < start + moment) viewer.stage.frames.Run(1, 1.0 / 60);
            viewer.Save(fmt::format("{}-{}", sample.name, number++));
        }
    }
});

}  // namespace

}  // namespace engine::test
