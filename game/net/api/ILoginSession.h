// The player's login session as the rest of the game sees it.
#pragma once

#include "engine/tasks/Task.h"
#include "game/net/api/LoginRecords.h"

namespace Project::Net::Api {

class ILoginSession {
public:
    /// Null until the client's services are installed.
    static std::shared_ptr<ILoginSession> Installed();
    static void Install(std::shared_ptr<ILoginSession> session);

    virtual ~ILoginSession() = default;

    /// Tries until there is an answer.
    virtual engine::Task<LoginResult> LoginAsync(LoginCredentials credentials, engine::CancellationToken token) = 0;
    /// None before the first login.
    virtual std::optional<PlayerIdentity> Identity() const = 0;
    /// The player's id as digits; empty before the first login.
    std::string PlayerIdText() const;

    virtual engine::Task<NameCheckResult> CheckNameAsync(std::string name, engine::CancellationToken token) = 0;
    /// The identity has the new name before the task ends.
    virtual engine::Task<NameChangeResult> ChangeNameAsync(std::string name, engine::CancellationToken token) = 0;
};

}  // namespace Project::Net::Api
