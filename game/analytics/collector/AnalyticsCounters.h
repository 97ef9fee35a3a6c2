// Counts lobbies and matches over the whole life of an installation.
#pragma once

#include <cstdint>

class AnalyticsCounters {
public:
    static constexpr const char* LobbiesEnteredKey = "AnalyticsLobbiesEntered";
    static constexpr const char* MatchesEnteredKey = "AnalyticsMatchesEntered";

    static int32_t LobbiesEntered();
    static int32_t MatchesEntered();
    static void CommitLobbyEntered();
    static void CommitMatchEntered();
};
