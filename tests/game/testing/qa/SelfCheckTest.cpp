/*
 * Runs the progress defaults check twice on one component and expects the same totals, so counts
 * carried over from the first run would show.
 */
#include "game/testing/qa/PlayerProgressDefaultsTest.h"

#include "tests/support/Frames.h"

namespace {

TEST(PlayerProgressDefaultsTest, PassesEachTimeItRuns) {
    engine::test::LogRecorder log;
    auto& check = engine::SceneObject::Create("Check").Add<PlayerProgressDefaultsTest>();
    for (int run = 0; run < 2; ++run) {
        check.RunAll();
        EXPECT_EQ(check.LastSummary(), "passed: 63, failed: 0");
    }
    EXPECT_FALSE(log.Contains("FAIL"));
}

}  // namespace
