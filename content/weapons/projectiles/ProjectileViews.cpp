/*
 * Builds what is seen and heard of projectiles: a View object under the bullet, holding the view
 * component, and a Model below it for the shape. Each function fills the component's fields with
 * effects and sounds that it can use in flight and on impact, and returns the view for the bullet
 * to link to. Thrown weapons are built from the weapon's own mesh and also get a collider and a
 * body on the bullet. Blasts of weapons with a radius in their data take it from the catalogue, so
 * picture and data stay in step; others have fixed sizes.
 */
#include "content/weapons/projectiles/ProjectileViews.h"

#include "content/Meshes.h"
#include "content/effects/Bursts.h"
#include "content/effects/EffectSounds.h"
#include "content/effects/FireAndSmoke.h"
#include "content/effects/Marks.h"
#include "content/weapons/WeaponCatalogue.h"
#include "content/weapons/WeaponShapes.h"
#include "content/weapons/WeaponSkins.h"
#include "engine/Engine.h"
#include "engine/render/meshes/Shapes.h"
#include "game/skins/WeaponSkinSetter.h"
#include "game/weapons/core/data/GunData.h"
#include "game/weapons/core/data/ProjectileData.h"
#include "game/weapons/views/effects/SmokeZone.h"

using namespace engine;
using namespace Effects;
using namespace EffectPictures;

namespace {

constexpr uint32_t exoGreen = 0x5CF07A, beamCyan = 0x2FD8FF, frostBlue = 0x7FD8FF, portalViolet = 0xA565FF,
                   minePink = 0xF048D0;

/// Weapons ignore this layer, and the borders of a map hold it in.
int ProjectileLayer() { return Layers::Named("Player Projectile BorderBlocked"); }

// Model can be shifted, scaled or hidden without touching what hangs directly on View, which is
// why explosions go there. `_model` is set after Add, so the component can't use it while it is
// being added.
template <class View>
View& AddView(SceneObject& bullet) {
    SceneObject& object = SceneObject::Create("View", &bullet);
    auto& view = object.Add<View>();
    view._model = SceneObject::Create("Model", &object);
    return view;
}

// Each mesh gets a child of its own, so that callers can move or scale it without affecting the
// model's other children.
MeshRenderer& AddMesh(SceneObject& model, MeshRef mesh, std::vector<MaterialRef> materials) {
    return Content::AddRenderer(SceneObject::Create("Mesh", &model), std::move(mesh), std::move(materials));
}

/// Centred on the model, in the weapon's standard colours until a skin comes.
MeshRenderer& AddSkinned(SceneObject& model, WeaponKey weapon, const MeshRef& mesh) {
    // The order matters: the mesh's first slot gets the body colour, the second the details.
    const auto [body, details] = WeaponSkins::StandardColors(weapon);
    MeshRenderer& renderer = AddMesh(model, mesh, {Material::Make(body), Material::Make(details)});
    // Moves the middle of the mesh to the model's origin. AddBox sets a size but no centre, so
    // without this the collider and the visible weapon would not coincide.
    renderer.Object().SetLocalPosition(-mesh->center);
    return renderer;
}

// Unequal sizes flatten or stretch the ball. A glow of 0 is black and so adds no light.
SceneObject& AddBall(SceneObject& model, const Vector3& size, uint32_t color, uint32_t glow = 0) {
    SceneObject& ball =
        AddMesh(model, Shapes::Sphere(), {Material::Make(Color::Rgb(color), Color::Rgb(glow))}).Object();
    ball.SetLocalScale(size);
    return ball;
}

// Everything scales with the core: a size of 0.08 gives a glow of 0.4 and a trail 0.112 wide. The
// core is white, and the colour comes from the glow and the trail.
void AddOrb(BulletView& view, uint32_t color, float size) {
    AddBall(view.Model(), Vector3(size), 0xFFFFFF, 0xFFFFFF);
    AddGlow(view.Model(), color, size * 5);
    AddTrail(view.Object(), Color::Rgb(color, 0.9f), size * 1.4f, 0.15f);
}

// The loop and the proxy must be on the same object, the view's, and the switch time makes volume
// changes gradual.
void AddHum(HummingBulletView& view) {
    EffectSounds::AddLoop(view.Object(), EffectSounds::Hum());
    view._audioFly = view.Object().Add<AudioSourceProxy>();
    view._switchingAudioFlyVolume.SetSwitchTime(0.2f);
}

/// One solid collider, since only a single one is swept against thin walls.
Rigidbody& AddBody(SceneObject& object, Collider& collider, float bounciness) {
    object.SetLayer(ProjectileLayer());
    collider.bounciness = bounciness;
    collider.friction = 0.9f;
    auto& body = object.Add<Rigidbody>();
    body.mass = 0.5f;
    body.angularDrag = 0.95f;
    // Smooths the motion between physics steps. The rocket switches this off again.
    body.SetInterpolated(true);
    return body;
}

// A mesh stores half sizes, a collider takes full ones.
BoxCollider& AddBox(SceneObject& object, const Mesh& mesh) {
    auto& box = object.Add<BoxCollider>();
    box.SetSize(mesh.halfSize * 2.f);
    return box;
}

/// The weapon itself flies, a little larger than in the hand so that it is seen coming.
template <class View>
View& AddThrown(SceneObject& bullet, WeaponKey weapon, float bounciness) {
    constexpr float scale = 1.25f;
    auto& view = AddView<View>(bullet);
    const MeshRef mesh = WeaponShapes::Get(weapon);
    AddSkinned(view.Model(), weapon, mesh);
    view.Model().SetLocalScale(Vector3(scale));
    // The box sits on the bullet, which the model's scale doesn't reach, so it is enlarged
    // separately: a half size of 0.04 becomes 0.08 and then 0.1.
    BoxCollider& box = AddBox(bullet, *mesh);
    box.SetSize(box.Size() * scale);
    AddBody(bullet, box, bounciness);
    return view;
}

// Casting to a reference throws std::bad_cast when the weapon's data is of another type, so `Data`
// must match the key.
template <class Data>
float BlastRadius(WeaponKey weapon) {
    return dynamic_cast<const Data&>(WeaponCatalogue::DataOf(weapon)).explodeRadius;
}

// What ordinary and sniper shots have in common. The callers add the trail, in which they differ.
HitScanStandardBulletView& AddMarkingTrace(SceneObject& bullet, MinMax markSize) {
    auto& view = AddView<HitScanStandardBulletView>(bullet);
    view._hitMarkPrefab = &bulletHole;
    view._bulletMarkSize = markSize;
    view._soundSetting = EffectSounds::BulletImpact();
    // Longer than the wisp's lifetime of 0.4 and equal to the sniper trail's 0.5. Longer effects
    // need a longer delay if they are to finish.
    view._dieDelay = 0.5f;

    // A wisp where the shot leaves the muzzle.
    view._sharedSmokeRoot = SceneObject::Create("Smoke", &view.Object());
    const Spray wisp{.picture = Dust(),
                     .colors = Fading(0xE8E8E8, 0xE8E8E8, 0.1f),
                     .lifetime = 0.4f,
                     .size = 0.09f,
                     .growth = {0.6f, 2.5f},
                     .speed = {0.6f, 1.4f},
                     .cone = 15,
                     .gravity = -0.1f,
                     .drag = 3,
                     .spin = 40};
    ParticleSettings& smoke = AddBurst(*view._sharedSmokeRoot, "Wisp", 1, wisp).settings;
    // Starts the wisp whenever the object is enabled, so a bullet that is used again shows it
    // without a call from the view.
    smoke.playOnEnable = true;
    // In world space the wisp stays where it was emitted while the view flies on.
    smoke.space = ParticleSpace::World;
    return view;
}

}  // namespace

namespace ProjectileViews {

HitScanStandardBulletView& AddTrace(SceneObject& bullet) {
    auto& view = AddMarkingTrace(bullet, {0.06f, 0.09f});
    auto& trail = AddTrail(view.Object(), Color::Rgb(0xFFD040), 0.07f, 0.08f);
    // AddTrail takes a single colour, so the fade to a fainter orange is set afterwards.
    trail.endColor = Color::Rgb(0xFF8A10, 0.35f);
    return view;
}

HitScanStandardBulletView& AddSniperTrace(SceneObject& bullet) {
    auto& view = AddMarkingTrace(bullet, {0.1f, 0.13f});
    // At this speed, half a second of trail can stretch over 600 * 0.5 = 300 units, so the whole
    // path of a shot stays visible for a moment.
    view._speed = 600;
    AddTrail(view.Object(), Color::Rgb(0x8FB8E8, 0.9f), 0.08f, 0.5f);
    return view;
}

ExogunBulletView& AddExoBolt(SceneObject& bullet) {
    auto& view = AddView<ExogunBulletView>(bullet);
    AddOrb(view, exoGreen, 0.08f);
    // The size of 1 is fixed here and doesn't follow the weapon's data.
    view._explosionEffect = AddEnergyBlast(view.Object(), exoGreen, 1);
    view._soundExplosionSetting = EffectSounds::EnergyBlast();
    return view;
}

BulletLaserRayView& AddBeam(SceneObject& bullet) {
    auto& view = AddView<BulletLaserRayView>(bullet);
    auto& line = view.Model().Add<LineRenderer>();
    line.SetSharedMaterial(FlatMaterial(Streak(), false));
    // Wider at the far end, which makes up for some of the perspective when looking along the
    // beam.
    line.startWidth = 0.06f;
    line.endWidth = 0.16f;
    line.startColor = line.endColor = Color::Rgb(beamCyan);
    view._line = line;
    // Swells from 0.7 to full width, then shrinks to nothing, so the beam doesn't vanish abruptly.
    // Spread over the 0.35 of the animation, the peak comes at 0.15 * 0.35, about 0.05.
    view._laserWidthCurve = Curve::Smooth({{0, 0.7f}, {0.15f, 1}, {1, 0}});
    view._animationTime = 0.35f;
    return view;
}

BulletPortalGunView& AddPortalShot(SceneObject& bullet) {
    auto& view = AddView<BulletPortalGunView>(bullet);
    view._speed = 90;
    AddOrb(view, portalViolet, 0.1f);
    return view;
}

RPGBulletModelView& AddRocket(SceneObject& bullet) {
    auto& view = AddView<RPGBulletModelView>(bullet);
    SceneObject& model = view.Model();
    const MeshRef mesh = WeaponShapes::Round(WeaponKey::RPG);
    MeshRenderer& renderer = AddSkinned(model, WeaponKey::RPG, mesh);
    // The setter lists its renderers explicitly: one set, holding the one renderer of the rocket.
    // Another mesh that should take the skin must be added here.
    view._skinSetter = model.Add<WeaponSkinSetter>();
    view._skinSetter->renderersSet = {{{renderer}}};
    // Here the collider and the body belong to the model, not to the bullet as with thrown
    // weapons.
    view._rigidbody = AddBody(model, AddBox(model, *mesh), 0.2f);
    // Kinematic, so forces and gravity don't move it. It also goes without the interpolation that
    // AddBody has just switched on.
    view._rigidbody->SetKinematic(true);
    view._rigidbody->SetInterpolated(false);

    view._flyFier = SceneObject::Create("Flame", &model);
    // The mesh is centred, so its tail is half a length behind the origin. With a half length of
    // 0.3 the flame sits at -0.35 and the smoke, further down, at -0.6.
    view._flyFier->SetLocalPosition(-Forward * (mesh->halfSize.z + 0.05f));
    AddGlow(*view._flyFier, 0xFFC040, 0.35f);
    AddTrail(*view._flyFier, Color::Rgb(0xFFB030), 0.2f, 0.06f);
    const Spray smoke{.puffs = Puffs(),
                      .colors = Fading(0xB0ACA4, 0x9A9EA4, 0.3f),
                      .lifetime = {0.4f, 0.7f},
                      .size = {0.18f, 0.32f},
                      .growth = {1.3f, 0.4f},
                      .swell = 0.4f,
                      .speed = 0.3f,
                      .radius = 0.08f,
                      .spin = 30};
    view._smokeGo = AddStream(model, "Smoke", 60, smoke).Object();
    view._smokeGo->SetLocalPosition(-Forward * (mesh->halfSize.z + 0.3f));

    // The sound and the explosion hang on the view's object, so they remain when the model is
    // hidden.
    view._audioFly = EffectSounds::AddLoop(view.Object(), EffectSounds::Rocket());
    view._explosionVfx = AddExplosion(view.Object(), 2.8f, BlastRadius<RPGData>(WeaponKey::RPG));
    view._soundExplosionSetting = EffectSounds::Explosion();
    return view;
}

GrenadeLauncherBulletView& AddShell(SceneObject& bullet) {
    auto& view = AddView<GrenadeLauncherBulletView>(bullet);
    // Ahead of the view, so that it is inside the wall while the explosion plays.
    AddBall(view.Model(), {0.11f, 0.11f, 0.17f}, 0xE8A020, 0x502000).SetLocalPosition(Forward * 0.12f);
    // On the view's object rather than the model, so hiding the shell doesn't cut its trail off.
    AddTrail(view.Object(), Color::Rgb(0xA8A6A2, 0.6f), 0.12f, 0.35f);
    view._explosionVfx =
        AddExplosion(view.Object(), 2.1f, BlastRadius<GrenadeLauncherData>(WeaponKey::GrenadeLauncher));
    view._soundExplosionSetting = EffectSounds::Explosion();
    return view;
}

PaintballBulletView& AddPaintball(SceneObject& bullet) {
    auto& view = AddView<PaintballBulletView>(bullet);
    // White, so that a paint colour set later isn't tinted, and tapering to a point through the
    // end width of 0.
    view._line = AddTrail(view.Model(), Color::White, 0.08f, 0.05f);
    view._line->endWidth = 0;
    view._hitMarkPrefab = &paintSplat;
    view._bulletMarkSize = {0.45f, 0.7f};
    view._soundSetting = EffectSounds::Splat();
    view._paintSplashVFX = AddPaintSplash(view.Object());
    // The ball is a particle too, and so takes the colour.
    const Spray ball{.picture = Drop(), .colors = {}, .lifetime = 60, .size = 0.09f};
    // A single particle serves as the ball, so it must live longer than any flight, and starts
    // whenever the object is enabled.
    AddBurst(view.Model(), "Ball", 1, ball).settings.playOnEnable = true;
    // Has to come after the splash and the ball, since it collects the systems that exist now.
    // `true` includes inactive ones.
    view._particles = view.Object().GetAllInChildren<ParticleSystem>(true);
    return view;
}

BulletFreezeRayView& AddFreezeBolt(SceneObject& bullet) {
    auto& view = AddView<BulletFreezeRayView>(bullet);
    AddOrb(view, frostBlue, 0.13f);
    const Spray snow{.picture = Star(),
                     .colors = Fading(0xFFFFFF, frostBlue, 1, 0.4f),
                     .lifetime = 0.5f,
                     .size = {0.1f, 0.2f},
                     .speed = 0.4f,
                     .radius = 0.15f,
                     .gravity = 0.15f,
                     .spin = 90};
    // The snow belongs to the model and disappears with it, while the burst on impact hangs on the
    // view's object.
    AddStream(view.Model(), "Snow", 90, snow);
    AddHum(view);
    view._hitVFX = AddFrostBurst(view.Object());
    view._soundHit = EffectSounds::Frost();
    return view;
}

BowBulletView& AddArrow(SceneObject& bullet) {
    auto& view = AddView<BowBulletView>(bullet);
    const MeshRef mesh = WeaponShapes::Round(WeaponKey::Bow);
    AddSkinned(view.Model(), WeaponKey::Bow, mesh);
    constexpr float depth = 0.1f;  // to which it sticks
    // The centred mesh has its tip half a length ahead of the model. With a half length of 0.4 the
    // model moves to -0.3, which leaves the tip 0.1 ahead of the view, and so that deep in the
    // wall when the view stops at its surface.
    view.Model().SetLocalPosition(Forward * (depth - mesh->halfSize.z));
    AddTrail(view.Object(), Color::White.WithAlpha(0.5f), 0.04f, 0.15f);
    view._soundSetting = EffectSounds::ArrowImpact();
    return view;
}

SlingshotBulletView& AddStone(SceneObject& bullet) {
    auto& view = AddView<SlingshotBulletView>(bullet);
    // Three different sizes keep the stone from looking like a perfect ball.
    AddBall(view.Model(), {0.1f, 0.085f, 0.11f}, 0x77726A);
    AddTrail(view.Object(), Color::Rgb(0xFFF0C8, 0.6f), 0.06f, 0.2f);
    view._soundSetting = EffectSounds::StoneImpact();
    return view;
}

BulletExplosiveGrenadeView& AddGrenade(SceneObject& bullet) {
    auto& view = AddThrown<BulletExplosiveGrenadeView>(bullet, WeaponKey::Grenade, 0.3f);
    // The light is a child of the view, not of the model, so its height of 0.1 isn't multiplied by
    // the thrown weapon's scale. The view keeps the object, which lets it switch the light as a
    // whole.
    view._lightVfx = AddGlow(view.Object(), 0xFF3020, 0.15f).Object();
    view._lightVfx->SetLocalPosition(Up * 0.1f);
    // Negative gravity makes the smoke rise, and it grows to 2.2 times its size as it fades.
    const Spray fuse{.picture = Dust(),
                     .colors = Fading(0xE8E8E8, 0xC8C8C8, 0.4f),
                     .lifetime = 0.5f,
                     .size = 0.1f,
                     .growth = {0.7f, 2.2f},
                     .speed = 0.1f,
                     .gravity = -0.2f,
                     .spin = 30};
    view._localSmokeVfx = AddStream(view.Object(), "Fuse smoke", 30, fuse).Object();
    // The radius comes from the same data as the weapon, so a change there also changes the
    // explosion that is seen.
    view._explosionVfx = AddExplosion(view.Object(), 2.8f, BlastRadius<GrenadeData>(WeaponKey::Grenade));
    view._clipHit = EffectSounds::Clink();
    view._clipExplosion = EffectSounds::Explosion();
    return view;
}

BulletFlashGrenadeView& AddFlashGrenade(SceneObject& bullet) {
    auto& view = AddThrown<BulletFlashGrenadeView>(bullet, WeaponKey::FlashGrenade, 0.35f);
    AddTrail(view.Model(), Color::White.WithAlpha(0.5f), 0.06f, 0.25f);
    // Takes no radius: the flash has one size, whatever the weapon's data says.
    view._explosionVfx = AddFlash(view.Object());
    view._clipHit = EffectSounds::Clink();
    view._clipExplosion = EffectSounds::Bang();
    return view;
}

BulletSmokeGrenadeView& AddSmokeGrenade(SceneObject& bullet) {
    // Without bounce and with the high friction from AddBody it settles close to where it lands,
    // and the cloud with it.
    auto& view = AddThrown<BulletSmokeGrenadeView>(bullet, WeaponKey::SmokeGrenade, 0);
    AddTrail(view.Model(), Color::Rgb(0xC4C8CC, 0.7f), 0.14f, 0.4f);
    view._smokeZone = AddSmokeCloud(view.Object());
    view._clipExplosion = EffectSounds::Hiss();
    return view;
}

BulletMolotovView& AddMolotov(SceneObject& bullet) {
    auto& view = AddThrown<BulletMolotovView>(bullet, WeaponKey::Molotov, 0);
    const Spray wick{.picture = Flame(),
                     .colors = Fading(0xFFE070, 0xF04010, 1, 0.4f),
                     .lifetime = 0.2f,
                     .size = {0.1f, 0.16f},
                     .growth = {1, 0.5f},
                     .gravity = -0.4f};
    // On the model, so it is scaled too: 0.18 becomes 0.225 above the middle of the bottle.
    AddStream(view.Model(), "Wick", 60, wick).Object().SetLocalPosition(Up * 0.18f);
    view._explosionVfx = AddBottleBurst(view.Object());
    view._clipExplosion = EffectSounds::BottleBurst();
    return view;
}

BulletSubspaceTripmineView& AddTripmine(SceneObject& bullet) {
    auto& view = AddThrown<BulletSubspaceTripmineView>(bullet, WeaponKey::SubspaceTripmine, 0.1f);
    AddGlow(view.Model(), minePink, 0.16f).Object().SetLocalPosition(Up * 0.06f);
    // The blast follows the weapon's data, but the zone that sets the mine off has its own radius
    // in OwnerBullets. Change both if they are to stay in proportion.
    view._explosionVfx =
        AddEnergyBlast(view.Object(), minePink, BlastRadius<SubspaceTripmineData>(WeaponKey::SubspaceTripmine));
    view._clipFixed = EffectSounds::MineArmed();
    view._clipExplosion = EffectSounds::EnergyBlast();
    return view;
}

BulletPortalGemView& AddPortalGem(SceneObject& bullet) {
    auto& view = AddThrown<BulletPortalGemView>(bullet, WeaponKey::PortalGem, 0);
    AddGlow(view.Model(), portalViolet, 0.4f);
    AddTrail(view.Model(), Color::Rgb(portalViolet, 0.8f), 0.12f, 0.35f);
    // Requires a view derived from HummingBulletView, as the freeze bolt's is.
    AddHum(view);
    // A fixed size, since this blast is not tied to a radius in the weapon's data.
    view._explosionVfx = AddEnergyBlast(view.Object(), portalViolet, 1.3f);
    view._clipExplosion = EffectSounds::Warp();
    return view;
}

}  // namespace ProjectileViews
