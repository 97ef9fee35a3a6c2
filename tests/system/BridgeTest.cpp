#include "tests/system/support/SystemTest.h"

namespace engine::test {

TEST_F(SystemTest, AnAgentSeesAndHearsTheGame) {
    Client& client = StartClient();
    const Json ping = client.Call("ping");
    EXPECT_EQ(ping["startedBy"], "флаг debug.halvex.bridge");
    EXPECT_EQ(client.Call("state")["app"]["screen"], "1280x720");
    EXPECT_EQ(client.Call("ping")["run"], ping["run"]);

    const Json before = client.Call("net.block", {{"target", "node"}})["cursor"];
    const Json heard = client.Call("log.tail", {{"since", before["log"]}, {"run", before["run"]}, {"count", 1}});
    EXPECT_EQ(heard["entries"][0]["type"], "Warning");

    const std::string picture = client.Download("screenshot", {{"scale", 0.25}});
    EXPECT_TRUE(picture.starts_with("\xFF\xD8\xFF"));
}

}  // namespace engine::test
