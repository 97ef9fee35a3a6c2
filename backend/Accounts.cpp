/*
 * Keeps players in SQLite and settles match results on their ratings. A login is found by its
 * hash, or gets a new row with a free default name in one transaction. ApplyResult checks the
 * match against two tables, so that a repeated report changes nothing, and passes the difference
 * to ChangeRating. Changed is raised after the write, so a handler that reads the account sees the
 * new values.
 */
#include "backend/Accounts.h"

#include "engine/crypto/Hash.h"
#include "engine/text/Hex.h"
#include "engine/text/TimeText.h"
#include "game/net/contracts/Refusal.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

namespace Project::Backend {

using namespace Contracts;

namespace {

constexpr size_t shortestName = 3, longestName = 12;
constexpr int leaderboardLines = 10;

/// A platform user id is enough to log in, so it is not stored.
std::string LoginKey(ReleasePlatform platform, const std::string& platformUserId) {
    // The platform is part of the hash, so equal ids on two platforms are two accounts. Another
    // format here would give known players new accounts.
    return engine::ToHex(engine::Sha256(ContractEnumConverter::WireName(platform) + ":" + platformUserId));
}

// Only ASCII passes, so a name's size in bytes is also its number of characters.
bool IsNameCharacter(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9'); }

// Takes the first row, if any. The query must select id, name, rating and platform in this order.
std::optional<Account> First(Database::Rows rows) {
    if (!rows.Next()) return {};
    return Account{rows.Integer(0), rows.Text(1), rows.Real(2), ReleasePlatform(rows.Integer(3))};
}

}  // namespace

Accounts::Accounts(Database& database, BadWordTest isBadWord) : _database(database), _isBadWord(std::move(isBadWord)) {
    // The name may be null because a row is inserted before its default name is known. NOCASE
    // makes "Bob" and "bob" the same name, both for UNIQUE and for lookups.
    _database.Run(R"(CREATE TABLE IF NOT EXISTS players (
        id INTEGER PRIMARY KEY AUTOINCREMENT,
        login TEXT NOT NULL UNIQUE,
        platform INTEGER NOT NULL,
        name TEXT UNIQUE COLLATE NOCASE,
        rating REAL NOT NULL DEFAULT 0))");
    // Index entries end in the row id, so they also give the leaderboard's order among equal
    // ratings.
    _database.Run("CREATE INDEX IF NOT EXISTS playersRating ON players (rating DESC)");
    _database.Run(R"(CREATE TABLE IF NOT EXISTS results (
        matchId TEXT NOT NULL,
        player INTEGER NOT NULL,
        PRIMARY KEY (matchId, player)))");
    _database.Run(R"(CREATE TABLE IF NOT EXISTS penalties (
        matchId TEXT NOT NULL,
        player INTEGER NOT NULL,
        change REAL NOT NULL,
        PRIMARY KEY (matchId, player)))");
}

Accounts::Login Accounts::LogIn(ReleasePlatform platform, const std::string& platformUserId,
                                const std::string& network) {
    const std::string login = LoginKey(platform, platformUserId);
    if (auto known = First(_database.Run("SELECT id, name, rating, platform FROM players WHERE login = ?", login))) {
        return {*known, false};
    }
    // Only a login that would create an account counts against the limit, and a refusal comes
    // before anything is written.
    if (!network.empty()) _newcomerRates.Take(network);
    int64_t id = 0;
    // The default name needs the id that the insert gives. If naming fails, the transaction takes
    // the nameless row back.
    _database.Together([&] {
        _database.Run("INSERT INTO players (login, platform) VALUES (?, ?)", login, platform);
        auto inserted = _database.Run("SELECT last_insert_rowid()");
        inserted.Next();
        id = inserted.Integer(0);
        _database.Run("UPDATE players SET name = ? WHERE id = ?", FreeName(id), id);
    });
    return {Get(id), true};
}

/// "Player7", or another number when somebody has chosen that name.
std::string Accounts::FreeName(int64_t player) {
    // Steps of 1000 avoid the default names of the next players: if "Player7" is taken,
    // "Player1007" is tried, then "Player2007".
    for (int64_t number = player;; number += 1'000) {
        std::string name = fmt::format("Player{}", number);
        if (!FindByName(name)) return name;
    }
}

std::optional<Account> Accounts::Find(int64_t id) {
    return First(_database.Run("SELECT id, name, rating, platform FROM players WHERE id = ?", id));
}

Account Accounts::Get(int64_t id) {
    if (auto account = Find(id)) return *account;
    throw Refusal(ErrorCodes::PlayerNotFound);
}

std::optional<Account> Accounts::FindByName(const std::string& name) {
    return First(_database.Run("SELECT id, name, rating, platform FROM players WHERE name = ?", name));
}

std::optional<NameProblem> Accounts::ProblemOfName(const std::string& name, int64_t player) {
    if (name.size() < shortestName || name.size() > longestName) return NameProblem::Length;
    if (!std::all_of(name.begin(), name.end(), IsNameCharacter)) return NameProblem::Charset;
    if (_isBadWord(name)) return NameProblem::BadWord;
    auto owner = FindByName(name);
    // The player's own name is not taken, so "bob" can become "Bob".
    if (owner && owner->id != player) return NameProblem::Taken;
    return {};
}

void Accounts::Rename(int64_t player, const std::string& name) {
    if (auto problem = ProblemOfName(name, player)) {
        if (*problem == NameProblem::Taken) throw Refusal(ErrorCodes::NameTaken);
        throw Refusal::With(ErrorCodes::NameInvalid, NameInvalidDetails{*problem});
    }
    _database.Run("UPDATE players SET name = ? WHERE id = ?", name, player);
    Changed.Raise(player);
}

// The floor is applied in SQL, so 10 changed by -25 gives 0. The rating is therefore read back,
// not computed here.
double Accounts::ChangeRating(int64_t player, double change) {
    _database.Run("UPDATE players SET rating = max(0, rating + ?) WHERE id = ?", change, player);
    Changed.Raise(player);
    return Get(player).rating;
}

MatchPlayerResult Accounts::ApplyResult(const std::string& matchId, const MatchResultPlayer& player) {
    const int64_t id = player.playerId;
    const auto account = Find(id);
    if (!account) return {id, MatchResultStatus::PlayerNotFound, {}};
    // Plus infinity would stay in the rating through later sums, and SQLite turns NaN into null,
    // which the column forbids.
    if (!std::isfinite(player.ratingDelta)) return {id, MatchResultStatus::Rejected, account->rating};
    const auto penalty = Penalty(matchId, id);
    const bool isSettled = _database.Run("SELECT 1 FROM results WHERE matchId = ? AND player = ?", matchId, id).Next();
    // A result is final: whatever comes after it for this match is a duplicate. A penalty is a
    // duplicate only when its amount is the same; without a stored one the comparison is false.
    if (isSettled || (player.left && penalty == player.ratingDelta)) {
        return {id, MatchResultStatus::Duplicate, account->rating};
    }
    if (player.left) {
        _database.Run("REPLACE INTO penalties VALUES (?, ?, ?)", matchId, id, player.ratingDelta);
    } else {
        _database.Run("INSERT INTO results VALUES (?, ?)", matchId, id);
    }
    // An earlier penalty is taken back in the same step. With 100 points, a penalty of -20 leaves
    // 80; a later result of +15 adds 15 - (-20) = 35, which gives 115, as if only the result had
    // counted.
    return {id, MatchResultStatus::Applied, ChangeRating(id, player.ratingDelta - penalty.value_or(0))};
}

// No row gives nullopt, which differs from a stored change of 0.
std::optional<double> Accounts::Penalty(const std::string& matchId, int64_t player) {
    auto row = _database.Run("SELECT change FROM penalties WHERE matchId = ? AND player = ?", matchId, player);
    return row.Next() ? std::optional(row.Real(0)) : std::nullopt;
}

LeaderboardResponse Accounts::Leaderboard(int64_t player) {
    LeaderboardResponse board{.updatedAt = engine::UnixMilliseconds(engine::Time::Utc())};
    for (auto rows =
             _database.Run("SELECT id, name, rating FROM players ORDER BY rating DESC, id LIMIT ?", leaderboardLines);
         rows.Next();) {
        board.top.push_back({int32_t(board.top.size() + 1), rows.Integer(0), rows.Text(1), rows.Real(2)});
    }
    const Account me = Get(player);
    // Two counts: SQLite takes each from the index alone, but not their OR.
    auto better = _database.Run(R"(SELECT (SELECT count(*) FROM players WHERE rating > ?)
                                        + (SELECT count(*) FROM players WHERE rating = ? AND id < ?))",
                                me.rating, me.rating, me.id);
    better.Next();
    board.me = {int32_t(better.Integer(0) + 1), me.id, me.name, me.rating};
    return board;
}

}  // namespace Project::Backend
