#include "content/characters/LobbyCharacters.h"

#include "game/character/OwnerLobbyController.h"
#include "game/match/RemoteLobbyController.h"

using namespace engine;

namespace Content {

const Template LobbyOwnCharacter("LobbyOwnCharacter", [](SceneObject& root) { root.Add<OwnerLobbyController>(); });

const Template LobbyRemoteCharacter("LobbyRemoteCharacter", [](SceneObject& root) {
    SceneObject& body = SceneObject::Create("Body", &root);
    const Ref<Animator> animator = body.Add<Animator>();
    root.Add<AnimationOutside>()._animator = animator;
    const Ref<AnimationControllerRemote> animation = root.Add<AnimationControllerRemote>();
    animation->_rotateBody = body;
    auto& controller = root.Add<RemoteLobbyController>();
    controller._bodyRotate = body;
    controller._animation = animation;
});

}  // namespace Content
