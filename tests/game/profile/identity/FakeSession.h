// A login session that answers in the next frame with what the test has put there.
#pragma once

#include "engine/tasks/Waits.h"
#include "game/net/api/ILoginSession.h"

#include <set>

namespace Api = Project::Net::Api;

// Tests fill in login, change, taken and storedName beforehand, and read logins and asked
// afterwards.
class FakeSession : public Api::ILoginSession {
public:
    Api::LoginResult login;
    std::vector<std::string> logins;
    std::optional<Api::PlayerIdentity> identity;
    // The names that a check finds taken; it calls all others free.
    std::set<std::string> taken;
    std::vector<std::string> asked;
    Api::NameChangeResult change{.outcome = Api::NameChangeOutcome::Changed};
    std::string storedName;  ///< as the server writes a new name; as it came when empty

    engine::Task<Api::LoginResult> LoginAsync(Api::LoginCredentials credentials,
                                              engine::CancellationToken token) override {
        // Noted before the wait, so a login counts even if it is cancelled while waiting.
        logins.push_back(credentials.platformUserId);
        co_await engine::NextFrame(token);
        // A success always brings this player, and a failure leaves an earlier identity as it was.
        if (login.IsOk()) identity = Api::PlayerIdentity{.playerId = 7, .name = "Player2504"};
        co_return login;
    }
    std::optional<Api::PlayerIdentity> Identity() const override { return identity; }

    engine::Task<Api::NameCheckResult> CheckNameAsync(std::string name, engine::CancellationToken token) override {
        asked.push_back(name);
        co_await engine::NextFrame(token);
        co_return Api::NameCheckResult{taken.contains(name) ? Api::NameAvailability::Taken
                                                            : Api::NameAvailability::Free};
    }
    engine::Task<Api::NameChangeResult> ChangeNameAsync(std::string name, engine::CancellationToken) override {
        // A change does not wait for a frame, unlike a login or a check. A successful one needs an
        // identity, so a login or the test has to set it first.
        if (change.outcome == Api::NameChangeOutcome::Changed) identity->name = storedName.empty() ? name : storedName;
        co_return change;
    }
};
