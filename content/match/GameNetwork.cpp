#include "content/match/GameNetwork.h"

#include "content/characters/LobbyCharacters.h"
#include "content/scenes/LobbyScene.h"
#include "engine/net/SocketTransport.h"
#include "game/match/players/MultiplayerManager.h"
#include "game/match/players/PlayerNetwork.h"
#include "game/match/players/PlayerNetworkLobby.h"
#include "game/match/rooms/NetworkRoomLobby.h"
#include "game/match/rooms/RoomManager.h"

using namespace engine;

namespace {

const Template lobbyPlayer("PlayerNetworkLobby", [](SceneObject& root) {
    root.Add<PlayerNetworkLobby>([](PlayerNetworkLobby& player) {
        player._ownerCharacter = &Content::LobbyOwnCharacter;
        player._remoteCharacter = &Content::LobbyRemoteCharacter;
        // The others see a newcomer before its own client has shown it the lobby.
        player._playerData.Set({.position = Content::LobbySpawn});
    });
});

const Template connection("PlayerNetwork", [](SceneObject& root) {
    root.Add<PlayerNetwork>([](PlayerNetwork& player) { player._lobby = &lobbyPlayer; });
});

const Template lobbyRoom("LobbyRoom", [](SceneObject& root) {
    root.Add<NetworkRoomLobby>([](NetworkRoom& room) { room._roomSceneNames = {Content::LobbySceneName}; });
});

}  // namespace

NetworkConfig Content::GameNetworkConfig() {
    return {.protocolVersion = MultiplayerManager::GameProtocolVersion,
            .connectionApproval = true,
            .templates = {&lobbyPlayer, &lobbyRoom},
            .playerTemplate = &connection};
}

MultiplayerManager& Content::AddGameNetwork() {
    return SceneObject::Create("Network").Add<MultiplayerManager>([](MultiplayerManager& network) {
        network.config = GameNetworkConfig();
        network.transport = std::make_unique<SocketTransport>();
    });
}

MultiplayerManager& Content::AddGameServerNetwork() {
    SceneObject::Create("Rooms").Add<RoomManager>([](RoomManager& rooms) { rooms._roomPrefabLobby = &lobbyRoom; });
    return AddGameNetwork();
}
