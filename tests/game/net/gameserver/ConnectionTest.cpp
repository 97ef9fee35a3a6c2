// Entering rooms with seats, and every way in which the entry or the connection can end.
#include "engine/frame/FrameLoop.h"
#include "tests/game/net/gameserver/Fakes.h"

namespace Project::Net::GameServer {

using engine::DisconnectEvent;
using testing::ElementsAre;
using enum GameServerConnectionState;

// Runs a GameServerConnection over FakeNetwork, where a test plays the server: it sets isAdmitted,
// raises the room events or calls Kick, then lets frames pass so that the connection notices. The
// network's log and the list of losses record what happened, in order.
class ConnectionTest : public testing::Test {
protected:
    ConnectionTest() {
        connection->Disconnected.SubscribeForever([this](const GameServerDisconnect& disconnect) {
            lost.push_back(fmt::format("{}/{}", disconnect.closedBy, disconnect.code));
        });
    }

    /// Lets time pass, with a tick in each frame.
    void Run(double seconds) {
        // The 0.001 absorbs the rounding error of repeatedly adding 0.05, so the number of frames
        // is exact: Run(0.05) is one frame and tick, Run(1) is twenty.
        for (double passed = 0; passed < seconds - 0.001; passed += 0.05) {
            frames.Skip(0.05);
            connection->Tick();
        }
    }
    /// The server behaves normally.
    EnterResult EnterRoom() {
        // Each server signal is followed by one frame, because the connection moves on in its
        // Tick. All three signals are needed, in this order, before the result can be read.
        auto entry = connection->EnterAsync(Offer({Udp(1)}));
        network->isAdmitted = true;
        Run(0.05);
        network->RoomSpawned.Raise();
        Run(0.05);
        network->RoomReady.Raise();
        Run(0.05);
        // Cleared so that a test which enters a room first sees only the lines logged after the
        // entry.
        network->log.clear();
        return entry.Result();
    }

    engine::test::Frames frames;
    std::shared_ptr<FakeNetwork> network = std::make_shared<FakeNetwork>();
    // Built from network, so it must be declared after it. The cash of 9 comes back as "enter 9"
    // in the fake's log, which shows that the profile is handed to the server.
    std::shared_ptr<GameServerConnection> connection = std::make_shared<GameServerConnection>(
        network, std::make_shared<Services::TickScheduler>(std::make_shared<Realtime::AppRealtimeClock>()),
        App::ConnectionPolicy::Default(), RouteEnvironment{}, [] { return RoomEntryProfile{.cash = 9}; },
        [] { return 0.0; });
    std::vector<std::string> lost;
};

TEST_F(ConnectionTest, EntersStepByStep) {
    std::vector<EnterStep> steps;
    connection->StepChanged.SubscribeForever([&](EnterStep step) { steps.push_back(step); });
    auto entry = connection->EnterAsync(Offer({Udp(1)}));
    // Without admission, a second of waiting changes nothing: the ticket is sent, but the state
    // stays Connecting.
    Run(1);
    EXPECT_EQ(network->ticket, "t");
    EXPECT_EQ(connection->State(), Connecting);
    network->isAdmitted = true;
    Run(0.05);
    // One tick after the local player appears, the connection has sent the entry profile.
    EXPECT_EQ(network->log.back(), "enter 9");
    network->RoomSpawned.Raise();
    // An admitted client whose room never spawns gives up within 30 seconds, as the "no room" case
    // below shows. Once the room has spawned, even 60 seconds do not end the entry.
    Run(60);  // a scene may take its time
    EXPECT_FALSE(entry.IsDone());
    network->RoomReady.Raise();
    Run(0.05);
    ASSERT_TRUE(entry.IsDone());
    EXPECT_TRUE(entry.Result().IsOk());
    // Each step is reported once, although many ticks pass between them.
    EXPECT_THAT(steps,
                ElementsAre(EnterStep::Connecting, EnterStep::Admitted, EnterStep::RoomSpawned, EnterStep::RoomReady));
    EXPECT_EQ(connection->State(), Online);
    EXPECT_EQ(connection->Current()->SeatId(), "s");
}

TEST_F(ConnectionTest, SharesTheTimeAmongTheRoutes) {
    auto entry = connection->EnterAsync(Offer({Udp(1), Udp(2), Udp(3)}));
    // The second in which each attempt was first seen. The first look comes before any frame, so
    // the first route counts as started at 0.
    std::vector<int> startedAt;
    // Steps of a tenth of a second, 400 at most, so an entry that never ends stops the loop after
    // 40 seconds and fails the assertion below.
    for (int tenths = 0; !entry.IsDone() && tenths < 400; ++tenths) {
        // The fake logs one "to " line for each endpoint it is given, so counting them counts the
        // attempts.
        const auto attempts = std::ranges::count_if(network->log, [](auto& line) { return line.starts_with("to "); });
        if (size_t(attempts) > startedAt.size()) startedAt.push_back(tenths / 10);
        Run(0.1);
    }
    // Each route gets an equal share, 24 / 3 = 8 seconds. The tenths are divided as integers, so a
    // start at 8.1 seconds still counts as 8.
    EXPECT_THAT(startedAt, ElementsAre(0, 8, 16)) << "24 seconds for three";
    ASSERT_TRUE(entry.IsDone());
    EXPECT_EQ(entry.Result().failure->reason, Contracts::SeatFailReason::ConnectTimeout);
    EXPECT_EQ(entry.Result().attempts, 3);
    EXPECT_EQ(connection->State(), Idle);
}

TEST_F(ConnectionTest, TellsWhyItCouldNotEnter) {
    struct Case {
        const char* name;
        SeatOffer offer;
        std::function<void()> happens;
        // The beginning of the failure's text: reason, code if there is one, the step it happened
        // in and the number of attempts.
        const char* failure;
    };
    auto nothing = [] {};
    // The frame lets the connection see its player, so that whatever follows fails at Enter or
    // later and not at Connect.
    auto admit = [&] {
        network->isAdmitted = true;
        Run(0.05);
    };
    SeatOffer withoutTicket = Offer({Udp(1)});
    withoutTicket.seat.ticket.clear();
    // A plain word from the server, such as room_full, is a refusal and ends the entry at the
    // first attempt, even with a second route left. A text that starts with "[Disconnect Event]"
    // or an empty one is a broken link instead: the only route is tried once more before the entry
    // fails.
    const std::vector<Case> cases{
        {"no ticket", withoutTicket, nothing, "TransportError no_ticket at Connect, 0"},
        {"no way", Offer({Udp(0)}), nothing, "TransportError no_route at Connect, 0"},
        {"refused", Offer({Udp(1), Udp(2)}), [&] { network->Kick("room_full"); }, "Rejected room_full at Connect, 1"},
        {"broken", Offer({Udp(1)}),
         [&] {
             network->Kick("[Disconnect Event] ClosedByRemote");
             Run(0.4);
             network->Kick("");
         },
         "TransportError at Connect, 2"},
        {"expired", Offer({Udp(1)}, 5000), nothing, "Expired at Connect, 2"},
        {"no room", Offer({Udp(1)}), admit, "ConnectTimeout room_timeout at Enter, 1"},
        {"sent away", Offer({Udp(1)}),
         [&] {
             admit();
             network->Kick("kicked");
         },
         "Rejected kicked at Enter, 1"},
        {"lost while loading", Offer({Udp(1)}),
         [&] {
             admit();
             network->RoomSpawned.Raise();
             Run(0.05);
             network->Kick("");
         },
         "TransportError at RoomLoad, 1"},
    };
    for (const Case& test : cases) {
        SeatOffer offer = test.offer;
        // The table is built once, and every case lets 30 seconds pass. Without a new time of
        // receipt, the offer that lasts 5000 ms would have run out before its turn.
        offer.receivedAt = engine::Time::Real();
        auto entry = connection->EnterAsync(offer);
        // An offer without a ticket or a usable route may fail within EnterAsync, and then there
        // is nothing left for the server to do.
        if (!entry.IsDone()) test.happens();
        // Long enough for every time limit in the table to run out, so the cases in which the
        // server stays silent end as well.
        Run(30);
        ASSERT_TRUE(entry.IsDone()) << test.name;
        EXPECT_THAT(entry.Result().failure->ToString(), testing::StartsWith(test.failure)) << test.name;
        // The connection is reused by the next case, so each one must leave it Idle.
        EXPECT_EQ(connection->State(), Idle) << test.name;
    }
}

TEST_F(ConnectionTest, TriesTheNextRouteAtOnceWhenItCantStart) {
    network->canStart = false;
    auto entry = connection->EnterAsync(Offer({Udp(1), Udp(2)}));
    // No frame has passed: a client that can't start costs no waiting, and both routes are used up
    // within the call.
    ASSERT_TRUE(entry.IsDone());
    EXPECT_EQ(entry.Result().failure->code, "start_client_failed");
    // The scene is released once, before the first route, and not again between routes.
    EXPECT_THAT(network->log, ElementsAre("release scene", "to a:1", "to a:2"));
}

TEST_F(ConnectionTest, ANewerEntryTakesOver) {
    auto first = connection->EnterAsync(Offer({Udp(1)}));
    Run(1);
    auto second = connection->EnterAsync(Offer({Udp(2)}));
    // The first entry ends within the second call, as cancelled and not as failed, and the new
    // route is already being tried without a frame in between.
    ASSERT_TRUE(first.IsDone());
    EXPECT_TRUE(first.Result().failure->IsCancelled());
    EXPECT_EQ(connection->State(), Connecting);
    EXPECT_EQ(network->log.back(), "to a:2");

    engine::CancellationSource source;
    auto third = connection->EnterAsync(Offer({Udp(3)}), source.Token());
    Run(1);
    source.Cancel();
    // Cancelling also takes effect at once, and it leaves the connection Idle and ready for
    // another entry.
    EXPECT_TRUE(third.Result().failure->IsCancelled());
    EXPECT_EQ(connection->State(), Idle);
}

TEST_F(ConnectionTest, LeavesWithAWordAndItsScene) {
    // With no room to leave, the call completes at once with false.
    EXPECT_FALSE(connection->LeaveAsync("exit_button").Result());
    ASSERT_TRUE(EnterRoom().IsOk());
    EXPECT_TRUE(connection->LeaveAsync("exit_button").Result());
    // The order matters: the server is told the reason while the link is still up, and the scene
    // is marked to be kept before the shutdown, which would otherwise come first. The scene is
    // released only after the link has closed.
    EXPECT_THAT(network->log, ElementsAre("leave exit_button", "keep scene", "closed", "release scene"));
    EXPECT_EQ(connection->State(), Idle);
    // Leaving on purpose is not reported as a loss.
    EXPECT_TRUE(lost.empty());

    ASSERT_TRUE(EnterRoom().IsOk());
    engine::CancellationSource change;
    // Entering from within a room leaves the old one first, with seat_change as the reason, and
    // the new route is tried only after the old scene is released.
    connection->EnterAsync(Offer({Udp(2)}), change.Token()).Forget();
    EXPECT_THAT(network->log, ElementsAre("leave seat_change", "keep scene", "closed", "release scene", "to a:2"));
    // Ends the entry that is still trying to connect before the fixture is torn down.
    change.Cancel();
}

TEST_F(ConnectionTest, TellsWhyItWasLost) {
    struct Case {
        std::function<void()> happens;
        // Who closed the connection and the code, in the form the fixture's constructor writes
        // them. The code stays empty when the server gave no word of its own.
        const char* loss;
    };
    // The server's own word wins. A "[Disconnect Event]" text is no such word, so the transport's
    // event decides and gives timeout. A transport failure reported beforehand turns what would be
    // a remote_close into transport_failure.
    const std::vector<Case> cases{
        {[&] { network->Kick("kicked"); }, "server_kick/kicked"},
        {[&] { network->Kick("[Disconnect Event] x", DisconnectEvent::ProtocolTimeout); }, "timeout/"},
        {[&] { network->Kick(""); }, "remote_close/"},
        {[&] {
             network->TransportFailed.Raise();
             network->Kick("");
         },
         "transport_failure/"},
        {[&] {
             // The silence is what ended the connection, so a disconnect that arrives afterwards
             // must neither change the cause nor add a second loss.
             network->ConnectionSilent.Raise({20, 30, 0});
             network->ClientDisconnected.Raise("too late");
         },
         "local_watchdog/client_liveness_timeout"},
    };
    for (const Case& test : cases) {
        ASSERT_TRUE(EnterRoom().IsOk());
        Run(2);
        test.happens();
        Run(0.1);
        // Exactly one entry: the disconnect and the stop that follows it are two events, but one
        // loss.
        EXPECT_THAT(lost, ElementsAre(test.loss));
        EXPECT_EQ(connection->State(), Idle);
        lost.clear();
    }
    ASSERT_TRUE(EnterRoom().IsOk());
    engine::FrameLoop::Quit();
    // Stops the client without a disconnect first. The room was entered and not left, so only the
    // quitting game explains why no loss is reported.
    network->Shutdown(true);
    Run(0.1);
    EXPECT_THAT(lost, ElementsAre()) << "the game closes it when it ends";
}

}  // namespace Project::Net::GameServer
