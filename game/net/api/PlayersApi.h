// Looks players up, and reads the leaderboard.
#pragma once

#include "game/net/api/ApiClient.h"

namespace Project::Net::Api {

// Builds the calls and leaves their sending to an ApiClient; a failed lookup comes back as a
// result, and only cancellation throws.
class PlayersApi {
public:
    // The client must not be null, since the methods use it without a check.
    explicit PlayersApi(std::shared_ptr<ApiClient> api) : _api(std::move(api)) {}

    engine::Task<ApiResult<Contracts::PlayerSearchResponse>> FindByNameAsync(
        std::string name, engine::CancellationToken cancellation = {}) const;
    engine::Task<ApiResult<Contracts::PlayerSummary>> GetAsync(int64_t playerId,
                                                               engine::CancellationToken cancellation = {}) const;
    engine::Task<ApiResult<Contracts::LeaderboardResponse>> LeaderboardAsync(
        engine::CancellationToken cancellation = {}) const;

private:
    std::shared_ptr<ApiClient> _api;
};

}  // namespace Project::Net::Api
