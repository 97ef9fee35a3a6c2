// Five clients play at random for a given time, one of which cheats. Too long for every run, so it is started by hand:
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
        return minutes(asked ? std::stoi(asked) : 20);
    }

    /// Everybody ends in the lobby, so that memory is always measured in the same scene.
    void Play(seconds duration) {
        const auto end = steady_clock::now() + duration;
        std::vector<std::future<void>> games;
        for (RandomPlayer& random : players) {
            games.push_back(std::async(std::launch::async, &RandomPlayer::PlayUntil, &random, end));
        }
        const auto cheating = std::async(std::launch::async, [&] {
            try {
                cheat->PlayUntil(end);
            } catch (const std::exception& error) {
                fmt::print("The cheat gave up: {}\n", error.what());
            }
        });
        for (std::future<void>& game : games) EXPECT_NO_THROW(game.get());
        std::this_thread::sleep_for(10s);  // the last to arrive becomes visible to the others
    }

    struct Memory {
        double clientHeaps = 0, server = 0, backend = 0;  ///< MiB
        size_t matches = 0;                               ///< so far, summed over the clients
    };

    Memory Measure(const Process& server, const Process& backend) {
        Memory memory{.server = server.MemoryMiB("RssAnon"), .backend = backend.MemoryMiB("RssAnon")};
        for (RandomPlayer& random : players) {
            const double heap = random.player.client.HeapMiB();
            fmt::print("{}: {:.2f} MiB after {} matches\n", random.player.name, heap, random.matchRooms.size());
            memory.clientHeaps += heap;
            memory.matches += random.matchRooms.size();
        }
        fmt::print("server: {:.2f} MiB, backend: {:.2f} MiB\n", memory.server, memory.backend);
        return memory;
    }

    /// A client's log and event histories take 0.05 MiB a match until they are full, after some thirty matches.
    static void ExpectNoGrowth(const Memory& before, const Memory& after) {
        EXPECT_LT((after.clientHeaps - before.clientHeaps) / double(after.matches - before.matches), 0.1);
        EXPECT_LT(after.server - before.server, 1);
        EXPECT_LT(after.backend - before.backend, 1);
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
        for (const char* key : {"obolin", "gems"}) EXPECT_EQ(saved[key], shown[key]) << saved["name"] << key;
        // A match can end before the server notices a cut: it stores the result, while the client shows the penalty.
        if (!random.mayHaveMissedResult) EXPECT_EQ(saved["rating"], shown["rating"]) << saved["name"];
        EXPECT_GE(saved["obolin"], atStart["obolin"].get<int>() + random.rewards["Obolin"]);
        EXPECT_GE(saved["gems"], atStart["gems"].get<int>() + random.rewards["Gem"]);
        fmt::print("{}: {}, was shown {}, has {}\n", random.player.name, random.counts, random.rewards, ToText(saved));
    }

    /// How many calls of honest players the server has refused.
    int RefusedToTheHonest() {
        std::set<Json> cheats;
        for (const Json& entry : ServerEvents("mode_switched")) {
            if (entry["player"] == cheatId) cheats.insert(entry["cid"]);
        }
        int refused = 0;
        for (const Json& refusal : ServerEvents("call_refused")) {
            if (cheats.contains(refusal["cid"])) continue;
            if (refusal["reason"] == "off the map") continue;  // they teleport to the cheat, wherever it has gone
            ADD_FAILURE() << ToText(refusal);
            refused += refusal["count"].get<int>();
        }
        return refused;
    }

    std::list<RandomPlayer> players;
    std::optional<RandomPlayer> cheat;
    Json cheatId;
};

TEST_F(SoakSystemTest, DISABLED_FivePlayAtRandom) {
    Configure("GameSettings.json",
              {{"DeathmatchConfig", {{"dethmatchTime", 60}, {"lockRoomTime", 45}, {"immortalDelayMS", 1000}}},
               {"Room1x1Config", {{"selectRoomTimeLimit", 5}, {"limitRoundTime", 15}, {"maxWinCount", 2}}}});
    Process &backend = StartBackend(), &server = StartServer();
    std::map<RandomPlayer*, Json> atStart;
    for (const char* name : {"ann", "ben", "cat", "dan"}) {
        RandomPlayer& random = players.emplace_back(Enter(name), std::random_device()());
        atStart[&random] = random.player.Read("/player");
    }

    clientProgram = "tests/halvex_modified";
    cheat.emplace(Enter("eve"), std::random_device()());
    cheatId = ToText(cheat->player.Read("/net/session/playerId"));
    clientProgram = "halvex";

    // The caches of models and sounds fill in the first half. The address sanitizer has a heap of its own; it reports
    // leaks by the exit code.
    const seconds half = seconds(Length()) / 2;
    Play(half);
    const Memory warm = Measure(server, backend);
    Play(half);
    const Memory last = Measure(server, backend);
    if (half >= 10min && !__has_feature(address_sanitizer)) ExpectNoGrowth(warm, last);

    for (RandomPlayer& random : players) EXPECT_NO_THROW(ExpectSaved(random, atStart[&random]));
    EXPECT_FALSE(ServerEvents("call_refused").empty()) << "the cheat has tried";
    EXPECT_EQ(RefusedToTheHonest(), 0);
    EXPECT_TRUE(std::ranges::any_of(players, [](RandomPlayer& random) { return random.rewards["Obolin"] > 0; }));
    ExpectOrderlyEnd(server);
    ExpectOrderlyEnd(backend);
    // What the cheat's nonsense is reported as, and what a client says for a frame that comes back at the very end.
    using testing::HasSubstr;
    EXPECT_THAT(ErrorLines(), testing::Each(testing::AnyOf(testing::StartsWith("eve "), HasSubstr("Votes out"),
                                                           HasSubstr("Skin"), HasSubstr("_networkDestructibles"),
                                                           HasSubstr("Не удалось загрузить плеера"))));
}

}  // namespace engine::test
