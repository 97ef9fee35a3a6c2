// Finds the player a new nickname and changes it.
#pragma once

#include "game/profile/PlayerProgress.h"
#include "game/profile/identity/AuthorizationManager.h"
#include "game/profile/identity/NicknameRules.h"

// Unknown stands apart from Taken, so a caller can tell a check without an answer from a name that
// is in use.
enum class NicknameAvailability { Free, Taken, Unknown };
// The enumerators are listed a second time for reflection; one added above but not here would be
// missing from it.
BOOST_DESCRIBE_ENUM(NicknameAvailability, Free, Taken, Unknown)

enum class NicknameChangeResult { Changed, Taken, NetworkError, ServerError, Rejected };
BOOST_DESCRIBE_ENUM(NicknameChangeResult, Changed, Taken, NetworkError, ServerError, Rejected)

class NicknameService : public std::enable_shared_from_this<NicknameService> {
public:
    // shared_from_this works once a shared_ptr owns the object, so create the service through one.
    NicknameService(std::shared_ptr<Project::Net::Api::Session> session,
                    engine::Ref<AuthorizationManager> authorization, PlayerProgress& progress);

    std::string CurrentName() const;
    int32_t ChangesLeft() const { return _progress.nicknameChangeCount; }
    // Runs locally without a task, and hands the current name to the rules along with the
    // candidate.
    NicknameCheck Check(const std::string& candidate) const { return NicknameRules::Check(candidate, CurrentName()); }

    // The name is taken by value, so the task keeps its own copy while it is suspended.
    engine::Task<NicknameAvailability> CheckAvailabilityAsync(std::string name, engine::CancellationToken token);
    /// Variants of a taken name, at most that many.
    engine::Task<std::vector<std::string>> FindFreeAlternativesAsync(std::string name, size_t count,
                                                                     engine::CancellationToken token);
    /// Spends one of the changes that are left, and saves the profile.
    engine::Task<NicknameChangeResult> ChangeAsync(std::string name);

private:
    std::vector<std::string> BuildAlternatives(const std::string& name) const;

    std::shared_ptr<Project::Net::Api::Session> _session;
    engine::Ref<AuthorizationManager> _authorization;
    // Held by reference, so the progress must outlive this service.
    PlayerProgress& _progress;
};
