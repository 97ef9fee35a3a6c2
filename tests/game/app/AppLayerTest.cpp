/*
 * Checks how the app layer turns events of the server, the node and the save storage into notices,
 * windows, player data and match ends. The fixture logs in, attaches the services to the app and
 * then starts the node connection, so a test begins with the link up. A test then pushes an event
 * at the node or raises one on a service, lets time pass with Run where the event needs it, and
 * reads the fake game, the status window or the flow's state.
 */
#include "game/app/AppLayer.h"

#include "engine/assets/Assets.h"
#include "game/app/GameAppSession.h"
#include "game/app/StartupApiWatcher.h"
#include "game/profile/DataBase.h"
#include "tests/game/app/flow/AppFlowFixture.h"
#include "tests/game/net/api/ApiFixture.h"
#include "tests/game/net/gameserver/Fakes.h"
#include "tests/game/support/SdkLayer.h"
#include "tests/support/TemporaryData.h"

namespace Project::App {
namespace {

using engine::SceneObject;
using Net::Api::SessionEndReason;

// Reports a network and answers a probe with a default response, so no result depends on the
// machine that runs the tests.
struct Checks final : Net::Realtime::IConnectivityChecks {
    bool NetworkAvailable() const override { return true; }
    engine::Task<Net::Realtime::ProbeResponse> GetAsync(std::string, Net::Realtime::ProbeTarget, double,
                                                        engine::CancellationToken) override {
        co_return Net::Realtime::ProbeResponse{};
    }
};

/// The whole client without a screen, against a fake server and a fake node.
struct AppLayerTest : Net::Api::ApiFixture {
    // The login and AttachServices come before Start, so the app is already attached when the link
    // comes up. The hash is registered first because the hello to the node carries it.
    AppLayerTest() {
        engine::Assets::Register<std::string>("Net/NetConfigHash", {},
                                              [] { return std::make_shared<std::string>("h"); });
        engine::test::StartSdkLayer(frames);
        const Json player = {{"playerId", 7}, {"name", "P"}};
        const Json login = {{"token", "t"}, {"expiresInMs", 3'600'000}, {"sessionId", "s"}, {"player", player}};
        server.answers["/v1/auth/login"] = {{200, login.dump()}};
        Finish(services->session->LoginAsync({"id"}));
        app.AttachServices(services, realtime, session);
        realtime->connection->Start();
        Run(1);
    }
    // In a step the link ticks before the app, so the app can react at once to what the link took
    // in. The sum is floating point: Run(0.2) makes two steps, but Run(1) makes eleven, since ten
    // times 0.1 adds up to slightly less than 1.
    void Run(double seconds) {
        for (double passed = 0; passed < seconds; passed += 0.1) {
            frames.Run(1, 0.1);
            realtime->Tick();
            app.Tick();
        }
    }
    void Notice(Json notice) {
        node->PushEvent("session.notice", std::move(notice));
        Run(0.2);
    }

    // Keep the order of these members: services is built from the base's api, realtime from
    // services and node, and session dereferences realtime.
    engine::test::TemporaryData data;
    std::shared_ptr<Net::Realtime::FakeNode> node = std::make_shared<Net::Realtime::FakeNode>();
    std::shared_ptr<FakeGame> game = std::make_shared<FakeGame>();
    std::shared_ptr<ApiServices> services = std::make_shared<ApiServices>(ApiParts{.api = api});
    std::shared_ptr<RealtimeServices> realtime = std::make_shared<RealtimeServices>(RealtimeServicesParts{
        .api = services,
        .sockets = node,
        .checks = std::make_shared<Checks>(),
        .nodeUrl = [] { return "ws://node"; },
        .apiUrl = [] { return "http://api"; },
        .compatKey = [] { return "key"; },
    });
    std::shared_ptr<GameAppSession> session = std::make_shared<GameAppSession>(services, *realtime->connection);
    AppLayer app{&ConnectionPolicy::Default, std::make_shared<Net::Realtime::AppRealtimeClock>(), game,
                 std::make_shared<Analytics>()};
};

// 90,000 ms are one and a half minutes and are told as 2; a notice without a time is told as 1. A
// text is dropped only when it repeats the one just before it, so the last "a" is told again after
// "b".
TEST_F(AppLayerTest, TellsWhatTheServerAnnounces) {
    ASSERT_TRUE(realtime->connection->IsOnline());
    EXPECT_EQ(node->Last("session.hello")["body"]["netConfigHash"], "h");
    Notice({{"kind", "restart_soon"}, {"atInMs", 90'000}});
    Notice({{"kind", "restart_soon"}});
    for (const char* text : {"a", "a", "b", "a"}) Notice({{"kind", "info"}, {"text", {{"en", text}}}});
    EXPECT_THAT(game->told, ElementsAre("RestartSoon 2", "RestartSoon 1", "a", "b", "a"));
}

TEST_F(AppLayerTest, KnowsWhoNoticedTheEndOfTheSession) {
    EXPECT_EQ(session->EndLink(), "");
    node->Close("session_replaced", 4002);
    Run(0.3);
    EXPECT_EQ(session->EndReason(), SessionEndReason::Replaced);
    EXPECT_EQ(session->EndLink(), "node");
    EXPECT_TRUE(services->saveStorage->IsStopped());
    // The first report wins: a later one from elsewhere must not change which link noticed the
    // end.
    session->ReportEnded(SessionEndReason::Invalid);
    EXPECT_EQ(session->EndLink(), "node");

    Finish(services->session->LoginAsync({"id"}));
    Run(1);
    EXPECT_TRUE(realtime->connection->IsOnline()) << "the next login opens the link again";
}

TEST_F(AppLayerTest, ShowsTheRatingThatTheNodeTells) {
    DataBase::SetPlayerData(std::make_unique<PlayerData>());
    node->PushEvent("session.profile", {{"you", {{"playerId", 7}, {"name", "P"}, {"rating", 970}}}});
    Run(0.2);
    EXPECT_EQ(DataBase::PlayerData().progress.playerRating, 970);
}

// No frame runs here: the window opens within Stop and goes within the confirmation of a save.
TEST_F(AppLayerTest, OffersToSaveAgainWhatWasRefused) {
    services->saveStorage->Stop(StorageOutcome::PayloadTooLarge);
    ASSERT_TRUE(app.status->Window());
    EXPECT_EQ(app.status->Window()->ToString(), "SavingStopped (payload_too_large)");
    services->saveStorage->SaveConfirmed.Raise(1);
    EXPECT_FALSE(app.status->Window());
}

TEST_F(AppLayerTest, AMatchEndsWhenThePlayerLeavesItButNotWhenItsLinkDrops) {
    // The requests get an empty reply; the seat itself arrives later as a pushed event, which
    // giveSeat sends.
    for (const char* type : {"seat.lobby", "seat.play", "seat.rejoin"}) node->answers[type] = {Reply()};
    app.StartFlow(std::make_shared<GameServerServices>(std::make_shared<Net::GameServer::FakeNetwork>(), app.scheduler,
                                                       ConnectionPolicy::Default()),
                  StartIntent::Startup);
    const auto rooms = std::make_shared<FakeGameServer>();
    app.Flow()->Context().gameServer = rooms;
    // The state that StartFlow entered began with the other game server, so it has to start again
    // to use this one.
    app.Flow()->RestartCurrent();

    int ends = 0;
    const engine::Subscription counting = AppLayer::MatchEnded().Subscribe([&] { ++ends; });
    // Takes the count and sets it back to 0, so an expectation covers just the step before it.
    const auto endsAfter = [&](const char* state) {
        Run(0.5);
        EXPECT_EQ(app.Flow()->Current()->Name(), state);
        return std::exchange(ends, 0);
    };
    const auto giveSeat = [&](auto... seat) { node->PushEvent("seat.assigned", AppFlowFixture::Seat(seat...)); };

    EXPECT_EQ(endsAfter("EnterRoom(Lobby)"), 0);
    giveSeat("s1", "lobby", "lobby", "lobby");
    EXPECT_EQ(endsAfter("Lobby"), 1) << "covers a match that ended with the last process";
    giveSeat("s2", "match", "play", "deathmatch", "m1");
    EXPECT_EQ(endsAfter("Match"), 0);

    // A dropped link leads to a rejoin of the same match m1 and counts no end. Asking for another
    // match does, already while the new room is being entered, so the arrival in m2 adds none.
    rooms->Drop("");
    EXPECT_EQ(endsAfter("EnterRoom(Rejoin, recovery)"), 0);
    giveSeat("s3", "match", "rejoin", "deathmatch", "m1");
    EXPECT_EQ(endsAfter("Match"), 0);

    app.Play(Contracts::GameMode::Duel, Contracts::PlaySource::ModeButton, "");
    EXPECT_EQ(endsAfter("EnterRoom(Match)"), 1);
    giveSeat("s4", "match", "play", "duel", "m2");
    EXPECT_EQ(endsAfter("Match"), 0);

    app.ReportMatchRewarded();
    EXPECT_EQ(endsAfter("AfterMatch"), 1);
}

TEST_F(AppLayerTest, ShowsApiFailuresOnlyWhileTheStartupWatcherLives) {
    const auto diagnostics = std::make_shared<Net::Realtime::FakeDiagnostics>();
    diagnostics->expectedLink = Net::Realtime::ConnectivityLink::Api;
    const auto fail = [&] { api->AttemptFailed.Raise({"save", "internal", 500, "r1", 1}); };
    const auto diagnose = [&] {
        diagnostics->Answer(Net::Realtime::ConnectivityState::NoInternet);
        Run(0.2);
    };

    // An optional lets the test end the watcher's life in the middle.
    std::optional<StartupApiWatcher> watcher(std::in_place, api.get(), diagnostics, app.status);
    fail();
    diagnose();
    ASSERT_TRUE(app.status->Window());
    EXPECT_EQ(app.status->Window()->ToString(), "NoInternet (internal)");

    // This failure still asks for a diagnosis, the second one. The reset takes the open window
    // away, and the failure after it asks nothing, so the count stays at 2.
    fail();
    watcher.reset();
    diagnose();
    EXPECT_FALSE(app.status->Window()) << "a late diagnosis must not bring the window back";
    fail();
    EXPECT_EQ(diagnostics->asked, 2);
}

}  // namespace
}  // namespace Project::App
