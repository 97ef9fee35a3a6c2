// A stand-in for the sign-in service Google Play Games. It signs nobody in unless its answers say so.
#pragma once

#include <boost/describe/enum.hpp>

#include <functional>
#include <optional>
#include <string>

namespace engine {

enum class SignInStatus { Success, InternalError, Canceled };
BOOST_DESCRIBE_ENUM(SignInStatus, Success, InternalError, Canceled)

struct PlayGamesAnswers {
    SignInStatus silentSignIn = SignInStatus::InternalError;
    SignInStatus manualSignIn = SignInStatus::InternalError;
    std::string userId;
    double seconds = 0.1;               ///< real time until the callback
    bool neverAnswers = false;          ///< the callback is never called
    bool deniesAuthentication = false;  ///< in spite of a successful sign-in
    std::string startError;             ///< when set, starting a sign-in throws it
    std::string userIdError;            ///< when set, reading the id throws it
};

class PlayGames {
public:
    using Callback = std::function<void(SignInStatus)>;

    /// Both call back exactly once, on the main thread.
    static void SignInSilently(Callback done);
    static void SignInManually(Callback done);
    static bool IsAuthenticated();
    static std::string UserId();
    /// Calls back when the player closes the screen.
    static void ShowAchievements(Callback closed);
    static void SetDebugLog(bool isOn);

    static PlayGamesAnswers& Answers();
};

}  // namespace engine
