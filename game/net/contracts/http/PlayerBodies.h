// Players and their ranks over HTTP.
#pragma once

#include <boost/describe/class.hpp>

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace Project::Contracts {

// Holds the answers to player lookups and to the leaderboard. PlayerSummary is both the answer for
// a single player and the entry of a search; leaderboard entries add a rank.
struct PlayerSummary {
    int64_t playerId = 0;
    std::string name;
    double rating = 0;
};
BOOST_DESCRIBE_STRUCT(PlayerSummary, (), (playerId, name, rating))

struct PlayerSearchResponse {
    std::vector<PlayerSummary> players;
};
BOOST_DESCRIBE_STRUCT(PlayerSearchResponse, (), (players))

struct LeaderboardEntry {
    int32_t rank = 0;
    int64_t playerId = 0;
    std::string name;
    double rating = 0;
};
BOOST_DESCRIBE_STRUCT(LeaderboardEntry, (), (rank, playerId, name, rating))

struct LeaderboardResponse {
    std::vector<LeaderboardEntry> top;
    // Kept apart from top, as the player who asks may rank below the entries listed there.
    std::optional<LeaderboardEntry> me;
    int64_t updatedAt = 0;  ///< Unix milliseconds
};
BOOST_DESCRIBE_STRUCT(LeaderboardResponse, (), (top, me, updatedAt))

}  // namespace Project::Contracts
