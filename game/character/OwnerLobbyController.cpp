#include "game/character/OwnerLobbyController.h"

#include "engine/scene/SceneObject.h"
#include "game/match/PlayerNetworkLobby.h"

void OwnerLobbyController::Destroy() { Object().Destroy(); }

void OwnerLobbyController::OnUpdate() {
    if (!_playerNetworkLobby) return;
    const engine::Vector3 angles = engine::EulerAngles(Object().Rotation());
    _playerNetworkLobby->_playerData.Set(
        {.position = Object().Position(), .xRotation = angles.x, .yRotation = angles.y});
}
