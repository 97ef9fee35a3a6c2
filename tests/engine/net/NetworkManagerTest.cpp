// Connecting and disconnecting: approval, what the client is told, and which messages still arrive.
#include "tests/engine/net/Room.h"

using namespace engine;
using namespace engine::test;
using testing::ElementsAre;
using testing::StartsWith;

namespace {

// Plays a server and one client against each other in memory and checks what the client is told
// when it joins, is refused, is kicked or leaves. The fixture's handlers turn the client's events
// into strings in one shared list, which a test compares as a whole, so a missing, extra or
// misplaced event shows. Tests start the peers and then step frames by hand, because connecting,
// refusing and shutting down take frames to finish. The tests without the fixture cover the
// manager's own creation and destruction, and the hash over its configuration.
class NetworkConnection : public testing::Test {
protected:
    NetworkConnection() {
        client.manager.ClientConnected().SubscribeForever(
            [this](ClientId id) { events.push_back(fmt::format("in {}", id)); });
        // The reason is read inside the handler, which proves that it is already set when the
        // event is raised.
        client.manager.ClientDisconnected().SubscribeForever(
            [this](ClientId) { events.push_back("out: " + client.manager.DisconnectReason()); });
        client.manager.ClientStopped().SubscribeForever([this] {
            // Asked inside the event: by then the manager must have let go of both states, and a
            // check made after the frame could not tell.
            events.push_back(client.manager.IsListening() || client.manager.IsClient() ? "still there" : "stopped");
        });
    }

    // The server goes first so that the client's first attempt finds it. Tests call this again
    // after a shutdown, so it must work on peers that have run before.
    void Connect() {
        server.manager.StartServer();
        client.manager.StartClient();
        frames.Run(4);
    }

    Frames frames;
    LogRecorder log;
    // Declared before the peers, since their initializers copy this pointer and members are
    // initialized in the order of declaration.
    std::shared_ptr<LoopbackWire> wire = std::make_shared<LoopbackWire>();
    Peer server{wire}, client{wire};
    std::vector<std::string> events;
};

TEST_F(NetworkConnection, IsDecidedByWhatTheClientShows) {
    // Static, so that the lambda below can use it without a capture and a suspended approval does
    // not refer to a local that is gone.
    static CompletionSource<> decision;
    // Set on both sides because the flag is part of the configuration hash.
    server.manager.config.connectionApproval = client.manager.config.connectionApproval = true;
    EXPECT_FALSE(server.manager.StartServer()) << "nobody would approve";
    // An empty optional lets the client in; a string refuses it and becomes the client's
    // disconnect reason. Here {1, 3} gives "ticket_invalid" and {1, 2} gives nothing.
    server.manager.approve = [](ClientId, Bytes data) -> Task<std::optional<std::string>> {
        co_await decision.Task();
        co_return data == Bytes{1, 2} ? std::nullopt : std::optional("ticket_invalid");
    };
    client.manager.connectionData = {1, 3};
    Connect();
    // While the approval is pending the client's transport runs, but it does not yet count as
    // connected and no "in" is raised.
    EXPECT_TRUE(client.manager.IsListening());
    EXPECT_FALSE(client.manager.IsConnectedClient());
    // Stays completed, so the second attempt below is decided without another wait.
    decision.TrySetResult();
    frames.Run(4);
    EXPECT_THAT(events, ElementsAre("out: ticket_invalid", "stopped"));
    EXPECT_EQ(client.manager.transport->lastDisconnect, DisconnectEvent::ClosedByRemote);

    events.clear();
    client.manager.connectionData = {1, 2};
    EXPECT_TRUE(client.manager.StartClient());
    EXPECT_FALSE(client.manager.StartClient());
    frames.Run(4);
    // The refused attempt had used up id 1, so the accepted one is client 2.
    EXPECT_THAT(events, ElementsAre("in 2"));
    EXPECT_EQ(client.manager.LocalClientId(), 2u);
}

TEST_F(NetworkConnection, FailsWithAReasonOfTheLayerItself) {
    // No server is running yet, so the attempts run out. Nobody sent a reason, and the layer makes
    // one from its prefix and the name of the event.
    client.manager.StartClient();
    frames.Run(2);
    EXPECT_THAT(events, ElementsAre("out: [Disconnect Event] MaxConnectionAttempts", "stopped"));

    events.clear();
    // The server keeps its own version, so the two configurations no longer hash alike and the
    // client is turned away before it counts as connected.
    client.manager.config.protocolVersion = 7;
    Connect();
    ASSERT_EQ(events.size(), 2u);
    EXPECT_THAT(events[0], StartsWith("out: [Disconnect Event] "));
    EXPECT_TRUE(server.manager.ConnectedClients().empty());
}

TEST_F(NetworkConnection, GivesEachClientItsPlayer) {
    server.manager.config.playerTemplate = client.manager.config.playerTemplate = &roomTemplate;
    Connect();
    EXPECT_FALSE(client.manager.LocalPlayer()) << "not shown yet";
    // Finds the server's object for certain, because the client has no replica before the Show.
    Ref<Room> player = Scenes::FindFirst<Room>();
    ASSERT_TRUE(player);
    player->Show(1);
    frames.Run(3);
    ASSERT_TRUE(client.manager.LocalPlayer());
    EXPECT_TRUE(client.manager.LocalPlayer()->IsOwner());

    // The server's last messages still arrive, and the replica lives until the client has the reason.
    Ref<Room> copy = client.Copy();
    bool stoodAtTheEnd = false;
    // Looks at the replica from within the event, through a reference taken beforehand, since
    // afterwards it is gone either way.
    client.manager.ClientDisconnected().SubscribeForever([&](ClientId) { stoodAtTheEnd = copy->IsSpawned(); });
    player->HearClientRpc("bye");
    server.manager.DisconnectClient(1, "kicked");
    EXPECT_TRUE(player->IsSpawned()) << "whoever dismisses a client may be in the middle of anything";
    // The dismissal is carried out in this frame on the server, which takes the player with it.
    // The client's side is checked one frame later.
    frames.Run(1);
    EXPECT_FALSE(player);
    frames.Run(1);
    EXPECT_TRUE(stoodAtTheEnd);
    EXPECT_THAT(events, ElementsAre("in 1", "out: kicked", "stopped"));
}

TEST_F(NetworkConnection, LeavesWithOrWithoutItsLastWords) {
    // The second round reuses the same peers, so it also shows that both can start again after a
    // shutdown.
    for (bool discard : {false, true}) {
        Connect();
        Ref<Room> room = roomTemplate.Instantiate().Get<Room>();
        server.manager.Spawn(*room);
        ClientId id = client.manager.LocalClientId();
        room->Show(id);
        frames.Run(3);
        client.Copy()->SayServerRpc(5, "leaving");
        // Only begins the shutdown: the client still listens until the frames below have run.
        client.manager.Shutdown(discard);
        EXPECT_TRUE(client.manager.ShutdownInProgress());
        EXPECT_TRUE(client.manager.IsListening());
        frames.Run(3);
        EXPECT_FALSE(client.manager.IsListening());
        EXPECT_FALSE(client.Copy());
        // The first entry is the room's own "spawn 0". The call makes a second one unless it was
        // discarded with the rest of the queue.
        EXPECT_EQ(room->log.size(), discard ? 1u : 2u);
        EXPECT_EQ(client.manager.transport->lastDisconnect, DisconnectEvent::TransportShutdown);
        server.manager.Shutdown();
        frames.Run(2);
        EXPECT_FALSE(server.manager.IsListening());
        EXPECT_FALSE(room);
    }
    // A client that leaves by itself gets no "out", only "stopped". The id is 1 both times because
    // a restarted server counts anew.
    EXPECT_THAT(events, ElementsAre("in 1", "stopped", "in 1", "stopped"));
}

TEST_F(NetworkConnection, AgreesOnTheTime) {
    frames.Skip(100);
    Connect();
    double last = 0;
    for (int i = 0; i < 300; ++i) {
        // Frames 0, 7, 14 and so on are slow: 43 of the 300, so about 18 seconds pass in total.
        frames.Run(1, i % 7 ? 0.02 : 0.3);  // a slow frame now and then looks like a slow network
        double time = client.manager.ServerTime();
        // Corrections of the estimate may slow the client's clock but must not turn it back.
        EXPECT_GE(time, last);
        EXPECT_NEAR(time, server.manager.ServerTime(), 0.6);
        last = time;
    }
}

TEST(NetworkManager, AnnouncesItself) {
    std::vector<std::string> seen;
    // The version set here is found in the new component below, so the event comes before Add
    // returns and is a place to configure a manager.
    NetworkManager::Created().SubscribeForever([&](NetworkManager& manager) { manager.config.protocolVersion = 1; });
    NetworkManager::Destroying().SubscribeForever([&](NetworkManager&) { seen.push_back("destroying"); });
    EXPECT_FALSE(NetworkManager::Instance());
    Frames frames;
    SceneObject& object = SceneObject::Create("Network");
    NetworkManager& manager = object.Add<NetworkManager>();
    EXPECT_EQ(NetworkManager::Instance(), Ref<NetworkManager>(manager));
    EXPECT_EQ(manager.config.protocolVersion, 1);
    // Takes effect in the next frame, hence the frame before the checks.
    object.Destroy();
    frames.Run(1);
    EXPECT_FALSE(NetworkManager::Instance());
    EXPECT_THAT(seen, ElementsAre("destroying"));
}

/// Gets another member in the next build.
struct Score {
    // Changes what is written while the type and its name stay the same, so two builds can be
    // compared within one process.
    static inline bool isOfNextBuild = false;
    int32_t kills = 0, assists = 0;
    bool operator==(const Score&) const = default;
    // Four bytes with the flag off and eight with it on.
    void NetworkSerialize(NetworkSerializer& wire) { isOfNextBuild ? wire.Fields(kills, assists) : wire.Fields(kills); }
};

// Two classes made from this differ just in the variable's type or in the id of the call, which
// lets an edit below change one thing at a time.
template <class T, uint32_t call>
class Counter : public NetworkBehaviour {
public:
    NetworkVariable<T> count{*this, "count"};
    ClientCall<> AddClientRpc{*this, call, [](Counter&) {}};
};

// Each instance has the name "B", so a changed hash can come only from what the template contains.
template <class T, uint32_t call>
const Template counter("B", [](SceneObject& root) { root.Add<Counter<T, call>>(); });

TEST(NetworkConfig, HashCoversWhatPeersMustAgreeOn) {
    const Template a("A", [](SceneObject&) {}), b("B", [](SceneObject&) {});
    NetworkConfig base;
    base.templates = {&a, &b};
    std::vector<std::function<void(NetworkConfig&)>> edits = {
        [](NetworkConfig& c) { c.protocolVersion = 1; },
        [](NetworkConfig& c) { c.tickRate = 60; },
        [](NetworkConfig& c) { c.connectionApproval = true; },
        [](NetworkConfig& c) { c.identicalTemplates = false; },
        [](NetworkConfig& c) { c.variableLengthSafety = true; },
        [](NetworkConfig& c) { c.sceneManagement = true; },
        [](NetworkConfig& c) { c.callIdBytes = 2; },
        [](NetworkConfig& c) { c.templates.pop_back(); },
        [&](NetworkConfig& c) {
            // The edit before this one also leaves only A, so the player template alone must make
            // the difference between the two.
            c.templates = {&a};
            c.playerTemplate = &roomTemplate;
        },
        [&](NetworkConfig& c) { c.templates = {&a, &counter<int32_t, 1>}; },
        [&](NetworkConfig& c) { c.templates = {&a, &counter<float, 1>}; },
        [&](NetworkConfig& c) { c.templates = {&a, &counter<float, 2>}; },
        [&](NetworkConfig& c) { c.templates = {&a, &counter<std::optional<Score>, 1>}; },
        [&](NetworkConfig& c) {
            // The flag stays on, so this edit must come after the one that uses the same template
            // with the flag off. The other way round both would hash alike.
            Score::isOfNextBuild = true;
            c.templates = {&a, &counter<std::optional<Score>, 1>};
        },
    };
    // A set drops duplicates: if two edits hashed alike, or one like the base, it would end up
    // smaller than the edits plus one.
    std::set<uint64_t> hashes{base.Hash()};
    for (auto& edit : edits) {
        // Each edit starts from a fresh copy, so the edits do not add up.
        NetworkConfig changed = base;
        edit(changed);
        hashes.insert(changed.Hash());
    }
    EXPECT_EQ(hashes.size(), edits.size() + 1);
    std::swap(base.templates[0], base.templates[1]);
    EXPECT_TRUE(hashes.contains(base.Hash())) << "the order doesn't matter";
}

}  // namespace
