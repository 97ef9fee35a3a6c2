/*
 * Reports the state of the client's connections, as JSON for the agent and as short Russian text
 * for people, and breaks those connections on demand. Sources gathers the objects to read, and
 * Describe and Summary pass it to small helpers that check the pointers they use, so a client that
 * is only partly started still gets an answer. Block sets flags in NetworkFaults that last until
 * they are lifted, and Blocked reads them back for both Block and Describe. Disconnect takes no
 * Sources: it looks up the live connection itself and cuts it once.
 */
#include "game/testing/bridge/commands/BridgeNet.h"

#include "engine/math/Rounding.h"
#include "engine/text/Numbers.h"
#include "engine/text/Unicode.h"
#include "game/app/AppLayer.h"
#include "game/app/ClientApp.h"
#include "game/app/flow/ConnectNodeState.h"
#include "game/app/flow/EnterRoomState.h"
#include "game/app/services/GameServerNetwork.h"
#include "game/app/services/NodeServices.h"
#include "game/net/api/Session.h"
#include "game/net/realtime/NetworkFaults.h"
#include "game/net/services/PartyService.h"
#include "game/net/services/RegionPingService.h"

using engine::EnumName;
using engine::Json;
using Project::App::ClientApp;
using Project::Net::GameServer::SeatOffer;
using Project::Net::Realtime::NetworkFaults;
using Project::Net::Realtime::NetworkLinks;

namespace {

using Sources = BridgeNet::Sources;

// No offer gives an empty Json, the same value TextOrNull gives for an empty string, so the agent
// sees one form of "nothing" at both levels.
Json Seat(const std::optional<SeatOffer>& offer) {
    if (!offer) return {};
    const auto& seat = offer->seat;
    return {{"seatId", seat.seatId},
            {"kind", EnumName(seat.kind)},
            {"reason", EnumName(seat.reason)},
            {"mode", EnumName(seat.mode)},
            {"roomId", BridgeNet::TextOrNull(seat.roomId)},
            {"matchId", BridgeNet::TextOrNull(seat.matchId)},
            {"region", BridgeNet::TextOrNull(seat.region)}};
}

// The seat held now is described in full under "room", while the one being entered is given by its
// ID alone.
Json GameServer(const Sources& sources) {
    if (!sources.gameServer) return {};
    const auto& entering = sources.gameServer->Entering();
    return {{"state", EnumName(sources.gameServer->State())},
            {"room", Seat(sources.gameServer->Current())},
            {"entering", entering ? Json(entering->SeatId()) : Json()}};
}

// Status and attempts are there whenever the node is. The other keys are added only when they have
// something to tell, so a reader must test for the key and not expect a null.
Json Node(const Sources& sources) {
    using Project::Net::Realtime::RealtimeEndReason;
    if (!sources.node) return {};
    const auto& node = *sources.node;
    Json json = {{"status", EnumName(node.Status())}, {"attempts", node.Attempts()}};
    if (node.EndReason() != RealtimeEndReason::None) json["ended"] = EnumName(node.EndReason());
    if (node.ReplacedByAnotherCopy()) json["otherCopy"] = true;
    if (node.Diagnosis()) json["diagnosis"] = EnumName(node.Diagnosis()->state);
    if (const auto since = node.OfflineSince()) {
        // The clamp covers a mark later than the clock reading: 100.0 - 100.2 would give -0.2 and
        // is reported as 0. Otherwise the seconds keep one decimal, so 12.34 becomes 12.3.
        json["offlineSec"] = engine::RoundToEven(std::max(0.0, engine::Time::Real() - *since), 1);
    }
    if (const auto next = node.NextAttemptIn()) json["nextAttemptSec"] = engine::RoundToEven(*next, 1);
    return json;
}

// The player's ID and name depend on the identity and not on loggedIn, so the two are reported
// independently.
Json Session(const Sources& sources) {
    if (!sources.session) return {};
    Json json = {{"loggedIn", sources.session->IsLoggedIn()}};
    if (const auto& identity = sources.session->Identity()) {
        json["playerId"] = identity->playerId;
        json["name"] = identity->name;
    }
    if (const auto ended = sources.session->EndReason()) json["ended"] = EnumName(*ended);
    return json;
}

// The ping service's region wins, and the node's snapshot is used only when that service is
// missing or has no region. Describe and Summary both come through here, so they name the same
// region.
std::optional<Project::Contracts::SessionRegion> RegionOf(const Sources& sources) {
    if (sources.regionPing && sources.regionPing->Region()) return sources.regionPing->Region();
    return sources.node && sources.node->Snapshot() ? sources.node->Snapshot()->region : std::nullopt;
}

Json SessionRegionOf(const Sources& sources) {
    const auto region = RegionOf(sources);
    return region ? Json{{"id", region->id}, {"rule", region->rule}} : Json();
}

// A missing service and a player without a party give the same empty answer. The membership test
// has to come first, because Party() is dereferenced below.
Json Party(const Sources& sources) {
    if (!sources.party || !sources.party->IsInParty()) return {};
    const auto& party = *sources.party;
    return {{"partyId", party.Party()->partyId},
            {"region", BridgeNet::TextOrNull(party.Party()->region)},
            {"size", party.Size()},
            {"leader", party.IsLeader()},
            {"activity", EnumName(party.Activity())}};
}

Json StatusLine(const Sources& sources) {
    using Project::App::StatusLineKind;
    // None is turned into an empty Json here, so that the agent doesn't get it as the name of a
    // status line.
    if (!sources.status || sources.status->StatusLine() == StatusLineKind::None) return {};
    return EnumName(sources.status->StatusLine());
}

// Shorter than Node: the end reason, the other copy and the offline time are left out, and the
// next attempt is mentioned only when one is planned.
std::string NodeSummary(const Sources& sources) {
    if (!sources.node) return "нет";
    const auto& node = *sources.node;
    std::string text = fmt::format("{}, попыток {}", node.Status(), node.Attempts());
    if (node.Diagnosis()) text += fmt::format(", {}", node.Diagnosis()->state);
    if (const auto next = node.NextAttemptIn()) {
        text += fmt::format(", повтор через {} с", engine::FormatNumber(*next, "0"));
    }
    return text;
}

std::string GameServerSummary(const Sources& sources) {
    if (!sources.gameServer) return "нет";
    std::string text = EnumName(sources.gameServer->State());
    if (const auto& seat = sources.gameServer->Current()) {
        text += fmt::format(", {} {}", seat->seat.mode, seat->seat.roomId);
    }
    return text;
}

}  // namespace

// Takes the pointers as they are at the moment of the call. The shared pointers keep the objects
// alive while a report is built, but a later report needs a fresh call to notice replaced ones.
Sources BridgeNet::Sources::FromClientApp() {
    Sources sources{.node = ClientApp::Realtime(),
                    .session = ClientApp::Session(),
                    .seats = ClientApp::Matchmaking(),
                    .party = ClientApp::Party()};
    if (const auto services = ClientApp::Node()) sources.regionPing = services->regionPing;
    if (const auto app = ClientApp::App()) {
        sources.flow = app->Flow();
        sources.status = app->status;
    }
    // Must follow the block that fills flow. The link in the flow's context is preferred, and only
    // without it is the client's own game server wrapped in a new link, so the server can be
    // reported even when there is no flow.
    if (sources.flow) sources.gameServer = sources.flow->Context().gameServer;
    if (!sources.gameServer && ClientApp::GameServer()) {
        sources.gameServer = std::make_shared<Project::App::GameServerLink>(ClientApp::GameServer());
    }
    return sources;
}

// A missing flow and a flow without a current state both give an empty string, which Describe
// turns into null and Summary into "нет".
std::string BridgeNet::Sources::FlowState() const { return flow && flow->Current() ? flow->Current()->Name() : ""; }

std::string BridgeNet::Sources::ProblemWindow() const {
    return status && status->Window() ? status->Window()->ToString() : "";
}

// Decided by the type of the current state and not by its name. With no current state both casts
// give null, so the answer is false.
bool BridgeNet::Sources::IsConnecting() const {
    if (!flow) return false;
    return std::dynamic_pointer_cast<Project::App::ConnectNodeState>(flow->Current()) ||
           std::dynamic_pointer_cast<Project::App::EnterRoomState>(flow->Current());
}

// The top-level keys are the same in each answer, and a missing part is null under its key.
// "blocked" doesn't depend on the sources, so it is filled in even when all of them are missing.
Json BridgeNet::Describe(const Sources& sources) {
    const bool hasMatch = sources.seats && !sources.seats->CurrentMatchId().empty();
    return {{"flow", TextOrNull(sources.FlowState())},
            {"gameServer", GameServer(sources)},
            {"node", Node(sources)},
            {"session", Session(sources)},
            {"region", SessionRegionOf(sources)},
            {"seat", sources.seats ? Seat(sources.seats->Seat()) : Json()},
            {"matchId", hasMatch ? Json(sources.seats->CurrentMatchId()) : Json()},
            {"party", Party(sources)},
            {"problem", TextOrNull(sources.ProblemWindow())},
            {"statusLine", StatusLine(sources)},
            {"blocked", Blocked()}};
}

// Each line starts with its own label and has a fallback text, so there are five lines whatever is
// missing. The party's region is appended to the battle region line to keep that count.
std::string BridgeNet::Summary(const Sources& sources) {
    const std::string state = sources.FlowState(), window = sources.ProblemWindow();
    const auto region = RegionOf(sources);
    const auto identity = sources.session ? sources.session->Identity() : std::nullopt;
    std::string text = "Состояние: " + (state.empty() ? "нет" : state) + (window.empty() ? "" : ", окно " + window);
    text += "\nУзел: " + NodeSummary(sources);
    text += "\nРегион боя: " + (region ? fmt::format("{} (правило {})", region->id, region->rule) : "нет снимка");
    if (sources.party && sources.party->IsInParty()) text += ", группа " + sources.party->Party()->region;
    text += "\nИгрок: " + (identity ? fmt::format("{} {}", identity->playerId, identity->name) : "не вошёл");
    text += "\nГеймсервер: " + GameServerSummary(sources);
    return text;
}

// A prefix match that ignores case, because the state's name may be followed by details: " lobby "
// matches "Lobby (2)". It also means that "Enter" matches "EnterRoom", and that a blank expected
// text matches any state. An empty actual state matches nothing.
bool BridgeNet::FlowMatches(std::string_view actual, std::string_view expected) {
    return !actual.empty() && engine::StartsWithIgnoringCase(actual, engine::Trim(expected));
}

Json BridgeNet::Blocked() {
    return {{"http", NetworkFaults::Blocks(NetworkLinks::Http)},
            {"node", NetworkFaults::Blocks(NetworkLinks::Node)},
            {"gs", NetworkFaults::Blocks(NetworkLinks::GameServer)}};
}

// The target is trimmed and lowercased, so " GS " works as "gs". An unknown word throws before Set
// is reached, so a mistyped target changes no flag.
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
    // Read after Set, so the answer shows all three links as they now stand and not just the one
    // that was named.
    return {{"blocked", Blocked()}};
}

// The place only says who asked: it goes into the log and the answer and doesn't affect what is
// cut. A bad target throws without a code, while a connection that can't be cut now gives 409.
Json BridgeNet::Disconnect(const std::string& target, const std::string& place) {
    const std::string word = engine::ToLower(engine::Trim(target));
    if (word == "gs") {
        const auto manager = engine::NetworkManager::Instance();
        if (!manager || !manager->IsConnectedClient()) throw BridgeException("нет соединения с геймсервером", 409);
        // A live connection isn't enough: the drop can still be refused, and the agent then gets
        // an error instead of a false success.
        if (!Project::Net::GameServer::GameServerNetwork::DropClient(manager)) {
            throw BridgeException("соединение с геймсервером уже закрывается, или его нельзя оборвать", 409);
        }
        engine::Log::Warning("[AgentBridge] net.disconnect: соединение с геймсервером оборвано клиентом ({})", place);
    } else if (word == "node") {
        const auto node = ClientApp::Realtime();
        // There is no separate check for a connected state, because an attempt to connect can be
        // dropped too.
        if (!node || !node->SimulateNetworkDrop()) {
            throw BridgeException("нет ни связи с узлом, ни попытки подключения", 409);
        }
        engine::Log::Warning("[AgentBridge] net.disconnect: связь с узлом оборвана клиентом ({})", place);
    } else {
        throw BridgeException("target: gs или node");
    }
    // Reached only after a cut that was accepted, since the other paths throw. The word is the
    // normalised target, not the text as sent.
    return {{"disconnected", word}, {"place", place}};
}
