// Connection status and fault injection for the agent and the testers' window.
#pragma once

#include "game/testing/bridge/BridgeArgs.h"

#include <memory>

namespace Project::App {
class AppFlow;
class ConnectionStatusPresenter;
class IGameServerLink;
}  // namespace Project::App

namespace Project::Net::Api {
class Session;
}

namespace Project::Net::Realtime {
class RealtimeConnection;
}

namespace Project::Net::Services {
class MatchmakingService;
class PartyService;
class RegionPingService;
}  // namespace Project::Net::Services

class BridgeNet {
public:
    /// Each may be missing.
    struct Sources {
        std::shared_ptr<Project::App::AppFlow> flow;
        std::shared_ptr<Project::App::ConnectionStatusPresenter> status;
        std::shared_ptr<Project::Net::Realtime::RealtimeConnection> node;
        std::shared_ptr<Project::Net::Services::RegionPingService> regionPing;
        std::shared_ptr<Project::Net::Api::Session> session;
        std::shared_ptr<Project::Net::Services::MatchmakingService> seats;
        std::shared_ptr<Project::Net::Services::PartyService> party;
        std::shared_ptr<Project::App::IGameServerLink> gameServer;

        static Sources FromClientApp();

        /// The name of the flow's state, with its details in brackets; empty without one.
        std::string FlowState() const;
        /// The open connection problem window; empty if there is none.
        std::string ProblemWindow() const;
        /// The flow is on its way into a room.
        bool IsConnecting() const;
    };

    static engine::Json Describe(const Sources& sources);
    /// Five lines for people.
    static std::string Summary(const Sources& sources);
    static engine::Json Blocked();

    static bool FlowMatches(std::string_view actual, std::string_view expected);
    static engine::Json TextOrNull(const std::string& text) {
        return text.empty() ? engine::Json() : engine::Json(text);
    }

    /// As if there were no network for "http", "node", "gs" or "all", until it is unblocked.
    static engine::Json Block(const std::string& target, bool blocked);
    /// Cuts the connection to the "gs" or the "node" once. The game reconnects by itself.
    static engine::Json Disconnect(const std::string& target, const std::string& place);
};
