#include "tests/system/support/SystemTest.h"

#include <csignal>

namespace engine::test {

TEST_F(SystemTest, AClientEndsInOrderWhenItIsAskedTo) {
    for (int signal : {SIGINT, SIGTERM}) {
        Client& client = StartClient();
        client.WaitForLog("halvex runs");
        client.Signal(signal);
        EXPECT_EQ(client.WaitForEnd(), 0);
    }
}

}  // namespace engine::test
