/*
 * Reports the game's connections to the agent as JSON and blocks or restores single links. The
 * blocked state is kept in NetworkFaults, not here, so Describe and Block both read it through
 * Blocked.
 */
#include "game/testing/bridge/BridgeNet.h"

#include "engine/text/Unicode.h"
#include "game/app/ClientApp.h"
#include "game/net/api/Session.h"
#include "game/net/realtime/NetworkFaults.h"

using engine::Json;
using Project::Net::Realtime::NetworkFaults;
using Project::Net::Realtime::NetworkLinks;

std::string BridgeNet::FlowState() { return {}; }
std::string BridgeNet::ProblemWindow() { return {}; }

// A prefix is enough, whatever its case: "lobby" fits "Lobby (idle)". An empty actual state fits
// nothing, not even an empty expectation.
bool BridgeNet::FlowMatches(std::string_view actual, std::string_view expected) {
    return !actual.empty() && engine::StartsWithIgnoringCase(actual, engine::Trim(expected));
}

Json BridgeNet::Describe() {
    return {{"flow", TextOrNull(FlowState())},
            {"gameServer", nullptr},
            {"node", nullptr},
            {"session", nullptr},
            {"region", nullptr},
            {"seat", nullptr},
            {"matchId", nullptr},
            {"party", nullptr},
            {"problem", TextOrNull(ProblemWindow())},
            {"statusLine", nullptr},
            {"blocked", Blocked()}};
}

Json BridgeNet::Blocked() {
    return {{"http", NetworkFaults::Blocks(NetworkLinks::Http)},
            {"node", NetworkFaults::Blocks(NetworkLinks::Node)},
            {"gs", NetworkFaults::Blocks(NetworkLinks::GameServer)}};
}

// Case and surrounding blanks in the target don't matter. An unknown word throws before Set is
// reached, so a refused request changes nothing. The answer is read back after the change and
// shows all three links, not just the target.
Json BridgeNet::Block(const std::string& target, bool blocked) {
    const std::string word = engine::ToLower(engine::Trim(target));
    NetworkLinks links;
    if (word == "http") {
        links = NetworkLinks::Http;
    } else if (word == "node") {
        links = NetworkLinks::Node;
    } else if (word == "gs") {
        links = NetworkLinks::GameServer;
    } else if (word == "all") {
        links = NetworkLinks::All;
    } else {
        throw BridgeException("target: http, node, gs или all");
    }
    NetworkFaults::Set(links, blocked);
    return {{"blocked", Blocked()}};
}
