// The local player's lobby character. Replicates its position and skin.
#pragma once

#include "engine/core/Event.h"
#include "engine/scene/SceneObject.h"
#include "game/input/InputRecords.h"

class AnimationControllerLobby;
class NetworkPlayerInfo;
class OwnerController;
class PlayerNetworkLobby;

class OwnerLobbyController : public engine::Component {
public:
    // Set by the scene. An OwnerController is on the same object.
    engine::Ref<engine::SceneObject> _rotateHorizontal;  ///< turns around
    engine::Ref<engine::SceneObject> _rotateVertical;    ///< turns up and down
    engine::Ref<engine::SceneObject> _body;              ///< carries the model
    engine::Ref<AnimationControllerLobby> _animationController;
    engine::Ref<NetworkPlayerInfo> _playerInfo;  ///< may be missing

    /// Offline there is no network player, and nothing is replicated.
    void Init(engine::Ref<PlayerNetworkLobby> player);
    void Reset();
    void Destroy();
    engine::Event<> OnDestroyEvent;

    void SetInputMotion(const InputMotion& input);
    /// The view only turns while the player holds it.
    void SetInputRotation(const InputRotation& input);

    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate() override;

private:
    void TellSkin(const std::string& key);

    engine::Ref<OwnerController> _ownerController;
    engine::Ref<PlayerNetworkLobby> _playerNetworkLobby;
    engine::Subscription _inputMotion;
    engine::Subscription _inputRotation;
};
