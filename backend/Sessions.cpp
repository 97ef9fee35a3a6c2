/*
 * Keeps one session row per player and checks signed tokens against it. Open continues or replaces
 * the session, NewToken signs its player, serial, expiry and id, and Read compares these with the
 * row. Raising the serial, ending the session or replacing its id therefore affects tokens already
 * handed out, though none is stored.
 */
#include "backend/Sessions.h"

#include "engine/crypto/SecureRandom.h"
#include "engine/crypto/SignedText.h"
#include "engine/text/TimeText.h"
#include "game/net/contracts/Refusal.h"

#include <fmt/format.h>

#include <cstdio>

namespace Project::Backend {

using namespace Contracts;

namespace {

// In milliseconds. The renewal window is 2'592'000'000, too much for 32 bits.
constexpr int64_t hour = 3'600'000, tokenLifetime = hour, renewalWindow = 30 * 24 * hour;

int64_t Now() { return engine::UnixMilliseconds(engine::Time::Utc()); }

}  // namespace

Sessions::Sessions(Database& database, std::string key) : _database(database), _key(std::move(key)) {
    _database.Run(R"(CREATE TABLE IF NOT EXISTS sessions (
        player INTEGER PRIMARY KEY,
        id TEXT NOT NULL,
        installId TEXT NOT NULL,
        tokenSerial INTEGER NOT NULL,
        appVersion TEXT NOT NULL,
        isEnded INTEGER NOT NULL DEFAULT 0))");
}

Session Sessions::Open(int64_t player, const std::string& installId, const std::string& appVersion) {
    auto rows =
        _database.Run("SELECT id, tokenSerial, installId FROM sessions WHERE player = ? AND NOT isEnded", player);
    // An ended session is not known here, so the next login gets a new id. An empty installId
    // never counts as the same copy.
    const bool isKnown = rows.Next(), isSameCopy = isKnown && !installId.empty() && rows.Text(2) == installId;
    const Session session = isSameCopy ? Session{player, rows.Text(0), rows.Integer(1), appVersion}
                                       : Session{player, engine::NewGuidDigits(), 0, appVersion};
    // Replaces the whole row, which also sets isEnded back to 0.
    _database.Run("REPLACE INTO sessions (player, id, installId, tokenSerial, appVersion) VALUES (?, ?, ?, ?, ?)",
                  player, session.id, installId, session.tokenSerial, appVersion);
    if (isKnown && !isSameCopy) Replaced.Raise(player);
    return session;
}

Sessions::Token Sessions::NewToken(const Session& session) const {
    // The id comes last because Read takes everything after the third dot as the id.
    const std::string claims =
        fmt::format("{}.{}.{}.{}", session.player, session.tokenSerial, Now() + tokenLifetime, session.id);
    return {engine::SignText(claims, _key), tokenLifetime};
}

Session Sessions::Check(std::string_view token) { return Read(token, 0); }
Session Sessions::CheckForRenewal(std::string_view token) { return Read(token, renewalWindow); }

Session Sessions::Read(std::string_view token, int64_t overtime) {
    if (token.empty()) throw Refusal(ErrorCodes::TokenMissing);
    auto claims = engine::ReadSignedText(token, _key);
    if (!claims) throw Refusal(ErrorCodes::TokenInvalid);
    long long player = 0, serial = 0, expiresAt = 0;
    int idStart = 0;
    // %n stores where the id starts: 9 in "7.0.1000.ab". If the numbers don't parse it stays 0,
    // and the id comparison below fails.
    std::sscanf(std::string(*claims).c_str(), "%lld.%lld.%lld.%n", &player, &serial, &expiresAt, &idStart);

    auto rows = _database.Run("SELECT id, tokenSerial, appVersion, isEnded FROM sessions WHERE player = ?", player);
    if (!rows.Next()) throw Refusal(ErrorCodes::ReloginRequired);
    Session session{player, rows.Text(0), rows.Integer(1), rows.Text(2)};
    // Checked before isEnded, so a copy that lost its session learns that it was replaced.
    if (claims->substr(size_t(idStart)) != session.id) throw Refusal(ErrorCodes::SessionReplaced);
    if (rows.Integer(3)) throw Refusal(ErrorCodes::ReloginRequired);

    const bool isExpired = serial < session.tokenSerial || Now() >= expiresAt;
    // Check allows no overtime and stops here. A renewal goes on, even for a lower serial, until
    // 30 days after the expiry time.
    if (isExpired && overtime == 0) throw Refusal(ErrorCodes::TokenExpired);
    if (Now() >= expiresAt + overtime) throw Refusal(ErrorCodes::ReloginRequired);
    return session;
}

void Sessions::ExpireTokens(int64_t player) {
    // Renewal still works, because Read returns the row's new serial for the next token.
    _database.Run("UPDATE sessions SET tokenSerial = tokenSerial + 1 WHERE player = ?", player);
}

// The row stays, so its tokens are refused until Open writes a new session.
void Sessions::End(int64_t player) { _database.Run("UPDATE sessions SET isEnded = 1 WHERE player = ?", player); }

}  // namespace Project::Backend
