// The phases of a session that events are attributed to. Several run at once, each with a clock of its own.
#pragma once

#include "engine/text/EnumNames.h"

enum class AnalyticsScope : int32_t {
    None,
    Session,
    Startup,
    Lobby,
    MatchConnect,
    PreMatch,
    MapLoad,
    Match,
    FinishScreen,
    Tutorial,
};
BOOST_DESCRIBE_ENUM(AnalyticsScope, None, Session, Startup, Lobby, MatchConnect, PreMatch, MapLoad, Match, FinishScreen,
                    Tutorial)

class AnalyticsScopes {
public:
    /// The same id continues the current run; a different id replaces it.
    static void Begin(AnalyticsScope scope, const std::string& runId);
    static void End(AnalyticsScope scope);
    static void Reset();

    static bool IsActive(AnalyticsScope scope);
    static int64_t ElapsedMs(AnalyticsScope scope);
    /// Empty while it doesn't run.
    static std::string RunId(AnalyticsScope scope);
    /// The narrowest active scope.
    static AnalyticsScope Current();

    /// Empty for None and invalid values.
    static std::string ToWire(AnalyticsScope scope);
};
