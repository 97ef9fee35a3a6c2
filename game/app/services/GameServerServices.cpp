/*
 * Builds the game server link for one scene and supplies the profile that the player takes into a
 * room. ForScene joins the scene's network manager, a tick scheduler on the app clock and the
 * connection policy into a connection. The connection receives ProfileForGame as a function, so it
 * can ask for current values instead of holding a copy from startup. The destructor disposes of
 * the connection explicitly, because other holders of the shared pointer could keep it alive.
 */
#include "game/app/services/GameServerServices.h"

#include "engine/math/Random.h"
#include "game/app/ClientApp.h"
#include "game/app/services/GameServerNetwork.h"
#include "game/config/NetworkConfigLoader.h"
#include "game/net/api/Session.h"
#include "game/net/realtime/AppRealtimeClock.h"
#include "game/profile/DataBase.h"

namespace Project::App {

using namespace Net::GameServer;

// The connection and the public field share one scheduler, which is copied because it is needed
// twice, while the network is moved.
GameServerServices::GameServerServices(std::shared_ptr<IGameServerNetwork> network,
                                       std::shared_ptr<Net::Services::TickScheduler> scheduler,
                                       const ConnectionPolicy& policy)
    : scheduler(scheduler),
      connection(std::make_shared<GameServerConnection>(std::move(network), scheduler, policy, RouteEnvironment{},
                                                        ProfileForGame)),
      policy(policy) {}

GameServerServices::~GameServerServices() { connection->Dispose(); }

std::shared_ptr<GameServerServices> GameServerServices::ForScene(engine::NetworkManager& manager) {
    const engine::Ref<NetworkConfigLoader> config = NetworkConfigLoader::Instance();
    // The lambda keeps the reference and tests it on each call, so the time-out follows the
    // configuration at that moment.
    auto timeout = [config] { return config ? config->GetTransportDisconnectTimeoutMs() : std::nullopt; };
    auto clock = std::make_shared<Net::Realtime::AppRealtimeClock>();
    return std::make_shared<GameServerServices>(std::make_shared<GameServerNetwork>(manager, std::move(timeout)),
                                                std::make_shared<Net::Services::TickScheduler>(std::move(clock)),
                                                config->ConnectionPolicy());
}

RoomEntryProfile GameServerServices::ProfileForGame() {
    constexpr int avatarBacks = 8;
    RoomEntryProfile profile;
    // Drawn anew on each call, so two profiles of the same player can differ here.
    profile.skin.avatarBack = engine::Random::Shared().Range(0, avatarBacks);

    // Null while there is no player data. Cash then keeps its default and the rating becomes 0.
    const PlayerProgress* progress = DataBase::HasPlayerData() ? &DataBase::PlayerData().progress : nullptr;
    if (progress) profile.cash = progress->resource.GetAmmount(ResourceType::Obolin);
    const auto session = ClientApp::Session();
    // Without a session that has an identity, localUser keeps its default, but the skin and cash
    // are still filled in.
    if (session && session->Identity()) {
        profile.localUser = UserInfo{.id = session->PlayerIdText(),
                                     .name = session->Identity()->name,
                                     .rating = progress ? progress->playerRating : 0,
                                     .cash = profile.cash};
    }
    return profile;
}

}  // namespace Project::App
