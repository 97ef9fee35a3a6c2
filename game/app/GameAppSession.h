// The login session of the game, for the app's flow.
#pragma once

#include "game/app/IAppSession.h"
#include "game/app/services/ApiServices.h"
#include "game/net/realtime/RealtimeConnection.h"

namespace Project::App {

class GameAppSession final : public IAppSession, public std::enable_shared_from_this<GameAppSession> {
public:
    GameAppSession(std::shared_ptr<ApiServices> services, Net::Realtime::RealtimeConnection& realtime);

    std::optional<Net::Api::SessionEndReason> EndReason() const override { return _services->session->EndReason(); }
    std::string EndLink() const override { return EndReason() ? _endLink : ""; }
    engine::Event<Net::Api::SessionEndReason>& Ended() override { return _services->session->Ended; }
    void ReportEnded(Net::Api::SessionEndReason reason) override;
    engine::Task<ReloginResult> PlayHereAsync(engine::CancellationToken cancellation) override;

private:
    std::shared_ptr<ApiServices> _services;
    std::string _ending = "api";  ///< the link that would be to blame if the session ended now
    std::string _endLink = "api";
    std::vector<engine::Subscription> _subscriptions;
};

}  // namespace Project::App
