/*
 * Drives the lobby body from the player's input and mirrors it to the network player, if there is
 * one. Init must come first, since it fetches the body that the other methods use. Input arrives
 * through subscriptions that last from OnEnable to OnDisable, and each update of a living body
 * puts its position data into the replicated value.
 */
#include "game/character/OwnerLobbyController.h"

#include "game/character/animation/AnimationControllerLobby.h"
#include "game/input/GameStateController.h"
#include "game/input/InputListeneer.h"
#include "game/match/players/PlayerNetworkLobby.h"
#include "game/match/replicas/NetworkPlayerInfo.h"
#include "game/profile/DataBase.h"
#include "game/skins/CharacterSkinsStorage.h"

void OwnerLobbyController::Init(engine::Ref<PlayerNetworkLobby> player) {
    _playerNetworkLobby = player;
    _ownerController = Object().Get<OwnerController>();
    // Has to precede the body's Init, which ends by setting the saved skin. Subscribed later, the
    // server would not hear of that first skin.
    _ownerController->OnChangeSkin.Subscribe(*this, [this](const std::string& key) { TellSkin(key); });
    _ownerController->Init();
    _ownerController->SetTransforms(*_rotateHorizontal, *_rotateVertical, *_body);
    _animationController->Init(*_ownerController);
    if (player && _playerInfo) _playerInfo->Init(*player);
    Reset();
}

void OwnerLobbyController::TellSkin(const std::string& key) {
    if (!_playerNetworkLobby) return;
    _playerNetworkLobby->ChangeSkinServerRpc(DataBase::StaticData().characterSkinsStorage->GetIndexOfKey(key));
}

void OwnerLobbyController::Reset() { _ownerController->Reset(); }

void OwnerLobbyController::Destroy() {
    OnDestroyEvent.Raise();
    Object().Destroy();
}

void OwnerLobbyController::SetInputMotion(const InputMotion& input) { _ownerController->SetInputMotion(input); }

void OwnerLobbyController::SetInputRotation(const InputRotation& input) {
    const auto control = GameStateController::Instance();
    const bool mayRotate = !control || CanRotate(control->State());
    InputRotation allowed = input;
    // Only the turn is blanked; the rest of the record still reaches the body. A missing
    // GameStateController counts as permission.
    if (!input.lobbyCameraRotation || !mayRotate) allowed.rotate = engine::Vector2(0);
    _ownerController->SetInputRotation(allowed);
}

void OwnerLobbyController::OnEnable() {
    _inputMotion = InputListeneer::OnUpdateInputMotion().Subscribe([this](auto& input) { SetInputMotion(input); });
    _inputRotation =
        InputListeneer::OnUpdateInputRotation().Subscribe([this](auto& input) { SetInputRotation(input); });
}

void OwnerLobbyController::OnDisable() {
    _inputMotion.End();
    _inputRotation.End();
}

void OwnerLobbyController::OnUpdate() {
    // Until Init both references are empty. Testing the network player first keeps the body from
    // being reached then.
    if (_playerNetworkLobby && _ownerController->IsAlive()) {
        _playerNetworkLobby->_playerData.Set(_ownerController->MotionIndicators().PositionData());
    }
}
