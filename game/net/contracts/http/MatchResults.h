// What a game server reports to the backend after a match.
#pragma once

#include "game/net/contracts/GameModes.h"

#include <boost/describe/class.hpp>
#include <boost/describe/enum.hpp>

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace Project::Contracts {

// Carries the outcome of a match from a game server to the backend and the result for its players
// back. The request identifies the match and the server and lists the players with their rating
// change, place and statistics; the response pairs player ids with a status, so one report can
// succeed for some players and not for others.
enum class MatchEndReason { Unknown, Finished, Abandoned };
BOOST_DESCRIBE_ENUM(MatchEndReason, Unknown, Finished, Abandoned)

enum class MatchResultStatus { Unknown, Applied, Duplicate, PlayerNotFound, Rejected };
BOOST_DESCRIBE_ENUM(MatchResultStatus, Unknown, Applied, Duplicate, PlayerNotFound, Rejected)

struct MatchPlayerStats {
    // Optional, so that a count of 0 differs from one that was not given.
    std::optional<int32_t> kills;
    std::optional<int32_t> deaths;
    std::optional<int32_t> assists;
    std::optional<int32_t> score;
};
BOOST_DESCRIBE_STRUCT(MatchPlayerStats, (), (kills, deaths, assists, score))

struct MatchResultPlayer {
    int64_t playerId = 0;
    // A change, not a new rating: -12.5 takes a rating of 1500 to 1487.5.
    double ratingDelta = 0;
    int32_t place = 0;
    bool left = false;  ///< before the end
    MatchPlayerStats stats;
};
BOOST_DESCRIBE_STRUCT(MatchResultPlayer, (), (playerId, ratingDelta, place, left, stats))

struct MatchResultsRequest {
    std::string matchId;
    GameMode mode{};
    std::string region;
    MatchEndReason endReason{};
    std::string instanceId;
    std::string compatKey;
    int64_t startedAt = 0;  ///< Unix milliseconds
    int64_t endedAt = 0;
    std::vector<MatchResultPlayer> players;
};
BOOST_DESCRIBE_STRUCT(MatchResultsRequest, (),
                      (matchId, mode, region, endReason, instanceId, compatKey, startedAt, endedAt, players))

struct MatchPlayerResult {
    // Repeats the id, so answers can be matched to players without relying on their order.
    int64_t playerId = 0;
    MatchResultStatus status{};
    std::optional<double> rating;  ///< after the change
};
BOOST_DESCRIBE_STRUCT(MatchPlayerResult, (), (playerId, status, rating))

struct MatchResultsResponse {
    std::vector<MatchPlayerResult> results;
};
BOOST_DESCRIBE_STRUCT(MatchResultsResponse, (), (results))

}  // namespace Project::Contracts
