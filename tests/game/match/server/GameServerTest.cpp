// What the game server logs about its players for operators.
#include "engine/json/Json.h"
#include "engine/storage/Files.h"
#include "game/diagnostics/serverlog/ServerLogWriter.h"
#include "game/match/server/GameServer.h"
#include "tests/game/match/support/ServerTest.h"
#include "tests/support/TemporaryData.h"

#include <sstream>

using namespace engine;
using Project::GameServerHosting::GameServer;
using Project::ServerLogging::ServerLog;

TEST_F(ServerTest, TellsTheLogWhoComesAndGoes) {
    const test::TemporaryData data;
    ServerLog::Configure({.directory = data.path});
    const auto server = GameServer::Start(network, "host", {.apiUrl = "http://127.0.0.1:1"});
    // Start has put its own ticket check in place; a client without a ticket fails it before it is
    // counted, hence "client_refused 0" below.
    EXPECT_EQ(Connect().goodbye, "ticket_invalid");
    // Replaces that check, so the next clients come in without tickets.
    network.approve = [](ClientId, Bytes) -> Task<std::optional<std::string>> { co_return std::nullopt; };
    {
        // The end of this block destroys both clients. The kicked one is gone by then, so the
        // other makes the last event, closed from its own side.
        const Client kicked = Connect(), leaving = Connect();
        network.DisconnectClient(kicked.id, "kicked");
        frames.Run(2);
    }
    frames.Run(2);

    // The log must be on disk before the file is read.
    ServerLog::Flush(std::chrono::seconds(5));
    std::istringstream log(ReadFile(data.path / "gameserver.jsonl").value_or(""));
    std::vector<std::string> told;
    for (std::string line; std::getline(log, line);) {
        const Json entry = ParseJson(line);
        const std::string event = entry.at("event");
        if (!event.starts_with("client_") || event == "client_link_state") continue;
        // A missing reason becomes an empty text, which leaves the space at the end of
        // "client_connected 1 ".
        told.push_back(fmt::format("{} {} {}", event, entry.value("client_count", 0), entry.value("reason", "")));
    }
    EXPECT_THAT(told, testing::ElementsAre("client_refused 0 ticket_invalid", "client_connected 1 ",
                                           "client_connected 2 ", "client_disconnected 1 kicked",
                                           "client_disconnected 0 [Disconnect Event] ClosedByRemote"));
}
