/*
 * Checks swapping the player's stored identity for a fresh one, bringing it back, and shifting the
 * game clock. A request only sets a plan; ApplyAtLaunch carries it out, so calling it stands for
 * one launch of the app. The state is kept in Preferences inside a temporary folder, which lets a
 * test play several launches in one run and look at what was kept, replaced or restored.
 */
#include "game/testing/AccountReset.h"

#include "engine/device/Installation.h"
#include "engine/storage/Preferences.h"
#include "game/profile/DateTimeUts.h"
#include "game/profile/TimeShift.h"
#include "tests/support/Frames.h"
#include "tests/support/TemporaryData.h"

using namespace testing;
using engine::Preferences;
using Plan = AccountReset::Plan;

namespace {

struct AccountResetTest : Test {
    AccountResetTest() {
        Preferences::SetText("gameID", "gameID_abcdEFGH123");
        Preferences::SetText("googlePlayPlayerID", "g1234567");
        Preferences::SetText("save_journal_v1", "x");
    }
    static std::string Id() { return Preferences::GetText("gameID"); }

    engine::test::TemporaryData data;
    engine::test::LogRecorder log;
};

TEST_F(AccountResetTest, StartsANewPlayerAndBringsTheOldOneBack) {
    // Settings of the tester, not of the player, must survive the change of account.
    for (const char* kept : {"TesterMode.State", "AgentBridge.StartOnLaunch", "LaunchOverrides.ForceRegion"}) {
        Preferences::SetInt(kept, 1);
    }
    Preferences::SetText("CloudLog.Name", "Tester");
    // The fresh account must not inherit this shift: the offset has to be 0 after the launch.
    TimeShift::Set(std::chrono::hours(5));

    AccountReset::RequestFresh();
    EXPECT_TRUE(log.Contains("[AccountReset] Со следующего запуска: новый аккаунт"));
    EXPECT_EQ(AccountReset::NextLaunch(), Plan::Fresh);
    AccountReset::ApplyAtLaunch();
    std::string first = Id();
    EXPECT_THAT(first, MatchesRegex("gameID_agent[0-9]{8}"));
    EXPECT_TRUE(AccountReset::IsAgentAccount());
    EXPECT_EQ(AccountReset::AppliedThisLaunch(),
              "новый аккаунт " + AccountReset::Masked(first) + ": запрошен новый аккаунт");
    EXPECT_EQ(AccountReset::NextLaunch(), Plan::None);
    EXPECT_EQ(TimeShift::Offset().count(), 0);
    EXPECT_FALSE(Preferences::Has("googlePlayPlayerID"));
    EXPECT_FALSE(Preferences::Has("save_journal_v1"));
    EXPECT_EQ(Preferences::GetInt("TesterMode.State"), 1);
    EXPECT_EQ(Preferences::GetInt("LaunchOverrides.ForceRegion"), 1);
    EXPECT_EQ(Preferences::GetText("CloudLog.Name"), "Tester");

    // A second fresh account must not overwrite the saved original, or the restore would bring
    // back the first agent id.
    AccountReset::RequestFresh();
    AccountReset::ApplyAtLaunch();
    EXPECT_NE(Id(), first);
    AccountReset::RequestRestore();
    AccountReset::ApplyAtLaunch();
    EXPECT_EQ(Id(), "gameID_abcdEFGH123");
    EXPECT_EQ(Preferences::GetText("googlePlayPlayerID"), "g1234567");
    EXPECT_FALSE(AccountReset::HasOriginal());
    EXPECT_THAT(data.Preferences(), HasSubstr("gameID_abcdEFGH123"));

    EXPECT_TRUE(log.Contains("[AccountReset] возвращён прежний аккаунт gameID***123"));
    // Identifiers reach the log only masked, as in gameID***123: the prefix and the last three
    // characters.
    EXPECT_FALSE(log.Contains("gameID_abcdEFGH123"));
    EXPECT_FALSE(log.Contains(first));

    AccountReset::RequestRestore();
    // With nothing saved, the plan is dropped and the id stays.
    AccountReset::ApplyAtLaunch();
    EXPECT_EQ(AccountReset::AppliedThisLaunch(), "возвращать нечего: прежний id не сохранён");
    EXPECT_EQ(AccountReset::NextLaunch(), Plan::None);
    EXPECT_EQ(Id(), "gameID_abcdEFGH123");
}

TEST_F(AccountResetTest, KeepsThePlayerWhenTheChangeCannotBeStored) {
    AccountReset::RequestFresh();
    // Removed after the request, so it is the change itself that cannot be written. The old id
    // stays and the plan too, so the next launch can try again.
    std::filesystem::remove_all(data.path);
    AccountReset::ApplyAtLaunch();
    EXPECT_EQ(Id(), "gameID_abcdEFGH123");
    EXPECT_EQ(AccountReset::NextLaunch(), Plan::Fresh);
    EXPECT_TRUE(log.Contains("[AccountReset] Не выполнено: "));
}

TEST_F(AccountResetTest, StartsAnewInPlaceOfABackupWhenToldSo) {
    AccountReset::ApplyAtLaunch();
    std::string stamp = std::to_string(engine::UnixMilliseconds(engine::Installation::FirstInstallTime()));
    EXPECT_EQ(Preferences::GetText("AccountReset.InstallStamp"), stamp);
    // The stamp just written matches this install, so blocking alone changes nothing.
    AccountReset::SetBlockBackupRestore(true);
    AccountReset::ApplyAtLaunch();
    Preferences::SetText("AccountReset.InstallStamp", "");
    AccountReset::ApplyAtLaunch();
    EXPECT_FALSE(AccountReset::IsAgentAccount());

    Preferences::SetText("AccountReset.InstallStamp", "5");
    AccountReset::SetBlockBackupRestore(false);
    AccountReset::ApplyAtLaunch();
    EXPECT_FALSE(AccountReset::IsAgentAccount());
    // Only both together start a new account: a stamp of another install and the block being on.
    // The stamp is then renewed, so the next launch finds a match.
    Preferences::SetText("AccountReset.InstallStamp", "5");
    AccountReset::SetBlockBackupRestore(true);
    AccountReset::ApplyAtLaunch();
    EXPECT_TRUE(AccountReset::IsAgentAccount());
    EXPECT_TRUE(AccountReset::BlockBackupRestore());
    EXPECT_EQ(Preferences::GetText("AccountReset.InstallStamp"), stamp);
}

TEST(TimeShift, MovesTheGameClockByWholeSeconds) {
    engine::test::TemporaryData data;
    engine::test::Frames frames;
    // 23:00 on the last day of January, so a shift of 2 hours crosses both a day and a month.
    frames.clock->start = std::chrono::sys_days{std::chrono::year{2026} / 1 / 31} + std::chrono::hours(23);
    using Milliseconds = std::chrono::milliseconds;
    // Halves go to the even second: 2.5 gives 2 and 3.5 gives 4. Minus 300 years is about -9.46
    // billion seconds, which does not fit 32 bits and is held at INT32_MIN.
    for (auto [asked, stored] : {std::pair{Milliseconds(2500), 2},
                                 {Milliseconds(3500), 4},
                                 {std::chrono::hours(-24 * 365 * 300), INT32_MIN},
                                 {std::chrono::hours(2), 7200}}) {
        TimeShift::Set(asked);
        EXPECT_EQ(Preferences::GetInt("TimeShift.Seconds"), stored);
        EXPECT_EQ(TimeShift::Offset(), std::chrono::seconds(stored));
    }
    EXPECT_EQ(engine::IsoTime(DateTimeUts::Now()), "2026-02-01T01:00:00Z");
    EXPECT_EQ(engine::IsoTime(DateTimeUts::Today()), "2026-02-01T00:00:00Z");
    TimeShift::Load();
    EXPECT_EQ(TimeShift::Offset(), std::chrono::hours(2));

    EXPECT_EQ(TimeShift::Format(std::chrono::minutes(90)), "+1.5 ч");
    EXPECT_EQ(TimeShift::Format(std::chrono::minutes(-20)), "-0.33 ч");
    EXPECT_EQ(TimeShift::Format({}), "+0 ч");
}

}  // namespace
