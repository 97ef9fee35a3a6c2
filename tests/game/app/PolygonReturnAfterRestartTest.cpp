/*
 * Checks when a restarted game should bring the player back to Polygon: after a recent crash, and
 * a limited number of times. A test first fakes Android's record of the last exit, then asks
 * ShouldReturn.
 */
#include "game/app/PolygonReturnAfterRestart.h"

#include "engine/device/Android.h"
#include "engine/device/DeviceProfile.h"
#include "tests/support/Frames.h"
#include "tests/support/TemporaryData.h"

namespace Project::App {
namespace {

using namespace std::chrono_literals;
using Return = PolygonReturnAfterRestart;

constexpr int crash = 4, userRequested = 10;  // Android's exit reasons

struct PolygonReturnTest : testing::Test {
    /// A process reads this only once.
    static void LastRunEnded(int reason, std::chrono::seconds ago) {
        engine::Android::Answers().exitRecords = {{.processName = engine::DeviceProfile::Current().packageId,
                                                   .reason = reason,
                                                   .time = engine::Time::Utc() - ago}};
        // Without Polygon as the last online mode there would be nothing to return to, whatever
        // the exit record says.
        Return::RememberOnlineMode(GameModeType::Polygon);
    }

    engine::test::TemporaryData data;
    engine::test::Frames frames;
};

// Entering Polygon again does not reset the count, so the fourth question is answered with no.
// Entering the lobby does reset it, but the answer stays no until Polygon is entered once more.
TEST_F(PolygonReturnTest, GivesUpAfterThreeCrashesUntilAnotherModeWasEntered) {
    LastRunEnded(crash, 299s);
    for (const bool returns : {true, true, true, false}) {
        EXPECT_EQ(Return::ShouldReturn(), returns);
        Return::RememberOnlineMode(GameModeType::Polygon);
    }
    Return::RememberOnlineMode(GameModeType::Lobby);
    EXPECT_FALSE(Return::ShouldReturn());
    Return::RememberOnlineMode(GameModeType::Polygon);
    EXPECT_TRUE(Return::ShouldReturn());
}

// Together with the 299 s above, this puts the age limit at about 300 s.
TEST_F(PolygonReturnTest, IgnoresAnOldCrash) {
    LastRunEnded(crash, 301s);
    EXPECT_FALSE(Return::ShouldReturn());
}

TEST_F(PolygonReturnTest, IgnoresAnOrderlyExit) {
    LastRunEnded(userRequested, 1s);
    EXPECT_FALSE(Return::ShouldReturn());
}

}  // namespace
}  // namespace Project::App
