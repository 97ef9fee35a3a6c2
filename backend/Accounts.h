// The players: who they are on their platform, their names and their ratings.
#pragma once

#include "backend/Database.h"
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

    /// The account of that login, which opens it the first time.
    struct Login {
        Account account;
        bool isNew;
    };
    Login LogIn(Contracts::ReleasePlatform platform, const std::string& platformUserId);

    std::optional<Account> Find(int64_t id);
    /// Refuses an id that nobody has.
    Account Get(int64_t id);
    std::optional<Account> FindByName(const std::string& name);

    /// What keeps this player from having that name.
    std::optional<Contracts::NameProblem> ProblemOfName(const std::string& name, int64_t player);
    void Rename(int64_t player, const std::string& name);

    /// Gives the rating that comes out, which is never below 0.
    double ChangeRating(int64_t player, double change);
    /// Once for each match and player. The penalty of who has left stands until a later result takes its place.
    Contracts::MatchPlayerResult ApplyResult(const std::string& matchId, const Contracts::MatchResultPlayer& player);
    /// What leaving this match has done to the player's rating, if anything.
    std::optional<double> Penalty(const std::string& matchId, int64_t player);

    Contracts::LeaderboardResponse Leaderboard(int64_t player);

    /// The name or the rating of this player is another one.
    engine::Event<int64_t> Changed;

private:
    std::string FreeName(int64_t player);

    Database& _database;
    const BadWordTest _isBadWord;
};

}  // namespace Project::Backend
