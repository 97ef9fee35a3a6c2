/*
 * Sets up things to shoot at for training: standing and patrolling dummies, a round target, and a
 * meter that shows the damage done to a unit. Dummies and targets start as an inactive root, get
 * their components, have these linked by hand through their fields, and are activated last. Both
 * dummies share MakeDummy, which makes a fighter and puts a Mannequin in charge of it. The
 * patrolling one then adds a body, sounds, a weapon and a route before it is activated.
 */
#include "content/places/Dummies.h"

#include "content/characters/CharacterSounds.h"
#include "content/characters/Fighter.h"
#include "content/effects/Particles.h"
#include "content/places/Paints.h"
#include "content/places/Usables.h"
#include "content/ui/MenuParts.h"
#include "engine/physics/Layers.h"
#include "engine/physics/Rigidbody.h"
#include "game/character/death/HitFeedback.h"
#include "game/character/death/RagdollSwitcher.h"
#include "game/hud/vitals/CooldownBar.h"
#include "game/input/AutoCombatTarget.h"
#include "game/match/replicas/RemoteStates.h"
#include "game/weapons/kinds/hits/HitBox.h"
#include "game/world/effects/LookAtCamera.h"
#include "game/world/effects/SceneEffects.h"
#include "game/world/training/DPSCounter.h"
#include "game/world/training/Mannequin.h"
#include "game/world/training/MannequinPatrol.h"
#include "game/world/training/MannequinWeapon.h"

using namespace engine;
using namespace Content;

namespace {

/// Inactive, so that its components find each other on activation.
SceneObject& AddRoot(SceneObject& place, const char* name, const Vector3& foot, float yaw) {
    SceneObject& root = SceneObject::CreateInactive(name, &place);
    root.SetLocalPose(foot, Euler(0, yaw, 0));
    return root;
}

/// With emission switched on, for the flash of a hit.
MaterialRef DummyPaint(uint32_t color) {
    MaterialRef paint = Paint("Dummy", color);
    paint->EnableKeyword("_EMISSION");
    return paint;
}

CharacterFigure MakeDummy(SceneObject& root) {
    // Made once, on first use, and shared by the dummies. They are never deleted, so nothing
    // depends on the order of destruction when the program ends.
    static const auto& shell = *new MaterialRef(DummyPaint(0xFFB52E));
    static const auto& joints = *new MaterialRef(DummyPaint(0x48526B));
    const Fighter fighter = AddFighter(root, root);
    const CharacterSkinSetterTPS& skin = fighter.figure.skin;
    for (const auto& part : fighter.figure.hips.GetAllInChildren<MeshRenderer>(true)) {
        part->sharedMaterials = {shell, shell};  // the second for hands and backpack
    }
    // After the loop, so the legs get this colour even if it has painted them too.
    for (const auto& leg : skin.legs) leg->SetSharedMaterial(joints);

    auto& dummy = root.Add<Mannequin>();
    dummy._name = root.name;
    dummy._resetDelay = 3;
    dummy._autoCombatTarget = fighter.target;
    dummy._mannequinObject = fighter.figure.object;
    dummy._hitBlink = skin.hitBlink;
    dummy._ragdollSwitcher = fighter.ragdoll;
    dummy._blink = fighter.figure.object.Add<Blink>();
    dummy._blink->_time = 0.25f;
    dummy._freezeController = root.Add<MannequinFreezeController>();
    // Shares the model of the fighter's own ice block instead of making another.
    dummy._freezeController->_iceBlockModel = fighter.iceBlock._iceBlockModel;
    dummy._freezeController->_iceBlockEffectRemote = fighter.iceBlock;
    // The link back: the number that belongs to the fighter has to know whose damage it shows.
    fighter.damageNumber._unit = dummy;
    EnemyDieEffect& dieEffect = fighter.dieEffect;
    // Captures the effect itself by reference, and not `fighter`, which is a local and long gone
    // when the dummy dies.
    dummy.VitalSigns().OnDie.Subscribe(dieEffect, [&dieEffect] { dieEffect.Play(); });
    return fighter.figure;
}

}  // namespace

Mannequin& Content::AddDummy(SceneObject& place, const Vector3& foot, float yaw) {
    SceneObject& root = AddRoot(place, "Dummy", foot, yaw);
    MakeDummy(root);
    // Last, when the fields are filled, because the components look for each other at this moment.
    root.SetActive(true);
    return *root.Get<Mannequin>();
}

MannequinPatrol& Content::AddPatrollingDummy(SceneObject& place, const Vector3& from, const Vector3& to) {
    SceneObject& root = AddRoot(place, "Patrol", from, 0);
    // Kept for its hands, which the weapon needs below.
    const CharacterFigure figure = MakeDummy(root);
    root.SetLayer(Layers::Named("Hit Box"));  // what its body consists of, and what the fallen don't touch
    auto& body = root.Add<Rigidbody>();
    // Kinematic, so it is moved by code and not by forces. Interpolation smooths its way between
    // physics steps.
    body.SetKinematic(true);
    body.SetInterpolated(true);
    AddRemoteSounds(root);
    auto& weapon = root.Add<MannequinWeapon>();
    weapon._modelContainerL = figure.LeftHand();
    weapon._modelContainerR = figure.RightHand();
    auto& patrol = root.Add<MannequinPatrol>();
    // The points belong to the place and not to the root: as its children they would walk along
    // with the dummy, which would never arrive.
    patrol._pointA = AddGroup(place, "Patrol Point", from);
    patrol._pointB = AddGroup(place, "Patrol Point", to);
    root.SetActive(true);
    return patrol;
}

// `height` is where the middle of the disc is, above the foot.
Target& Content::AddTarget(SceneObject& place, const Vector3& foot, float yaw, float height) {
    static const auto& red = *new MaterialRef(Paint("Red", 0xE8402F));
    constexpr float width = 0.9f;
    const Vector3 middle = Up * height;
    SceneObject& root = AddRoot(place, "Target", foot, yaw);
    // The foot is on the root, so it isn't part of the model that is handed to the Target below.
    Add(root, Colors().navy, {.size = {0.6f, 0.12f, 0.4f}});
    SceneObject& model = AddGroup(root, "Model");
    // The pole ends at the lower edge of the disc: for a height of 1.5 it is 1.05 long.
    Add(model, Colors().metal, {.size = {0.07f, height - width / 2, 0.07f}, .isSolid = false});
    for (int ring = 0; ring < 3; ++ring) {
        // The discs are 0.9, 0.585 and 0.27 wide. Each smaller one is 0.03 thicker, so it sticks
        // out of the one before on both sides and isn't hidden.
        const float size = width * (1 - 0.35f * float(ring));
        const Block disc{.size = {size, 0.06f + 0.03f * float(ring), size}, .form = Form::Column, .isSolid = false};
        // Replaces the pose from Add, which would let the column stand upright. Tipped by 90
        // degrees, its round faces look along z.
        Add(model, ring == 1 ? Colors().white : red, disc).SetLocalPose(middle, Euler(90, 0, 0));
    }
    AddHitBox(root, middle, {width * 0.9f, width * 0.9f, 0.08f});
    // As wide as the innermost disc, and deeper than the other box, so that a shot at the centre
    // from the front meets this one first.
    AddHitBox(root, middle, {width * 0.3f, width * 0.3f, 0.14f}).type = WeaponSpace::HitType::Vulnerability;
    // On the root, above both hit boxes, where it is their owner.
    root.Add<HitBoxesOwner>();

    auto& target = root.Add<Target>();
    target._name = root.name;
    target._resetDelay = 2;
    target._vitalSigns.SetMaxHealth(30);
    target._model = model;
    // Pieces as wide as the disc and in its red, so that they look like its remains.
    target._destructionVFX = Effects::AddDebris(root, middle, {width, width, 0.1f}, red->BaseColor());
    target._autoCombatTarget = root.Add<AutoCombatTarget>();
    // Aiming goes to the middle of the disc, as the root's origin is on the ground.
    target._autoCombatTarget->TargetPoints = {AddGroup(root, "Aim Point", middle)};
    AddDamageNumber(root, height + 0.6f)._unit = target;
    root.SetActive(true);
    return target;
}

void Content::AddDamageMeter(Unit& unit, float height) {
    // Hangs on the unit's object, so it goes where the unit goes.
    SceneObject& meter = AddWorldCanvas(unit.Object(), "Damage Meter", Up * height);
    meter.Add<LookAtCamera>()._inverse = true;
    SceneObject& panel = ui.Panel(meter, "Panel", Placement::At(Anchor::Center, {0, 0}, {380, 230})).Object();
    // y counts down from the top of the panel, hence the minus. The rows begin at 10, 46, 142 and
    // 200, and the last one ends at 214 of 230.
    const auto row = [](float y, float rowHeight) { return Placement::At(Anchor::Top, {0, -y}, {350, rowHeight}); };
    AddText(panel, "World.DamagePerSecond", row(10, 40), TextLook::Muted, Anchor::Center).SetSizeRange(20, 32);
    Picture& fill = ui.Bar(panel, "Time Left", Style::Selected, row(200, 14));
    // ui.Bar returns the filling, but the components that drive it belong on the whole bar, which
    // is its parent.
    SceneObject& bar = *fill.Object().Parent();
    meter.Add<DPSCounter>([&](DPSCounter& counter) {
        counter._unit = unit;
        counter._panel = panel;
        // Created empty, as are the total's, since the counter holds both texts.
        counter._textMaxDamage = ui.Text(panel, "Per Second", "", row(46, 96), TextLook::Title, Anchor::Center);
        counter._textMaxDamage->SetFontSize(80);
        counter._textMaxDamage->color = Style::Selected;
        counter._textTotalDamage = ui.Text(panel, "Total", "", row(142, 50), TextLook::Heading, Anchor::Center);
        counter._cooldownBar = bar.Add<CooldownBar>();
        counter._cooldownBar->_bar = bar.Add<Bar>([&](Bar& strip) {
            strip._filler = fill;
            // With a maximum of 1, the bar takes its value as a fraction.
            strip._maxValue = 1;
        });
    });
}
