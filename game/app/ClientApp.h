// Builds the client's services and hands them out to the rest of the game. Each is null until it is installed.
#pragma once

#include "game/analytics/collector/AnalyticsErrorCode.h"
#include "game/loading/SplashStage.h"

#include <memory>

namespace Project::Net::Api {
class ApiClient;
class PlayersApi;
class Session;
}  // namespace Project::Net::Api
namespace Project::Net::GameServer {
class GameServerConnection;
}
namespace Project::Net::Realtime {
class ConnectivityProbe;
class RealtimeConnection;
}  // namespace Project::Net::Realtime
namespace Project::Net::Services {
class ChatService;
class FriendsService;
class MatchmakingService;
class PartyService;
class PresenceService;
}  // namespace Project::Net::Services

namespace Project::App {

class ApiServices;
class AppLayer;
class GameServerServices;
class IAppAnalytics;
class IAppCommands;
class NodeServices;
class RealtimeServices;
class SocialPresenter;

class ClientApp {
public:
    /// Call first: enables the load screen and connection problem UI. Idempotent.
    static std::shared_ptr<AppLayer> InstallAppLayer();
    /// Once the remote configuration is there.
    static std::shared_ptr<App::ApiServices> InstallForGame();
    static void Install(std::shared_ptr<App::ApiServices> services);
    /// Installed while the scene with the network manager is open.
    static void InstallGameServer(std::shared_ptr<App::GameServerServices> services);
    /// Does nothing if other services have replaced these.
    static void UninstallGameServer(const std::shared_ptr<App::GameServerServices>& services);

    static std::shared_ptr<AppLayer> App();
    static std::shared_ptr<IAppCommands> Commands();
    static std::shared_ptr<IAppAnalytics> AppAnalytics();

    static std::shared_ptr<App::ApiServices> ApiServices();
    static std::shared_ptr<Net::Api::ApiClient> Api();
    static std::shared_ptr<Net::Api::Session> Session();
    static std::shared_ptr<Net::Api::PlayersApi> Players();

    static std::shared_ptr<App::RealtimeServices> RealtimeServices();
    static std::shared_ptr<Net::Realtime::RealtimeConnection> Realtime();
    static std::shared_ptr<Net::Realtime::ConnectivityProbe> Connectivity();
    static std::shared_ptr<NodeServices> Node();
    static std::shared_ptr<Net::Services::MatchmakingService> Matchmaking();
    static std::shared_ptr<Net::Services::PartyService> Party();
    /// False also while there is no party service.
    static bool IsInParty();
    static std::shared_ptr<Net::Services::FriendsService> Friends();
    static std::shared_ptr<Net::Services::ChatService> Chat();
    static std::shared_ptr<Net::Services::PresenceService> Presence();

    static std::shared_ptr<App::GameServerServices> GameServerServices();
    static std::shared_ptr<Net::GameServer::GameServerConnection> GameServer();

private:
    static void OnStartupFailed(SplashStage stage, AnalyticsErrorCode code);
};

}  // namespace Project::App
