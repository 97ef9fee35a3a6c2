/*
 * Checks the queue between those who post commands and the flow state that takes them. A state
 * opens the queue with Accept and a filter, takes commands with TryTake and shuts it with Close; a
 * refused command is reported through Rejected with a reason. The filter answers with that reason,
 * or with an empty text to let the command in.
 */
#include "game/app/flow/AppCommandQueue.h"

#include "tests/support/Frames.h"

namespace Project::App {
namespace {

using namespace Contracts;
using testing::ElementsAre;

TEST(AppCommandQueue, KeepsWhatIsAcceptedAndRefusesTheRestAtOnce) {
    engine::test::LogRecorder log;
    AppCommandQueue queue;
    std::vector<std::string> heard;
    auto posted = queue.Posted.Subscribe([&] { heard.push_back("posted"); });
    auto rejected = queue.Rejected.Subscribe([&](auto& command, auto& reason) {
        heard.push_back(command.ToString() + " " + reason);
        // Thrown after the entry is written, so the list stays complete. The exception must not
        // get out of Post or Close, nor keep Close from refusing the next command.
        throw std::runtime_error("a bad listener");
    });
    EXPECT_FALSE(queue.Post(AppCommand::PlayHere()));

    queue.Accept("Lobby", [](auto& command) { return command.kind == AppCommandKind::PlayHere ? "in_lobby" : ""; });
    EXPECT_TRUE(queue.Post(AppCommand::GoToLobby("a")));
    EXPECT_TRUE(queue.Post(AppCommand::Play(GameMode::Duel, PlaySource::NextTimer, "b")));
    EXPECT_FALSE(queue.Post(AppCommand::PlayHere()));
    EXPECT_EQ(queue.TryTake()->source, "a");
    EXPECT_TRUE(queue.Post(AppCommand::LeaveMatch("")));
    EXPECT_TRUE(log.Contains("[AppFlow] PlayHere rejected in Lobby: in_lobby"));

    // Close refuses what nobody took, here LeaveMatch ahead of the older Play, so a command meant
    // for one state does not reach the next.
    queue.Close("Lobby");
    EXPECT_FALSE(queue.TryTake());
    EXPECT_THAT(heard, ElementsAre("PlayHere no_state", "posted", "posted", "PlayHere in_lobby", "posted",
                                   "LeaveMatch() between_states", "Play(Duel, NextTimer, b) between_states"));
}

// A filter that throws counts as a refusal of that command alone; the queue goes on and accepts
// the next one.
TEST(AppCommandQueue, LivesWithAFilterThatFails) {
    AppCommandQueue queue;
    std::string reason;
    auto rejected = queue.Rejected.Subscribe([&](auto&, auto& why) { reason = why; });
    queue.Accept("Match", [](auto& command) -> std::string {
        if (command.kind == AppCommandKind::PartyDecide) throw std::runtime_error("no party");
        return "";
    });
    EXPECT_FALSE(queue.Post(AppCommand::PartyDecide(AfterMatchChoice::Continue)));
    EXPECT_EQ(reason, "filter_failed");
    EXPECT_TRUE(queue.Post(AppCommand::MatchRewarded()));
}

// An empty source is left out of the text of Play, while a given one stands last, as in Play(Duel,
// NextTimer, b) above.
TEST(AppCommand, TellsWhatItAsks) {
    for (auto& [command, text] : {
             std::pair(AppCommand::Play(GameMode::Polygon, PlaySource::ModeButton, ""), "Play(Polygon, ModeButton)"),
             std::pair(AppCommand::GoToLobby("debug"), "GoToLobby(debug)"),
             std::pair(AppCommand::PartyDecide(AfterMatchChoice::Continue), "PartyDecide(Continue)"),
             std::pair(AppCommand::MatchRewarded(), "MatchRewarded"),
         }) {
        EXPECT_EQ(command.ToString(), text);
    }
}

}  // namespace
}  // namespace Project::App
