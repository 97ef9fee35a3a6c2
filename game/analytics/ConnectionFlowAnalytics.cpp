/*
 * Maps each step of a connection to one RAnalytics event and keeps no state between calls. Times
 * go into the event's own durationMs field and failure codes into errorCode, while the rest mostly
 * becomes text properties: numbers through to_string, flags through AnalyticsFlag. The categories
 * divide the events into node link, seats, problems, session end and saves. The property keys are
 * what the collected data is read by, so renaming one splits its history.
 */
#include "game/analytics/ConnectionFlowAnalytics.h"

#include "game/analytics/collector/RAnalytics.h"

namespace Project::Scripts::Analytics::Facades {

using Event = RAnalyticsEventName;
using Category = AnalyticsCategories;
using std::to_string;

// Sends the number of this try as "attempt". Events that close a series, such as NodeConnected,
// send their total as "attempts", so the two keys must not be mixed up.
void ConnectionFlowAnalytics::NodeConnectStarted(int32_t attempt) {
    RAnalytics::Track(Event::NodeConnectStarted, Category::NodeLifecycle,
                      {.properties = {{"attempt", to_string(attempt)}}});
}

// The duration is what the caller measured for connecting; with 3 attempts the property reads "3",
// as text.
void ConnectionFlowAnalytics::NodeConnected(int32_t attempts, int64_t durationMs, bool hadSeat, bool hadParty) {
    RAnalytics::Track(Event::NodeConnected, Category::NodeLifecycle,
                      {.durationMs = durationMs,
                       .properties = {{"attempts", to_string(attempts)},
                                      {"had_seat", AnalyticsFlag(hadSeat)},
                                      {"had_party", AnalyticsFlag(hadParty)}}});
}

// The close code is an ordinary property while errorCode fills the event's own field, so both
// survive if a disconnect has the two. The duration here is the uptime that the caller passes, not
// the time spent connecting.
void ConnectionFlowAnalytics::NodeDisconnected(Text cause, Text closeCode, Text reason, Text errorCode,
                                               int64_t uptimeMs, bool clientProtocolError) {
    RAnalytics::Track(Event::NodeDisconnected, Category::NodeLifecycle,
                      {.durationMs = uptimeMs,
                       .properties = {{"cause", cause},
                                      {"close_code", closeCode},
                                      {"reason", reason},
                                      {"client_protocol_error", AnalyticsFlag(clientProtocolError)}},
                       .errorCode = errorCode});
}

// Here the duration is the time offline. The two flags tell which of the signs of a lost link,
// badge or window, the caller reports as shown.
void ConnectionFlowAnalytics::NodeReconnected(int32_t attempts, int64_t offlineMs, bool badgeShown, bool windowShown) {
    RAnalytics::Track(Event::NodeReconnected, Category::NodeLifecycle,
                      {.durationMs = offlineMs,
                       .properties = {{"attempts", to_string(attempts)},
                                      {"badge_shown", AnalyticsFlag(badgeShown)},
                                      {"window_shown", AnalyticsFlag(windowShown)}}});
}

// The mode must already be in its wire form, as it goes into gameMode without conversion.
void ConnectionFlowAnalytics::SeatRequested(Text request, Text source, Text mode, int32_t attempt) {
    RAnalytics::Track(
        Event::SeatRequested, Category::NodeSeat,
        {.gameMode = mode, .properties = {{"request", request}, {"source", source}, {"attempt", to_string(attempt)}}});
}

// Unlike its neighbours it takes finished properties, so their keys and text formats are up to the
// caller; only the server id is put in its own field here.
void ConnectionFlowAnalytics::LobbySeatAssigned(const AnalyticsProperties& properties, Text serverId) {
    RAnalytics::Track(Event::SeatAssigned, Category::NodeSeat, {.serverId = serverId, .properties = properties});
}

// Uses the keys "request" and "attempt" just as SeatRequested does, so that a failure can be
// matched with its request.
void ConnectionFlowAnalytics::SeatRequestFailed(Text request, Text code, int32_t attempt) {
    RAnalytics::Track(Event::SeatRequestFailed, Category::NodeSeat,
                      {.properties = {{"request", request}, {"attempt", to_string(attempt)}}, .errorCode = code});
}

// Closes a search for a seat that failed, with its total of attempts and the elapsed time as
// duration. The stage is sent as "enter_stage", unlike the "stage" of the problem events.
void ConnectionFlowAnalytics::SeatFailed(Text reason, Text code, Text kind, Text target, int32_t attempts,
                                         Text routeKind, Text serverId, int64_t elapsedMs, Text stage) {
    RAnalytics::Track(Event::SeatFailed, Category::NodeSeat,
                      {.durationMs = elapsedMs,
                       .serverId = serverId,
                       .properties = {{"reason", reason},
                                      {"kind", kind},
                                      {"target", target},
                                      {"attempts", to_string(attempts)},
                                      {"route_kind", routeKind},
                                      {"enter_stage", stage}},
                       .errorCode = code});
}

// The seat kind is sent as "kind", the same key that SeatFailed uses, so both endings can be
// compared by it.
void ConnectionFlowAnalytics::SeatCancelled(Text reason, Text seatKind) {
    RAnalytics::Track(Event::SeatCancelled, Category::NodeSeat,
                      {.properties = {{"reason", reason}, {"kind", seatKind}}});
}

void ConnectionFlowAnalytics::ProblemShown(Text reason, Text diag, Text link, Text stage, int32_t attempt, Text code,
                                           std::optional<int64_t> healthRttMs, std::optional<int64_t> internetRttMs,
                                           Text requestId) {
    AnalyticsProperties properties{
        {"reason", reason}, {"diag", diag}, {"link", link}, {"stage", stage}, {"attempt", to_string(attempt)}};
    // A round trip that wasn't measured leaves its key out, so it can't pass for 0 ms. With
    // nullopt for health and 80 for internet, only "internet_rtt_ms" is added, as "80".
    if (healthRttMs) properties["health_rtt_ms"] = to_string(*healthRttMs);
    if (internetRttMs) properties["internet_rtt_ms"] = to_string(*internetRttMs);
    // An empty request id is left out too, in place of sending a blank one.
    if (!requestId.empty()) properties["request_id"] = requestId;
    RAnalytics::Track(Event::ConnectionProblemShown, Category::ConnectionProblem,
                      {.properties = std::move(properties), .errorCode = code});
}

// Repeats the keys "reason", "link" and "stage" of ProblemShown, which lets the two be compared.
// It carries no id that ties it to one particular ProblemShown.
void ConnectionFlowAnalytics::ProblemResolved(Text reason, Text link, Text stage, int64_t durationMs, int32_t attempts,
                                              Text resolvedBy) {
    RAnalytics::Track(Event::ConnectionProblemResolved, Category::ConnectionProblem,
                      {.durationMs = durationMs,
                       .properties = {{"reason", reason},
                                      {"link", link},
                                      {"stage", stage},
                                      {"attempts", to_string(attempts)},
                                      {"resolved_by", resolvedBy}}});
}

// Has a category of its own and sends no duration; "link" and "stage" use the keys of the problem
// events.
void ConnectionFlowAnalytics::SessionEnded(Text reason, Text link, Text stage) {
    RAnalytics::Track(Event::SessionEnded, Category::SessionEnd,
                      {.properties = {{"reason", reason}, {"link", link}, {"stage", stage}}});
}

// The id is the only detail sent, so the size or age of the held save can't be learned from this
// event.
void ConnectionFlowAnalytics::SaveHeld(int32_t saveId) {
    RAnalytics::Track(Event::SaveHeld, Category::SaveDelivery, {.properties = {{"save_id", to_string(saveId)}}});
}

// The age of the journal is sent as the event's duration. The version argument becomes
// "journal_version", which keeps it apart from the version of the app that is running now.
void ConnectionFlowAnalytics::SaveJournalFound(int64_t saveIdLag, int64_t ageMs, bool sameAccount, Text appVersion,
                                               int32_t bytes) {
    RAnalytics::Track(Event::SaveJournalFound, Category::SaveDelivery,
                      {.durationMs = ageMs,
                       .properties = {{"save_id_lag", to_string(saveIdLag)},
                                      {"same_account", AnalyticsFlag(sameAccount)},
                                      {"journal_version", appVersion},
                                      {"bytes", to_string(bytes)}}});
}

}  // namespace Project::Scripts::Analytics::Facades
