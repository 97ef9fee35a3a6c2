// The HTTP API that apps and game servers call.
#pragma once

#include "backend/Accounts.h"
#include "backend/Gate.h"
#include "backend/RateLimit.h"
#include "backend/Sessions.h"
#include "backend/api/Answers.h"
#include "backend/api/Saves.h"
#include "engine/server/Server.h"
#include "game/net/contracts/http/Endpoints.h"

namespace Project::Backend {

// Owns what only the API uses: the saves, the cached answers and the rates of renaming. Everything
// behind a reference belongs to the caller and must outlive this object.
class Api {
public:
    Api(engine::Server& server, Database& database, Accounts& accounts, Sessions& sessions, const Gate& gate,
        std::string gameServerKey);

private:
    using Request = engine::ServerRequest;
    /// Returns the response body, or throws a Refusal.
    using Handler = std::string (Api::*)(const Request&);
    /// The same, only for players who are logged in.
    using PlayerHandler = std::string (Api::*)(const Request&, const Session&);

    // Throws if the token or the app's version is refused, so a caller that gets a session may
    // rely on it.
    Session CheckPlayer(const Request& request);

    void Route(const Contracts::HttpEndpoint& endpoint, Handler handler);
    // Adds the player check and the cache of answers, then passes on to the overload for
    // functions.
    void Route(const Contracts::HttpEndpoint& endpoint, PlayerHandler handler);
    // Both other overloads end here, where the gate's check is added.
    void Route(const Contracts::HttpEndpoint& endpoint, std::function<std::string(const Request&)> handler);

    std::string LogIn(const Request& request);
    std::string RenewToken(const Request& request);
    std::string LoadSave(const Request& request, const Session& session);
    std::string WriteSave(const Request& request, const Session& session);
    std::string CheckName(const Request& request, const Session& session);
    std::string ChangeName(const Request& request, const Session& session);
    std::string FindPlayers(const Request& request, const Session& session);
    std::string GetPlayer(const Request& request);
    std::string GetLeaderboard(const Request& request, const Session& session);
    std::string TakeMatchResults(const Request& request);

    engine::Server& _server;
    Database& _database;
    Accounts& _accounts;
    Sessions& _sessions;
    const Gate& _gate;
    const std::string _gameServerKey;
    // Built from _database, so it has to be declared after it: members are initialised in the
    // order of declaration.
    Saves _saves{_database};
    // Shared by logins and the requests of players; the keys carry what tells them apart.
    Answers _answers;
    RateLimits<int64_t> _renameRates{5, 10};  ///< by player
};

}  // namespace Project::Backend
