#include "game/app/AppLayer.h"

#include "engine/assets/Assets.h"
#include "game/app/GameAppSession.h"
#include "tests/game/app/flow/AppFlowFixture.h"
#include "tests/game/net/api/ApiFixture.h"
#include "tests/game/support/SdkLayer.h"
#include "tests/support/TemporaryData.h"

namespace Project::App {
namespace {

using engine::SceneObject;
using Net::Api::SessionEndReason;

struct Checks final : Net::Realtime::IConnectivityChecks {
    bool NetworkAvailable() const override { return true; }
    engine::Task<Net::Realtime::ProbeResponse> GetAsync(std::string, Net::Realtime::ProbeTarget, double,
                                                        engine::CancellationToken) override {
        co_return Net::Realtime::ProbeResponse{};
    }
};

/// The whole client without a screen, between a server and a node of the test's own.
struct AppLayerTest : Net::Api::ApiFixture {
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
    session->ReportEnded(SessionEndReason::Invalid);
    EXPECT_EQ(session->EndLink(), "node");

    Finish(services->session->LoginAsync({"id"}));
    Run(1);
    EXPECT_TRUE(realtime->connection->IsOnline()) << "the next login opens the link again";
}

TEST_F(AppLayerTest, OffersToSaveAgainWhatWasRefused) {
    services->saveStorage->Stop(StorageOutcome::PayloadTooLarge);
    ASSERT_TRUE(app.status->Window());
    EXPECT_EQ(app.status->Window()->ToString(), "SavingStopped (payload_too_large)");
    services->saveStorage->SaveConfirmed.Raise(1);
    EXPECT_FALSE(app.status->Window());
}

}  // namespace
}  // namespace Project::App
