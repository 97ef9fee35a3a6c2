// The lobby character that this client's own player walks with. Tells the others where it is.
#pragma once

#include "engine/scene/Component.h"

class PlayerNetworkLobby;

class OwnerLobbyController : public engine::Component {
public:
    /// Offline there is no network player, and nobody is told anything.
    void Init(engine::Ref<PlayerNetworkLobby> player) { _playerNetworkLobby = player; }
    void Destroy();

    void OnUpdate() override;

private:
    engine::Ref<PlayerNetworkLobby> _playerNetworkLobby;
};
