/*
 * Builds the two unarmed bodies of the lobby, both with a figure that stands at ease and a player
 * card. The own body has an OwnerController and a lobby controller, which is given the pivots to
 * turn, and a camera on a boom behind the head. The remote body has a replica controller instead,
 * and its sounds have a distance. In both, the figure is made before the controllers, since these
 * are given references to its parts.
 */
#include "content/characters/LobbyCharacters.h"

#include "content/characters/CharacterFigure.h"
#include "content/characters/CharacterMovements.h"
#include "content/characters/CharacterSounds.h"
#include "content/characters/OwnBody.h"
#include "content/characters/PlayerCard.h"
#include "engine/render/HollowBody.h"
#include "game/character/OwnerLobbyController.h"
#include "game/character/PlayerComponents.h"
#include "game/character/animation/AnimationControllerLobby.h"
#include "game/character/animation/AnimationOutsideWeapons.h"
#include "game/match/replicas/RemoteLobbyController.h"
#include "game/world/interaction/InteractionController.h"

using namespace engine;

namespace {

using Content::AddPart;

void BuildLobbyOwn(SceneObject& root) {
    OwnerController& owner = Content::AddOwnBody(root);
    const auto [around, head, body] = Content::AddPivots(root, "Around");
    const Content::CharacterFigure figure = Content::AddCharacterFigure(body);
    figure.animator.controller = CharacterMovements::AtEase();

    auto& animation = figure.object.Add<AnimationControllerLobby>();
    figure.object.Add<AnimationOutsideWeapons>()._animator = figure.animator;
    animation._cameraOutsideController = Content::AddBoom(head, {0, 0, -2.9f});
    animation._headModel = figure.head;
    // The head is hidden when the camera comes this near, or it would fill the view when a wall
    // pushes the camera in.
    animation._hideHeadRange = 0.6f;
    animation._bodyModel = figure.object;
    animation._rotationRate = 12;

    owner._skinSetters = {figure.skin};
    auto& lobby = root.Add<OwnerLobbyController>();
    // The pivots are split by axis: one for turning sideways, one for looking up and down. The
    // camera's boom hangs on the second and so tilts with the look.
    lobby._rotateHorizontal = around;
    lobby._rotateVertical = head;
    lobby._body = body;
    lobby._animationController = animation;
    lobby._playerInfo = Content::AddPlayerCard(root);
    lobby._playerInfo->Object().SetLocalPosition({0, 1.95f, 0});  // right before the camera
    auto& components = root.Add<PlayerLobbyComponents>();
    components._ownerController = owner;
    components._ownerLobbyController = lobby;
    components._interactionController = root.Add<InteractionController>();
    components._interactionController->_bodies = {figure.object};
}

void BuildLobbyRemote(SceneObject& root) {
    // The body is a child, so it can turn without turning the root, on which the controller, the
    // sounds and the player card sit.
    SceneObject& body = AddPart(root, "Body");
    const Content::CharacterFigure figure = Content::AddCharacterFigure(body);
    figure.animator.controller = CharacterMovements::AtEase();
    root.Add<AnimationOutsideWeapons>()._animator = figure.animator;
    auto& animation = root.Add<AnimationControllerRemote>();
    animation._rotateBody = body;
    animation._soundsController = Content::AddRemoteSounds(root);
    auto& controller = root.Add<RemoteLobbyController>();
    controller._lerpVertical = controller._lerpValueHorizontald;  // or it would take off before each kerb
    controller._bodyRotate = body;
    // Looked up and not added here, so the figure has to bring its HollowBody along.
    controller._hollowBody = figure.object.Get<HollowBody>();
    controller._animation = animation;
    controller._skinSetter = figure.skin;
    controller._playerInfo = Content::AddPlayerCard(root);
}

}  // namespace

const Template Content::LobbyOwnCharacter("LobbyOwnCharacter", BuildLobbyOwn);
const Template Content::LobbyRemoteCharacter("LobbyRemoteCharacter", BuildLobbyRemote);
