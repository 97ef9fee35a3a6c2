/*
 * Checks where the hash of the network configuration comes from: a registered text asset, trimmed
 * of white space, until the scene has an active NetworkManager, whose configuration then decides.
 */
#include "game/net/realtime/NetConfigHash.h"

#include "engine/assets/Assets.h"
#include "engine/net/NetworkManager.h"
#include "tests/support/Frames.h"

namespace Project::Net::Realtime {
namespace {

TEST(NetConfigHash, IsTheScenesOrElseTheOneBuiltIn) {
    engine::Assets::Register<std::string>("Net/NetConfigHash", {},
                                          [] { return std::make_shared<std::string>(" ab\n"); });
    EXPECT_EQ(NetConfigHash::Current(), "ab");

    engine::NetworkConfig config{.protocolVersion = 1};
    auto& scene = engine::SceneObject::CreateInactive("Network");
    scene.Add<engine::NetworkManager>().config = config;
    scene.SetActive(true);
    EXPECT_THAT(NetConfigHash::Current(), testing::MatchesRegex("[0-9a-f]{16}"));
    EXPECT_EQ(NetConfigHash::Current(), NetConfigHash::Of(config));
    // The scene's manager keeps its own values, so only the local config changes here:
    // connectionApproval leaves the hash alone, while tickRate alters it.
    config.connectionApproval = true;
    EXPECT_EQ(NetConfigHash::Current(), NetConfigHash::Of(config));
    config.tickRate = 60;
    EXPECT_NE(NetConfigHash::Current(), NetConfigHash::Of(config));
}

}  // namespace
}  // namespace Project::Net::Realtime
