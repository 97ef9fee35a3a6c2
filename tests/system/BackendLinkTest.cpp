// The game's client against the backend, each in its own process.
#include "engine/frame/FrameLoop.h"
#include "engine/http/HttpClient.h"
#include "engine/websocket/WebSocketClient.h"
#include "game/net/api/WebApiTransport.h"
#include "game/net/contracts/ServerKeys.h"
#include "game/net/contracts/messages/GameServerMessages.h"
#include "game/net/realtime/AppRealtimeClock.h"
#include "game/net/realtime/NativeRealtimeSocketFactory.h"
#include "game/net/realtime/SessionRealtimeAuth.h"
#include "game/net/services/ChatService.h"
#include "game/net/services/MatchmakingService.h"
#include "game/profile/saving/SaveDatabaseApi.h"
#include "tests/system/support/SystemTest.h"

#include <csignal>
#include <thread>

namespace engine::test {
namespace {

using namespace Project::Contracts;
using namespace Project::Net::Api;
using namespace Project::Net::Realtime;
using namespace Project::Net::Services;
using Project::Net::GameServer::SeatRequest;

// The login environment, the client's hello and the room server's hello all carry this one value,
// and both hellos carry ConfigHash too, so the two sides of a test agree on them.
constexpr const char* CompatKey = "test";
constexpr const char* ConfigHash = "0123456789abcdef";

// Keeps the default policy except for the retry delays. They are short so that a client finds a
// restarted backend well within the 20 seconds that WaitFor allows.
Project::App::ConnectionPolicy HastyPolicy() {
    auto policy = Project::App::ConnectionPolicy::Default();
    policy.retryDelays = {0.1, 0.2};
    return policy;
}

/// The network side of a client, without the game.
struct LinkedClient {
    LinkedClient(std::string backend, std::string installId)
        : backend(std::move(backend)), installId(std::move(installId)) {}
    // The node can be shared with other services, such as a ChatService made in a test, so it is
    // stopped here by hand: its callbacks use this object and must not be called once it is gone.
    ~LinkedClient() { node->Stop(); }
    // RunFrame calls it once a frame for each player. It is const because only the objects behind
    // the pointers change.
    void Tick() const {
        node->Tick();
        scheduler->Tick();
    }

    // Members are initialised in the order of their declaration, and those below use the ones
    // above: the session needs api and clock, the services need requests. Keep the order when
    // adding one.
    const std::string backend, installId;
    std::shared_ptr<AppRealtimeClock> clock = std::make_shared<AppRealtimeClock>();
    // The address is put together on each call through the captured pointer to this object, so a
    // LinkedClient must stay where it was built.
    std::shared_ptr<ApiClient> api =
        std::make_shared<ApiClient>(std::make_unique<WebApiTransport>(10), [this] { return "http://" + backend; });
    std::shared_ptr<Session> session = std::make_shared<Session>(
        api,
        LoginEnvironment{ReleasePlatform::Android, "1.9.0", [] { return CompatKey; }, [this] { return installId; }},
        clock);
    std::shared_ptr<SaveDatabaseApi> saves = std::make_shared<SaveDatabaseApi>(api);
    std::shared_ptr<RealtimeConnection> node = std::make_shared<RealtimeConnection>(RealtimeParts{
        .sockets = std::make_shared<NativeRealtimeSocketFactory>(),
        .url = [this] { return "ws://" + backend + "/node"; },
        .auth = std::make_shared<SessionRealtimeAuth>(session),
        .hello =
            [](const std::string& token) {
                return SessionHelloRequest{.token = token,
                                           .protocol = ProtocolVersions::Session,
                                           .appVersion = "1.9.0",
                                           .compatKey = CompatKey,
                                           .netConfigHash = ConfigHash};
            },
        .policy = HastyPolicy(),
        .clock = clock,
    });
    std::shared_ptr<TickScheduler> scheduler = std::make_shared<TickScheduler>(clock);
    std::shared_ptr<NodeRequester> requests = std::make_shared<NodeRequester>(node, scheduler, HastyPolicy());
    std::shared_ptr<RegionPingService> regions =
        std::make_shared<RegionPingService>(requests, std::make_shared<HttpRegionPinger>());
    std::shared_ptr<MatchmakingService> seats = std::make_shared<MatchmakingService>(requests, nullptr, regions);
};

/// Opens every room that the node asks for.
class RoomServer {
public:
    // The handler is subscribed before Connect, so no message can arrive without it. The hello
    // then goes out as request 1 and offers a single route and a single mode, the lobby.
    RoomServer(const std::string& backend, const std::string& key) : _socket("ws://" + backend + "/gs") {
        _socket.MessageReceived.SubscribeForever([this](const std::string& text) {
            // value() throws on a text that can't be read as an envelope, so such a message is not
            // passed over in silence.
            auto message = EnvelopeJson::Read(text).envelope.value();
            // Whatever carries an id is answered with a bare response of the same type and id, and
            // that is how a room gets accepted. A message without an id gets no answer.
            if (message.id) _socket.Send(EnvelopeJson::Write(Envelope::Response(message.type, *message.id)));
        });
        GsHelloRequest hello{.key = key,
                             .protocol = ProtocolVersions::GameServer,
                             .instanceId = "gs",
                             .runId = "run",
                             .region = "local",
                             .compatKey = CompatKey,
                             .netConfigHash = ConfigHash,
                             .routes = {{.kind = RouteKind::Udp, .host = "127.0.0.1", .port = 7777}},
                             .capacity = {.players = 10},
                             .modes = {GameMode::Lobby}};
        _socket.Connect();
        _socket.Send(EnvelopeJson::Write(Envelope::Request(hello.MessageType, 1, ContractJson::ToToken(hello))));
    }
    // RunFrame calls it once a frame while a room server is open, so the node's requests are dealt
    // with as long as the test runs frames.
    void Tick() { _socket.Dispatch(); }

private:
    WebSocketClient _socket;
};

// The test's own thread drives everything: Finish waits through WaitFor, WaitFor and Run repeat
// RunFrame, and RunFrame moves the frame loop, the players and the room server. Waiting in some
// other way would leave the clients standing still.
class BackendLinkTest : public SystemTest {
protected:
    BackendLinkTest() {
        _process = &StartBackend();
        backend = backendUrl.substr(backendUrl.find("//") + 2);
    }

    /// Kills it without notice, and restarts it on the same address.
    void RestartBackend() {
        _process->Signal(SIGKILL);
        // The old process has to be gone before the new one can take over its address.
        _process->WaitForEnd();
        // The players go on ticking while there is no backend, so they meet the dead link and
        // begin their retries before it is back.
        Run(0.3);
        _process = &StartBackend();
    }

    // Each login is by the same name, so a second install competes with the first for one account.
    // The returned reference stays valid when more players are added.
    LinkedClient& LogIn(const std::string& installId) {
        LinkedClient& player = players.emplace_back(backend, installId);
        EXPECT_TRUE(Finish(player.session->LoginAsync({"ann"})).IsOk());
        player.node->Start();
        EXPECT_TRUE(WaitFor([&] { return player.node->IsOnline(); }));
        return player;
    }
    // Read from the backend's own folder on each call, so a backend must have been started before.
    ServerKeys Keys() const { return ServerKeys::Load(folder / "backend" / "keys.json"); }
    // emplace destroys the former room server, if there is one, before it builds the new one. That
    // is why it can be called again after a restart.
    void OpenRooms() { _rooms.emplace(backend, Keys().gameServers); }
    void Command(const std::string& command, const Json& body) {
        HttpRequest request{.method = "POST",
                            .url = "http://" + backend + "/admin/" + command,
                            .headers = {{ContractHeaders::ServiceKey, Keys().service}},
                            .body = body.dump()};
        EXPECT_EQ(Finish(HttpClient::Send(request)).status, 200);
    }

    // The sleep of a millisecond keeps the loop from taking a whole core while it waits for other
    // processes.
    void RunFrame() {
        FrameLoop::RunFrame();
        for (const LinkedClient& player : players) player.Tick();
        if (_rooms) _rooms->Tick();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    // Counts real time. Run(0) runs no frame at all, since the end is not later than the start.
    void Run(double seconds) {
        for (double end = Time::Real() + seconds; Time::Real() < end;) RunFrame();
    }
    // The condition is tested before the first frame and once more on return, so one that comes
    // true in the last frame still counts. After 20 seconds it gives up and returns its last
    // answer.
    bool WaitFor(const std::function<bool()>& condition) {
        for (double end = Time::Real() + 20; !condition() && Time::Real() < end;) RunFrame();
        return condition();
    }
    // Throws when the task isn't done in time, rather than asking an unfinished task for its
    // result. The exception ends the test as failed.
    template <class T>
    T Finish(Task<T> task) {
        if (!WaitFor([&] { return task.IsDone(); })) throw std::runtime_error("It takes too long");
        return task.Result();
    }

    std::string backend;  ///< its address
    // A list, because a growing vector would move the clients, while LogIn hands out references to
    // them and their lambdas hold their addresses.
    std::list<LinkedClient> players;

private:
    Process* _process = nullptr;
    std::optional<RoomServer> _rooms;
};

TEST_F(BackendLinkTest, APlayerSavesTakesASeatAndIsReplaced) {
    LinkedClient& player = LogIn("phone");
    EXPECT_EQ(Finish(player.saves->SaveAsync("", 1, R"({"schemaVersion":4,"data":{"a":1.50}})", {})).outcome,
              StorageOutcome::Ok);
    // Save id 1 is used for a second time with other data. The backend must refuse it and name the
    // id that it holds, and the load below shows that the first document is still there.
    auto stale = Finish(player.saves->SaveAsync("", 1, R"({"schemaVersion":4,"data":{}})", {}));
    EXPECT_EQ(stale.outcome, StorageOutcome::StaleSave);
    EXPECT_EQ(stale.storedSaveId, 1);
    // Looks for 1.50 and not 1.5, so it also shows that the document comes back as the text that
    // was sent, not as numbers read and written anew.
    EXPECT_THAT(Finish(player.saves->LoadAsync("", {})).documentJson, testing::HasSubstr(R"("data":{"a":1.50})"));

    // Compared again after the token renewal and the seat, to show that neither has cost the
    // player the link.
    const std::string connection = player.node->Snapshot()->connId;
    EXPECT_EQ(Finish(player.session->RefreshAsync()), TokenRenewal::Renewed);
    OpenRooms();
    auto seat = Finish(player.seats->RequestSeatAsync(SeatRequest::Lobby(LobbySeatSource::Startup), {}));
    ASSERT_TRUE(seat.IsOk()) << seat.ToString();
    EXPECT_EQ(seat.seat->seat.server.routes.at(0).port, 7777);
    EXPECT_TRUE(player.regions->LastResults().at(0).ok);
    EXPECT_EQ(player.regions->Region()->rule, "ping");
    EXPECT_EQ(player.node->Snapshot()->connId, connection);

    // The same name from another install. The first player's node and session must both end, each
    // with its own reason, while the newcomer stays online.
    LinkedClient& other = LogIn("tablet");
    EXPECT_TRUE(WaitFor([&] { return player.node->Status() == RealtimeStatus::Closed; }));
    EXPECT_EQ(player.node->EndReason(), RealtimeEndReason::SessionReplaced);
    EXPECT_EQ(player.session->EndReason(), SessionEndReason::Replaced);
    EXPECT_TRUE(other.node->IsOnline());
}

TEST_F(BackendLinkTest, ItIsToldOfMaintenanceAndUpdates) {
    LinkedClient& player = LogIn("phone");
    Command("maintenance", {{"enabled", true}});
    EXPECT_TRUE(WaitFor([&] { return !player.node->IsOnline(); }));
    // The policy would try again after 0.1 or 0.2, so a wait above 25 can't come from its list.
    // With no attempt planned, value_or(0) fails the check.
    EXPECT_GT(player.node->NextAttemptIn().value_or(0), 25);
    Command("maintenance", {{"enabled", false}});
    // Without this the wait of more than 25 seconds would outlast the 20 seconds of WaitFor.
    player.node->RetryNow();
    EXPECT_TRUE(WaitFor([&] { return player.node->IsOnline(); }));

    // The client calls itself 1.9.0, so it is now too old. Unlike maintenance this closes the link
    // for good, and a new login is turned down for the same reason.
    Command("version", {{"minVersion", "2.0.0"}});
    EXPECT_TRUE(WaitFor([&] { return player.node->Status() == RealtimeStatus::Closed; }));
    EXPECT_EQ(player.node->EndReason(), RealtimeEndReason::UpdateRequired);
    EXPECT_EQ(Finish(player.session->LoginAsync({"ann"})).outcome, LoginOutcome::UpdateRequired);
}

TEST_F(BackendLinkTest, NothingIsLostWhenTheBackendDies) {
    LinkedClient& player = LogIn("phone");
    OpenRooms();
    int saveId = 0;
    // The first round kills the backend before another frame has run, the second after about 4
    // milliseconds, which is a few frames at most. So the requests are caught at different stages
    // of their way.
    for (double headStart : {0.0, 0.004}) {
        auto chat = std::make_shared<ChatService>(player.node);
        auto said = chat->SendAsync(ChatChannel::Global, "hi");
        auto save = player.saves->SaveAsync("", ++saveId, R"({"schemaVersion":4,"data":{}})", {});
        auto seat = player.seats->RequestSeatAsync(SeatRequest::Lobby(LobbySeatSource::Startup), {});
        Run(headStart);
        RestartBackend();
        // The room server doesn't reconnect by itself, and the seat needs one that is linked to
        // the new process.
        OpenRooms();

        EXPECT_TRUE(Finish(seat).IsOk());
        // Its outcome is left open. What counts is that the message comes to an end and doesn't
        // hang.
        Finish(said);
        const StorageOutcome outcome = Finish(save).outcome;  // stale when it was stored and only the answer was lost
        EXPECT_TRUE(outcome == StorageOutcome::Ok || outcome == StorageOutcome::StaleSave) << EnumName(outcome);
        // This settles both outcomes allowed above: whichever came back, the backend must now hold
        // the save of this round, 1 and then 2.
        EXPECT_EQ(Finish(player.saves->LoadAsync("", {})).saveId, saveId);
    }
    EXPECT_EQ(player.session->Epoch(), 1);
}

}  // namespace
}  // namespace engine::test
