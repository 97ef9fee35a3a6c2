// Login, tokens and names over HTTP.
#pragma once

#include "game/net/contracts/ErrorInfo.h"
#include "game/net/contracts/ReleasePlatform.h"

#include <boost/describe/class.hpp>
#include <boost/describe/enum.hpp>

#include <cstdint>
#include <optional>
#include <string>

namespace Project::Contracts {

// Carries the bodies of login, token refresh, name check and name change as plain records, each
// described to Boost.Describe so that generic code can walk its members. The login answer joins
// token, session and player with an optional outcome of linking an earlier account. Unknown comes
// first in the enumeration, so a result that nobody set does not pass for a real outcome.
enum class LinkResult { Unknown, Linked, TargetExists, SourceNotFound };
BOOST_DESCRIBE_ENUM(LinkResult, Unknown, Linked, TargetExists, SourceNotFound)

struct LoginRequest {
    ReleasePlatform platform{};
    std::string platformUserId;           ///< opens the account; a secret
    std::optional<std::string> linkFrom;  ///< an earlier id whose account is to be linked
    std::string appVersion;
    std::string compatKey;
    std::optional<std::string> installId;
    std::string loginId;  ///< new for each login
};
BOOST_DESCRIBE_STRUCT(LoginRequest, (), (platform, platformUserId, linkFrom, appVersion, compatKey, installId, loginId))

struct LoginPlayer {
    int64_t playerId = 0;
    std::string name;
    bool created = false;  ///< by this login
};
BOOST_DESCRIBE_STRUCT(LoginPlayer, (), (playerId, name, created))

struct LoginLink {
    LinkResult result{};
};
BOOST_DESCRIBE_STRUCT(LoginLink, (), (result))

struct LoginResponse {
    std::string token;  ///< a secret
    // A duration, not a point in time: 3600000 is one hour from the issue of the token.
    int64_t expiresInMs = 0;
    std::string sessionId;
    LoginPlayer player;
    std::optional<LoginLink> link;
};
BOOST_DESCRIBE_STRUCT(LoginResponse, (), (token, expiresInMs, sessionId, player, link))

struct RefreshResponse {
    std::string token;
    int64_t expiresInMs = 0;
};
BOOST_DESCRIBE_STRUCT(RefreshResponse, (), (token, expiresInMs))

struct NameCheckResponse {
    bool available = false;
    // May be empty, so test it before reading; available alone holds the verdict.
    std::optional<NameProblem> reason;
};
BOOST_DESCRIBE_STRUCT(NameCheckResponse, (), (available, reason))

struct NameChangeRequest {
    std::string name;
};
BOOST_DESCRIBE_STRUCT(NameChangeRequest, (), (name))

struct NameChangeResponse {
    std::string name;   ///< as stored
    std::string token;  ///< replaces the session's
    int64_t expiresInMs = 0;
};
BOOST_DESCRIBE_STRUCT(NameChangeResponse, (), (name, token, expiresInMs))

}  // namespace Project::Contracts
