// A real game server and a real client against the backend: from the seat to the lobby and out again.
#include "content/match/GameNetwork.h"
#include "engine/frame/FrameLoop.h"
#include "engine/scene/Scenes.h"
#include "game/app/services/GameServerNetwork.h"
#include "game/match/players/MultiplayerManager.h"
#include "game/match/players/PlayerNetworkLobby.h"
#include "game/match/rooms/RoomManager.h"
#include "game/match/server/GameServer.h"
#include "game/net/gameserver/GameServerConnection.h"
#include "game/net/realtime/AppRealtimeClock.h"
#include "tests/backend/support/BackendTest.h"
#include "tests/game/support/NewPlayer.h"

namespace Project::Backend {

using engine::Json;
using namespace Net::GameServer;

class GameServerTest : public BackendTest {
protected:
    // Game server and client live in the same process, each with a network object of its own, and
    // meet over 127.0.0.1. The server's apiUrl is fixed here with the backend's current port, and
    // it gets the same keys as the backend's settings.
    GameServerTest() {
        StartAsNewPlayer();
        server = GameServerHosting::GameServer::Start(Content::AddGameServerNetwork(), "127.0.0.1",
                                                      {.instanceId = "gs",
                                                       .runId = "run",
                                                       .compatKey = "build",
                                                       .netConfigHash = "0123456789abcdef",
                                                       .apiUrl = fmt::format("http://127.0.0.1:{}", backend->Port()),
                                                       .playerCapacity = 100,
                                                       .keys = settings.keys});
        clientNetwork = std::make_shared<GameServerNetwork>(Content::AddGameNetwork(), nullptr);
        connection = std::make_shared<GameServerConnection>(
            clientNetwork,
            std::make_shared<Net::Services::TickScheduler>(std::make_shared<Net::Realtime::AppRealtimeClock>()));
        // The connection moves on only when it is ticked. Without this step in the frame loop,
        // entering and leaving would never finish.
        engine::FrameLoop::Add("Update", {"Connection", [this] { connection->Tick(); }});
    }

    // An empty refusal means that the request was accepted; the seat itself follows as a separate
    // event. The offer is stamped with the time of the connection's own scheduler, so that both go
    // by one clock.
    SeatOffer TakeSeat(User& user) {
        EXPECT_EQ(user.node->Refusal("seat.lobby", {{"source", "startup"}}), "");
        const Json seat = user.node->Next("seat.assigned")["body"];
        return {Contracts::ContractJson::FromToken<Contracts::SeatAssignedEvent>(seat), connection->Scheduler().Now()};
    }
    // Takes the seat by value, so a test can keep its copy and try the same seat a second time.
    EnterResult Enter(SeatOffer seat) {
        auto entry = connection->EnterAsync(std::move(seat));
        EXPECT_TRUE(frames.WaitFor([&] { return entry.IsDone(); }));
        return entry.Result();
    }

    std::shared_ptr<GameServerHosting::GameServer> server;
    std::shared_ptr<GameServerNetwork> clientNetwork;
    std::shared_ptr<GameServerConnection> connection;
};

TEST_F(GameServerTest, TakesAPlayerIntoTheLobbyAndOut) {
    User ann = Connect("ann");
    const SeatOffer seat = TakeSeat(ann);
    const EnterResult result = Enter(seat);
    ASSERT_TRUE(result.IsOk()) << result.ToString();
    EXPECT_EQ(result.routeKind, Contracts::RouteKind::Udp);
    // The backend reports the member through the node, apart from the connection to the game
    // server, so the test waits for a message that lists exactly one.
    ann.node->NextWhere("presence.lobby", [](Json& body) { return body["members"].size() == 1; });

    const auto player = PlayerNetworkLobby::LocalOwnerNetworkPlayerLobby();
    ASSERT_TRUE(player);
    // Name and id were given by the backend at login and have travelled through the game server to
    // the player's object in the lobby. The id is text here.
    EXPECT_EQ(player->userInfo.Value()->name, ann.name);
    EXPECT_EQ(player->userInfo.Value()->id, std::to_string(ann.id));
    EXPECT_TRUE(engine::Scenes::ByName("Lobby"));

    auto leaving = connection->LeaveAsync(LeaveReasons::ExitButton);
    EXPECT_TRUE(frames.WaitFor([&] { return leaving.IsDone(); }));
    EXPECT_FALSE(engine::Scenes::ByName("Lobby"));
    // The client has left once its task is done, but the server may notice a little later, so
    // frames run until the room is empty. The room can be looked up directly because the server
    // shares the process.
    EXPECT_TRUE(
        frames.WaitFor([&] { return RoomManager::Instance().FindRoom(seat.seat.roomId)->CurrentPlayerCount() == 0; }));
    EXPECT_EQ(Enter(seat).failure->code, "ticket_expired") << "a seat is for one visit";
}

TEST_F(GameServerTest, PlaysOnWhileTheNodeIsAway) {
    User ann = Connect("ann");
    const SeatOffer seat = TakeSeat(ann);
    ASSERT_TRUE(Enter(seat).IsOk());
    // Keeps the port over the restart: the game server goes on calling the address it was given at
    // its start.
    settings.port = backend->Port();
    Restart();
    frames.Run(10);
    frames.Skip(2);
    // The restart has cut ann's own link to the node, so she opens a new one. Her token is still
    // valid.
    ann.node = Open("/node");
    ASSERT_EQ(ann.node->Refusal("session.hello", Hello(ann.token)), "");
    // Ann hasn't asked for a seat again. That the restarted backend lists her in the same room
    // means it has learnt of her from the game server, which kept her all the while.
    const Json lobby = ann.node->NextWhere("presence.lobby", [](Json& body) { return body["members"].size() == 1; });
    EXPECT_EQ(lobby["roomId"], seat.seat.roomId);
    EXPECT_EQ(connection->State(), GameServerConnectionState::Online);
}

TEST_F(GameServerTest, SaysGoodbyeToPlayersAndNode) {
    User ann = Connect("ann");
    ASSERT_TRUE(Enter(TakeSeat(ann)).IsOk());
    std::string reason;
    // Subscribed before the server stops, so that the farewell can't be missed.
    connection->Disconnected.SubscribeForever([&](const GameServerDisconnect& lost) { reason = lost.code; });
    auto end = server->Stop();
    // Waits for both sides: the server has finished stopping and the client has been told why.
    EXPECT_TRUE(frames.WaitFor([&] { return end.IsDone() && !reason.empty(); }));
    EXPECT_EQ(reason, "server_shutdown");
    // With its only server gone the backend still accepts the request and looks for a place. It
    // gives up within the eleven seconds that are skipped and cancels the seat with a reason.
    EXPECT_EQ(ann.node->Refusal("seat.lobby", {{"source", "recovery"}}), "");
    frames.Skip(11);
    EXPECT_EQ(ann.node->Next("seat.cancelled")["body"]["reason"], "no_servers");
}

}  // namespace Project::Backend
