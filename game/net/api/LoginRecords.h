// Who logs in, who is logged in, and what can come of a login or a new name.
#pragma once

#include "game/net/contracts/AccountBodies.h"

namespace Project::Net::Api {

struct PlayerIdentity {
    int64_t playerId = 0;
    std::string name;
    std::optional<double> rating;  ///< known once the profile is loaded
    Contracts::ReleasePlatform platform{};
};

struct LoginCredentials {
    std::string platformUserId;           ///< opens the account; a secret
    std::optional<std::string> linkFrom;  ///< another such id, whose account is to be linked
};

enum class LoginOutcome { Ok, UpdateRequired, Refused, NotAllowed };
BOOST_DESCRIBE_ENUM(LoginOutcome, Ok, UpdateRequired, Refused, NotAllowed)

struct LoginResult {
    LoginOutcome outcome = LoginOutcome::Ok;
    std::optional<PlayerIdentity> identity;  ///< only when Ok
    bool created = false;                    ///< the account, by this login
    std::optional<Contracts::LinkResult> link;
    std::string code;  ///< of the refusal
    std::string requestId;
    int32_t attempts = 0;
    bool silent = false;  ///< the session renewed itself

    bool IsOk() const { return outcome == LoginOutcome::Ok; }
};

enum class NameAvailability { Free, Taken, Invalid, Unknown };
BOOST_DESCRIBE_ENUM(NameAvailability, Free, Taken, Invalid, Unknown)

struct NameCheckResult {
    NameAvailability availability = NameAvailability::Unknown;
    Contracts::NameProblem reason{};
};

enum class NameChangeOutcome { Changed, Invalid, Taken, RateLimited, NoResponse, Failed };
BOOST_DESCRIBE_ENUM(NameChangeOutcome, Changed, Invalid, Taken, RateLimited, NoResponse, Failed)

struct NameChangeResult {
    NameChangeOutcome outcome = NameChangeOutcome::Failed;
    Contracts::NameProblem rule{};
    std::string code;
};

}  // namespace Project::Net::Api
