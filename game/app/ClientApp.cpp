/*
 * Assembles the client's long-lived services and hands them out through static getters. The app
 * layer can be installed first and alone, so the loading screen works before there is any network
 * service. Installing for the game then creates the API, builds the realtime services on top of it
 * and attaches both to the layer and its analytics. Game server services come and go separately.
 * Everything sits in one process-wide state, and getters return null for what is not installed
 * yet.
 */
#include "game/app/ClientApp.h"

#include "engine/device/DeviceProfile.h"
#include "game/app/AppLayer.h"
#include "game/app/GameAppAnalytics.h"
#include "game/app/GameAppSession.h"
#include "game/app/GameHooks.h"
#include "game/app/connection/ConnectionBadgeView.h"
#include "game/app/connection/ConnectionProblemView.h"
#include "game/app/connection/SocialPresenter.h"
#include "game/app/connection/SplashscreenLoadingView.h"
#include "game/config/AppUpdateGate.h"
#include "game/config/NetworkConfigLoader.h"
#include "game/match/rooms/NetworkRoom.h"
#include "game/net/api/WebApiTransport.h"
#include "game/net/realtime/NativeRealtimeSocketFactory.h"
#include "game/net/services/PartyService.h"
#include "game/profile/identity/InstanceId.h"
#include "game/profile/saving/PlayerPrefsSaveJournal.h"

namespace Project::App {

using namespace engine;

namespace {

constexpr double ApiAttemptTimeout = 10;

// Filled step by step: the app layer and its analytics come together, the API and realtime
// services later, and the game server may be replaced or removed.
struct State {
    std::shared_ptr<AppLayer> app;
    std::shared_ptr<GameAppAnalytics> analytics;
    std::shared_ptr<ApiServices> api;
    std::shared_ptr<RealtimeServices> realtime;
    std::shared_ptr<SocialPresenter> social;
    std::shared_ptr<GameServerServices> gameServer;
};

State& Installed() {
    // Never destroyed, so the getters and the handlers subscribed forever stay valid while the
    // process exits.
    static auto& state = *new State;
    return state;
}

/// A member of services that may not exist yet.
template <class Services, class Part>
std::shared_ptr<Part> Of(const std::shared_ptr<Services>& services, const std::shared_ptr<Part> Services::* part) {
    // A null owner gives a null part, which lets the getters below be chained without checks of
    // their own.
    return services ? (*services).*part : nullptr;
}

/// The downloaded one as soon as it is there.
const ConnectionPolicy& PolicyForGame() {
    // Looked up on each call, so callers move from the default policy to the loaded one without
    // being told.
    const auto config = Scenes::FindFirst<NetworkConfigLoader>();
    return config && config->loadComplete() ? config->ConnectionPolicy() : ConnectionPolicy::Default();
}

/// Clients and game servers with the same key can play together.
std::string CompatKey() {
    const std::string& key = NetworkConfigLoader::Instance().CompatKey();
    // Without a configured key, builds match by app version: version 1.4.0 gives "android-1.4.0".
    return key.empty() ? "android-" + DeviceProfile::Current().appVersion : key;
}

}  // namespace

std::shared_ptr<AppLayer> ClientApp::InstallAppLayer() {
    State& state = Installed();
    // Repeated calls return the same layer; a second pass would attach the views and permanent
    // handlers twice.
    if (state.app) return state.app;
    const auto clock = std::make_shared<Net::Realtime::AppRealtimeClock>();
    state.analytics = std::make_shared<GameAppAnalytics>(clock);
    // The policy is passed as a function, not a value, because the config may still be loading at
    // this point.
    state.app = std::make_shared<AppLayer>(PolicyForGame, clock, std::make_shared<GameHooks>(), state.analytics);
    // The handlers below capture this reference and are never unsubscribed. That holds because the
    // state keeps the layer, and with it the presenter, for the life of the process.
    LoadingScreenPresenter& loading = *state.app->loading;
    loading.AttachView(std::make_unique<SplashscreenLoadingView>());
    // Lets a required app update hold back the loading screen's startup handling.
    loading.Blocked = &AppUpdateGate::BlocksStartup;
    Splashscreen::Install(loading);
    Splashscreen::SetFailedHandler(&ClientApp::OnStartupFailed);
    NetworkRoom::ClientSceneLoadStarted().SubscribeForever([&loading] { loading.OnRoomSceneLoading(); });
    NetworkRoom::ClientSceneLoaded().SubscribeForever([&loading] { loading.OnRoomSceneLoaded(); });
    NetworkRoom::ClientSceneLoadFailed().SubscribeForever([&loading] { loading.OnRoomSceneFailed(); });
    NetworkRoom::ClientSceneStep().SubscribeForever([&loading](LoadStage step) { loading.OnRoomSceneStep(step); });
    ConnectionProblemView::Spawn();
    return state.app;
}

// The order matters: the realtime services need the API, the social presenter needs the node's
// services, and the app layer needs both sets. The network config has to be available by now,
// because the API client takes its connection policy here, once.
std::shared_ptr<ApiServices> ClientApp::InstallForGame() {
    State& state = Installed();
    const Ref<NetworkConfigLoader> config = NetworkConfigLoader::Instance();
    // Read from the config at each call rather than copied, so the URL in use follows the config;
    // the lambda also holds a reference to it.
    const auto apiUrl = [config] { return config->ApiUrl(); };
    const auto isNetworkReachable = [] {
        return DeviceProfile::Current().GetReachability() != Reachability::NotReachable;
    };

    // Install stores the services in the same state that is referenced here, so state.api is set
    // for the lines that follow.
    Install(std::make_shared<App::ApiServices>(ApiParts{
        .api = std::make_shared<Net::Api::ApiClient>(std::make_unique<Net::Api::WebApiTransport>(ApiAttemptTimeout),
                                                     apiUrl, config->ConnectionPolicy()),
        .environment = {.platform = Contracts::ReleasePlatform::Android,
                        .appVersion = DeviceProfile::Current().appVersion,
                        .compatKey = CompatKey,
                        .installId = &InstanceId::GetInstanceId},
        .journal = std::make_shared<PlayerPrefsSaveJournal>(),
        .isNetworkReachable = isNetworkReachable,
    }));
    state.realtime = std::make_shared<App::RealtimeServices>(RealtimeServicesParts{
        .api = state.api,
        .sockets = std::make_shared<Net::Realtime::NativeRealtimeSocketFactory>(),
        .checks = std::make_shared<Net::Realtime::DeviceConnectivityChecks>(),
        .pinger = std::make_shared<Net::Services::HttpRegionPinger>(),
        .nodeUrl = [config] { return config->NodeUrl(); },
        .apiUrl = apiUrl,
        .compatKey = CompatKey,
    });
    const NodeServices& node = *state.realtime->node;
    state.social = std::make_shared<SocialPresenter>(node.party, node.friends);
    ConnectionBadgeView::Spawn();
    // Creates the layer if startup has not done so yet.
    InstallAppLayer()->AttachServices(state.api, state.realtime,
                                      std::make_shared<GameAppSession>(state.api, *state.realtime->connection));
    // Comes after InstallAppLayer, which is what creates the analytics object.
    state.analytics->Attach(*state.api, state.realtime);
    return state.api;
}

// Player saves are switched to the new services in the same step, so the two cannot differ. The
// services must not be null.
void ClientApp::Install(std::shared_ptr<App::ApiServices> services) {
    Installed().api = std::move(services);
    PlayerSaveService::Install(Installed().api->saves);
}

void ClientApp::InstallGameServer(std::shared_ptr<App::GameServerServices> services) {
    Installed().gameServer = std::move(services);
}

void ClientApp::UninstallGameServer(const std::shared_ptr<App::GameServerServices>& services) {
    // Removes only the given services: if A is uninstalled after B has replaced it, B stays.
    if (Installed().gameServer == services) Installed().gameServer = nullptr;
}

void ClientApp::OnStartupFailed(SplashStage /*stage*/, AnalyticsErrorCode code) {
    if (AppUpdateGate::BlocksStartup()) return;  // that screen says what to do
    const std::string text = EnumSnakeName(code);
    // Analytics and the error screen get the same snake-case text, so a report can be matched to
    // what the player saw.
    if (const auto analytics = AppAnalytics()) analytics->LoadingFailed(text);
    // The layer exists here, as this handler is registered only after it has been stored.
    App()->status->ShowErrorAsync({.code = text, .canRetry = false, .isStartup = true}).Forget();
}

std::shared_ptr<AppLayer> ClientApp::App() { return Installed().app; }
// The same object as App(), seen through the narrower interface that menus use to post requests.
std::shared_ptr<IAppCommands> ClientApp::Commands() { return Installed().app; }
std::shared_ptr<IAppAnalytics> ClientApp::AppAnalytics() { return Installed().analytics; }

// Inside this class the bare name means this getter, so the type has to be written as
// App::ApiServices.
std::shared_ptr<ApiServices> ClientApp::ApiServices() { return Installed().api; }
std::shared_ptr<Net::Api::ApiClient> ClientApp::Api() { return Of(ApiServices(), &App::ApiServices::api); }
std::shared_ptr<Net::Api::Session> ClientApp::Session() { return Of(ApiServices(), &App::ApiServices::session); }
std::shared_ptr<Net::Api::PlayersApi> ClientApp::Players() { return Of(ApiServices(), &App::ApiServices::players); }

std::shared_ptr<RealtimeServices> ClientApp::RealtimeServices() { return Installed().realtime; }
std::shared_ptr<Net::Realtime::RealtimeConnection> ClientApp::Realtime() {
    return Of(RealtimeServices(), &App::RealtimeServices::connection);
}
std::shared_ptr<Net::Realtime::ConnectivityProbe> ClientApp::Connectivity() {
    return Of(RealtimeServices(), &App::RealtimeServices::probe);
}
// The node's services hang below the realtime ones, so the getters that follow pass through two
// null checks.
std::shared_ptr<NodeServices> ClientApp::Node() { return Of(RealtimeServices(), &App::RealtimeServices::node); }
std::shared_ptr<Net::Services::MatchmakingService> ClientApp::Matchmaking() {
    return Of(Node(), &NodeServices::matchmaking);
}
std::shared_ptr<Net::Services::PartyService> ClientApp::Party() { return Of(Node(), &NodeServices::party); }
// False as well while there are no node services.
bool ClientApp::IsInParty() { return Party() && Party()->IsInParty(); }
std::shared_ptr<Net::Services::FriendsService> ClientApp::Friends() { return Of(Node(), &NodeServices::friends); }
std::shared_ptr<Net::Services::ChatService> ClientApp::Chat() { return Of(Node(), &NodeServices::chat); }
std::shared_ptr<Net::Services::PresenceService> ClientApp::Presence() { return Of(Node(), &NodeServices::presence); }

// May be null again after an uninstall, so callers should fetch it anew rather than assume that it
// stays.
std::shared_ptr<GameServerServices> ClientApp::GameServerServices() { return Installed().gameServer; }
std::shared_ptr<Net::GameServer::GameServerConnection> ClientApp::GameServer() {
    return Of(GameServerServices(), &App::GameServerServices::connection);
}

}  // namespace Project::App
