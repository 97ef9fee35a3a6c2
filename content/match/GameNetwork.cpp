/*
 * Describes the networked objects as templates, each a name with a function that fills an empty
 * root, and builds the network that uses them. The templates refer to one another by address: the
 * connection points to the player templates, and the room manager to the rooms. GameNetworkConfig
 * gathers them all, and AddGameNetwork puts that configuration and a socket transport on a new
 * object. A server takes the same path after creating its room manager, so both sides get the same
 * list.
 */
#include "content/match/GameNetwork.h"

#include "content/characters/LobbyCharacters.h"
#include "content/characters/MatchCharacters.h"
#include "content/maps/Maps.h"
#include "content/scenes/LobbyScene.h"
#include "content/scenes/MatchScenes.h"
#include "engine/net/transport/SocketTransport.h"
#include "game/match/modes/NetworkRoom1x1.h"
#include "game/match/modes/NetworkRoomDeathmatch.h"
#include "game/match/modes/NetworkRoomPolygon.h"
#include "game/match/players/MultiplayerManager.h"
#include "game/match/players/PlayerNetwork.h"
#include "game/match/players/PlayerNetworkLobby.h"
#include "game/match/players/PlayerNetworkShooter.h"
#include "game/match/rooms/NetworkRoomLobby.h"
#include "game/match/rooms/RoomManager.h"

using namespace engine;

namespace {

const Template lobbyPlayer("PlayerNetworkLobby", [](SceneObject& root) {
    root.Add<PlayerNetworkLobby>([](PlayerNetworkLobby& player) {
        player._ownerCharacter = &Content::LobbyOwnCharacter;
        player._remoteCharacter = &Content::LobbyRemoteCharacter;
        // Older clients show newcomers there until these have loaded the lobby.
        player._playerData.Set({.position = Content::LobbySpawn});
    });
});

const Template shooter("PlayerNetworkShooter", [](SceneObject& root) {
    root.Add<PlayerNetworkShooter>([](PlayerNetworkShooter& player) {
        player._ownerCharacter = &Content::MatchOwnCharacter;
        player._remoteCharacter = &Content::MatchRemoteCharacter;
    });
});

// Holds the addresses of the two player templates, so it has to be defined below them. They are
// globals, and the pointers stay valid while the program runs.
const Template connection("PlayerNetwork", [](SceneObject& root) {
    root.Add<PlayerNetwork>([](PlayerNetwork& player) {
        player._lobby = &lobbyPlayer;
        // Matches and the range share one shooter template; a change to it reaches both.
        player._shooter = player._polygonShooter = &shooter;
    });
});

// The lobby and the range each name their one scene, while the match rooms below get a map voting
// configuration instead.
const Template lobbyRoom("LobbyRoom", [](SceneObject& root) {
    root.Add<NetworkRoomLobby>([](NetworkRoom& room) { room._roomSceneNames = {Content::LobbySceneName}; });
});

const Template rangeRoom("PolygonRoom", [](SceneObject& root) {
    root.Add<NetworkRoomPolygon>([](NetworkRoom& room) { room._roomSceneNames = {Content::RangeSceneName}; });
});

// The match rooms differ only in the type of their component. The callback takes the base
// NetworkRoom, so one body serves each mode.
template <class Mode>
void BuildMatchRoom(SceneObject& root) {
    root.Add<Mode>([](NetworkRoom& room) { room._mapVotingConfig = Content::Maps::VotingConfig(); });
}

const Template deathmatchRoom("DeathmatchRoom", BuildMatchRoom<NetworkRoomDeathmatch>);
const Template duelRoom("Room1x1", BuildMatchRoom<NetworkRoom1x1>);

}  // namespace

NetworkConfig Content::GameNetworkConfig() {
    // A new template has to be added here as well as defined above, or neither side's
    // configuration will contain it. The connection is not in the list because it goes in
    // separately as the player template.
    return {.protocolVersion = MultiplayerManager::GameProtocolVersion,
            .connectionApproval = true,
            .templates = {&lobbyPlayer, &shooter, &lobbyRoom, &rangeRoom, &deathmatchRoom, &duelRoom},
            .playerTemplate = &connection};
}

MultiplayerManager& Content::AddGameNetwork() {
    return SceneObject::Create("Network").Add<MultiplayerManager>([](MultiplayerManager& network) {
        network.config = GameNetworkConfig();
        network.transport = std::make_unique<SocketTransport>();
    });
}

MultiplayerManager& Content::AddGameServerNetwork() {
    // Only the server gets this object. Its four rooms are the very templates listed in
    // GameNetworkConfig; a room for a new mode needs an entry in both places.
    SceneObject::Create("Rooms").Add<RoomManager>([](RoomManager& rooms) {
        rooms._roomPrefabLobby = &lobbyRoom;
        rooms._roomPrefabPolygon = &rangeRoom;
        rooms._roomPrefabDeathmatch = &deathmatchRoom;
        rooms._roomPrefab1x1 = &duelRoom;
    });
    return AddGameNetwork();
}
