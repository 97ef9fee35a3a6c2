// Everything that goes over the backend's HTTP API: the player's login, and the saves.
#pragma once

#include "game/net/api/PlayersApi.h"
#include "game/net/api/Session.h"
#include "game/net/realtime/AppRealtimeClock.h"
#include "game/profile/saving/DatabaseSaveStorage.h"
#include "game/profile/saving/PlayerSaveService.h"
#include "game/profile/saving/SaveDatabaseApi.h"

namespace Project::App {

struct ApiParts {
    std::shared_ptr<Net::Api::ApiClient> api;
    Net::Api::LoginEnvironment environment = {};
    std::shared_ptr<const Net::Realtime::IRealtimeClock> clock = std::make_shared<Net::Realtime::AppRealtimeClock>();
    std::shared_ptr<ISaveJournal> journal = {};
    std::function<bool()> isNetworkReachable = {};
};

class ApiServices {
public:
    explicit ApiServices(ApiParts parts);

    const std::shared_ptr<Net::Api::ApiClient> api;
    const std::shared_ptr<Net::Api::Session> session;
    const std::shared_ptr<Net::Api::PlayersApi> players;
    const std::shared_ptr<Net::Api::SaveDatabaseApi> saveApi;
    const std::shared_ptr<DatabaseSaveStorage> saveStorage;
    const std::shared_ptr<PlayerSaveService> saves;

    /// Once per frame.
    void Tick() { _heldSaves.Tick(); }
    /// The app returned to the foreground.
    void OnResumed();
    void OnConnectivityRestored();
    /// The server sends the player's rating with the profile.
    void OnProgressLoaded();

private:
    HeldSaveRetrier _heldSaves;
    std::vector<engine::Subscription> _subscriptions;
};

}  // namespace Project::App
