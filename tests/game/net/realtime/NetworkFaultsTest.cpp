/*
 * Switches simulated network cuts on and off and checks who hears of it: a real change raises
 * Changed and logs one line, while repeating a setting does neither.
 */
#include "game/net/realtime/NetworkFaults.h"

#include "tests/support/Frames.h"

namespace Project::Net::Realtime {

TEST(NetworkFaultsTest, TellsOnceOfEveryChange) {
    engine::test::LogRecorder log;
    int changes = 0;
    auto subscription = NetworkFaults::Changed().Subscribe([&] { ++changes; });
    EXPECT_FALSE(NetworkFaults::Blocks(NetworkLinks::All));

    auto expect = [&](NetworkLinks links, bool blocked, const char* names) {
        NetworkFaults::Set(links, blocked);
        // The repeat must stay silent, so the four calls of expect give 4 changes and 4 log lines,
        // not 8.
        NetworkFaults::Set(links, blocked);
        EXPECT_EQ(log.lines.back().message, fmt::format("[NetworkFaults] Simulated network loss: {}", names));
    };
    expect(NetworkLinks::Http, true, "Http");
    expect(NetworkLinks::Node, true, "Http, Node");
    // One cut link among those asked about is enough: with Http and Node cut, All counts as
    // blocked although GameServer is open. IsOffline, in contrast, needs all three.
    EXPECT_TRUE(NetworkFaults::Blocks(NetworkLinks::All));
    EXPECT_FALSE(NetworkFaults::Blocks(NetworkLinks::GameServer));
    EXPECT_FALSE(NetworkFaults::Blocks(NetworkLinks::None));
    EXPECT_FALSE(NetworkFaults::IsOffline());
    expect(NetworkLinks::GameServer, true, "All");
    EXPECT_TRUE(NetworkFaults::IsOffline());
    expect(NetworkLinks::All, false, "None");
    EXPECT_EQ(changes, 4);
    EXPECT_EQ(log.lines.size(), 4u);
}

TEST(NetworkFaultsTest, NamesLinksForTesters) {
    EXPECT_EQ(NetworkFaults::Describe(NetworkLinks::None), "ничего");
    EXPECT_EQ(NetworkFaults::Describe(NetworkLinks::Http | NetworkLinks::GameServer), "HTTP, геймсервер");
    EXPECT_EQ(NetworkFaults::Describe(NetworkLinks::All), "HTTP, узел, геймсервер");
}

}  // namespace Project::Net::Realtime
