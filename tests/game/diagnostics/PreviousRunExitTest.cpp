/*
 * Checks that the exit of the game's own process is found among the device's records and put into
 * words, and that a failing device yields no exit and one log line.
 */
#include "game/diagnostics/PreviousRunExit.h"

#include "engine/device/Android.h"
#include "engine/device/DeviceProfile.h"
#include "tests/support/Frames.h"

using namespace engine;

TEST(PreviousRunExit, TellsOfTheGamesOwnProcess) {
    test::Frames frames;
    DeviceProfile::Current().packageId = "game";
    const UtcTime then = Time::Utc() - std::chrono::milliseconds(35'200);
    // The newer record belongs to "game:ads", so the second one, whose name equals packageId, is
    // taken. Its 612 * 1024 KB are told as 612 MB.
    Android::Answers().exitRecords = {{.processName = "game:ads", .reason = 4, .time = Time::Utc()},
                                      {"game", 3, 0, 400, 612 * 1024, then}};
    const auto& exit = PreviousRunExit::Current();
    EXPECT_TRUE(exit->DiedUnexpectedly());
    EXPECT_EQ(exit->Describe(), "low_memory (status 0), в фоне (importance 400), занимал 612 МБ, 35.2 с назад");
}

TEST(PreviousRunExit, LivesWithADeviceThatDoesNotTell) {
    test::LogRecorder log;
    Android::Answers().failure = "no access";
    EXPECT_FALSE(PreviousRunExit::Current());
    EXPECT_FALSE(PreviousRunExit::Current());
    EXPECT_EQ(log.lines.size(), 1u);
}
