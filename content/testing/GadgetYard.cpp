/*
 * Builds a yard around the origin in which gadgets can be tried by walking up to them.
 * BuildGadgetYard first makes what the gadgets lean on, such as the network, the HUD and the flash
 * overlays, then lets six functions each add one exhibit to the same place, and last sets up the
 * player's start. The exhibits act through events: the fountain's plate switches its jet and plays
 * an overlay, the turret's animation fires shots from templates, and the statue falls back into
 * its parts on death.
 */
#include "content/testing/GadgetYard.h"

#include "content/Meshes.h"
#include "content/characters/MatchCharacters.h"
#include "content/effects/Bursts.h"
#include "content/hud/HudParts.h"
#include "content/hud/MatchHud.h"
#include "content/match/GameNetwork.h"
#include "content/places/Buildings.h"
#include "content/places/Dummies.h"
#include "content/places/Paints.h"
#include "content/places/Sky.h"
#include "content/scenes/MatchBasics.h"
#include "content/style/Style.h"
#include "engine/animation/Animator.h"
#include "engine/draw/Patterns.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Layers.h"
#include "engine/physics/Rigidbody.h"
#include "engine/ui/Canvas.h"
#include "game/character/SinglePlayerShooterInitialization.h"
#include "game/character/animation/AnimatorBehaviours.h"
#include "game/character/camera/CanvasCameraAssigner.h"
#include "game/character/camera/OverrideAudioListener.h"
#include "game/character/death/PlayerDeath.h"
#include "game/match/maps/MapLightmaps.h"
#include "game/sdk/LocalisedComponents.h"
#include "game/skins/CharacterSkinSetter.h"
#include "game/ui/widgets/HitBlink.h"
#include "game/ui/widgets/ScreenFlashes.h"
#include "game/weapons/views/projectiles/ProjectileMove.h"
#include "game/weapons/views/projectiles/RayViews.h"
#include "game/world/effects/PathCurve.h"
#include "game/world/effects/SceneEffects.h"
#include "game/world/training/Mannequin.h"
#include "game/world/zones/DamageZones.h"
#include "game/world/zones/TriggerZone.h"

using namespace engine;
using namespace Content;

// The player starts at the origin and looks along x.

namespace {

void AddHint() {
    Canvas& canvas = ui.Screen("Hint", Style::Hud);
    // The canvas is drawn through a camera at a distance of 0.5, yet no camera is set here;
    // finding one is left to CanvasCameraAssigner.
    canvas.mode = CanvasMode::Camera;
    canvas.cameraDistance = 0.5f;
    canvas.Object().Add<CanvasCameraAssigner>();
    ui.Text(canvas.Object(), "Hint", "Yellow plate: fountain   T: flash   The sand hurts",
            Placement::Side(Anchor::Top, 48, {260, 0, 260, 36}), TextLook::Scene, Anchor::Center);
}

void AddGround(SceneObject& place) {
    // Used for both the grass and the deadly zone, so that the edge the player sees is the edge
    // that counts. The grass is sized by its diameter, 2 * 16 = 32, while DieRadius takes the
    // radius.
    constexpr float safeRadius = 16;
    AddFloor(place, Colors().sand, {-200, -200}, {200, 200});
    AddDecor(place, Colors().grass, {.size = {2 * safeRadius, 0.02f, 2 * safeRadius}, .form = Form::Column});
    place.Add<DieRadius>()._dieRadius = safeRadius;
}

/// Runs while the player stands on the plate, who then also hears from there.
void AddFountain(SceneObject& place) {
    constexpr Vector3 plate{4, 0, 0}, basin{9, 0, 0};
    AddDecor(place, Colors().yellow, {plate, {1.6f, 0.06f, 1.6f}});
    Add(place, Colors().stone, {basin, {1.2f, 0.4f, 1.2f}, 0, Form::Column});
    SceneObject& jet =
        Effects::AddPlume(place, basin, 60, {.lifetime = 1.2f, .size = 0.5f, .speed = 6, .cone = 14, .gravity = 1})
            .Object();
    jet.Add<ColorProektorChange>()._transparencyColor = 1;
    // One unit above the basin, and so about 5 from the plate on which the player stands.
    SceneObject& ear = AddGroup(place, "Ear", basin + Up);
    ear.Add<AudioListener>();
    ear.Add<OverrideAudioListener>();

    auto& running = place.Add<SwitcjActiveObjects>();
    // One set, number 0, with two members, so the jet and the ear are switched together.
    running._sets = {{{jet, ear}}};
    // Nobody stands on the plate at first. This has to follow the filling of the sets, or there
    // would be no set 0 to switch off.
    running.Deactivate(0);
    auto& zone = AddZone(place, "Plate", plate, {1.6f, 1, 1.6f}).Add<TriggerZonePlayerNetwork>();
    zone._onExit.Subscribe(running, [&running] { running.Deactivate(0); });
    zone._onEnter.Subscribe(running, [&running] {
        running.Activate(0);
        // The instance comes from AddFlashes and is used without a check, so the overlays must be
        // in any scene that has this fountain.
        ScytheFX::Instance()->PlayFX();
    });
}

// A line drawn along a curve, with a lamp that flashes hanging from its top.
void AddArch(SceneObject& place) {
    SceneObject& arch = AddGroup(place, "Arch", {10, 0, 0});
    auto& drawn = arch.Add<SetLineToSpline>();
    drawn._spline = arch.Add<PathCurve>();
    // Each point comes with its direction: the curve rises from the ground at z -3, passes its top
    // at height 4 along z, and comes down at z 3.
    drawn._spline->AddPoint({0, 0, -3}, {0, 2, 0});
    drawn._spline->AddPoint({0, 4, 0}, {0, 0, 2});
    drawn._spline->AddPoint({0, 0, 3}, {0, -2, 0});
    drawn._line = arch.Add<LineRenderer>();
    drawn._srgmentCount = 32;
    // Works from the curve, the line and the segment count, so it comes after all three are set.
    drawn.UpdateLine();
    // The ball is 0.4 across, so with its centre at 3.8 it just touches the top of the arch at 4.
    AddDecor(arch, Colors().lamp, {{0, 3.8f, 0}, Vector3(0.4f), 0, Form::Ball}).Add<FlashBang>();
}

// The turret

const Template frost("Frost", [](SceneObject& root) { Effects::AddFrostBurst(root).settings.playOnEnable = true; });

// A shot with a physical body that flies straight, since gravity is off. It is a template, so this
// function runs anew for every shot.
const Template ball("Ball", [](SceneObject& root) {
    root.SetLayer(Layers::Named("Player Projectile"));
    Effects::AddGlow(root, 0x7FD8FF, 0.8f);
    root.Add<SphereCollider>().SetRadius(0.15f);
    root.Add<Rigidbody>().usesGravity = false;
    auto& move = root.Add<ProjectileMove>();
    move.speed = 7;
    // The same burst serves at the muzzle and at the hit. It has playOnEnable set, so a copy
    // starts by itself. The pointer stays valid because the template lives at file scope.
    move.muzzlePrefab = move.hitPrefab = &frost;
});

// Has neither collider nor body, unlike the ball: BulletToGroundView moves its model, and
// AddTurret has to call Launch on each copy.
const Template dart("Dart", [](SceneObject& root) {
    auto& view = root.Add<BulletToGroundView>();
    view._model = Effects::AddGlow(root, 0xFFB52E, 0.6f).Object();
    view._speed = 9;
    // Each copy captures its own root and so removes only itself.
    view.OnComplete.Subscribe(view, [&root] { root.Destroy(); });
});

/// Shoots twice in a round, and its barrel kicks on a layer of its own.
std::shared_ptr<const AnimationController> TurretMovements() {
    // The last word of each event must match a name in the callbacks that AddTurret sets up. The
    // ball goes at 0 and the dart at 0.5.
    const AnimationClipPtr shots =
        MakeClip({.name = "Shoot", .length = 2, .events = {{0, "InvokeEvent", "Ball"}, {0.5f, "InvokeEvent", "Dart"}}});
    // The offset is 0.2 * (phase - 1) along the barrel: 0.2 back at phase 0, 0.1 back at phase 0.5
    // and none at phase 1. Bone 0 is "Barrel", the first name in the controller below, and the
    // turret's group must bear that name too.
    const AnimationClipPtr kick =
        MakeClip({.name = "Kick", .length = 0.6f, .pose = [](Pose& pose, float phase, const Animator&) {
                      pose.Move(0, Forward * 0.2f * (phase - 1));
                  }});
    const AnimationState wait{"Wait", MakeClip({.name = "Wait"}), {{.to = "Shoot", .atEnd = true}}};
    // Entering this state starts "Kick", which lies on the other layer, so the recoil does not
    // interrupt the round. "Kick" has no transition, and its last pose is the barrel's normal
    // place.
    const AnimationState shoot{.name = "Shoot",
                               .clip = shots,
                               .transitions = {{.to = "Wait", .atEnd = true}},
                               .onEnter = PlayAnimatorStateOnEnter{._targetStateName = "Kick"}};
    return std::make_shared<AnimationController>(
        AnimationController{{"Barrel"}, {}, {{"Round", {wait, shoot}}, {"Recoil", {{"Rest"}, {"Kick", kick}}}}});
}

void AddTurret(SceneObject& place) {
    SceneObject& turret = AddGroup(place, "Turret", {13, 0, -7});
    Add(turret, Colors().navy, {.size = Vector3(0.8f)});
    // The wall stands 14 ahead of the turret to catch the shots. From the muzzle at 0.8, a ball
    // with speed 7 needs just under two seconds to get there.
    Add(turret, Colors().wall, {{0, 0, 14}, {3, 3, 0.5f}});
    SceneObject& barrel = AddGroup(turret, "Barrel", Up * 0.8f);
    AddDecor(barrel, Colors().metal, {.size = {0.3f, 0.3f, 1.4f}});
    SceneObject& muzzle = AddGroup(barrel, "Muzzle", {0, 0.15f, 0.8f});
    // The glow is a child of the place and not of the barrel, so it is MoveToTarget that makes it
    // follow the muzzle.
    Effects::AddGlow(place, 0xF0524A, 0.5f).Object().Add<MoveToTarget>()._target = muzzle;

    // Reads the muzzle's pose at the moment of the shot, recoil included. The callbacks below
    // store copies of this lambda; the reference in it stays good because it names the scene
    // object and not a local one.
    const auto shoot = [&muzzle](const Template& shot) -> SceneObject& {
        return shot.Instantiate(muzzle.Position(), muzzle.Rotation());
    };
    turret.Add<Animator>().controller = TurretMovements();
    turret.Add<AnimatorCallBacks>().Groups = {
        {"Shots", {{"Ball", [=] { shoot(ball); }}, {"Dart", [=, &muzzle] {
                                                        shoot(dart).Get<BulletToGroundView>()->Launch(muzzle.Forward());
                                                    }}}}};
}

/// One mesh until it dies, since a ragdoll needs its parts.
void AddStatue(SceneObject& place) {
    Mannequin& dummy = AddDummy(place, {7, 0, 6}, 270);
    SceneObject& root = dummy.Object();
    const Ref<CharacterSkinSetterTPS> skin = root.GetInChildren<CharacterSkinSetterTPS>(true);
    // The visible parts of the dummy are gathered into this mesh, each placed relative to the
    // dummy's root.
    MeshBuilder mesh("Statue");
    MannequinCombinedMesh::Renderers parts;
    for (const auto& part : skin->Object().GetAllInChildren<MeshRenderer>(true)) {
        const SceneObject& object = part->Object();
        // Leaves out what is not on show, including a part whose direct parent is switched off, or
        // the statue would contain pieces that the dummy does not display.
        if (!part->mesh || !part->IsEnabled() || !object.IsActive() || !object.Parent()->IsActive()) continue;
        // Undoes the root's own turn: with the root at 270 degrees, a part that faces 300 in the
        // world goes in at 30. Without this the turn would count twice, as the finished mesh hangs
        // under the root.
        mesh.Add(*part->mesh, root.PointToLocal(object.Position()), object.WorldScale(), Color::White,
                 glm::inverse(root.Rotation()) * object.Rotation());
        // Hidden so that it is not drawn along with the merged mesh, and remembered so that
        // RestoreSources can bring it back.
        part->SetEnabled(false);
        parts.push_back(part);
    }
    MeshRenderer& whole = AddRenderer(AddGroup(root, "Statue"), mesh.Build(), {Colors().stone});
    auto& combined = root.Add<MannequinCombinedMesh>();
    combined.Initialize(std::move(parts), whole, skin, dummy._hitBlink);
    dummy.VitalSigns().OnDie.Subscribe(combined, [&combined] { combined.RestoreSources(); });
}

/// Its banner has another pattern in Russian. The lightmap windows are only data: no place has baked light.
void AddCanopy(SceneObject& place) {
    SceneObject& canopy = AddGroup(place, "Canopy", {7, 0, -7});
    const auto frame = Add(canopy, Colors().wood, {.size = {0.2f, 2.6f, 0.2f}}).Get<MeshRenderer>();
    const auto fabric = AddDecor(canopy, Colors().pink, {Up * 2.6f, {2.4f, 0.06f, 2.4f}}).Get<MeshRenderer>();
    auto& baker = canopy.Add<MapLightmapBaker>();
    // The frame gets half the width and half the height of lightmap 0, with no offset. It is
    // applied before Init, which takes the frame together with the fabric.
    baker._renderers = {{frame, 0, {0.5f, 0.5f, 0, 0}}};
    baker.ApplyLightmaps();
    canopy.Add<CanopyFabricLightmap>().Init(frame, fabric);

    auto& banner =
        AddDecor(canopy, Colors().teal, {{-0.15f, 1.2f, 0}, {0.04f, 1, 1.4f}}).Add<Tessaro::LocalisationTexture>();
    // Tile is called once, and five languages receive that one result.
    banner._enTexture = banner._trTexture = banner._esTexture = banner._deTexture = banner._jaTexture =
        Patterns::Tile();
    banner._ruTexture = Patterns::Clouds();
}

}  // namespace

void Content::DeveloperScenes::AddFlashes() {
    Canvas& canvas = ui.Screen("Flashes", Overlays);
    // The veil covers the whole screen, so it would otherwise take the clicks meant for what lies
    // beneath.
    canvas.receivesPointers = false;
    SceneObject& root = canvas.Object();
    const auto burst = [&](float size) -> Picture& {
        Picture& picture = AddSign(root, SpriteOf(HudIcon::Burst), Placement::Sized(size, size));
        // Alpha 0 keeps the burst unseen until an effect raises it.
        picture.color = Color::Rgb(0xFFE9A8, 0);
        return picture;
    };
    // Kept as a Ref because FlashBangFX below needs it, so Flash has to be added first.
    const Ref flash = root.Add<Flash>([&](Flash& made) {
        made._background = AddPlate(root, "Veil", Placement::Fill(), Color::White.WithAlpha(0), 0);
        made._flash1 = burst(700);
        made._flash2 = burst(420);
        made._delay = 1;
    });
    root.Add<FlashBangFX>([&](FlashBangFX& effect) {
        effect._canvas = canvas;
        effect._flash = flash;
    });
    root.Add<ScytheFX>([&](ScytheFX& effect) {
        effect._VFX = burst(1400);
        effect._duration = 0.25f;
    });
}

// The network and the overlays come before the exhibits that depend on them.
void Content::DeveloperScenes::BuildGadgetYard() {
    AddMatchBasics();
    AddGameNetwork();  // idle, but damage needs one
    AddRangeHud();
    AddFlashes();
    AddHint();
    AddSky();
    SceneObject& place = SceneObject::Create("Yard");
    // The functions run in the order listed and must share one signature to stand in the same
    // list.
    for (const auto add : {AddGround, AddFountain, AddArch, AddTurret, AddStatue, AddCanopy}) add(place);

    auto& player = place.Add<SinglePlayerShooterInitialization>();
    player._ownerShooterControllerTemplate = &MatchOwnCharacter;
    // Slightly raised, so that the player starts clear of the grass, which is 0.02 thick.
    player._spawnPoint = AddGroup(place, "Spawn", Up * 0.05f);
}
