// The player's login session, as the app's flow needs it.
#pragma once

#include "engine/core/Event.h"
#include "game/app/AppStages.h"

namespace Project::App {

class IAppSession {
public:
    virtual ~IAppSession() = default;

    virtual std::optional<Net::Api::SessionEndReason> EndReason() const = 0;  ///< none while it holds
    /// Where the end was noticed: "api", "node" or "gs". Empty while the session is valid.
    virtual std::string EndLink() const = 0;
    virtual engine::Event<Net::Api::SessionEndReason>& Ended() = 0;

    /// A game server says that the session is over.
    virtual void ReportEnded(Net::Api::SessionEndReason reason) = 0;
    /// Signs in again, taking the session from any other device, and loads the profile.
    virtual engine::Task<ReloginResult> PlayHereAsync(engine::CancellationToken cancellation) = 0;
};

}  // namespace Project::App
