// Logins. A player has one session: a login from another copy of the app replaces it, one from the same copy continues
// it, so that its pending requests are still answered. Access tokens are signed, not stored.
#pragma once

#include "backend/Database.h"
#include "engine/core/Event.h"

namespace Project::Backend {

struct Session {
    int64_t player = 0;
    std::string id;
    int64_t tokenSerial = 0;  ///< tokens with a lower one have expired
    std::string appVersion;
};

class Sessions {
public:
    struct Token {
        std::string text;
        int64_t expiresInMs;
    };

    Sessions(Database& database, std::string key);

    Session Open(int64_t player, const std::string& installId, const std::string& appVersion);
    Token NewToken(const Session& session) const;

    /// Accepts only a valid token of the player's current session.
    Session Check(std::string_view token);
    /// The same for a token that is to be renewed, and so may have expired.
    Session CheckForRenewal(std::string_view token);

    /// For the operator: the tokens must be renewed, or the player must log in again.
    void ExpireTokens(int64_t player);
    void End(int64_t player);

    /// Another copy of the app took over this player.
    engine::Event<int64_t> Replaced;

private:
    Session Read(std::string_view token, int64_t overtime);

    Database& _database;
    const std::string _key;
};

}  // namespace Project::Backend
