/*
 * Keeps two process-wide tables by client id, one of the present shooters and one of users who
 * left, and answers lookups from them. The owner's client id is the key, so it must be the same
 * when a shooter is added and removed. LastKnownUser tries the present shooters first and then the
 * departed users.
 */
#include "game/match/players/MultiplayerManager.h"

#include "game/base/inhouse/InstanceSlot.h"
#include "game/match/players/PlayerNetwork.h"
#include "game/match/players/PlayerNetworkShooter.h"

using namespace engine;

static constexpr auto& Current = InstanceSlot<MultiplayerManager>;

// Allocated once and never freed, so no destructor empties the map at exit while other static
// objects may still use it.
static auto& Shooters() {
    static auto& shooters = *new std::unordered_map<ClientId, Ref<PlayerNetworkShooter>>;
    return shooters;
}

// The value is empty for a shooter that left without user info; LastKnownUser then answers as for
// an unknown client.
static auto& Departed() {
    static auto& users = *new std::unordered_map<ClientId, std::optional<UserInfo>>;
    return users;
}

Ref<MultiplayerManager> MultiplayerManager::Instance() { return Current(); }

void MultiplayerManager::OnCreate() {
    // The first manager keeps the slot; a second one only logs an error here.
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

void MultiplayerManager::AddPlayerShooter(PlayerNetworkShooter& shooter) {
    // A new client gets an empty entry here, which the next lines fill. Another shooter under the
    // same id replaces the old one, and only the same object is refused.
    Ref<PlayerNetworkShooter>& entry = Shooters()[shooter.OwnerClientId()];
    if (entry == Ref<PlayerNetworkShooter>(shooter)) return Log::Error("Попытка повторного добавления плеера");
    entry = shooter;
    // This also drops what RememberUser stored earlier, so users of the new room have to be
    // remembered after the own shooter is added.
    if (shooter.IsOwner()) Departed().clear();  // another room
}

void MultiplayerManager::RemovePlayerShooter(PlayerNetworkShooter& shooter) {
    // Compares the object and not just the id, so an old shooter can't erase the entry of the one
    // that replaced it.
    if (TryGetPlayerShooter(shooter.OwnerClientId()) != Ref<PlayerNetworkShooter>(shooter)) {
        return Log::Error("Попытка удаления плеера, которого и так нет");
    }
    if (shooter.IsClient()) Departed()[shooter.OwnerClientId()] = shooter.userInfo.Value();
    Shooters().erase(shooter.OwnerClientId());
}

Ref<PlayerNetworkShooter> MultiplayerManager::TryGetPlayerShooter(ClientId client) {
    const auto entry = Shooters().find(client);
    return entry == Shooters().end() ? nullptr : entry->second;
}

std::string MultiplayerManager::GetNameByNetworkID(ClientId client) {
    const Ref<PlayerNetworkShooter> shooter = TryGetPlayerShooter(client);
    return shooter && shooter->userInfo.Value() ? shooter->userInfo.Value()->name : NameNotFound;
}

std::optional<UserInfo> MultiplayerManager::LastKnownUser(ClientId client) {
    if (const Ref<PlayerNetworkShooter> shooter = TryGetPlayerShooter(client)) {
        // A present player without user info gives a default UserInfo, which tells this case from
        // an unknown client.
        return shooter->userInfo.Value().value_or(UserInfo{});
    }
    const auto user = Departed().find(client);
    return user == Departed().end() ? std::nullopt : user->second;
}

void MultiplayerManager::RememberUser(ClientId client, const UserInfo& user) { Departed()[client] = user; }

std::vector<Vector3> MultiplayerManager::GetAllRemotePlayersPosition() {
    std::vector<Vector3> positions;
    for (const auto& [client, shooter] : Shooters()) {
        if (const auto position = shooter->TryGetRemotePosition()) positions.push_back(*position);
    }
    return positions;
}
