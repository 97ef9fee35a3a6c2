/*
 * Assembles the fighters of a match: the own player with a first and a third person view, and the
 * replica of another player. BuildMatchOwn creates the weapons controller early, because the touch
 * help and the views are wired to it, then adds the views, the screen and the death cameras, and
 * finally the components that refer to them. The two views have a figure each, and both skins go
 * to the owner. BuildMatchRemote starts from a Fighter and hands its parts to
 * RemoteShooterController. Views, screen and extra cameras start switched off.
 */
#include "content/characters/MatchCharacters.h"

#include "content/characters/CharacterSounds.h"
#include "content/characters/CombatSounds.h"
#include "content/characters/Fighter.h"
#include "content/characters/OwnBody.h"
#include "content/characters/PlayerCard.h"
#include "content/characters/PlayerScreens.h"
#include "content/weapons/Armoury.h"
#include "game/base/inhouse/Rotate.h"
#include "game/character/PlayerComponents.h"
#include "game/character/PlayerScreen.h"
#include "game/character/animation/AnimationControllerOutside.h"
#include "game/character/camera/CameraWeaponAnimationRotation.h"
#include "game/character/controls/TouchHelp.h"
#include "game/character/death/HitFeedback.h"
#include "game/character/death/PlayerDeath.h"
#include "game/character/death/RagdollSwitcher.h"
#include "game/character/view/PlayerFreezeController.h"
#include "game/character/view/ViewChanger.h"
#include "game/character/view/ViewShooterVFX.h"
#include "game/character/view/WeaponSway.h"
#include "game/input/AutoCombatTarget.h"
#include "game/match/replicas/AnimationControllerRemote.h"
#include "game/match/replicas/RemoteShooterController.h"
#include "game/match/replicas/RemoteStates.h"
#include "game/weapons/core/WeaponsController.h"
#include "game/weapons/kinds/hits/HitBox.h"
#include "game/weapons/views/remoteweapons/WeaponControllerRemote.h"
#include "game/world/interaction/InteractionController.h"

using namespace engine;
using namespace Content;
using ViewSettings = ViewChanger::ShooterViewSettings;

namespace {

// Beside, above and behind the head. The own third person view and the killer's view share this
// offset, so they frame a figure alike.
constexpr Vector3 overShoulder{0.85f, 0.15f, -2.2f};
/// The priority of the death cameras. The player's own cameras have 0.
enum CameraPriority { deathCamera = 1, killerCamera = 2, stillCamera = 3 };

/// The distant point at which a figure aims its weapon.
SceneObject& AddAimTarget(SceneObject& head) { return AddPart(head, "Aim Target", Forward * 30.f); }

/// Hidden until the view is chosen.
ViewSettings AddView(OwnerController& owner, const char* name, ViewType type) {
    const BodyPivots pivots = AddPivots(owner.Object(), name);
    pivots.around.SetActive(false);
    // The two nulls are the weapon models and the death control, which AddFirstPerson and
    // AddThirdPerson fill in before they return.
    return {type, pivots.around, nullptr, nullptr, pivots.around, pivots.head, pivots.body};
}

WeaponSway& AddSway(SceneObject& head) {
    auto& sway = AddPart(head, "Sway").Add<WeaponSway>();
    sway._swayMultiplier = 0.7f;
    sway._offsetMultiplier = 0.002f;
    sway._swingMultiplier = -2.5f;
    sway._rotateRessetrate = 9;
    sway._verticalRotateMultiplier = 0.35f;
    sway._verticalOffsetMultiplier = 1.5f;
    return sway;
}

ViewSettings AddFirstPerson(OwnerController& owner, WeaponsController& weapons) {
    ViewSettings view = AddView(owner, "First Person", ViewType::FPS);
    SceneObject& head = *view.rotatrVertical;
    auto& cameraRotation = head.Add<CameraWeaponAnimationRotation>();
    cameraRotation._animationCamera = AddViewCamera(head).Object();

    weapons._weaponSway = AddSway(head);
    // The arms are the object that sways, so the weapons below it sway too, while the camera hangs
    // on the head beside it and does not.
    SceneObject& arms = weapons._weaponSway->Object();
    view.weaponModelController = AddFirstPersonWeapons(AddPart(arms, "Weapons"), owner, cameraRotation);

    // In this view a living player sees just the arms, so a whole figure waits here, switched off,
    // for the death. Its skin joins the owner's list, so that the corpse is dressed like the
    // player.
    const CharacterFigure corpse = AddCharacterFigure(*view.body);
    corpse.object.SetActive(false);
    owner._skinSetters.push_back(corpse.skin);
    view.ownerModelDeathControll = view.modelObj->Add<PlayerModelDeathControllFPS>([&](auto& death) {
        death._ragdollSwitcher = AddRagdoll(corpse);
        death._modelBase = arms;
        death._modelDie = corpse.object;
    });
    return view;
}

ViewSettings AddThirdPerson(OwnerController& owner, OwnerShooterController& shooter) {
    ViewSettings view = AddView(owner, "Third Person", ViewType::TPS);
    const CharacterFigure figure = AddCharacterFigure(*view.body);
    owner._skinSetters.push_back(figure.skin);
    // The target hangs 30 m ahead on the pivot that looks up and down, so the figure's weapon
    // rises and sinks with the view.
    AddAimRig(figure)._target = AddAimTarget(*view.rotatrVertical);
    auto& movements = figure.object.Add<AnimationOutsideWeapons>();
    movements._animator = figure.animator;
    view.weaponModelController = AddThirdPersonWeapons(figure.object, movements, figure.LeftHand(), figure.RightHand());

    auto& animation = figure.object.Add<AnimationControllerOutside>();
    animation._cameraOutsideController = AddBoom(*view.rotatrVertical, overShoulder);
    animation._headModel = figure.head;
    animation._hideHeadRange = 1.2f;
    shooter._animationController = animation;

    view.ownerModelDeathControll = view.modelObj->Add<PlayerModelDeathControll>();
    RagdollSwitcher& ragdoll = AddRagdoll(figure);
    ragdoll._partsOfTheLiving = {animation};  // or a body that died before a wall would lie there without its head
    view.ownerModelDeathControll->_ragdollSwitcher = ragdoll;
    return view;
}

/// Circles the fallen body, looking down on it.
OwnerDieCameraHandler& AddDeathCamera(SceneObject& root) {
    auto& camera = AddPart(root, "Death Camera").Add<DieCamera>();
    camera._cameraRotateCenter = camera.Object();
    camera.Object().Add<Rotate>()._rotateVelocity = {0, 18, 0};
    camera.Object().SetActive(false);
    // The boom hangs on the object that Rotate turns, which swings the camera around the body. Its
    // priority of 1 beats the player's own cameras but yields to the killer's view at 2 and the
    // still camera at 3.
    camera._boom = AddBoom(camera.Object(), {0, 0, -4.6f}, deathCamera);
    SceneObject& still = AddViewCamera(root, stillCamera).Object();
    still.SetActive(false);
    return root.Add<OwnerDieCameraHandler>([&](OwnerDieCameraHandler& handler) {
        handler._dieCamera = camera;
        handler._stillCamera = still;
    });
}

void AddTouchHelp(OwnerController& owner, WeaponsController& weapons) {
    SceneObject& root = owner.Object();
    // Each helper gets an object of its own, so one can be switched off without the others.
    AddPart(root, "Auto Combat").Add<AutoCombatController>();
    AddPart(root, "Auto Attack").Add<AutoAttackingController>()._weaponsController = weapons;
    auto& aim = AddPart(root, "Auto Aim").Add<AutoAimController>();
    aim._weaponsController = weapons;
    aim._rotationCurve = Curve::Linear(0, 0.2f, 1, 1);
    auto& jump = AddPart(root, "Auto Jump").Add<AutoJumpController>();
    jump._weaponsController = weapons;
    // The motion controller's jump height is read once, just below, so a later change to it would
    // not reach the auto jump. AddOwnBody has to run before this.
    jump._ownerController = owner;
    // No higher than a jump and a step take the body.
    jump._jumpHeight = owner._motionController._jumpHeight + 0.2f;
    jump._rayUpOffset = 0.27f;  // it walks up kerbs of 0.25
}

void BuildMatchOwn(SceneObject& root) {
    OwnerController& owner = AddOwnBody(root);
    auto& shooter = root.Add<OwnerShooterController>();
    auto& weapons = root.Add<WeaponsController>();
    weapons._weaponsContainer = AddPart(root, "Weapons");
    weapons._weaponAudio = AddWeaponAudio(root, true);
    AddTouchHelp(owner, weapons);

    auto& views = root.Add<ViewChanger>();
    // AddFirstPerson writes the sway into the weapons controller, and AddThirdPerson writes the
    // animation into the shooter's, so both controllers must exist by now.
    views._fPSView = AddFirstPerson(owner, weapons);
    views._outsideView = AddThirdPerson(owner, shooter);
    // The container stays a child of the root and follows the pivot from there: below the pivot it
    // would be switched off together with that view.
    weapons._weaponsContainer->Add<MoveToTarget>()._target = views._outsideView.rotatrVertical;

    SceneObject& screen = SceneObject::CreateInactive("Player Screen", &root);
    root.Add<PlayerScreen>()._screen = screen;
    // Vitals and crosshairs go into this inner object, which the shooter controller holds, while
    // the effects go straight onto the screen. Switching the interface off therefore leaves the
    // effects on.
    SceneObject& interface = SceneObject::Create("Interface", &screen);
    AddVitalsScreen(interface, weapons);
    weapons._cosshairSwitcher = AddCrosshairs(interface);

    shooter._viewChanger = views;
    shooter._weaponsController = weapons;
    shooter._interface = interface;
    shooter._ownerDieCameraHandler = AddDeathCamera(root);

    auto& components = root.Add<PlayerShooterComponents>();
    components._ownerController = owner;
    components._ownerShooterController = shooter;
    components._weaponsController = weapons;
    components._viewShooterVFXController = AddEffectsScreen(screen);
    components._playerFreezeController = root.Add<PlayerFreezeController>([](PlayerFreezeController& freeze) {
        freeze._soundFreeze = CombatSounds::Get().freeze;
        freeze._soundUnfreeze = CombatSounds::Get().unfreeze;
    });
    components._interactionController = root.Add<InteractionController>();
    components._interactionController->_bodies = {views._fPSView.modelObj, views._outsideView.modelObj};
}

void BuildMatchRemote(SceneObject& root) {
    SceneObject& around = AddPart(root, "Around");
    SceneObject& head = AddPart(around, "Head", Up * EyeHeight);
    // The figure is a sibling of the look pivots and not their child, so turning them does not
    // turn the figure by itself.
    SceneObject& model = AddPart(root, "Body");
    const Fighter fighter = AddFighter(root, model);
    fighter.aim._target = AddAimTarget(head);

    auto& replica = root.Add<RemoteShooterController>();
    // Comes after AddFighter, whose ragdoll it extends, and needs the replica, which it asks for
    // the place of the feet and whether the player can't be hurt.
    AddOutline(fighter, replica);
    replica._rotateHead = head;
    replica._rotateBody = around;
    replica._model = model;
    // The view over a killer's shoulder. It is switched off until wanted, and its priority lies
    // between those of the death camera and the still camera.
    replica._cameraView = AddBoom(head, overShoulder, killerCamera).Object();
    replica._cameraView->SetActive(false);
    // Sits on the camera's own object, so it is active just while that view is.
    replica._cameraView->Add<HeadHider>()._head = fighter.figure.head;
    replica._hitBoxesOwner = fighter.hitBoxes;
    replica._autoCombatTarget = fighter.target;
    replica._ragdollSwitcher = fighter.ragdoll;
    replica._textDMG = fighter.damageNumber;
    replica._dieEffect = fighter.dieEffect;
    replica._skinSetter = fighter.figure.skin;
    replica._hitBlink = fighter.figure.skin.hitBlink;
    replica._playerInfo = AddPlayerCard(root);
    replica._soundsController = AddRemoteSounds(root);
    // The same motion player that AddRemoteSounds has made, and not a second one, so
    // _soundsController has to be set before this.
    replica._characterMotionSoundPlayer = replica._soundsController->_characterMotionSoundPlayer;
    replica._animation = root.Add<AnimationControllerRemote>([&](AnimationControllerRemote& animation) {
        animation._rotateBody = around;
        animation._soundsController = replica._soundsController;
    });
    replica._weaponController = root.Add<WeaponControllerRemote>([&](WeaponControllerRemote& weapons) {
        weapons._weaponAudio = AddWeaponAudio(root, false);
        // Not the head's child: that is switched off in a killer's view, and leans into the wall before it.
        SceneObject& neck = AddPart(around, "Neck");
        neck.Add<MoveToTarget>()._target = fighter.figure.head;
        weapons._weaponContainer = AddPart(neck, "Weapons", Up * 0.3f);
        weapons._modelContainerL = fighter.figure.LeftHand();
        weapons._modelContainerR = fighter.figure.RightHand();
    });
    replica._stateController = root.Add<PlayerStateControllerRemote>();
    // The effects are reached through the state controller, so that has to exist first. The ice
    // block comes from AddFighter, which has built it hidden.
    replica._stateController->_vfxControllerRemote = root.Add<VfxControllerRemote>();
    replica._stateController->_vfxControllerRemote->_iceBlockEffectRemote = fighter.iceBlock;
}

}  // namespace

const Template Content::MatchOwnCharacter("MatchOwnCharacter", BuildMatchOwn);
const Template Content::MatchRemoteCharacter("MatchRemoteCharacter", BuildMatchRemote);
