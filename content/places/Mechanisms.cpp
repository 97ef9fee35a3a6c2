/*
 * Assembles the things in a place that react to players: what is seen, the trigger zones and hit
 * boxes, and the game components that are wired to them. Most components get their fields from a
 * function handed to `Add`, which also creates the zones they refer to. Portals are made one at a
 * time and then paired by JoinPortals, and a barricade is a breakable with another look. The
 * sounds are shared by all of them.
 */
#include "content/places/Mechanisms.h"

#include "content/Meshes.h"
#include "content/effects/Particles.h"
#include "content/places/Paints.h"
#include "content/sounds/GameMixer.h"
#include "content/sounds/OneShot.h"
#include "engine/audio/Waves.h"
#include "engine/physics/Layers.h"
#include "engine/render/meshes/Shapes.h"
#include "game/base/inhouse/Rotate.h"
#include "game/weapons/kinds/hits/HitBox.h"
#include "game/world/effects/SceneEffects.h"
#include "game/world/interaction/Breakable.h"
#include "game/world/interaction/JumpPad.h"
#include "game/world/zones/DamageZones.h"
#include "game/world/zones/PlayerPortal.h"
#include "game/world/zones/SpeedChangeZone.h"
#include "game/world/zones/SurfaceZone.h"

using namespace engine;
using namespace engine::waves;
using namespace Content;

namespace {

AudioClipPtr Sound(const char* name, float seconds, std::vector<Wave> waves) {
    return OneShot(name, seconds, Mix(std::move(waves)));
}

struct Sounds {
    AudioClipPtr launch = Sound(
        "Launch", 0.7f,
        {Louder(Struck(Tone(140, 620, 0.3f), 0.11f, 0.01f), 0.6f), Louder(Struck(Noise(3000), 0.1f, 0.05f), 0.35f)});
    AudioClipPtr teleport = Sound(
        "Teleport", 0.8f,
        {Louder(Struck(Tone(1400, 260, 0.35f), 0.12f, 0.02f), 0.4f), Later(Louder(Chime(880, 0.1f), 0.35f), 0.12f)});
    AudioClipPtr crash =
        Sound("Crash", 0.6f,
              {Louder(Struck(Noise(4200), 0.06f), 0.6f), Louder(Struck(Tone(170, 80, 0.1f), 0.05f), 0.4f),
               Later(Louder(Struck(Noise(2400), 0.04f), 0.4f), 0.14f)});
    AudioClipPtr sizzle = Sound("Sizzle", 0.45f, {Louder(Struck(Noise(9000), 0.1f, 0.02f), 0.6f)});
};

// The clips are made at the first request, not at program start, and are never destroyed, so
// references to them stay valid.
const Sounds& AllSounds() {
    static const auto& sounds = *new Sounds;
    return sounds;
}

AudioSourceProxy& AddSound(SceneObject& object, const AudioClipPtr& clip) {
    AudioSource& source = AddSource(object);
    AudioPlayer::AudioClipSetting{.clip = clip, .volume = 0.7f, .distance = 30}.SetInAudio(source);
    source.spatialBlend = 1;
    return object.Add<AudioSourceProxy>();
}

// Makes a new material at each call. A colour with alpha below 1 needs the transparent surface as
// well.
MaterialRef Shining(const Color& color) {
    auto material = std::make_shared<Material>(Shader::Find("Unlit"));
    material->name = "Shine";
    material->SetBaseColor(color);
    if (color.a < 1) material->surface = Surface::Transparent;
    return material;
}

/// Flat, pointing along z.
void AddChevron(MeshBuilder& mesh, const Vector3& tip, float width) {
    for (float side : {-1.f, 1.f}) {
        // Each arm is 0.8 widths long and centred about 0.31 from the tip, so it overshoots by
        // 0.09, half its own thickness. That way the two arms close into a clean point.
        mesh.Add(*Shapes::Box()->rough, tip + Vector3(side, 0, -1) * (width * 0.22f),
                 {width * 0.18f, 0.02f, width * 0.8f}, Color::White, Euler(0, side * -45, 0));
    }
}

MeshRef PadShape() {
    const Mesh& disc = *Shapes::Cylinder();
    MeshBuilder mesh("Jump Pad");
    mesh.Add(disc, Up * 0.04f, {1.6f, 0.08f, 1.6f}).Add(disc, Up * 0.06f, {1.1f, 0.1f, 1.1f}).NextPart();
    // The glowing disc ends at 0.095, between the lower navy disc at 0.08 and the inner one at
    // 0.11, so only a ring of it shows. The arrows reach 0.125 and lie on top.
    mesh.Add(disc, Up * 0.05f, {1.36f, 0.09f, 1.36f});
    for (float z : {0.02f, 0.32f}) AddChevron(mesh, {0, 0.115f, z}, 0.55f);
    return mesh.Build();
}

}  // namespace

// Turns an existing object into a pad, with shape and glow shared by all pads. `_landingPoint` and
// `_trajectoryClearance` are not set here; AddJumpPad does that.
JumpPad& Content::MakeJumpPad(SceneObject& pad) {
    static const auto& shape = *new MeshRef(PadShape());
    static const auto& glow = *new MaterialRef(Glowing("Pad", 0x8CFF6B, 0x4FD63A));
    auto& plate = AddRenderer(AddGroup(pad, "Plate"), shape, {Colors().navy, glow});
    plate.Properties().SetTexture(SurfaceProperty::BaseMap, nullptr);  // a skin's pattern would hide the arrows
    Effects::AddPlume(pad, Up * 0.1f, 12,
                      {.colors = Effects::Fading(0xB9FF9E, 0x4FD63A, 1, 0.4f),
                       .size = {0.12f, 0.22f},
                       .speed = {1, 1.8f},
                       .radius = 0.55f,
                       .cone = 1});

    return pad.Add<JumpPad>([&](JumpPad& jump) {
        jump._zones = {AddZone(pad, "Zone", Zero, {1.1f, 0.35f, 1.1f}).Add<TriggerZone>()};
        jump._networkInteractableObject = pad.Add<NetworkInteractableObject>();
        jump._audio = AddSound(pad, AllSounds().launch);
    });
}

JumpPad& Content::AddJumpPad(SceneObject& place, const Vector3& foot, const Vector3& landing, float clearance) {
    // The height difference is taken out first, so only the heading counts: from the origin to (5,
    // 3, 5) the yaw is 45. The arrows of the pad then point towards the landing.
    const float yaw = EulerAngles(LookRotation(ProjectOnPlane(landing - foot, Up))).y;
    JumpPad& pad = MakeJumpPad(AddGroup(place, "Jump Pad", foot, yaw));
    // A child of the place, not of the pad, since `landing` is in the place's coordinates and must
    // not be turned by the pad's yaw.
    pad._landingPoint = AddGroup(place, "Landing", landing);
    pad._trajectoryClearance = clearance;
    return pad;
}

PlayerPortal& Content::AddPortal(SceneObject& place, const Vector3& foot, float yaw, const Color& color) {
    constexpr float radius = 1.3f;
    SceneObject& gate = AddGroup(place, "Portal", foot, yaw);
    const Vector3 middle{0, radius, 0};
    Add(gate, Colors().navy, {.base = {0, 0, -0.3f}, .size = {radius * 2 + 0.4f, radius * 2 + 0.3f, 0.4f}});
    // The disc is a flat column tipped over to face along z. The layers must keep their order in
    // z: frame up to -0.1, colour -0.08, dark disc -0.06, swirl -0.04, white core -0.02.
    const auto addDisc = [&](float size, float z, const Color& tint) -> SceneObject& {
        SceneObject& disc = AddDecor(gate, Shining(tint), {.size = {size, 0.02f, size}, .form = Form::Column});
        disc.SetLocalPose(middle + Forward * z, Euler(90, 0, 0));
        return disc;
    };
    addDisc(radius * 2, -0.08f, color);
    addDisc(radius * 1.7f, -0.06f, color * Color{0.4f, 0.4f, 0.5f});
    addDisc(0.5f, -0.02f, Color::White).Add<Scaling>([](Scaling& pulse) {
        // Keeps the thickness of 0.02, so that only the width changes, between 0.5 and 0.8.
        pulse._otherScale = {0.8f, 0.02f, 0.8f};
        pulse._speed = 0.5f;
    });
    MeshBuilder swirl("Swirl");
    for (float arm : {0.f, 90.f, 180.f, 270.f}) {
        // A spiral around the group's origin: each step turns 10 degrees and goes 0.07 further
        // out, from 0.25 to about 1.11 at the last bar's end. That is the rim of the dark disc.
        // The bars narrow from 0.1 to 0.034 on the way.
        const auto at = [&](float step) { return Euler(0, 0, arm + 10 * step) * Up * (0.25f + 0.07f * step); };
        // Each reaches into the next, or notches would show in the bend.
        for (float i = 0; i < 12; ++i) AddBar(swirl, at(i), at(i + 1.3f), {0.1f - 0.006f * i, 0.01f});
    }
    SceneObject& arms = AddGroup(gate, "Swirl", middle - Forward * 0.04f);
    AddRenderer(arms, swirl.Build(), {Shining(color)});
    arms.Add<Rotate>()._rotateVelocity = {0, 0, -110};

    // A player comes out with the feet at the height of the portal's origin.
    SceneObject& opening = AddGroup(gate, "Opening", {0, 0.1f, 0.35f});
    auto& portal = opening.Add<PlayerPortal>([&](PlayerPortal& portal) {
        portal._triggerZone = AddZone(gate, "Zone", Zero, {radius * 1.5f, radius * 1.8f, 0.4f}).Add<TriggerZone>();
        portal._exitPoint = opening;
        portal._coolDownTime = 0.3f;
    });
    auto& sound = AddSound(opening, AllSounds().teleport);
    auto& shared = opening.Add<NetworkInteractableObject>();
    shared._invokeActionsIfOwner = true;
    // The sound hangs on the shared action and not on the portal's events, so it plays wherever
    // that action is invoked. Entering and release both trigger it.
    shared.OnVoidAction.Subscribe(sound, [&sound] { sound.Play(); });
    for (auto* event : {&portal.OnPlayerEnterEvent, &portal.OnPlayerReleaseEvent}) {
        event->Subscribe(shared, [&shared] { shared.TriggerVoidAction(); });
    }
    return portal;
}

void Content::JoinPortals(PlayerPortal& a, PlayerPortal& b) {
    // The link sits on the object of the first portal but names both, so one call is enough for a
    // pair.
    a.Object().Add<PortalLink>([&](PortalLink& link) {
        link._potralA = a;
        link._potralB = b;
    });
}

SceneObject& Content::AddBreakable(SceneObject& place, const MaterialRef& material, const Block& block, float health) {
    SceneObject& site = AddGroup(place, "Breakable", block.base, block.yaw);
    // Inactive until all its components are added and set, and switched on at the end. Debris and
    // sound belong to the site instead, so they can still play if this object is switched off.
    SceneObject& thing = SceneObject::CreateInactive("Whole", &site);
    // Only size and form are passed on, because the site already has the block's base and yaw;
    // they would otherwise count twice.
    SceneObject& body = Add(thing, material, {.size = block.size, .form = block.form});
    // Auto-attack must see enemies through a pane, as players do.
    if (material == Colors().glass) body.SetLayer(Layers::Named("Bullet Pass Through"));
    // A little larger, so that shots meet it first.
    AddHitBox(thing, Up * (block.size.y / 2), block.size + 0.06f);
    thing.Add<HitBoxesOwner>();
    auto& breakable = thing.Add<Breakable>();
    breakable._health = health;

    auto& debris = Effects::AddDebris(site, Up * (block.size.y / 2), block.size, material->BaseColor());
    auto& sound = AddSound(site, AllSounds().crash);
    breakable.OnBreakEvent.Subscribe(sound, [&debris, &sound] {
        debris.Play();
        sound.Play();
    });
    thing.SetActive(true);
    return thing;
}

void Content::AddBarricade(SceneObject& place, const Vector3& foot, const Vector2& size, float yaw) {
    const Mesh& box = *Shapes::Box()->rough;
    MeshBuilder planks("Barricade");
    // A height of 2 gives 5 planks, 0.4 apart from centre to centre, with gaps of 0.12 between
    // them.
    const int count = int(size.y / 0.36f);
    for (int i = 0; i < count; ++i) {
        const float shade = 1 - 0.08f * float(i % 3);
        // The tilt goes through -2.5, 2.5 and 0 degrees and repeats every three planks, as the
        // shade does, so the planks look uneven but are the same each time.
        planks.Add(box, {0, size.y * (float(i) + 0.5f) / float(count), 0}, {size.x, 0.28f, 0.06f},
                   {shade, shade, shade}, Euler(0, 0, float(i * 5 % 3 - 1) * 2.5f));
    }
    for (float side : {-0.3f, 0.3f}) {
        planks.Add(box, {side * size.x, size.y / 2, 0}, {0.16f, size.y, 0.12f}, {0.7f, 0.66f, 0.62f});
    }
    SceneObject& barricade = AddBreakable(place, Colors().wood, {foot, {size, 0.12f}, yaw}, 60);
    // The plain box stays for its shape and is only hidden. This has to come before the planks get
    // their renderer on the same object, or the search could find that one.
    barricade.GetInChildren<Renderer>(true)->SetEnabled(false);
    AddRenderer(barricade, planks.Build(), {Colors().wood});
}

void Content::AddWater(SceneObject& place, const Vector3& base, const Vector3& size) {
    // The block is 1 high and its middle is at the water's surface, where the plane that replaces
    // its mesh lies. With a base at 0 and a depth of 2 it spans 1.5 to 2.5, and the surface is at
    // 2.
    SceneObject& top =
        AddDecor(place, Colors().water, {.base = base + Up * (size.y - 0.5f), .size = {size.x, 1, size.z}});
    top.Get<MeshRenderer>()->mesh = Shapes::Plane();
    // Above marks on the ground, below fire and smoke: the middle of a long canal says nothing about what is nearer.
    top.Get<MeshRenderer>()->sortingOrder = -7;
    SceneObject& water = AddZone(place, "Water", base, size);
    water.Add<SurfaceZone>([&](SurfaceZone& surface) {
        surface._type = SurfaceType::Water;
        surface._zones = {water.Add<TriggerZone>()};
    });
}

void Content::AddSpeedLane(SceneObject& place, const Vector3& base, const Vector3& size) {
    SceneObject& lane = AddGroup(place, "Speed Lane", base);
    AddDecor(lane, Colors().navy, {.size = {size.x, 0.03f, size.z}});
    // It works both ways: the arrows point away from its middle.
    MeshBuilder arrows("Arrows");
    // A lane 12 long gets arrows at 1.6, 3.4 and 5.2 in each half; one of 3.2 or less gets none.
    // The mesh is built once and shown twice, the second time turned by 180 degrees.
    for (float z = 1.6f; z < size.z / 2; z += 1.8f) AddChevron(arrows, {0, 0.035f, z}, size.x * 0.6f);
    const MeshRef half = arrows.Build();
    for (float yaw : {0.f, 180.f}) AddRenderer(AddGroup(lane, "Arrows", Zero, yaw), half, {Colors().crystal});
    lane.Add<SpeedChangeZone>([&](SpeedChangeZone& zone) {
        zone._speedChanger.SetMultiplier(1.7f);
        zone._zones = {AddZone(lane, "Zone", Zero, size).Add<TriggerZone>()};
    });
}

void Content::AddHazard(SceneObject& place, const MaterialRef& material, const Vector3& base, const Vector3& size,
                        float damage) {
    // What is seen and what hurts share the same base and size, so the edge of the material is the
    // edge of the zone.
    AddDecor(place, material, {.base = base, .size = size});
    SceneObject& hazard = AddZone(place, "Hazard", base, size);
    hazard.Add<DamageZone>([&](DamageZone& zone) {
        zone._damage = {damage};
        zone._timeTick = 0.5f;
        zone._zones = {hazard.Add<TriggerZone>()};
        zone._audio = AddSource(hazard);
        zone._audioClips = {.clips = {AllSounds().sizzle}, .volume = 0.5f, .pitchRange = 0.15f};
    });
}

void Content::AddDeadlyDepth(SceneObject& place, float height) {
    // Takes no trigger zone, just a height.
    AddGroup(place, "Deadly Depth").Add<DamageHeight>([&](DamageHeight& depth) { depth._dieHeight = height; });
}
