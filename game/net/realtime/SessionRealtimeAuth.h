// Lets the realtime connection use the player's login session.
#pragma once

#include "game/net/api/Session.h"
#include "game/net/realtime/IRealtimeAuth.h"

namespace Project::Net::Realtime {

// Answers the realtime connection's questions about the login by passing them on to one shared
// session. It holds no token, epoch or end reason of its own, so what it returns is the session's
// current state.
class SessionRealtimeAuth final : public IRealtimeAuth {
public:
    explicit SessionRealtimeAuth(std::shared_ptr<Api::Session> session) : _session(std::move(session)) {
        // Tests the member because the parameter has been moved from. The methods below use it
        // without a check.
        if (!_session) throw std::invalid_argument("session");
    }

    const std::string& Token() const override { return _session->Token(); }
    int Epoch() const override { return _session->Epoch(); }
    std::optional<Api::SessionEndReason> EndReason() const override { return _session->EndReason(); }

    engine::Event<const std::string&>& TokenChanged() override { return _session->TokenChanged; }
    engine::Event<Api::SessionEndReason>& Ended() override { return _session->Ended; }

    engine::Task<Api::TokenRenewal> RefreshAsync(engine::CancellationToken cancellation) override {
        // The session's refresh is started without the token; cancellation is added only around
        // the task returned here.
        return engine::WithCancellation(_session->RefreshAsync(), std::move(cancellation));
    }
    engine::Task<> RefreshIfDueAsync() override { return _session->RefreshIfDueAsync(); }
    void ReportEnded(Api::SessionEndReason reason) override { _session->ReportEnded(reason); }

private:
    std::shared_ptr<Api::Session> _session;
};

}  // namespace Project::Net::Realtime
