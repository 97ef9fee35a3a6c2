// The cost of a node event from the socket to its subscriber, against the bare JSON library parsing its text.
#include "game/net/contracts/messages/ChatMessages.h"
#include "tests/game/net/realtime/NodeFixture.h"

#include <benchmark/benchmark.h>

using namespace Project::Net::Realtime;
using Project::Contracts::ChatMessageEvent;

namespace {

const std::string message =
    R"({"type":"chat.message","body":{"messageId":"0f8fad5b-d9cb-469f-a165-70867728950e","channel":"global",)"
    R"("from":{"playerId":1234567,"name":"Somebody"},"text":"Anybody up for a duel? I am in the lobby."}})";

// One iteration is one event pushed into the fake node and one tick that carries it to the
// subscriber. Start, the first three ticks and the subscription come before the timed loop, so
// setting up the connection isn't measured.
void HearEvent(benchmark::State& state) {
    engine::Log::SetEcho(false);
    auto node = std::make_shared<FakeNode>();
    auto connection = std::make_shared<RealtimeConnection>(RealtimeParts{
        .sockets = node,
        .url = [] { return "ws://node"; },
        .auth = std::make_shared<FakeAuth>(),
        .hello = [](auto&) { return Project::Contracts::SessionHelloRequest(); },
        .clock = std::make_shared<TestClock>(),
    });
    connection->Start();
    for (int i = 0; i < 3; ++i) connection->Tick();

    size_t heard = 0;
    auto chat = connection->On<ChatMessageEvent>([&](auto& event) { heard += event.text.size(); });
    for (auto _ : state) {
        node->Push(message);
        connection->Tick();
    }
    // The sum of text lengths stays zero if no event got through, and the run then ends in an
    // error rather than a meaningless time.
    if (heard == 0) state.SkipWithError("nothing was heard");
    connection->Stop();
}

// Parses the same text, so the gap to HearEvent is the cost beyond parsing.
void ParseBare(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(Json::parse(message));
}

BENCHMARK(HearEvent);
BENCHMARK(ParseBare);

}  // namespace
