/*
 * Connects each endpoint to a method that reads the request, calls the accounts, sessions or
 * saves, and returns the response as JSON text. Most routes first ask the gate whether the backend
 * is open. Those for logged-in players then check the token and the app's version, and may answer
 * a repeated request from the cache. A refusal can be thrown at any depth, since the outermost
 * wrapper, Answering, turns it into a response.
 */
#include "backend/api/Api.h"

#include "backend/api/Http.h"
#include "engine/text/Unicode.h"

#include <boost/asio/ip/network_v6.hpp>

namespace Project::Backend {

using namespace Contracts;

namespace {

constexpr size_t mostInstallBytes = 256;  ///< of the version and the install id, which are stored

// The result points into the request's header, so it must not outlive the request. It is empty if
// the header is missing or names another scheme.
std::string_view BearerToken(const engine::ServerRequest& request) {
    constexpr std::string_view scheme = "Bearer ";
    const std::string* header = request.headers.Find("Authorization");
    if (!header || !header->starts_with(scheme)) return {};
    return std::string_view(*header).substr(scheme.size());
}

/// As the proxy in front names it, or empty without one. A household has one address of IPv4, and mostly a /56 of IPv6.
std::string NetworkOf(const engine::ServerRequest& request) {
    // From "a, b" this takes "b", the entry that the nearest proxy appended; those before it may
    // come from the sender. Without a comma rfind returns npos, and npos + 1 wraps to 0, so the
    // whole text is used.
    const std::string senders = Header(request, "X-Forwarded-For");
    const std::string address(engine::Trim(std::string_view(senders).substr(senders.rfind(',') + 1)));
    boost::system::error_code isOther;
    const auto ipv6 = boost::asio::ip::make_address_v6(address, isOther);
    // IPv4 and empty text stay as they are. So does an IPv4 address mapped into IPv6: cut to 56
    // bits, all of those would fall into a single network.
    if (isOther || ipv6.is_v4_mapped()) return address;
    // The bits after the first 56 become zero, so all addresses of one such network give the same
    // text.
    return boost::asio::ip::make_network_v6(ipv6, 56).canonical().to_string();
}

PlayerSummary Summary(const Account& account) { return {account.id, account.name, account.rating}; }

}  // namespace

// The handlers registered here capture this object, so it must neither move nor end while the
// server can still call them.
Api::Api(engine::Server& server, Database& database, Accounts& accounts, Sessions& sessions, const Gate& gate,
         std::string gameServerKey)
    : _server(server),
      _database(database),
      _accounts(accounts),
      _sessions(sessions),
      _gate(gate),
      _gameServerKey(std::move(gameServerKey)) {
    // The method's signature picks the overload of Route: a method that takes a Session runs only
    // after the player check. LogIn, RenewToken and GetPlayer take the request alone and do their
    // own checks.
    Route(ApiEndpoints::Login, &Api::LogIn);
    Route(ApiEndpoints::Refresh, &Api::RenewToken);
    Route(ApiEndpoints::LoadSave, &Api::LoadSave);
    Route(ApiEndpoints::WriteSave, &Api::WriteSave);
    Route(ApiEndpoints::CheckName, &Api::CheckName);
    Route(ApiEndpoints::ChangeName, &Api::ChangeName);
    Route(ApiEndpoints::FindPlayers, &Api::FindPlayers);
    Route(ApiEndpoints::GetPlayer, &Api::GetPlayer);
    Route(ApiEndpoints::Leaderboard, &Api::GetLeaderboard);
    // Taken during maintenance too: a game server that ends then can't hand them in later.
    _server.Route(ApiEndpoints::MatchResults.method, ApiEndpoints::MatchResults.path,
                  Answering(std::bind_front(&Api::TakeMatchResults, this)));
    // Reports maintenance itself.
    _server.Route(ApiEndpoints::Health.method, ApiEndpoints::Health.path, Answering([this](const Request&) {
                      return ContractJson::Serialize(HealthResponse{HealthState::Ok, "1", "ok", _gate.maintenance});
                  }));
}

void Api::Route(const HttpEndpoint& endpoint, std::function<std::string(const Request&)> handler) {
    _server.Route(endpoint.method, endpoint.path,
                  Answering([this, handler = std::move(handler)](const Request& request) {
                      // Asked inside Answering, so that a refusal by the gate becomes a response
                      // as well, and asked at each request, so that maintenance takes effect at
                      // once.
                      _gate.CheckOpen();
                      return handler(request);
                  }));
}

void Api::Route(const HttpEndpoint& endpoint, Handler handler) { Route(endpoint, std::bind_front(handler, this)); }

// The version is the one kept in the session, so a raised minimum also stops players who logged in
// before it.
Session Api::CheckPlayer(const Request& request) {
    const Session session = _sessions.Check(BearerToken(request));
    _gate.CheckVersion(session.appVersion);
    return session;
}

void Api::Route(const HttpEndpoint& endpoint, PlayerHandler handler) {
    // The endpoint is captured by reference and read at each request, so it has to live as long as
    // the route, as the static ones in ApiEndpoints do.
    Route(endpoint, [this, &endpoint, handler](const Request& request) {
        const Session session = CheckPlayer(request);
        auto answer = [&] { return (this->*handler)(request, session); };
        const std::string id = Header(request, ContractHeaders::RequestId);
        // Reading again does no harm, and without a request id a retry can't be told from a second
        // request; both run the handler each time.
        if (request.method == "GET" || id.empty()) return answer();
        // The key includes the player and the body, so an id that is used again by somebody else,
        // or with other content, does not get this answer. The session was checked above, for
        // cached answers too.
        return _answers.Once(fmt::format("{} {} {} {}", endpoint.name, id, session.player, request.body), answer);
    });
}

std::string Api::LogIn(const Request& request) {
    const auto login = ReadBody<LoginRequest>(request);
    if (engine::IsBlank(login.platformUserId)) throw Refusal(ErrorCodes::BadRequest, "platformUserId");
    const std::string installId = login.installId.value_or("");
    // The two share the limit: a version of 10 bytes leaves 246 for the install id.
    if (login.appVersion.size() + installId.size() > mostInstallBytes) {
        throw Refusal(ErrorCodes::BadRequest, "appVersion and installId are too long");
    }
    // Comes before the account is looked up or created, so an outdated app is turned away without
    // leaving an account or a session.
    _gate.CheckVersion(login.appVersion);

    auto logIn = [&] {
        auto [account, isNew] = _accounts.LogIn(login.platform, login.platformUserId, NetworkOf(request));
        const Session session = _sessions.Open(account.id, installId, login.appVersion);
        auto [token, expiresInMs] = _sessions.NewToken(session);
        LoginResponse response{token, expiresInMs, session.id, {account.id, account.name, isNew}, {}};
        // Nothing proves that an earlier id is this player's, so no account is ever linked.
        if (login.linkFrom) response.link = LoginLink{LinkResult::SourceNotFound};
        return ContractJson::Serialize(response);
    };
    // Each attempt has its own request id, but the login id stays the same.
    return login.loginId.empty() ? logIn() : _answers.Once("login " + request.body, logIn);
}

// Goes without CheckPlayer, as renewal has its own check of the token. The version is therefore
// checked here, or an outdated app could go on renewing.
std::string Api::RenewToken(const Request& request) {
    const Session session = _sessions.CheckForRenewal(BearerToken(request));
    _gate.CheckVersion(session.appVersion);
    auto [token, expiresInMs] = _sessions.NewToken(session);
    return ContractJson::Serialize(RefreshResponse{token, expiresInMs});
}

std::string Api::LoadSave(const Request& request, const Session& session) {
    // A limit that is missing or not an integer leaves its side of the range open: from 0, or up
    // to the largest 32-bit schema.
    SaveLoadResponse save = _saves.Load(session.player, Number(request, "minSchema").value_or(0),
                                        Number(request, "schema").value_or(std::numeric_limits<int32_t>::max()));
    // The rating belongs to the account and not to the save, so it is filled in even for a player
    // who has saved nothing.
    save.rating = _accounts.Get(session.player).rating;
    return ContractJson::Serialize(save);
}

std::string Api::WriteSave(const Request& request, const Session& session) {
    const auto save = ReadBody<SaveWriteRequest>(request);
    _saves.Write(session.player, save);
    return ContractJson::Serialize(SaveWriteResponse{save.saveId});
}

std::string Api::CheckName(const Request& request, const Session& session) {
    auto problem = _accounts.ProblemOfName(request.Parameter("name"), session.player);
    return ContractJson::Serialize(NameCheckResponse{!problem, problem});
}

std::string Api::ChangeName(const Request& request, const Session& session) {
    const auto change = ReadBody<NameChangeRequest>(request);
    // Taken before the renaming, so an attempt whose name is then refused counts too.
    _renameRates.Take(session.player);
    _accounts.Rename(session.player, change.name);
    auto [token, expiresInMs] = _sessions.NewToken(session);
    return ContractJson::Serialize(NameChangeResponse{change.name, token, expiresInMs});
}

std::string Api::FindPlayers(const Request& request, const Session&) {
    PlayerSearchResponse found;
    // A name that nobody has gives an empty list and not a refusal.
    if (auto account = _accounts.FindByName(request.Parameter("name"))) found.players.push_back(Summary(*account));
    return ContractJson::Serialize(found);
}

/// Game servers ask too, when a player has a new name.
std::string Api::GetPlayer(const Request& request) {
    // The mere presence of the header decides: a wrong server key is refused, and not tried as a
    // player's token.
    if (request.headers.Find(ContractHeaders::ServerKey)) {
        CheckKey(request, ContractHeaders::ServerKey, _gameServerKey, ErrorCodes::GsAuthFailed);
    } else {
        CheckPlayer(request);
    }
    const auto id = Number(request, "playerId");
    if (!id) throw Refusal(ErrorCodes::BadRequest, "playerId");
    return ContractJson::Serialize(Summary(_accounts.Get(*id)));
}

std::string Api::GetLeaderboard(const Request&, const Session& session) {
    return ContractJson::Serialize(_accounts.Leaderboard(session.player));
}

std::string Api::TakeMatchResults(const Request& request) {
    CheckKey(request, ContractHeaders::ServerKey, _gameServerKey, ErrorCodes::GsAuthFailed);
    const auto match = ReadBody<MatchResultsRequest>(request);
    const std::string matchId = request.Parameter("matchId");
    // The results are applied under the id from the path, so a body that names another match is
    // refused before anything changes.
    if (match.matchId != matchId) throw Refusal(ErrorCodes::BadRequest, "matchId");
    MatchResultsResponse response;
    // The answer lists the results in the order of the request's players. If one of them throws,
    // the loop ends and no list is sent.
    _database.Together([&] {
        for (const MatchResultPlayer& player : match.players)
            response.results.push_back(_accounts.ApplyResult(matchId, player));
    });
    return ContractJson::Serialize(response);
}

}  // namespace Project::Backend
