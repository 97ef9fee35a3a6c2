// Signs the device's player in to Google Play Games, and keeps the id or the reason why there is none.
#pragma once

#include "engine/tasks/Task.h"
#include "game/base/inhouse/LastingService.h"

#include <boost/describe/enum.hpp>

namespace engine {
enum class SignInStatus;
}

enum class GooglePlayerIdFailureReason : int32_t {
    None,
    AuthenticationFailed,
    InvalidAuthenticationState,
    EmptyPlayerId,
    Timeout,
    ManagerMissing,
    InternalException,
};
BOOST_DESCRIBE_ENUM(GooglePlayerIdFailureReason, None, AuthenticationFailed, InvalidAuthenticationState, EmptyPlayerId,
                    Timeout, ManagerMissing, InternalException)

struct GooglePlayerIdResult {
    std::string playerId;
    GooglePlayerIdFailureReason failureReason = GooglePlayerIdFailureReason::None;
    std::string detail;

    bool Success() const { return !playerId.empty(); }
};

class GPGSManager : public LastingService<GPGSManager> {
public:
    /// The last sign-in has ended, with an id or without.
    bool AuthenticationCompleted() const { return _authenticationCompleted; }
    const std::string& PlayerId() const { return _result.playerId; }
    /// Waits for the sign-in, with a timeout in real seconds.
    engine::Task<GooglePlayerIdResult> GetPlayerIdAsync(double timeout);

    /// Asks the player, after a silent sign-in that gave no id.
    void ManualAuthenticate();
    void ShowAchievementsUI();

private:
    void Begin() override;
    void BeginAuthentication(bool manual);
    void ProcessAuthentication(engine::SignInStatus status);
    void Complete(GooglePlayerIdResult result);

    bool _authenticationStarted = false;
    bool _authenticationCompleted = false;
    GooglePlayerIdResult _result;
};
