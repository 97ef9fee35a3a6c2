// The login session as the realtime connection needs it.
#pragma once

#include "engine/core/Event.h"
#include "game/net/api/IApiAuthority.h"

namespace Project::Net::Realtime {

class IRealtimeAuth {
public:
    virtual ~IRealtimeAuth() = default;

    virtual const std::string& Token() const = 0;  ///< empty before the first login; a secret
    virtual int Epoch() const = 0;                 ///< changes on each login, but not on a renewal
    virtual std::optional<Api::SessionEndReason> EndReason() const = 0;

    virtual engine::Event<const std::string&>& TokenChanged() = 0;  ///< by a renewal or a login
    virtual engine::Event<Api::SessionEndReason>& Ended() = 0;

    virtual engine::Task<Api::TokenRenewal> RefreshAsync(engine::CancellationToken cancellation) = 0;
    virtual engine::Task<> RefreshIfDueAsync() = 0;
    /// The node reports that the login is no longer valid.
    virtual void ReportEnded(Api::SessionEndReason reason) = 0;
};

}  // namespace Project::Net::Realtime
