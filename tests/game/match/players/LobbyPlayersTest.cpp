// Real clients in a lobby: what they see of each other, and how they detect an unresponsive server.
#include "engine/animation/Animator.h"
#include "game/character/OwnerLobbyController.h"
#include "game/match/players/PlayerNetworkLobby.h"
#include "game/match/replicas/RemoteLobbyController.h"
#include "game/net/gameserver/GameServerLivenessWatchdog.h"
#include "tests/game/match/support/ServerTest.h"
#include "tests/game/support/NewPlayer.h"

using namespace engine;
using Project::Net::GameServer::GameServerLivenessTimeoutInfo;
using Project::Net::GameServer::GameServerLivenessWatchdog;

namespace {

// Puts a server and its clients in one process, all on the same wire. The server starts in the
// constructor, since Join needs it at the far end.
class LobbyPlayers : public ServerTest {
protected:
    LobbyPlayers() {
        StartAsNewPlayer();
        StartServer();
    }

    /// The connection object on the server.
    PlayerNetwork& Join() {
        MultiplayerManager& client = Content::AddGameNetwork();
        client.transport = std::make_unique<test::LoopbackTransport>(wire);
        client.StartClient();
        frames.Run(5);
        // The scene holds the objects of the server and of the clients side by side, so both
        // conditions are needed: the server's copy, and the one owned by the client just started.
        for (Ref<PlayerNetwork> player : Scenes::FindAll<PlayerNetwork>()) {
            if (!player->IsServer() || player->OwnerClientId() != client.LocalClientId()) continue;
            player->ServerEnterRoom({.Mode = GameModeType::Lobby, .RoomId = "a", .Capacity = 9, .Name = "Ann"});
            frames.Run(5);
            return *player;
        }
        throw std::runtime_error("nobody came");
    }
};

TEST_F(LobbyPlayers, SeeEachOtherMove) {
    Join();
    Join();
    const Ref<PlayerNetworkLobby> ben = PlayerNetworkLobby::LocalOwnerNetworkPlayerLobby();
    frames.Run(5);
    auto replicas = Scenes::FindAll<RemoteLobbyController>();
    ASSERT_EQ(replicas.size(), 2u) << "each client shows the other one";
    // Ann's client shows Ben last: once his own has said where he stands.
    const Ref<RemoteLobbyController> replica = replicas[1];
    EXPECT_LT(Distance(replica->Object().Position(), ben->_playerData.Value().position), 0.03f);
    // The replica has to travel rather than jump: after 2 frames it is still more than 0.5 away,
    // after 62 it is within 0.03.
    ben->ForceSetPositionOwner({5, 0, 5});
    frames.Run(2);
    const float early = Distance(replica->Object().Position(), {5, 0, 5});
    frames.Run(60);
    EXPECT_LT(Distance(replica->Object().Position(), {5, 0, 5}), 0.03f);
    EXPECT_GT(early, 0.5f) << "it glides";

    // Hands the handler a position with NaN directly. Had the replica taken it, the distance would
    // be NaN as well, and NaN < 0.03 is false, so the check below would fail.
    replica->SI_ChangePlayerData({}, {.position = {NAN, 0, 0}});
    frames.Run(2);
    EXPECT_LT(Distance(replica->Object().Position(), {5, 0, 5}), 0.03f) << "nonsense from a peer changes nothing";
}

TEST_F(LobbyPlayers, SeeHowOthersStandWhoWereThereBefore) {
    Join();
    const Ref<OwnerLobbyController> ann = Scenes::FindAll<OwnerLobbyController>().at(0);
    ann->SetInputMotion({.crouch = {.pressed = true}});
    ann->SetInputRotation({.rotate = {0, 45}, .lobbyCameraRotation = true});
    frames.Run(1);
    ann->SetInputRotation({});
    frames.Run(10);
    const float yaw = PlayerNetworkLobby::LocalOwnerNetworkPlayerLobby()->_playerData.Value().yRotation;
    // A replica that never turned would stand at 0. With a yaw above 1, the comparison further
    // down, which allows a difference of less than 1, can't pass by accident.
    EXPECT_GT(yaw, 1);

    Join();
    frames.Run(60);
    bool isSeen = false;
    for (const Ref<RemoteLobbyController>& replica : Scenes::FindAll<RemoteLobbyController>()) {
        isSeen |= replica->Object().GetInChildren<Animator>()->GetBool("IsCrouch") &&
                  std::abs(replica->_bodyRotate->LocalEulerAngles().y - yaw) < 1;
    }
    EXPECT_TRUE(isSeen);
}

TEST_F(LobbyPlayers, NoticeASilentServer) {
    std::vector<GameServerLivenessTimeoutInfo> silences;
    GameServerLivenessWatchdog::ConnectionSilent().SubscribeForever(
        [&](const GameServerLivenessTimeoutInfo& info) { silences.push_back(info); });
    Join();
    // 300 frames of 0.1 s make 30 s, so 29 pongs mean about one a second.
    frames.Run(300, 0.1);
    EXPECT_TRUE(silences.empty());
    const int32_t pongs = PlayerNetwork::LocalOwnerNetwork()->PongsReceived();
    EXPECT_GE(pongs, 29);

    wire->server = nullptr;  // nothing arrives there any more
    // 18 s without an answer raise nothing yet, and the next 30 s raise the event exactly once. At
    // about one ping a second, the 20th unanswered ping falls between the two checks.
    frames.Run(180, 0.1);
    EXPECT_TRUE(silences.empty());
    frames.Run(300, 0.1);
    ASSERT_EQ(silences.size(), 1u);
    EXPECT_EQ(silences[0].unansweredPings, 20);
    EXPECT_EQ(silences[0].totalPongs, PlayerNetwork::LocalOwnerNetwork()->PongsReceived());
}

TEST_F(LobbyPlayers, AreTakenOutWhenTheyFallSilent) {
    PlayerNetwork::ServerSilenceTimeoutSeconds() = 20;
    const Client client = Connect();
    // 19 s are within the limit of 20; the 7 s that follow make 26 and exceed it.
    frames.Run(190, 0.1);
    EXPECT_TRUE(PlayerOf(client));
    frames.Run(70, 0.1);
    EXPECT_FALSE(PlayerOf(client));
}

}  // namespace
