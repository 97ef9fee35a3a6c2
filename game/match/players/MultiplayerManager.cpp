#include "game/match/players/MultiplayerManager.h"

#include "game/match/players/PlayerNetwork.h"

using namespace engine;

static Ref<MultiplayerManager>& Current() {
    static auto& manager = *new Ref<MultiplayerManager>;
    return manager;
}

Ref<MultiplayerManager> MultiplayerManager::Instance() { return Current(); }

void MultiplayerManager::OnCreate() {
    if (Current()) {
        Log::Error("MultiplayerManager дублируется");
    } else {
        Current() = this;
    }
    NetworkManager::OnCreate();
}

std::string MultiplayerManager::GetMyName() {
    const Ref<PlayerNetwork> player = PlayerNetwork::LocalOwnerNetwork();
    return player && player->userInfo() ? player->userInfo()->name : "Player_offline";
}

ClientId MultiplayerManager::GetMyNetworkID() {
    const Ref<PlayerNetwork> player = PlayerNetwork::LocalOwnerNetwork();
    return player ? player->OwnerClientId() : 0;
}
