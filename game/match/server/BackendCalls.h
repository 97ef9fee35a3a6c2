// What a game server asks and tells the backend over HTTP.
#pragma once

#include "engine/core/Ref.h"
#include "engine/tasks/Task.h"
#include "game/match/server/ServerIdentity.h"
#include "game/net/contracts/http/MatchResults.h"

class PlayerNetwork;

namespace Project::GameServerHosting {

/// Hands over the results of a match, since the backend keeps the ratings. Retries until it accepts or permanently
/// refuses them. It ignores duplicates.
engine::Task<> PostMatchResults(ServerIdentity server, Contracts::MatchResultsRequest results);

/// Shows the others the name that the player has there now.
engine::Task<> TakeNameFromBackend(ServerIdentity server, engine::Ref<PlayerNetwork> player, int64_t playerId);

}  // namespace Project::GameServerHosting
