/*
 * Turns what the app flow reports and what the connections emit into calls on the static analytics
 * facades. Attach wires the event handlers, while the flow calls the other public methods
 * directly. Both routes share a few fields: when a seat was last requested, when the node was
 * first being connected, and whether a node problem was shown since the node was last reached.
 * AnalyticsContext holds the seat's match and the match flow across calls, so it is updated at
 * fixed points between the events.
 */
#include "game/app/GameAppAnalytics.h"

#include "engine/math/Rounding.h"
#include "game/analytics/ConnectionFlowAnalytics.h"
#include "game/analytics/GameFlowAnalytics.h"
#include "game/analytics/LobbyAnalytics.h"
#include "game/analytics/MatchAnalytics.h"
#include "game/analytics/ServersConnectionAnalytics.h"
#include "game/analytics/StartupFlowAnalytics.h"
#include "game/analytics/collector/AnalyticsContext.h"
#include "game/app/flow/AppStateRules.h"

namespace Project::App {

using namespace engine;
using namespace Net::GameServer;
using namespace Net::Realtime;
using namespace Scripts::Analytics::Facades;
using Contracts::ContractEnumConverter;
using Contracts::GameModes;

namespace {

// The clock and the links count in seconds, the events in whole milliseconds: 1.25 becomes 1250.
int64_t Milliseconds(double seconds) { return ToWhole<int64_t>(seconds * 1000); }

// A source that is neither of the two names counts as a button press, and so does an empty one.
MatchAnalytics::NextActionSource NextActionOf(const std::string& source) {
    if (source == "next_timer") return MatchAnalytics::NextActionSource::AutoTimer;
    if (source == "party") return MatchAnalytics::NextActionSource::Party;
    return MatchAnalytics::NextActionSource::Button;
}

// Needs the exact text "party_leader"; an empty or unknown path is reported as Solo.
AnalyticsConnectionPath PathOf(const std::string& path) {
    return path == "party_leader" ? AnalyticsConnectionPath::PartyLeader : AnalyticsConnectionPath::Solo;
}

// Recovery wins over the kind of seat: a party seat entered again during a recovery is Recovery,
// not PartyMember. Without a seat the path is Solo.
AnalyticsConnectionPath PathOf(const std::optional<SeatOffer>& seat, bool isRecovery) {
    if (isRecovery) return AnalyticsConnectionPath::Recovery;
    return seat && AppStateRules::IsPartySeat(*seat) ? AnalyticsConnectionPath::PartyMember
                                                     : AnalyticsConnectionPath::Solo;
}

}  // namespace

GameAppAnalytics::GameAppAnalytics(std::shared_ptr<const IRealtimeClock> clock) : _clock(std::move(clock)) {}

// Call it once: subscriptions are only added here, so a second call on the same connections would
// report their events twice. The connection, node, matchmaking, region ping and save storage must
// already exist, as they are dereferenced without a check.
void GameAppAnalytics::Attach(const ApiServices& api, std::shared_ptr<RealtimeServices> realtime) {
    // Set before subscribing, because OnNodeConnected and OnSeatAssigned read the connection
    // through this field.
    _realtime = std::move(realtime);
    auto& connection = *_realtime->connection;
    auto& matchmaking = *_realtime->node->matchmaking;
    const auto keep = [this](Subscription subscription) { _subscriptions.push_back(std::move(subscription)); };
    keep(connection.StatusChanged.Subscribe([this](RealtimeStatus status) { OnNodeStatus(status); }));
    keep(connection.Connected.Subscribe([this](const RealtimeConnected& connected) { OnNodeConnected(connected); }));
    keep(connection.Dropped.Subscribe([](const RealtimeDrop& drop) {
        // Only the loss of a link that had been online counts as a disconnect. A connection
        // attempt that failed is left out here.
        if (!drop.wasOnline) return;
        ConnectionFlowAnalytics::NodeDisconnected(
            EnumName(drop.cause), drop.closeCode ? std::to_string(*drop.closeCode) : "",
            drop.reason ? ContractEnumConverter::WireName(*drop.reason) : "", drop.errorCode,
            Milliseconds(drop.uptimeSeconds), drop.IsClientProtocolError());
    }));
    keep(_realtime->node->regionPing->RegionChanged.Subscribe([](const Contracts::SessionRegion& region) {
        // An empty id keeps the region that was set before.
        if (!region.id.empty()) AnalyticsContext::SetServerRegion(region.id);
    }));
    keep(matchmaking.SeatAssigned.Subscribe([this](const SeatOffer& seat) { OnSeatAssigned(seat); }));
    // The cancelled seat may be absent; its kind is then sent as an empty text while the reason is
    // still reported.
    keep(matchmaking.SeatCancelled.Subscribe([](auto& event, const std::optional<SeatOffer>& seat) {
        ConnectionFlowAnalytics::SeatCancelled(ContractEnumConverter::WireName(event.reason),
                                               seat ? ContractEnumConverter::WireName(seat->seat.kind) : "");
    }));
    keep(api.saveStorage->SnapshotHeld.Subscribe([](int32_t saveId) { ConnectionFlowAnalytics::SaveHeld(saveId); }));
}

// A player without a party counts as a party of one, so a size of 0 gives 1. The same holds before
// Attach.
int GameAppAnalytics::PartySize() const { return _realtime ? std::max(1, _realtime->node->party->Size()) : 1; }

// Clamped at zero, so a moment later than the clock's current time gives 0 and not a negative
// duration.
int64_t GameAppAnalytics::MillisecondsSince(double moment) const {
    return Milliseconds(std::max(0.0, _clock->Now() - moment));
}

// On the way into a room

void GameAppAnalytics::MatchStartRequested(GameMode mode, Text path, Text source) {
    // Closes the previous match first: NextAction reports the exit and the chosen mode before the
    // new request is reported.
    NextAction(mode, source);
    // Comes after the exit and before the request, so the old seat's match is still set for the
    // one and gone for the other.
    AnalyticsContext::ClearSeatMatch();
    MatchAnalytics::MatchStartRequested(GameModes::ToGameModeType(mode), PathOf(path));
    MatchAnalytics::ConfigReady();  // loaded since the app started
}

void GameAppAnalytics::SeatRequested(Text kind, Text source, GameMode mode, int attempt) {
    // Start of the wait that OnSeatAssigned reports as wait_ms. Each new request overwrites it, so
    // the wait counts from the last attempt.
    _seatRequestedAt = _clock->Now();
    // A plain rejoin keeps the seat's match in the context. Any other kind clears it, and so does
    // a rejoin whose source is "late_join".
    if (kind != "rejoin" || source == "late_join") AnalyticsContext::ClearSeatMatch();
    ConnectionFlowAnalytics::SeatRequested(kind, source, AnalyticsGameModes::ToWire(GameModes::ToGameModeType(mode)),
                                           attempt);
}

// Leaves the request time as it is; the next SeatRequested replaces it.
void GameAppAnalytics::SeatRequestFailed(Text kind, Text code, int attempt) {
    ConnectionFlowAnalytics::SeatRequestFailed(kind, code, attempt);
}

void GameAppAnalytics::SeatFailed(const SeatOffer& seat, const EnterFailure& failure, EnterTarget target) {
    ConnectionFlowAnalytics::SeatFailed(ContractEnumConverter::WireName(failure.reason), failure.code.value_or(""),
                                        ContractEnumConverter::WireName(seat.seat.kind), AppStages::Wire(target),
                                        failure.attempts, ContractEnumConverter::WireName(failure.routeKind),
                                        seat.seat.server.instanceId, failure.elapsedMs, EnumName(failure.stage));
}

// Reports two steps, Connecting and Admitted, and ignores the others. The first lobby goes to the
// startup events, everything else to the match events, including a later return to the lobby.
// Without a seat the mode is made from Unknown and the server id is empty.
void GameAppAnalytics::EnterStep(const std::optional<SeatOffer>& seat, Net::GameServer::EnterStep step,
                                 EnterTarget target, bool isRecovery) {
    const GameModeType mode = GameModes::ToGameModeType(seat ? seat->seat.mode : GameMode::Unknown);
    const std::string serverId = seat ? seat->seat.server.instanceId : "";
    // The first lobby belongs to the start of the app, every later one is entered like a match.
    const bool isStart = target == EnterTarget::Lobby && !AnalyticsContext::Instance().firstServerReached;
    if (step == Net::GameServer::EnterStep::Connecting) {
        // A lobby has no match to attach, and without a seat there are no ids to take, so an older
        // match must not stay in the context.
        if (target == EnterTarget::Lobby || !seat) {
            AnalyticsContext::ClearSeatMatch();
        } else {
            // The context is filled before the connect event below is reported. The party size is
            // taken at this moment, at least 1.
            AnalyticsContext::SetSeatMatch(seat->seat.matchId, seat->seat.roomId, PartySize());
        }
        if (isStart) return StartupFlowAnalytics::LobbyGameServerConnectStarted(serverId);
        MatchAnalytics::MatchGameServerConnectStarted(mode, PathOf(seat, isRecovery));
    }
    if (step != Net::GameServer::EnterStep::Admitted) return;
    // The route list may be empty, so this is checked before the first route is read below.
    // Without a route, route_kind is sent empty.
    const bool hasRoute = seat && !seat->seat.server.routes.empty();
    const AnalyticsProperties properties{
        {"seat_id", seat ? seat->SeatId() : ""},
        {"route_kind", hasRoute ? ContractEnumConverter::WireName(seat->seat.server.routes[0].kind) : ""}};
    // Returns early so that the first lobby does not also produce the match events below.
    if (isStart) return StartupFlowAnalytics::LobbyGameServerConnected(serverId, properties);
    MatchAnalytics::MatchGameServerConnected(serverId, mode, properties);
    MatchAnalytics::EnterRoomSent();
    // Comes last, so the two events above are still reported inside the match flow. OnSeatAssigned
    // asks the same context whether a match flow is running.
    if (target == EnterTarget::Lobby) AnalyticsContext::EndMatchFlow();
}

// Properties are texts, so the number of seat requests is converted: 3 becomes "3".
void GameAppAnalytics::MatchEntryFailed(GameMode mode, Text code, int seats) {
    MatchAnalytics::MatchEntryFailed(code, GameModes::ToGameModeType(mode), {{"seat_requests", std::to_string(seats)}});
}

void GameAppAnalytics::LobbyEntered() { ServersConnectionAnalytics::LobbyEntered(); }
void GameAppAnalytics::StartupCompleted(Text entry) { StartupFlowAnalytics::CompleteStartup(entry); }

// After a match

void GameAppAnalytics::NextAction(GameMode mode, Text source) {
    // The source is handed over before MatchExited, and the next mode follows the exit. Keep this
    // order, as every restart of a match goes through it from MatchStartRequested or
    // PartyRematchRequested.
    MatchAnalytics::NextActionRequestedBy(NextActionOf(source));
    MatchAnalytics::MatchExited();
    MatchAnalytics::NextAction(GameModes::ToGameModeType(mode));
}

// Leaving is reported like NextAction with the lobby as the next mode, but with a reason for the
// exit. An empty source becomes "button" here, which agrees with NextActionOf, where it gives
// Button.
void GameAppAnalytics::MatchLeaveRequested(Text reason, Text source) {
    MatchAnalytics::ExitRequestedBy(source.empty() ? "button" : source);
    MatchAnalytics::NextActionRequestedBy(NextActionOf(source));
    MatchAnalytics::MatchExited(reason);
    MatchAnalytics::NextAction(GameModeType::Lobby);
}

// The decision is reported before the exit. With the source "party" the next action is Party, with
// "next_timer" it is AutoTimer.
void GameAppAnalytics::PartyRematchRequested(GameMode mode, int partySize, Text source) {
    MatchAnalytics::PartyRematchDecided(GameModes::ToGameModeType(mode), source, partySize);
    NextAction(mode, source);
}

// Reports only the next action; unlike PartyRematchRequested it does not report an exit.
void GameAppAnalytics::PartyRematchByLeader(GameMode mode, int partySize) {
    MatchAnalytics::NextActionByParty(GameModes::ToGameModeType(mode), partySize);
}

// When a room is lost

void GameAppAnalytics::GameServerDisconnected(const GameServerDisconnect& disconnect, bool inMatch) {
    // Copied because the disconnect is const and the code is added. A "disconnect_code" already
    // among the properties is overwritten.
    AnalyticsProperties properties(disconnect.properties.begin(), disconnect.properties.end());
    properties["disconnect_code"] = disconnect.code;
    // An empty code gives the reason "other", while the property above keeps the empty text.
    const std::string reason = disconnect.code.empty() ? "other" : disconnect.code;
    const std::string& serverId = disconnect.seat.seat.server.instanceId;
    if (inMatch) {
        MatchAnalytics::MatchDisconnected(GameModes::ToGameModeType(disconnect.seat.seat.mode), serverId,
                                          disconnect.uptimeMs, disconnect.transportEvent, reason, properties);
    } else {
        LobbyAnalytics::GameServerDisconnected(serverId, disconnect.uptimeMs, disconnect.transportEvent, reason,
                                               properties);
    }
}

// The target mode is the interrupted one unless the player is sent to the lobby or the polygon. A
// lost match with the target Lobby is thus reported with its own mode and Lobby as the target.
void GameAppAnalytics::ReconnectStarted(GameMode interrupted, EnterTarget target, Text reason) {
    const GameModeType mode = GameModes::ToGameModeType(interrupted);
    GameModeType targetMode = mode;
    if (target == EnterTarget::Lobby) targetMode = GameModeType::Lobby;
    if (target == EnterTarget::Polygon) targetMode = GameModeType::Polygon;
    MatchAnalytics::MatchReconnectStarted(mode, targetMode, reason);
    MatchAnalytics::ConfigReady();
}

void GameAppAnalytics::ReconnectCompleted(Text result, int64_t durationMs, int attempts, Text code) {
    MatchAnalytics::MatchReconnectCompleted(result, durationMs, attempts, code);
}

// Problems shown to the player

void GameAppAnalytics::ProblemShown(const ConnectionProblemReport& report) {
    // Remembered for the next NodeReconnected event; problems on other links do not touch it.
    // OnNodeConnected resets it.
    if (report.link == ConnectivityLink::Node) _wasNodeWindowShown = true;
    ConnectionFlowAnalytics::ProblemShown(ConnectionProblems::Wire(report.kind), report.diag,
                                          AppStages::Wire(report.link), AppStages::Wire(report.stage), report.attempt,
                                          report.code, report.healthRttMs, report.internetRttMs, report.requestId);
}

void GameAppAnalytics::ProblemResolved(const ConnectionProblemReport& report, int64_t durationMs, int attempts,
                                       Text resolvedBy) {
    ConnectionFlowAnalytics::ProblemResolved(ConnectionProblems::Wire(report.kind), AppStages::Wire(report.link),
                                             AppStages::Wire(report.stage), durationMs, attempts, resolvedBy);
}

void GameAppAnalytics::SessionEnded(Net::Api::SessionEndReason reason, Text link, AppStage stage) {
    ConnectionFlowAnalytics::SessionEnded(AppStages::Wire(reason), link, AppStages::Wire(stage));
}

void GameAppAnalytics::ConnectionScreenStuck(int64_t waitedMs, SplashStage stage) {
    GameFlowAnalytics::ConnectionScreenStuck(waitedMs, EnumSnakeName(stage), "watchdog", AnalyticsErrorCode::None);
}

void GameAppAnalytics::LoadingFailed(Text code) { StartupFlowAnalytics::LoadingFailedCode(code); }

// What the links do

void GameAppAnalytics::OnNodeStatus(RealtimeStatus status) {
    // Reports only the first attempt since this object was created. The start time is never
    // cleared, so later reconnects end here and the attempt number is always 1.
    if (status != RealtimeStatus::Connecting || _nodeStartedAt) return;
    _nodeStartedAt = _clock->Now();
    ConnectionFlowAnalytics::NodeConnectStarted(1);
}

void GameAppAnalytics::OnNodeConnected(const RealtimeConnected& connected) {
    if (connected.isReconnect) {
        // Worked out from the time offline, not asked of the UI. With a delay of 3 seconds, 2
        // seconds offline gives false and exactly 3 gives true.
        const bool wasBadgeShown = connected.offlineSeconds >= _realtime->node->requests->Policy().badgeDelay;
        ConnectionFlowAnalytics::NodeReconnected(connected.attempts, Milliseconds(connected.offlineSeconds),
                                                 wasBadgeShown, _wasNodeWindowShown);
    } else {
        const auto& snapshot = _realtime->connection->Snapshot();
        // The duration runs from the first Connecting status, so it includes failed attempts
        // before this success. The two flags tell whether the snapshot already held a seat or a
        // party; without a snapshot both are false.
        ConnectionFlowAnalytics::NodeConnected(connected.attempts, MillisecondsSince(_nodeStartedAt.value_or(0)),
                                               snapshot && snapshot->seat, snapshot && snapshot->party);
    }
    // Reset only after the reconnect event has used it, so the next outage starts afresh.
    _wasNodeWindowShown = false;
}

void GameAppAnalytics::OnSeatAssigned(const SeatOffer& offer) {
    // Takes the request time and clears it, so one request is measured once. Requested at 10.0 and
    // assigned at 12.5 gives a wait_ms of 2500; a further seat without a request of its own gives
    // 0.
    const auto requestedAt = std::exchange(_seatRequestedAt, std::nullopt);
    const auto& seat = offer.seat;
    const auto& snapshot = _realtime->connection->Snapshot();
    // The same seat id in the snapshot means the node already listed this seat there.
    const bool isFromSnapshot = snapshot && snapshot->seat && snapshot->seat->seatId == seat.seatId;
    const AnalyticsProperties properties{
        {"kind", ContractEnumConverter::WireName(seat.kind)},
        {"reason", ContractEnumConverter::WireName(seat.reason)},
        {"mode", ContractEnumConverter::WireName(seat.mode)},
        {"match_id", seat.matchId},
        {"room_id", seat.roomId},
        {"wait_ms", std::to_string(requestedAt ? MillisecondsSince(*requestedAt) : 0)},
        {"from_snapshot", AnalyticsFlag(isFromSnapshot)},
    };
    // Needs both a seat outside the lobby and a running match flow. A match seat that arrives
    // without such a flow therefore also goes to LobbySeatAssigned.
    if (!AppStateRules::IsLobbySeat(offer) && AnalyticsContext::Instance().IsMatchFlow()) {
        MatchAnalytics::MatchSeatAssigned(GameModes::ToGameModeType(seat.mode), properties);
    } else {
        ConnectionFlowAnalytics::LobbySeatAssigned(properties, seat.server.instanceId);
    }
}

}  // namespace Project::App
