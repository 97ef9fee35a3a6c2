// The login session's interface for code that sends its token.
#pragma once

#include "engine/tasks/Task.h"

#include <boost/describe/enum.hpp>

#include <optional>
#include <string>

namespace Project::Net::Api {

enum class SessionEndReason {
    Replaced,        ///< another copy of the game took the account over
    UpdateRequired,  ///< the backend no longer accepts this version of the app
    Invalid,
};
BOOST_DESCRIBE_ENUM(SessionEndReason, Replaced, UpdateRequired, Invalid)

enum class TokenRenewal {
    Renewed,
    NoResponse,      ///< the old token stays
    SessionChanged,  ///< there is a newer login
    Failed,
};
BOOST_DESCRIBE_ENUM(TokenRenewal, Renewed, NoResponse, SessionChanged, Failed)

class IApiAuthority {
public:
    virtual ~IApiAuthority() = default;

    virtual const std::string& Token() const = 0;  ///< empty before the first login; a secret
    virtual int Epoch() const = 0;                 ///< changes on each login, but not on a renewal
    virtual std::optional<SessionEndReason> EndReason() const = 0;
    virtual bool IsRefreshDue() const = 0;

    /// Concurrent callers share one operation. Use WithCancellation to stop waiting.
    virtual engine::Task<TokenRenewal> RenewAsync(int epoch) = 0;
    virtual engine::Task<bool> ReloginAsync(int epoch) = 0;  ///< true if there is a login to continue with

    virtual void ReportEnded(SessionEndReason reason) = 0;
};

}  // namespace Project::Net::Api
