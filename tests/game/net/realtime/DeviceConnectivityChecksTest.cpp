/*
 * Sends real requests to a server on the loopback address and checks how they end. Even a 503
 * counts as an answer, since it shows that the server was reached. Cuts simulated through
 * NetworkFaults must look like a silent network, so a cut probe stays open until it times out or
 * its caller cancels it.
 */
#include "game/net/realtime/DeviceConnectivityChecks.h"

#include "engine/device/DeviceProfile.h"
#include "engine/server/Server.h"
#include "game/net/realtime/NetworkFaults.h"
#include "tests/support/Frames.h"

namespace Project::Net::Realtime {
namespace {

struct DeviceConnectivityChecksTest : testing::Test {
    DeviceConnectivityChecksTest() {
        engine::DeviceProfile::Current().reachability = engine::Reachability::LocalNetwork;
        server.Route("GET", "/", [](auto&) { return engine::ServerResponse{.status = 503, .body = "{}"}; });
        server.Start();
    }
    engine::Task<ProbeResponse> Get(ProbeTarget target, engine::CancellationToken cancellation = {}) {
        return checks.GetAsync(fmt::format("http://127.0.0.1:{}/", server.Port()), target, 3, cancellation);
    }

    engine::test::Frames frames;
    engine::Server server;
    DeviceConnectivityChecks checks;
};

TEST_F(DeviceConnectivityChecksTest, EveryAnswerCounts) {
    auto health = Get(ProbeTarget::Health), internet = Get(ProbeTarget::Internet);
    ASSERT_TRUE(frames.WaitFor([&] { return health.IsDone() && internet.IsDone(); }));
    EXPECT_EQ(health.Result().status, 503);
    EXPECT_EQ(health.Result().body, "{}");
    EXPECT_EQ(internet.Result().status, 503);
    // The Internet probe reports only the status; the body "{}" that Health returns is left empty
    // here.
    EXPECT_EQ(internet.Result().body, "");
    EXPECT_FALSE(checks.GetAsync("nowhere", ProbeTarget::Internet, 3, {}).Result().Reached());
}

TEST_F(DeviceConnectivityChecksTest, LinksThatTestersCutAreSilent) {
    NetworkFaults::Set(NetworkLinks::Http, true);
    EXPECT_TRUE(checks.NetworkAvailable());
    auto health = Get(ProbeTarget::Health), internet = Get(ProbeTarget::Internet);
    ASSERT_TRUE(frames.WaitFor([&] { return internet.IsDone(); }));
    EXPECT_TRUE(internet.Result().Reached());
    // Cutting Http stops Health but not Internet, and Health gets no early error: it ends through
    // its timeout.
    EXPECT_FALSE(health.IsDone());
    frames.Run(1, 3);
    EXPECT_TRUE(health.Result().timedOut);

    NetworkFaults::Set(NetworkLinks::All, true);
    EXPECT_FALSE(checks.NetworkAvailable());
    engine::CancellationSource caller;
    // With all links cut Internet is silent too, so it takes the caller's cancellation to end it.
    internet = Get(ProbeTarget::Internet, caller.Token());
    frames.Run(1);
    EXPECT_FALSE(internet.IsDone());
    caller.Cancel();
    frames.Run(1);
    EXPECT_TRUE(internet.IsCancelled());
}

}  // namespace
}  // namespace Project::Net::Realtime
