// Hands the results of a match to the backend, which keeps the ratings.
#pragma once

#include "engine/tasks/Task.h"
#include "game/match/server/ServerIdentity.h"
#include "game/net/contracts/http/MatchResults.h"

namespace Project::GameServerHosting {

/// Tries until the backend has taken them, or refuses them for good. The backend knows results that it has had before.
engine::Task<> PostMatchResults(ServerIdentity server, Contracts::MatchResultsRequest results);

}  // namespace Project::GameServerHosting
