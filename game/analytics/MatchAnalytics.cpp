/*
 * Follows a match attempt from the request to play through connecting, an optional prematch,
 * loading and play to its end and the finish screen. Events go to RAnalytics and, for modes that
 * MatchMode knows, the main ones also to AppMetrica. BeginMatchFlow opens a flow in the shared
 * AnalyticsContext, from which the methods read mode, players and standing. Connection methods
 * mark steps in MatchConnectFlowTracker, which returns the time since the last one. Methods that
 * end a match report first and call EndMatchFlow last. The finish screen, reward, rematch and
 * next-action methods use the remembered finished match.
 */
#include "game/analytics/MatchAnalytics.h"

#include "engine/text/Unicode.h"
#include "game/analytics/ControlsAnalytics.h"
#include "game/analytics/collector/AnalyticsContext.h"
#include "game/analytics/collector/RAnalytics.h"
#include "game/analytics/outside/AppMetricaEvents.h"
#include "game/analytics/probes/MatchConnectFlowTracker.h"
#include "game/analytics/probes/MatchKillTracker.h"
#include "game/analytics/probes/MatchPerformanceProbe.h"
#include "game/analytics/probes/MemoryProbe.h"
#include "game/analytics/probes/PartyRematch.h"
#include "game/match/players/PlayerNetworkShooter.h"

#include <fmt/ranges.h>

namespace Project::Scripts::Analytics::Facades {

namespace {

using Event = RAnalyticsEventName;
using Category = AnalyticsCategories;
using Steps = MatchConnectSteps;
using engine::Json;
using std::to_string;

/// Each of these is reported once per flow, so store the flow it was reported for.
struct Told {
    std::string preMatchAbandoned;
    std::string postmatchShown;
    std::string rematchClicked;
    std::string partyRematchClicked;
    std::string nextAction;
};

struct Memory {
    Told told;
    std::string battleRoomFlowId;  ///< whose room was loaded as a battle
};

Memory& State() {
    // Created on first use and never freed, so calls that come while other static objects are
    // being destroyed at exit still find it intact.
    static auto& memory = *new Memory;
    return memory;
}

const AnalyticsContext& Context() { return AnalyticsContext::Instance(); }
const AnalyticsContext::FinishedMatch& Finished() { return Context().lastFinishedMatch; }
bool FlowRuns() { return !Context().matchFlowId.empty(); }

// Stores the new flow id and compares the old one with it in one go. With toldOf at "a", a call
// for "b" stores "b" and returns true, and a second call for "b" returns false. Since each call
// writes, put it last in a condition, after the checks that may still reject the report.
bool IsFirst(std::string& toldOf, const std::string& flowId) { return std::exchange(toldOf, flowId) != flowId; }

// The open flow's mode wins over the argument, so that events agree with the context; the argument
// counts only when no flow is open.
std::string ModeWire(GameModeType mode) {
    return FlowRuns() ? Context().matchGameModeWire : AnalyticsGameModes::ToWire(mode);
}

const char* DamageTypeWire(DamageType type) {
    if (type == DamageType::Crit) return "crit";
    return type == DamageType::Die ? "die" : "default";
}

const char* SourceWire(MatchAnalytics::NextActionSource source) {
    switch (source) {
        case MatchAnalytics::NextActionSource::AutoTimer: return "auto_timer";
        case MatchAnalytics::NextActionSource::Button: return "button";
        case MatchAnalytics::NextActionSource::Party: return "party";
        default: return "unknown";
    }
}

// The way into a match

void TrackStep(Event event, const AnalyticsCategory& category, const std::string& mode, int32_t step,
               int32_t expectNext, const AnalyticsProperties& extra = {}, const std::string& serverId = {}) {
    // Marking comes first because its result, the time since the previous step, becomes the
    // event's duration. Steps::None as the next step means that no particular step is expected.
    const int64_t sinceLastStep = MatchConnectFlowTracker::MarkStep(step, expectNext);
    AnalyticsProperties properties{{"step", to_string(step)}, {"connection_path", Context().connectionPath}};
    // Extras are written last, so one named step or connection_path would replace the standard
    // value.
    for (auto& [name, value] : extra) properties[name] = value;
    RAnalytics::Track(
        event, category,
        {.durationMs = sinceLastStep, .gameMode = mode, .serverId = serverId, .properties = std::move(properties)});
}

void TrackConnectStep(Event event, int32_t step, int32_t expectNext, const AnalyticsProperties& extra = {}) {
    // Without an open flow the step is neither marked nor reported. MatchSeatAssigned and
    // MatchGameServerConnected call TrackStep directly and so report even then, with the mode that
    // their caller gives.
    if (!FlowRuns()) return;
    TrackStep(event, Category::MatchConnectFlow, Context().matchGameModeWire, step, expectNext, extra);
}

// AppMetrica match events, only for the modes it tracks

void SendProduct(AppMetricaEventName name, const Json& attributes = {}) {
    // Two kinds of event are dropped silently: those outside a match flow and those in a mode for
    // which MatchMode gives nothing. Callers must therefore send before EndMatchFlow.
    if (!Context().IsMatchFlow()) return;
    if (auto mode = AppMetricaEvents::MatchMode(Context().matchGameModeWire)) {
        AppMetricaEvents::Send(name, AppMetricaEvents::ByMode(*mode, attributes));
    }
}

// Tests the latest stage first, since a flow that is loading its map may have passed the prematch
// too: after PreEntered and BattleSceneLoading the answer is "map_load", not "prematch". A flow
// that goes straight into a battle room gets "map_load" through battleRoomFlowId. An id left from
// an earlier flow doesn't match, so it needs no reset.
std::string ProductStage() {
    if (Context().matchEntered) return "battle";
    if (MatchConnectFlowTracker::Passed(Steps::BattleSceneLoading) ||
        State().battleRoomFlowId == Context().matchFlowId) {
        return "map_load";
    }
    return MatchConnectFlowTracker::Passed(Steps::PreEntered) ? "prematch" : "connecting";
}

void SendMatchAttempt() { SendProduct(AppMetricaEventName::MatchAttempt); }

void SendMatchInterrupted() {
    Json attributes;
    attributes["stage"] = ProductStage();
    SendProduct(AppMetricaEventName::MatchInterrupted, attributes);
}

void SendMatchExit() {
    Json attributes;
    attributes["stage"] = ProductStage();
    // The wait is sent only for a player who reached the prematch and leaves before entering the
    // match, which includes leaving during the map load.
    if (!Context().matchEntered && MatchConnectFlowTracker::Passed(Steps::PreEntered)) {
        attributes["wait"] = AppMetricaEvents::WaitRange(Context().PreMatchElapsedMs());
    }
    SendProduct(AppMetricaEventName::MatchExit, attributes);
}

// How the match went

AnalyticsProperties MatchStateProperties(Event point) {
    const auto& context = Context();
    AnalyticsProperties properties{
        {"match_stage", context.matchStage},
        {"stage_elapsed_ms", to_string(context.StageElapsedMs())},
        {"players_count", to_string(context.playersCount)},
        {"players_min", to_string(context.playersMin)},
        {"players_max", to_string(context.playersMax)},
        {"fps_avg", to_string(MatchPerformanceProbe::FpsAvg())},
        {"fps_p10", to_string(MatchPerformanceProbe::FpsP10())},
    };
    // Round-trip times, and the score fields further down, are left out while unknown, so that a
    // missing value can be told from a real zero.
    if (MatchPerformanceProbe::HasRtt()) {
        properties["rtt_ms"] = to_string(MatchPerformanceProbe::RttP50Ms());
        properties["rtt_p90_ms"] = to_string(MatchPerformanceProbe::RttP90Ms());
    }
    MemoryProbe::AddSnapshot(properties, point);
    if (const auto& standing = context.standing; standing.isSet) {
        properties["score"] = to_string(standing.score);
        properties["kills"] = to_string(standing.kills);
        properties["deaths"] = to_string(standing.deaths);
        properties["assists"] = to_string(standing.assists);
    }
    return properties;
}

// The order of the checks decides. Polygon and an unset standing give no outcome, which
// MatchFinished passes to AppMetrica as "unknown". A departed opponent overrides the score.
// Outside 1x1 only place 1 wins. In 1x1 kills are compared with deaths: 5 to 3 is "win", 3 to 5 is
// "lose" and 3 to 3 is "draw", whatever the place.
std::string ResolveOutcome(GameModeType mode, const MatchStanding& standing, bool opponentLeft) {
    if (mode == GameModeType::Polygon || !standing.isSet) return "";
    if (opponentLeft) return "opponent_left";
    if (!AnalyticsGameModes::AreSame(mode, GameModeType::Game1vs1)) return standing.place == 1 ? "win" : "lose";
    if (standing.kills == standing.deaths) return "draw";
    return standing.kills > standing.deaths ? "win" : "lose";
}

void TrackReconnectCompleted(int64_t durationMs, AnalyticsProperties properties, AnalyticsErrorCode error,
                             const std::string& errorCode) {
    properties["net"] = AnalyticsContext::Reachability();
    RAnalytics::Track(Event::MatchReconnectCompleted, Category::MatchLifecycle,
                      {.error = error,
                       .durationMs = durationMs,
                       .gameMode = ModeWire(Context().matchGameMode.value_or(GameModeType::Lobby)),
                       .properties = std::move(properties),
                       .errorCode = errorCode});
}

// Playing again

AnalyticsProperties RematchProperties(const std::string& source, int32_t partySize) {
    // Links the click to the finished match, not to the one about to start. A party size of 0 is
    // sent as "1", so a solo player counts as a party of one.
    return {{"previous_match_flow_id", Finished().matchFlowId},
            {"source", engine::IsBlank(source) ? "unknown" : source},
            {"party_size", to_string(std::max(partySize, 1))}};
}

void TrackRematch(Event name, AnalyticsProperties properties) {
    RAnalytics::Track(name, Category::MatchRematch,
                      {.gameMode = Finished().modeWire, .properties = std::move(properties)});
}

void TrackPartyRematchClicked(AnalyticsProperties properties) {
    // RematchClicked and PartyRematchDecided both end up here and share this mark, so whichever
    // comes first reports and the other adds nothing for the same finished match.
    if (!IsFirst(State().told.partyRematchClicked, Finished().matchFlowId)) return;
    properties["new_match_flow_id"] = "";
    TrackRematch(Event::PartyRematchClicked, std::move(properties));
}

}  // namespace

void MatchAnalytics::MatchStartRequested(GameModeType mode, AnalyticsConnectionPath path) {
    // Opens the flow before anything is reported, because ModeWire, the connection path and
    // SendProduct read it from the context.
    AnalyticsContext::BeginMatchFlow(mode, path);
    TrackStep(Event::MatchStartRequested, Category::MatchRoom, ModeWire(mode), Steps::StartRequested,
              Steps::ConfigReady);
    SendMatchAttempt();
}

void MatchAnalytics::ConfigReady() {
    TrackConnectStep(Event::MatchConfigReady, Steps::ConfigReady, Steps::RoomAllocated);
}

void MatchAnalytics::MatchSeatAssigned(GameModeType mode, const AnalyticsProperties& properties) {
    TrackStep(Event::SeatAssigned, Category::MatchRoom, ModeWire(mode), Steps::RoomAllocated,
              Steps::GameServerConnectStarted, properties);
}

void MatchAnalytics::MatchGameServerConnectStarted(GameModeType mode, AnalyticsConnectionPath path) {
    // Read before BeginMatchFlow, which opens a flow and so changes the answer. If
    // MatchStartRequested or MatchReconnectStarted has already opened one, this step joins it and
    // sends no MatchAttempt: a request followed by a connection counts as one attempt, and a
    // reconnect adds none.
    const bool begins = !FlowRuns();
    if (begins) AnalyticsContext::BeginMatchFlow(mode, path);
    if (path == AnalyticsConnectionPath::PartyMember) PartyRematch::TransitionStarted(mode);
    TrackStep(Event::MatchGameServerConnectStarted, Category::MatchGameServer, ModeWire(mode),
              Steps::GameServerConnectStarted, Steps::GameServerConnected);
    if (begins) SendMatchAttempt();
}

void MatchAnalytics::MatchGameServerConnected(Text serverId, GameModeType mode, const AnalyticsProperties& properties) {
    TrackStep(Event::MatchGameServerConnected, Category::MatchGameServer, ModeWire(mode), Steps::GameServerConnected,
              Steps::TokenSent, properties, serverId);
}

void MatchAnalytics::EnterRoomSent() {
    TrackConnectStep(Event::MatchEnterRoomSent, Steps::TokenSent, Steps::RoomSpawned);
}

void MatchAnalytics::RoomSpawned() {
    TrackConnectStep(Event::MatchRoomSpawned, Steps::RoomSpawned, Steps::RoomSceneLoaded);
}

void MatchAnalytics::RoomSceneLoaded(bool battleVariant) {
    // Recorded before the check below, because a flow may load another room first and the battle
    // room later. The second load isn't reported as a step, but it must still move ProductStage on
    // to "map_load".
    if (battleVariant && Context().IsMatchFlow()) State().battleRoomFlowId = Context().matchFlowId;
    if (MatchConnectFlowTracker::Passed(Steps::RoomSceneLoaded)) return;
    // MapLoaded marks its step for battle variants only, so in another room there is no map step
    // to expect.
    TrackConnectStep(Event::MatchRoomSceneLoaded, Steps::RoomSceneLoaded,
                     battleVariant ? Steps::MapLoaded : Steps::None);
}

void MatchAnalytics::PreMatchStarted() {
    if (!Context().IsMatchFlow()) return;
    AnalyticsContext::BeginPreMatch();
    TrackConnectStep(Event::MatchPreEntered, Steps::PreEntered, Steps::None);
    SendProduct(AppMetricaEventName::PrematchEnter);
}

void MatchAnalytics::BattleSceneLoading() {
    TrackConnectStep(Event::MatchBattleSceneLoading, Steps::BattleSceneLoading, Steps::MapLoaded);
    // PrematchReady is sent only if this flow went through the prematch. Its wait is read here,
    // before EndPreMatch below closes that period.
    if (MatchConnectFlowTracker::Passed(Steps::PreEntered)) {
        Json attributes;
        attributes["wait"] = AppMetricaEvents::WaitRange(Context().PreMatchElapsedMs());
        SendProduct(AppMetricaEventName::PrematchReady, attributes);
    }
    AnalyticsContext::EndPreMatch();
}

void MatchAnalytics::MapLoadStarted() { AnalyticsContext::BeginMapLoad(); }

void MatchAnalytics::MapLoaded(Text mapName, bool battleVariant, int64_t sharedWaitMs, int64_t weaponsWaitMs) {
    AnalyticsContext::SetMapName(mapName);
    if (battleVariant && Context().IsMatchFlow()) {
        AnalyticsProperties waits;
        // A negative wait means that there is nothing to report: -1 leaves the property out, while
        // 0 is sent as "0".
        if (sharedWaitMs >= 0) waits["shared_wait_ms"] = to_string(sharedWaitMs);
        if (weaponsWaitMs >= 0) waits["weapons_wait_ms"] = to_string(weaponsWaitMs);
        TrackConnectStep(Event::MatchMapLoaded, Steps::MapLoaded, Steps::Entered, waits);
    }
    AnalyticsContext::EndMapLoad();
}

void MatchAnalytics::MatchEntered(GameModeType mode, int64_t playerWaitMs) {
    const auto& context = Context();
    if (!context.IsMatchFlow()) return;
    // Must be read before MarkMatchEntered changes the flag. Entering again in the same flow
    // repeats the MatchEntered event but not MatchStart, so AppMetrica counts the match once.
    const bool isFirstEntry = !context.matchEntered;
    AnalyticsContext::MarkMatchEntered(mode);
    const int64_t sinceLastStep = MatchConnectFlowTracker::MarkStep(Steps::Entered, Steps::None);
    AnalyticsProperties properties{
        {"players_count", to_string(context.playersCount)},
        {"max_players", to_string(context.maxPlayers)},
        {"players_at_start", to_string(context.playersCount)},
        {"started_incomplete", AnalyticsFlag(context.playersCount < context.maxPlayers)},
        {"player_wait_ms", to_string(playerWaitMs)},
        {"step", to_string(Steps::Entered)},
        {"connection_path", context.connectionPath},
    };
    MemoryProbe::AddSnapshot(properties, Event::MatchEntered);
    ControlsAnalytics::AddMatchProperties(properties);
    RAnalytics::Track(Event::MatchEntered, Category::MatchLifecycle,
                      {.durationMs = sinceLastStep, .gameMode = ModeWire(mode), .properties = std::move(properties)});
    if (isFirstEntry) {
        Json attributes;
        attributes["via_prematch"] = MatchConnectFlowTracker::Passed(Steps::PreEntered) ? "yes" : "no";
        SendProduct(AppMetricaEventName::MatchStart, attributes);
    }
    PartyRematch::Entered(mode);
}

void MatchAnalytics::ConnectStuck(int32_t step, int32_t stuckStep, int32_t thresholdMs) {
    // The duration sent is the threshold passed in, not a time measured here. No step is marked,
    // so the report doesn't count as progress.
    RAnalytics::Track(Event::MatchConnectStuck, Category::MatchConnectFlow,
                      {.durationMs = thresholdMs,
                       .gameMode = Context().matchGameModeWire,
                       .properties = {{"step", to_string(step)},
                                      {"stuck_step", to_string(stuckStep)},
                                      {"connection_path", Context().connectionPath}}});
}

// Ends the flow in every case, unlike MatchGameServerConnectFailed, which can leave it open. The
// caller's text code goes into errorCode, or "unknown" if it is empty.
void MatchAnalytics::MatchEntryFailed(Text code, GameModeType mode, const AnalyticsProperties& properties) {
    MatchConnectFlowTracker::Disarm();
    RAnalytics::Track(
        Event::MatchGameServerConnectFailedFinal, Category::MatchGameServer,
        {.gameMode = ModeWire(mode), .properties = properties, .errorCode = code.empty() ? "unknown" : code});
    // Needs the flow to be still open, both for ProductStage and because SendProduct drops events
    // outside a match flow.
    SendMatchInterrupted();
    AnalyticsContext::EndMatchFlow();
}

void MatchAnalytics::MatchGameServerConnectFailed(AnalyticsErrorCode error, Text serverId, GameModeType mode,
                                                  const AnalyticsProperties& properties, bool endFlow) {
    MatchConnectFlowTracker::Disarm();
    RAnalytics::Track(Event::MatchGameServerConnectFailedFinal, Category::MatchGameServer,
                      {.error = error, .gameMode = ModeWire(mode), .serverId = serverId, .properties = properties});
    // With endFlow false the flow stays open, so a further MatchGameServerConnectStarted continues
    // it and sends no second MatchAttempt.
    if (!endFlow) return;
    SendMatchInterrupted();
    AnalyticsContext::EndMatchFlow();
}

void MatchAnalytics::PreMatchAbandoned(Text reason) {
    const auto& context = Context();
    // Reports only a player who reached the prematch and hasn't entered the match, once per flow.
    // IsFirst comes last because it records the flow id: called earlier, it could use up the mark
    // on a call that is then rejected. The flow itself is left open.
    if (!context.IsMatchFlow() || context.matchEntered || !MatchConnectFlowTracker::Passed(Steps::PreEntered) ||
        !IsFirst(State().told.preMatchAbandoned, context.matchFlowId)) {
        return;
    }
    RAnalytics::Track(Event::MatchPreAbandoned, Category::MatchPreMatch,
                      {.durationMs = context.PreMatchElapsedMs(),
                       .gameMode = context.matchGameModeWire,
                       .properties = {{"reason", reason},
                                      {"players_count", to_string(context.playersCount)},
                                      {"connection_path", context.connectionPath}}});
}

void MatchAnalytics::PlayersChanged(int32_t currentPlayers, int32_t maxPlayers) {
    AnalyticsContext::ReportPlayers(currentPlayers, maxPlayers);
}

void MatchAnalytics::RatingChanged(Rating rating, uint64_t localNetworkId) {
    // Stores the standing as seen by the player with localNetworkId; MatchStateProperties and the
    // methods that end a match read it from the context.
    AnalyticsContext::ReportStanding(
        MatchStanding::Build(rating, localNetworkId, Context().matchGameMode.value_or(GameModeType::None)));
}

void MatchAnalytics::WeaponsChanged(std::span<const WeaponKey> weaponKeys) {
    // An empty list is logged and dropped, so a sent weapon_keys holds at least one key; several
    // are joined by commas.
    if (weaponKeys.empty()) {
        engine::Log::Error("[MatchAnalytics] WeaponsChanged: Weapon keys are empty.");
        return;
    }
    RAnalytics::Track(Event::MatchWeaponsChanged, Category::MatchWeaponsChanged,
                      {.gameMode = Context().matchGameModeWire,
                       .properties = {{"weapon_keys", fmt::format("{}", fmt::join(weaponKeys, ","))}}});
}

void MatchAnalytics::PlayerDied(WeaponKey weaponKey, WeaponKey ownWeaponKey, DamageType damageType,
                                bool selfInflicted) {
    RAnalytics::Track(Event::MatchPlayerDied, Category::MatchPlayerDied,
                      {.gameMode = Context().matchGameModeWire,
                       .properties = {{"weapon_key", engine::EnumName(weaponKey)},
                                      {"own_weapon_key", engine::EnumName(ownWeaponKey)},
                                      {"damage_type", DamageTypeWire(damageType)},
                                      {"killer", selfInflicted ? "self" : "other"}}});
}

void MatchAnalytics::FirstKill(WeaponKey weaponKey) {
    // Nothing here checks that the kill is the first one, so that is up to the caller.
    RAnalytics::Track(Event::MatchFirstKill, Category::MatchPlayerKilled,
                      {.gameMode = Context().matchGameModeWire,
                       .properties = {{"weapon_key", engine::EnumName(weaponKey)},
                                      {"players_count", to_string(Context().playersCount)}}});
}

void MatchAnalytics::MatchFinished(Rating rating, uint64_t localNetworkId, bool opponentLeft) {
    // Stores the final rating first, so that the outcome, the state properties and the place below
    // come from it.
    RatingChanged(rating, localNetworkId);
    const MatchStanding& standing = Context().standing;
    const std::string outcome =
        ResolveOutcome(Context().matchGameMode.value_or(GameModeType::None), standing, opponentLeft);
    AnalyticsProperties properties = MatchStateProperties(Event::MatchFinished);
    properties["outcome"] = outcome;
    properties["kills_by_weapon"] = MatchKillTracker::KillsByWeaponWire();
    if (standing.isSet) {
        properties["place"] = to_string(standing.place);
        properties["players_scored"] = to_string(standing.playersScored);
        properties["score_top"] = to_string(standing.scoreTop);
        properties["score_tied"] = to_string(standing.tiedWithMe);
    }
    // Must come before EndMatchFlow, as FinishScreenOpened, MatchReward, NextAction and the
    // rematch methods work from this record once the flow is over.
    AnalyticsContext::RememberFinishedMatch(outcome, standing.place, AnalyticsMatchEnding::Finish);
    RAnalytics::Track(Event::MatchFinished, Category::MatchLifecycle,
                      {.durationMs = AnalyticsScopes::ElapsedMs(AnalyticsScope::Match),
                       .gameMode = Context().matchGameModeWire,
                       .properties = std::move(properties)});
    Json attributes;
    attributes["outcome"] = outcome.empty() ? "unknown" : outcome;
    SendProduct(AppMetricaEventName::MatchFinish, attributes);
    AnalyticsContext::EndMatchFlow();
}

void MatchAnalytics::MatchExited(Text leaveReason) {
    // Sent before the branches, since MatchFinished and MatchLeaveRequested end the flow, after
    // which SendProduct would drop it.
    SendMatchExit();
    if (!Context().matchEntered) {
        PreMatchAbandoned("self_left");
    } else if (Context().matchGameMode == GameModeType::Polygon) {
        // Leaving Polygon is reported as a finish. The empty rating and the id 0 don't affect the
        // outcome, because ResolveOutcome returns early for this mode.
        MatchFinished({}, 0, false);
    } else {
        MatchLeaveRequested(leaveReason);
    }
}

void MatchAnalytics::MatchLeaveRequested(Text leaveReason) {
    const MatchStanding& standing = Context().standing;
    AnalyticsProperties properties = MatchStateProperties(Event::MatchLeaveRequested);
    properties["outcome"] = "self_left";
    if (!leaveReason.empty()) properties["reason"] = leaveReason;
    // Takes the source that ExitRequestedBy stored, so that call has to come before this one.
    properties["exit_source"] = AnalyticsContext::ConsumeExitSource();
    properties["kills_by_weapon"] = MatchKillTracker::KillsByWeaponWire();
    if (standing.isSet) properties["place_at_leave"] = to_string(standing.place);
    AnalyticsContext::RememberFinishedMatch("self_left", standing.place, AnalyticsMatchEnding::Leave);
    RAnalytics::Track(Event::MatchLeaveRequested, Category::MatchLifecycle,
                      {.durationMs = AnalyticsScopes::ElapsedMs(AnalyticsScope::Match),
                       .gameMode = Context().matchGameModeWire,
                       .properties = std::move(properties)});
    AnalyticsContext::EndMatchFlow();
}

void MatchAnalytics::ExitRequestedBy(Text source) { AnalyticsContext::SetExitSource(source); }

void MatchAnalytics::MatchDisconnected(GameModeType mode, Text serverId, int64_t uptimeMs, Text disconnectEvent,
                                       Text reason, const AnalyticsProperties& properties) {
    AnalyticsProperties all = MatchStateProperties(Event::MatchDisconnected);
    all["disconnect_event"] = disconnectEvent;
    all["disconnect_reason"] = reason;
    all["net"] = AnalyticsContext::Reachability();
    // The caller's properties are written last and so replace any value of the same name set
    // above.
    for (auto& [name, value] : properties) all[name] = value;
    AnalyticsContext::RememberFinishedMatch("disconnected", 0, AnalyticsMatchEnding::Disconnect);
    RAnalytics::Track(Event::MatchDisconnected, Category::MatchLifecycle,
                      {.error = AnalyticsErrorCode::GameServerConnectionLost,
                       .durationMs = uptimeMs,
                       .gameMode = ModeWire(mode),
                       .serverId = serverId,
                       .properties = std::move(all)});
    SendMatchInterrupted();
    AnalyticsContext::EndMatchFlow();
}

void MatchAnalytics::MatchReconnectStarted(GameModeType interruptedMode, GameModeType targetMode, Text reason) {
    const std::string& previous = Context().previousMatchGameModeWire;
    // Copied before BeginMatchFlow, because previous is a reference into the context, which the
    // new flow may rewrite. The mode recorded there is preferred, and interruptedMode is used only
    // when there is none.
    const std::string interrupted = previous.empty() ? AnalyticsGameModes::ToWire(interruptedMode) : previous;
    AnalyticsContext::BeginMatchFlow(targetMode, AnalyticsConnectionPath::Recovery);
    MatchConnectFlowTracker::MarkStep(Steps::None, Steps::ConfigReady);
    RAnalytics::Track(Event::MatchReconnectStarted, Category::MatchLifecycle,
                      {.gameMode = ModeWire(targetMode),
                       .properties = {{"previous_match_flow_id", Context().previousMatchFlowId},
                                      {"interrupted_game_mode", interrupted},
                                      {"disconnect_reason", reason}}});
}

void MatchAnalytics::MatchReconnectCompleted(Text result, int64_t durationMs, int32_t attempts, Text code) {
    TrackReconnectCompleted(durationMs, {{"result", result}, {"attempts", to_string(attempts)}},
                            AnalyticsErrorCode::None, code);
    // The flow survives only a "rejoined" result in a match flow, where play goes on; any other
    // result, or a rejoin that led elsewhere, ends it. The overload below does the same with
    // "success" as its word.
    if (result != "rejoined" || !Context().IsMatchFlow()) AnalyticsContext::EndMatchFlow();
}

void MatchAnalytics::MatchReconnectCompleted(Text result, int64_t durationMs, AnalyticsErrorCode error) {
    TrackReconnectCompleted(durationMs, {{"result", result}}, error, "");
    if (result != "success" || !Context().IsMatchFlow()) AnalyticsContext::EndMatchFlow();
}

void MatchAnalytics::FinishScreenOpened() {
    // Starts the finish-screen time that NextAction reports as its duration. It runs before the
    // check, so also when PostmatchShown is not sent again.
    AnalyticsContext::BeginFinishScreen();
    const auto& finished = Finished();
    if (!finished.IsSet() || !IsFirst(State().told.postmatchShown, finished.matchFlowId)) return;
    AnalyticsProperties properties{
        {"match_flow_id", finished.matchFlowId}, {"outcome", finished.outcome}, {"place", to_string(finished.place)}};
    if (auto player = PlayerNetworkShooter::LocalOwnerNetworkShooter()) {
        const int16_t cash = player->cashBuffer.Value();
        const int16_t hard = player->hardCurrencyBuffer.Value();
        // The two amounts are sent together or not at all: while either buffer is still Undecided,
        // both are left out.
        if (cash != PlayerNetworkShooter::Undecided && hard != PlayerNetworkShooter::Undecided) {
            properties["cash"] = to_string(cash);
            properties["hard"] = to_string(hard);
        }
    }
    RAnalytics::Track(Event::PostmatchShown, Category::MatchPostMatch,
                      {.gameMode = finished.modeWire, .properties = std::move(properties)});
}

void MatchAnalytics::MatchReward(int32_t cash, int32_t hard, int32_t ratingChange, int32_t ratingBefore,
                                 int64_t waitedMs) {
    // Works from the remembered match because MatchFinished has normally ended the flow by now.
    // For the same reason AppMetrica is called directly below, as SendProduct would drop the
    // event.
    const auto& finished = Finished();
    RAnalytics::Track(Event::MatchReward, Category::MatchReward,
                      {.durationMs = waitedMs,
                       .gameMode = finished.modeWire,
                       .properties = {{"cash", to_string(cash)},
                                      {"hard", to_string(hard)},
                                      {"rating_change", to_string(ratingChange)},
                                      {"rating_before", to_string(ratingBefore)},
                                      {"outcome", finished.outcome},
                                      {"place", to_string(finished.place)},
                                      {"match_flow_id", finished.matchFlowId}}});
    if (auto mode = AppMetricaEvents::MatchMode(finished.modeWire)) {
        const Json attributes{{"cash", cash}, {"hard", hard}, {"rating_change", ratingChange}};
        AppMetricaEvents::Send(AppMetricaEventName::MatchReward, AppMetricaEvents::ByMode(*mode, attributes));
    }
}

void MatchAnalytics::RematchClicked(GameModeType nextMode, Text source, int32_t partySize, bool partyLeader) {
    if (!PartyRematch::IsRematch(nextMode)) return;
    const AnalyticsProperties properties = RematchProperties(source, partySize);
    // The click and the party's rematch have separate marks, so a leader's click can report both
    // events, while a repeated click for the same finished match reports neither.
    if (IsFirst(State().told.rematchClicked, Finished().matchFlowId)) TrackRematch(Event::RematchClicked, properties);
    if (partyLeader) TrackPartyRematchClicked(properties);
}

void MatchAnalytics::PartyRematchDecided(GameModeType nextMode, Text source, int32_t partySize) {
    if (!PartyRematch::IsRematch(nextMode)) return;
    TrackPartyRematchClicked(RematchProperties(source, partySize));
    // Not tied to the once-only mark: the rematch is prepared on each decision, even if a leader's
    // click has already reported the event.
    PartyRematch::Prepare(nextMode, partySize);
}

void MatchAnalytics::NextActionRequestedBy(NextActionSource source) {
    AnalyticsContext::SetNextActionSource(SourceWire(source));
}

void MatchAnalytics::NextActionByParty(GameModeType nextMode, int32_t partySize) {
    // An open flow means that the player is already in a match or on the way to one, so nothing is
    // reported. Otherwise the source must be set before NextAction, which consumes it.
    if (FlowRuns()) return;
    PartyRematch::Prepare(nextMode, partySize);
    NextActionRequestedBy(NextActionSource::Party);
    NextAction(nextMode);
}

void MatchAnalytics::NextAction(GameModeType nextMode) {
    const auto& finished = Finished();
    // Reports one next action per finished match. IsFirst stands last so that a call rejected by
    // the other checks doesn't use up the mark. The source is consumed only after this point, so a
    // rejected call leaves it stored.
    if (!finished.IsSet() || finished.mode == GameModeType::None || finished.mode == GameModeType::Lobby ||
        !IsFirst(State().told.nextAction, finished.matchFlowId)) {
        return;
    }
    // The lobby is tested first, then the mode: after a 1x1, choosing 1x1 again gives "same_mode"
    // and choosing Deathmatch gives "other_mode".
    const std::string destination = nextMode == GameModeType::Lobby                        ? "lobby"
                                    : AnalyticsGameModes::AreSame(finished.mode, nextMode) ? "same_mode"
                                                                                           : "other_mode";
    const std::string source = AnalyticsContext::ConsumeNextActionSource();
    const std::string ending = AnalyticsMatchEndingExtensions::ToWire(finished.ending);
    RAnalytics::Track(Event::MatchNextAction, Category::MatchPostMatch,
                      {.durationMs = AnalyticsScopes::ElapsedMs(AnalyticsScope::FinishScreen),
                       .gameMode = finished.modeWire,
                       .properties = {{"previous_mode", finished.modeWire},
                                      {"next_mode", AnalyticsGameModes::ToWire(nextMode)},
                                      {"destination", destination},
                                      {"source", source},
                                      {"after", ending},
                                      {"previous_match_flow_id", finished.matchFlowId},
                                      {"outcome", finished.outcome}}});
    if (AppMetricaEvents::MatchMode(finished.modeWire)) {
        const Json attributes{{"destination", destination}, {"source", source}};
        AppMetricaEvents::Send(AppMetricaEventName::MatchNextAction, AppMetricaEvents::Under(ending, attributes));
    }
}

void MatchAnalytics::CancelTransitionRequest() {
    // Both calls are made for their side effect and the results dropped, so that a source stored
    // for a cancelled transition doesn't label a later exit or next action.
    AnalyticsContext::ConsumeExitSource();
    AnalyticsContext::ConsumeNextActionSource();
}

}  // namespace Project::Scripts::Analytics::Facades
