// Five clients play at random for a given time. Too long for every run, so it is started by hand:
//     HALVEX_SOAK_MINUTES=20 build/asan/tests/test_system --gtest_also_run_disabled_tests --gtest_filter='Soak*'
#include "tests/system/support/MatchSystemTest.h"
#include "tests/system/support/RandomPlayer.h"

#include <fmt/ranges.h>
#include <gmock/gmock.h>

#include <csignal>
#include <future>

namespace engine::test {

using namespace std::chrono;

class SoakSystemTest : public MatchSystemTest {
protected:
    static minutes Length() {
        const char* asked = std::getenv("HALVEX_SOAK_MINUTES");
        return minutes(asked ? std::stoi(asked) : 5);
    }

    /// Caches of models and sounds fill at first, so only the second half counts. The address sanitizer keeps freed
    /// memory back; it reports leaks itself, by the exit code.
    static void ExpectNoGrowth(const std::string& name, const std::vector<double>& megabytes) {
        fmt::print("{}, megabytes: {:.1f}\n", name, fmt::join(megabytes, " "));
        if (__has_feature(address_sanitizer)) return;
        EXPECT_LT(megabytes.back(), megabytes[megabytes.size() / 2] * 1.1 + 2) << name;
    }
    static void ExpectOrderlyEnd(Process& process) {
        process.Signal(SIGTERM);
        EXPECT_EQ(process.WaitForEnd(60), 0) << process.log;
    }

    /// A final screen can pass unread during a cut, so the profile may hold more than was counted.
    void ExpectSaved(RandomPlayer& random, const Json& atStart) {
        const Json shown = random.player.Read("/player");
        ExpectOrderlyEnd(random.player.client);
        const Json saved = Restart(random.player).Read("/player");
        for (const char* key : {"obolin", "gems", "rating"}) EXPECT_EQ(saved[key], shown[key]) << saved["name"] << key;
        EXPECT_GE(saved["obolin"], atStart["obolin"].get<int>() + random.rewards["Obolin"]);
        EXPECT_GE(saved["gems"], atStart["gems"].get<int>() + random.rewards["Gem"]);
        fmt::print("{}: {}, was shown {}, has {}\n", random.player.name, random.counts, random.rewards, ToText(saved));
    }
};

TEST_F(SoakSystemTest, DISABLED_FivePlayAtRandom) {
    Configure("GameSettings.json",
              {{"DeathmatchConfig", {{"dethmatchTime", 60}, {"lockRoomTime", 45}, {"immortalDelayMS", 1000}}},
               {"Room1x1Config", {{"selectRoomTimeLimit", 5}, {"limitRoundTime", 15}, {"maxWinCount", 2}}}});
    Process &backend = StartBackend(), &server = StartServer();
    std::list<RandomPlayer> players;
    std::map<RandomPlayer*, Json> atStart;
    for (const char* name : {"ann", "ben", "cat", "dan", "eve"}) {
        RandomPlayer& random = players.emplace_back(Enter(name), std::random_device()());
        atStart[&random] = random.player.Read("/player");
    }

    const auto end = steady_clock::now() + Length();
    std::vector<std::future<void>> games;
    for (RandomPlayer& random : players) {
        games.push_back(std::async(std::launch::async, &RandomPlayer::PlayUntil, &random, end));
    }
    std::map<Process*, std::vector<double>> sizes;
    for (; steady_clock::now() < end; std::this_thread::sleep_for(30s)) {
        for (Process* process : {&backend, &server}) sizes[process].push_back(process->MemoryMiB("RssAnon"));
    }
    for (std::future<void>& game : games) EXPECT_NO_THROW(game.get());

    for (RandomPlayer& random : players) {
        ExpectNoGrowth(random.player.name, random.heapInLobby);
        EXPECT_NO_THROW(ExpectSaved(random, atStart[&random]));
    }
    EXPECT_TRUE(std::ranges::any_of(players, [](RandomPlayer& random) { return random.rewards["Obolin"] > 0; }));
    for (Process* process : {&server, &backend}) {
        ExpectNoGrowth(process->log.stem(), sizes[process]);
        ExpectOrderlyEnd(*process);
    }
    EXPECT_THAT(ErrorLines(), testing::IsEmpty());
}

}  // namespace engine::test
