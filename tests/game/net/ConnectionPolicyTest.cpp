/*
 * Reads connection settings from JSON text and checks the resulting policy together with the list
 * of problems. A value that can't be used costs one message and leaves the default in place, so
 * bad settings never stop the reading. Settings are written in milliseconds and the policy holds
 * seconds. The last test works out retry delays from the default policy.
 */
#include "game/net/ConnectionPolicy.h"

#include <gmock/gmock.h>

namespace Project::App {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct ConnectionPolicyTest : testing::Test {
    // Pastes the section into the settings as raw text, so a test can also pass broken JSON. The
    // old problems are cleared first, so that each reading is judged by itself.
    ConnectionPolicy Read(const std::string& section) {
        problems.clear();
        return ConnectionPolicy::FromPlayerSettings(R"({"API_URL": "", "CONNECTION_POLICY": )" + section + "}",
                                                    problems);
    }
    std::vector<std::string> problems;
};

TEST_F(ConnectionPolicyTest, TakesWhatTheSettingsChange) {
    // 15000.0 passes as a whole number and becomes 15 seconds. Delays keep the order they are
    // given in, even a falling one, and null means the same as leaving the key out.
    ConnectionPolicy policy = Read(R"({
        "pingIntervalMs": 15000.0, "retryJitter": 0, "badgeDelayMs": 0, "roomEnterAttempts": 20,
        "rejoinDelaysMs": [500, 100], "internetProbeUrls": ["http://a.example/x"], "pingTimeoutMs": null})");
    EXPECT_THAT(problems, IsEmpty());
    EXPECT_EQ(policy.pingInterval, 15);
    EXPECT_EQ(policy.retryJitter, 0);
    EXPECT_EQ(policy.badgeDelay, 0);
    EXPECT_EQ(policy.roomEnterAttempts, 20);
    EXPECT_THAT(policy.rejoinDelays, ElementsAre(0.5, 0.1));
    EXPECT_THAT(policy.internetProbeUrls, ElementsAre("http://a.example/x"));
    EXPECT_EQ(policy.pingTimeout, 10);
    EXPECT_THAT(policy.retryDelays, ElementsAre(1, 2, 4, 8, 16, 30));
}

TEST_F(ConnectionPolicyTest, KeepsTheDefaultForWhatItRefuses) {
    std::string durations = "must be whole milliseconds from 100 to 3600000";
    std::string schedule = "must be a list of 1 to 20 durations in milliseconds";
    std::string addresses = "items must be absolute http or https URLs";
    std::string tooLong = "[1000";
    // Makes 21 entries with the first one, which is one more than a schedule may have.
    for (int i = 0; i < 20; ++i) tooLong += ",1000";
    tooLong += "]";
    // Most rows sit just past a limit, such as 99 under a minimum of 100 or 21 over a maximum of
    // 20. A single bad item refuses its whole list, so [500, 99] doesn't leave a list of one. Zero
    // is refused as a ping timeout but is a fair badge delay.
    for (auto& [key, value, rule] : std::vector<std::array<std::string, 3>>{
             {"pingTimeoutMs", "0", durations},
             {"pingTimeoutMs", "\"1000\"", durations},
             {"pingTimeoutMs", "1000.5", durations},
             {"badgeDelayMs", "99", "must be 0 or whole milliseconds from 100 to 3600000"},
             {"nodeRequestTimeoutMs", "5000", "must be whole milliseconds from 10000 to 3600000"},
             {"retryDelaysMs", "[500, 99]", "items must be whole milliseconds from 100 to 3600000"},
             {"retryDelaysMs", "[]", schedule},
             {"retryDelaysMs", tooLong, schedule},
             {"roomEnterAttempts", "2.5", "must be an integer from 1 to 20"},
             {"roomEnterAttempts", "21", "must be an integer from 1 to 20"},
             {"tokenRefreshThreshold", "0", "must be a number in (0, 1)"},
             {"retryJitter", "1", "must be a number in [0, 1)"},
             {"internetProbeUrls", R"(["https://a.example", "ftp://a.example"])", addresses},
             {"internetProbeUrls", R"(["/relative"])", addresses},
             {"internetProbeUrls", "[7]", addresses},
             {"internetProbeUrls", "{}", "must be a list of 1 to 20 URLs"},
         }) {
        ConnectionPolicy policy = Read("{\"" + key + "\": " + value + "}");
        EXPECT_THAT(problems, ElementsAre("CONNECTION_POLICY." + key + " " + rule + "; default kept")) << value;
        // Comparing the whole policy shows that a refused key changes no other value either.
        EXPECT_TRUE(policy == ConnectionPolicy::Default()) << key << value;
    }
}

TEST_F(ConnectionPolicyTest, ReportsUnknownKeysLastAndInTheirOrder) {
    // Keys are matched by exact case. The known key stands second but is reported first, because
    // its value is checked before the unknown keys are gathered.
    Read(R"({"pingInterval": 1, "pingIntervalMs": 1, "PINGINTERVALMS": 1})");
    EXPECT_THAT(problems, ElementsAre(testing::StartsWith("CONNECTION_POLICY.pingIntervalMs must"),
                                      "CONNECTION_POLICY.pingInterval: unknown key, ignored",
                                      "CONNECTION_POLICY.PINGINTERVALMS: unknown key, ignored"));
}

TEST_F(ConnectionPolicyTest, LivesWithSettingsThatHoldNoSection) {
    // A null section counts as none and is no problem, while a list in its place, tried below, is
    // reported.
    for (std::string text : {"", " \n", "[]", "{}", R"({"CONNECTION_POLICY": null})"}) {
        EXPECT_EQ(ConnectionPolicy::FromPlayerSettings(text, problems).pingInterval, 30) << text;
        EXPECT_THAT(problems, IsEmpty()) << text;
    }
    Read("[]");
    EXPECT_THAT(problems, ElementsAre("CONNECTION_POLICY must be an object, defaults kept"));
    // The brace that Read appends closes the section and leaves the outer object open, so the
    // whole text is invalid.
    Read("{");
    EXPECT_THAT(problems, ElementsAre(testing::StartsWith("PlayerSettings.json is not valid JSON: ")));
}

TEST_F(ConnectionPolicyTest, SpreadsDelaysAroundTheirSchedule) {
    const ConnectionPolicy& policy = ConnectionPolicy::Default();
    // The third delay of the schedule is 4 seconds and the spread is 0.3 of it, so random 0 gives
    // 2.8 and random 1 gives 5.2. Failures past the end use the last delay: 30 * 1.3 = 39. A
    // random value of 7 counts as 1, and no failures mean no delay.
    for (auto [failures, random, delay] : std::vector<std::array<double, 3>>{
             {0, 0.5, 0}, {1, 0.5, 1}, {3, 0, 2.8}, {3, 1, 5.2}, {100, 1, 39}, {100, 7, 39}}) {
        EXPECT_DOUBLE_EQ(policy.RetryDelay(int(failures), random), delay) << failures;
    }
    EXPECT_EQ(policy.Delay({}, 1, 0.5), 0);
    EXPECT_DOUBLE_EQ(policy.MatchSeatRequestDelay(9, 0.5), 2);
}

}  // namespace
}  // namespace Project::App
