// The players: who they are on their platform, their names and their ratings.
#pragma once

#include "backend/Database.h"
#include "backend/RateLimit.h"
#include "engine/core/Event.h"
#include "game/net/contracts/ErrorInfo.h"
#include "game/net/contracts/ReleasePlatform.h"
#include "game/net/contracts/http/MatchResults.h"
#include "game/net/contracts/http/PlayerBodies.h"

#include <optional>

namespace Project::Backend {

struct Account {
    int64_t id = 0;
    std::string name;
    double rating = 0;
    Contracts::ReleasePlatform platform{};
};

class Accounts {
public:
    using BadWordTest = std::function<bool(const std::string&)>;

    Accounts(Database& database, BadWordTest isBadWord);

    /// The account of that login, created on first use. Refuses a new one where the network has just made many; an
    /// empty network is trusted.
    struct Login {
        Account account;
        bool isNew;
    };
    Login LogIn(Contracts::ReleasePlatform platform, const std::string& platformUserId, const std::string& network);

    std::optional<Account> Find(int64_t id);
    /// Refuses an unknown id.
    Account Get(int64_t id);
    std::optional<Account> FindByName(const std::string& name);

    /// Why this player can't have that name, if there is a reason.
    std::optional<Contracts::NameProblem> ProblemOfName(const std::string& name, int64_t player);
    void Rename(int64_t player, const std::string& name);

    /// Returns the new rating, which is never below 0.
    double ChangeRating(int64_t player, double change);
    /// Applied once per match and player. A leaver's penalty holds until a later result replaces it.
    Contracts::MatchPlayerResult ApplyResult(const std::string& matchId, const Contracts::MatchResultPlayer& player);
    /// The rating change that the player got for leaving this match, if any.
    std::optional<double> Penalty(const std::string& matchId, int64_t player);

    Contracts::LeaderboardResponse Leaderboard(int64_t player);

    /// This player's name or rating changed.
    engine::Event<int64_t> Changed;

private:
    std::string FreeName(int64_t player);

    Database& _database;
    const BadWordTest _isBadWord;
    RateLimits<std::string> _newcomerRates{200, 10};  ///< by network
};

}  // namespace Project::Backend
