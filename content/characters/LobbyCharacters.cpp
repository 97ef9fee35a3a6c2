#include "content/characters/LobbyCharacters.h"

#include "content/characters/CharacterFigure.h"
#include "content/characters/CharacterSounds.h"
#include "content/characters/PlayerCard.h"
#include "engine/render/VirtualCamera.h"
#include "game/character/OwnerLobbyController.h"
#include "game/character/PlayerComponents.h"
#include "game/character/animation/AnimationControllerLobby.h"
#include "game/character/animation/AnimationOutsideWeapons.h"
#include "game/character/camera/CameraViewExecutor.h"
#include "game/match/replicas/RemoteLobbyController.h"
#include "game/world/interaction/InteractionController.h"

using namespace engine;

namespace {

constexpr float height = 1.8f, eyes = 1.62f;

SceneObject& AddPart(SceneObject& parent, const char* name, const Vector3& position = Zero) {
    SceneObject& part = SceneObject::Create(name, &parent);
    part.SetLocalPosition(position);
    return part;
}

/// Behind the head, and as near to it as walls want it.
CameraOutsideController& AddCamera(SceneObject& head) {
    SceneObject& boom = AddPart(head, "Boom", {0, 0.18f, 0});
    SceneObject& camera = AddPart(boom, "Camera");
    camera.Add<VirtualCamera>();
    camera.Add<CameraViewExecutor>();
    return boom.Add<CameraOutsideController>([&](CameraOutsideController& controller) {
        controller._offsetContainer = camera;
        controller._offset = {0, 0, -2.9f};
        controller._maskObstacles = Layers::Mask({"Default"});
    });
}

void BuildOwn(SceneObject& root) {
    root.SetLayer(Layers::Named("Player"));
    auto& capsule = root.Add<CharacterCapsule>();
    capsule.SetRadius(0.3f);
    capsule.SetHeight(height);
    capsule.SetCenter({0, height / 2, 0});

    SceneObject& around = AddPart(root, "Around");
    SceneObject& head = AddPart(around, "Head", {0, eyes, 0});
    // The capsule floats a little above the ground; the feet don't.
    SceneObject& body = AddPart(around, "Body", {0, -capsule.contactOffset, 0});
    const Content::CharacterFigure figure = Content::AddCharacterFigure(body);

    auto& animation = figure.object.Add<AnimationControllerLobby>();
    figure.object.Add<AnimationOutsideWeapons>()._animator = figure.animator;
    animation._cameraOutsideController = AddCamera(head);
    animation._headModel = figure.head;
    animation._hideHeadRange = 0.6f;
    animation._bodyModel = figure.object;
    animation._rotationRate = 12;

    auto& owner = root.Add<OwnerController>();
    owner._skinSetters = {figure.skin};
    owner._soundsController = Content::AddOwnerSounds(root);
    auto& lobby = root.Add<OwnerLobbyController>();
    lobby._rotateHorizontal = around;
    lobby._rotateVertical = head;
    lobby._body = body;
    lobby._animationController = animation;
    lobby._playerInfo = Content::AddPlayerCard(root);
    // Its own player stands right before the camera.
    SceneObject& card = lobby._playerInfo->Object();
    card.SetLocalScale(card.LocalScale() * 0.6f);
    card.SetLocalPosition({0, 2.05f, 0});
    auto& components = root.Add<PlayerLobbyComponents>();
    components._ownerController = owner;
    components._ownerLobbyController = lobby;
    components._interactionController = root.Add<InteractionController>();
    components._interactionController->_bodies = {figure.object};
}

void BuildRemote(SceneObject& root) {
    SceneObject& body = AddPart(root, "Body");
    const Content::CharacterFigure figure = Content::AddCharacterFigure(body);
    root.Add<AnimationOutsideWeapons>()._animator = figure.animator;
    auto& animation = root.Add<AnimationControllerRemote>();
    animation._rotateBody = body;
    animation._soundsController = Content::AddRemoteSounds(root);
    auto& controller = root.Add<RemoteLobbyController>();
    controller._bodyRotate = body;
    controller._animation = animation;
    controller._skinSetter = figure.skin;
    controller._playerInfo = Content::AddPlayerCard(root);
}

}  // namespace

const Template Content::LobbyOwnCharacter("LobbyOwnCharacter", BuildOwn);
const Template Content::LobbyRemoteCharacter("LobbyRemoteCharacter", BuildRemote);
