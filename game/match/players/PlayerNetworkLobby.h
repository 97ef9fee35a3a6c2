// A player in the lobby. Each client gives the player a body: the one that its own player walks with, or a replica of
// another's.
#pragma once

#include "engine/net/NetworkCall.h"
#include "game/match/players/GameModePlayer.h"
#include "game/match/players/ShooterRules.h"

class OwnerLobbyController;
class RemoteLobbyController;

class PlayerNetworkLobby : public GameModePlayer {
public:
    // Set by the scene
    const engine::Template* _ownerCharacter = nullptr;   ///< has an OwnerLobbyController
    const engine::Template* _remoteCharacter = nullptr;  ///< has a RemoteLobbyController

    engine::NetworkVariable<PlayerMotionData> _playerData{
        *this, "_playerData", {}, engine::WrittenBy::Owner, &ShooterRules::IsMotion};

    /// The skin by its index in the catalogue.
    engine::ServerCall<int32_t> ChangeSkinServerRpc{*this, 3989987746, &PlayerNetworkLobby::SetSkinIndex,
                                                    engine::Callers::Owner};

    /// This client's own player, once it has a body.
    static engine::Ref<PlayerNetworkLobby> LocalOwnerNetworkPlayerLobby();
    /// Moves this client's own player there. Others stay where they are.
    void ForceSetPositionOwner(const engine::Vector3& position);

    void OnSpawn() override;
    void OnDespawn() override;

private:
    void FollowOther();
    void ShowOther();

    engine::Ref<OwnerLobbyController> _lobbyModeOwnerInstance;
    engine::Ref<RemoteLobbyController> _lobbyModeRemoteInstance;
};
