/*
 * Takes the stored tester switch and its settings through changes and simulated restarts.
 * TesterMode is static and keeps its choices in Preferences, so Restart has it read them again
 * through LoadAtLaunch, and what is left after that was really saved. The fixture counts change
 * notices and records the log, because a refused setting shows up in the log alone.
 */
#include "game/diagnostics/tester/TesterMode.h"

#include "engine/storage/Preferences.h"
#include "tests/support/Frames.h"
#include "tests/support/TemporaryData.h"

namespace {

using engine::Preferences;
using enum TesterSetting;

constexpr const char* PasswordFreeKey = "TesterMode.Override.PasswordFree";

struct TesterModeTest : testing::Test {
    engine::test::TemporaryData data;
    engine::test::LogRecorder log;
    int changes = 0;
    // Declared after the counter, so the counter exists before the handler can run and outlives
    // the subscription.
    engine::Subscription changed = TesterMode::Changed().Subscribe([this] { ++changes; });

    /// As a new process would find it.
    static void Restart() { TesterMode::LoadAtLaunch(); }
};

TEST_F(TesterModeTest, GoesOnAndOffAndStaysThatWay) {
    Preferences::SetInt("TesterMode.State", 5);
    EXPECT_EQ(TesterMode::State(), TesterState::Undecided);
    EXPECT_FALSE(TesterMode::Get(PasswordFree));
    TesterMode::Set(PasswordFree, true);
    EXPECT_TRUE(log.Contains("окно без пароля: режим выключен, настройка не меняется"));
    EXPECT_EQ(changes, 0);

    // Leaving the undecided state counts as a change, repeating a call does not: 1 after both
    // TurnOff calls, 2 after both TurnOn calls.
    TesterMode::TurnOff();
    TesterMode::TurnOff();
    EXPECT_EQ(changes, 1);
    TesterMode::TurnOn("тест");
    TesterMode::TurnOn("тест");
    EXPECT_EQ(changes, 2);
    EXPECT_EQ(log.lines.back().message,
              "[TesterMode] Устройство стало тестовым (тест). Режим тестировщика: включён; окно без пароля: да; журнал "
              "в облако: да; Firebase, AppMetrica, AppsFlyer выключены: да; список на сервере: не проверяли");
    Restart();
    EXPECT_TRUE(TesterMode::IsOn());
    EXPECT_TRUE(TesterMode::Get(PasswordFree));
}

TEST_F(TesterModeTest, RemembersWhatIsSwitchedOffButNotThatAnalyticsListen) {
    TesterMode::TurnOn("тест");
    TesterMode::Set(PasswordFree, true);
    EXPECT_EQ(changes, 1);
    TesterMode::Set(PasswordFree, false);
    EXPECT_FALSE(TesterMode::HasWeakening());
    TesterMode::Set(ThirdPartyAnalyticsOff, false);
    EXPECT_TRUE(TesterMode::HasWeakening());
    EXPECT_TRUE(log.Contains("] Firebase, AppMetrica, AppsFlyer выключены: нет до перезапуска. "));

    // PasswordFree stays off over a restart, while the analytics setting falls back to its
    // default.
    Restart();
    EXPECT_FALSE(TesterMode::Get(PasswordFree));
    EXPECT_TRUE(TesterMode::Get(ThirdPartyAnalyticsOff));
    EXPECT_FALSE(TesterMode::IsUntilRestart(ThirdPartyAnalyticsOff));

    TesterMode::TurnOff();
    TesterMode::TurnOn("тест");
    EXPECT_TRUE(TesterMode::Get(PasswordFree));
    // Get alone would not prove that TurnOff dropped the override: a stored true reads the same as
    // the default.
    EXPECT_FALSE(Preferences::Has(PasswordFreeKey));
}

TEST_F(TesterModeTest, TellsEverybodyOfAChange) {
    const auto failing = TesterMode::Changed().Subscribe([] { throw std::runtime_error("busy"); });
    const auto last = TesterMode::Changed().Subscribe([this] { ++changes; });
    TesterMode::TurnOn("тест");
    // One from the fixture and one from the handler subscribed after the failing one.
    EXPECT_EQ(changes, 2);
    EXPECT_TRUE(log.Contains("busy"));
}

}  // namespace
