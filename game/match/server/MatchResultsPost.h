// Hands the results of a match to the backend, which keeps the ratings.
#pragma once

#include "engine/tasks/Task.h"
#include "game/match/server/ServerIdentity.h"
#include "game/net/contracts/http/MatchResults.h"

namespace Project::GameServerHosting {

/// Retries until the backend accepts or permanently refuses them. The backend ignores duplicates.
engine::Task<> PostMatchResults(ServerIdentity server, Contracts::MatchResultsRequest results);

}  // namespace Project::GameServerHosting
