/*
 * Covers the start of the flow, from waiting for the node to choosing the first room. A room that
 * the player is still in comes first, a seat or a match known to the node is followed next, and
 * only without them does the start intent decide. The tests compare the resulting state with the
 * request that the node received.
 */
#include "tests/game/app/flow/AppFlowFixture.h"

namespace Project::App {
namespace {

using ConnectNodeStateTest = AppFlowFixture;

TEST_F(ConnectNodeStateTest, WaitsForTheNodeForAsLongAsItTakes) {
    node->isReachable = false;
    Start();
    Run(300);
    EXPECT_EQ(State(), "ConnectNode(Startup)");
    EXPECT_FALSE(Play(Contracts::GameMode::Duel));
    EXPECT_EQ(rejected, "connecting");
    node->isReachable = true;
    // The node is back, but the next attempt to connect may still be some way off.
    Run(40);
    EXPECT_EQ(State(), "EnterRoom(Lobby)");
    EXPECT_EQ(node->Last("seat.lobby")["body"]["source"], "startup");
}

TEST_F(ConnectNodeStateTest, GoesWhereTheNodeHasThePlayerElseWhereTheyWantToGo) {
    const Json inMatch = {{"location", {{"kind", "match"}, {"matchId", "m7"}}}};
    struct Case {
        StartIntent intent;
        Json snapshot;
        const char* state;
        const char* request;  ///< that the node gets
    };
    // A mere location in a match has to be asked for with seat.rejoin, whereas a seat in the
    // snapshot is entered directly, so the node gets no request and "null" stays.
    for (const auto& [intent, snapshot, state, request] : std::vector<Case>{
             {StartIntent::Startup, Json::object(), "EnterRoom(Lobby)", R"({"source":"startup"})"},
             {StartIntent::NewSession, Json::object(), "EnterRoom(Lobby)", R"({"source":"startup"})"},
             {StartIntent::AfterTutorial, Json::object(), "EnterRoom(Match)",
              R"({"mode":"deathmatch","source":"after_tutorial"})"},
             {StartIntent::PolygonRestore, Json::object(), "EnterRoom(Polygon)",
              R"({"mode":"polygon","source":"polygon_restore"})"},
             {StartIntent::PolygonRestore, inMatch, "EnterRoom(Rejoin, recovery)", R"({"matchId":"m7"})"},
             {StartIntent::AfterTutorial, {{"seat", Seat("s1", "match", "play", "duel", "m8")}}, "Match", "null"},
             {StartIntent::AfterTutorial, {{"seat", Seat("s2", "lobby", "lobby", "lobby")}}, "Lobby", "null"},
         }) {
        node->received.clear();
        // Without this the room of the case before would count as the one the player is still in,
        // and the snapshot wouldn't matter.
        server->current.reset();
        seats->ForgetMatch();
        Reconnect(snapshot);
        flow->Dispose();
        flow = std::make_shared<AppFlow>(context);
        Start(intent);
        EXPECT_EQ(State(), state) << engine::EnumName(intent) << snapshot;
        std::string asked = "null";
        for (auto& message : node->received) {
            // Other messages, such as the hello, are passed over; if there were several seat
            // requests, the last would count.
            if (message["type"].get<std::string>().starts_with("seat.")) asked = message["body"].dump();
        }
        EXPECT_EQ(asked, request) << engine::EnumName(intent) << snapshot;
    }
}

TEST_F(ConnectNodeStateTest, StaysInTheRoomThatThePlayerIsStillIn) {
    for (auto [mode, state] : {std::pair(Contracts::GameMode::Lobby, "Lobby"), {Contracts::GameMode::Duel, "Match"}}) {
        flow->Dispose();
        flow = std::make_shared<AppFlow>(context);
        // Put there without EnterAsync, so the empty log below proves that the room was neither
        // entered nor left.
        server->current = {{.seatId = "old", .mode = mode}};
        Start();
        EXPECT_EQ(State(), state);
        EXPECT_THAT(server->log, IsEmpty());
    }
}

}  // namespace
}  // namespace Project::App
