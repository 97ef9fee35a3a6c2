// Reports connection events to analytics: the node link, seats it assigns, problems shown to players, and save uploads.
#pragma once

#include "game/analytics/collector/AnalyticsProperties.h"

#include <optional>

namespace Project::Scripts::Analytics::Facades {

// Groups stateless reports on the connection to a node, the seats there, problems, the session's
// end and saves. Callers count attempts and measure times in milliseconds themselves, as nothing
// is remembered between calls. Nor is the order checked: a ProblemResolved without a ProblemShown
// is sent all the same.
class ConnectionFlowAnalytics {
public:
    using Text = const std::string&;

    static void NodeConnectStarted(int32_t attempt);
    static void NodeConnected(int32_t attempts, int64_t durationMs, bool hadSeat, bool hadParty);
    // Four texts of one type stand side by side, so the compiler won't notice if two are swapped.
    static void NodeDisconnected(Text cause, Text closeCode, Text reason, Text errorCode, int64_t uptimeMs,
                                 bool clientProtocolError);
    static void NodeReconnected(int32_t attempts, int64_t offlineMs, bool badgeShown, bool windowShown);

    static void SeatRequested(Text request, Text source, Text mode, int32_t attempt);
    // The properties are sent as they are, without additions.
    static void LobbySeatAssigned(const AnalyticsProperties& properties, Text serverId);
    static void SeatRequestFailed(Text request, Text code, int32_t attempt);
    // Mind the order: code comes second here, but last of the texts in ProblemShown.
    static void SeatFailed(Text reason, Text code, Text kind, Text target, int32_t attempts, Text routeKind,
                           Text serverId, int64_t elapsedMs, Text stage);
    static void SeatCancelled(Text reason, Text seatKind);

    // Pass nullopt for a round trip that wasn't measured and an empty requestId if there is none;
    // each is then left out.
    static void ProblemShown(Text reason, Text diag, Text link, Text stage, int32_t attempt, Text code,
                             std::optional<int64_t> healthRttMs, std::optional<int64_t> internetRttMs, Text requestId);
    static void ProblemResolved(Text reason, Text link, Text stage, int64_t durationMs, int32_t attempts,
                                Text resolvedBy);
    static void SessionEnded(Text reason, Text link, Text stage);

    static void SaveHeld(int32_t saveId);
    // A journal from another account is reported too, with sameAccount false.
    static void SaveJournalFound(int64_t saveIdLag, int64_t ageMs, bool sameAccount, Text appVersion, int32_t bytes);
};

}  // namespace Project::Scripts::Analytics::Facades
