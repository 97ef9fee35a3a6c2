/*
 * Runs a player's connection on both the client and the server. Requests to enter, leave or rename
 * go out as server calls, whose handlers pass them to the RoomEntry hook. ServerEnterRoom turns a
 * grant into a spawned player object and joins it to the room. Pings renew the time of the last
 * message on the server, and WatchSilence acts when that time gets too old. When the object
 * despawns, the server takes the player out of the room.
 */
#include "game/match/players/PlayerNetwork.h"

#include "game/base/inhouse/InstanceSlot.h"
#include "game/diagnostics/DebugMode.h"
#include "game/diagnostics/serverlog/ServerLog.h"
#include "game/match/players/PlayerNetworkShooter.h"
#include "game/match/rooms/RoomManager.h"
#include "game/net/gameserver/GameServerLivenessWatchdog.h"

using namespace engine;
using Project::Net::GameServer::GameServerLivenessWatchdog;
using Project::ServerLogging::ServerLog;

static constexpr double silenceCheckSeconds = 5;

static constexpr auto& LocalOwner = InstanceSlot<PlayerNetwork>;

PlayerNetwork::PlayerNetwork() = default;
PlayerNetwork::~PlayerNetwork() = default;

Ref<PlayerNetwork> PlayerNetwork::LocalOwnerNetwork() { return LocalOwner(); }

IPlayerRoomEntry*& PlayerNetwork::RoomEntry() {
    static IPlayerRoomEntry* entry = nullptr;
    return entry;
}

// The default is the largest int16_t, about nine hours, so silence hardly matters until the host
// sets a limit.
int16_t& PlayerNetwork::ServerSilenceTimeoutSeconds() {
    static int16_t seconds = 32767;
    return seconds;
}

void PlayerNetwork::OnSpawn() {
    DebugMode::Log("SPAWN");
    if (IsServer()) {
        ServerLog::Debug("player_spawned", {{"cid", OwnerClientId()}});
        DebugMode::Log("Заспавнился {}", OwnerClientId());
        // Starts the count of silence now; from the initial 0 it would span the server's whole
        // running time, and the first check could drop a new client.
        _lastClientMessageTime = Manager()->ServerTime();
        ClientDisconnectTimeout.Set(ServerSilenceTimeoutSeconds());
        Show(OwnerClientId());
        WatchSilence().Forget();
    } else if (IsOwner()) {
        LocalOwner() = this;
        // Has to exist before the watchdog starts, as SendLivenessPing returns false without it.
        _pingCalculator.emplace();
        _livenessWatchdog = GameServerLivenessWatchdog::Start(*this);
    }
}

void PlayerNetwork::OnDespawn() {
    DebugMode::Log("DESPAWN");
    if (!IsServer()) {
        if (_livenessWatchdog) _livenessWatchdog->Stop();
        _livenessWatchdog = nullptr;
        _pingCalculator.reset();
        // Objects of other players and of an older connection come through here too, so the slot
        // is cleared only if it holds this one.
        if (LocalOwner() == Ref<PlayerNetwork>(this)) LocalOwner() = nullptr;
        return;
    }
    // Points into _userInfo, which must stay unchanged until both log lines are written.
    const char* player = _userInfo ? _userInfo->id.c_str() : nullptr;
    ServerLog::Info("player_despawned",
                    {{"cid", OwnerClientId()}, {"player", player}, {"room", _roomID}, {"mode", _currentGameMode}});
    // The silence is rounded to tenths of a second: 12.34 is logged as 12.3.
    ServerLog::Info("client_link_state", {{"cid", OwnerClientId()},
                                          {"player", player},
                                          {"pings", _pingsFromClient},
                                          {"silence_s", std::nearbyint(SecondsOfSilence() * 10) / 10},
                                          {"ping_ms", Ping.Value()}});
    // The room id is set only when ServerEnterRoom succeeds, so an empty one means there is no
    // room to leave.
    if (_roomID.empty()) return ServerLog::Info("player_not_in_room", {{"cid", OwnerClientId()}});
    RoomManager::Instance().RemovePlayerFromRoom(OwnerClientId(), _roomID);
}

// Liveness

bool PlayerNetwork::SendLivenessPing() {
    if (!IsOwner() || !_pingCalculator) return false;
    // Marked before the call goes out, so the send time is in the queue when the pong comes.
    _pingCalculator->MarkPingSent();
    PingServerRpc();
    return true;
}

// Only pings renew the time of the last message. A client that sends other calls but no pings
// still counts as silent.
void PlayerNetwork::OnPing() {
    PongClientRpc.ToOwner();
    ++_pingsFromClient;
    _lastClientMessageTime = Manager()->ServerTime();
}

void PlayerNetwork::OnPong() {
    // A pong may come after OnDespawn. The watchdog is created and dropped together with the
    // calculator, so this check covers both.
    if (!_pingCalculator) return;
    _livenessWatchdog->NotifyPongReceived();
    Ping.Set(_pingCalculator->MarkPongReceived());
}

double PlayerNetwork::SecondsOfSilence() const { return Manager()->ServerTime() - _lastClientMessageTime; }

// Looks every 5 seconds, so with a limit of 30 a silent client is noticed after roughly 30 to 35
// seconds. The lifetime token ties the wait to this object.
Task<> PlayerNetwork::WatchSilence() {
    for (;;) {
        co_await Delay(silenceCheckSeconds, LifetimeToken());
        const int16_t timeout = ClientDisconnectTimeout.Value();
        if (!IsSpawned() || SecondsOfSilence() <= timeout) continue;
        // With a hook, disconnecting is left to it. The loop goes on, so if the client stays
        // spawned and silent, the hook is called again at the next check.
        if (RoomEntry()) {
            RoomEntry()->OnClientSilent(*this);
        } else {
            Manager()->DisconnectClient(OwnerClientId(), ClientTimeoutDisconnectReason);
        }
        ServerLog::Warn(
            "client_kicked_timeout",
            {{"cid", OwnerClientId()}, {"player", _userInfo ? _userInfo->id.c_str() : nullptr}, {"code", timeout}});
        Log::Info("Client with ID: {} was disconnected by timeout: {}", OwnerClientId(), timeout);
    }
}

// Rooms

void PlayerNetwork::EnterRoom(std::optional<SkinData> skin, bool reservedFlag, int32_t cash,
                              std::optional<UserInfo> localUser) {
    if (!IsOwner()) return Log::Warning("PlayerNetwork.EnterRoom: not the spawned owner, not sent");
    // Kept for local use and not sent, since the server takes the identity from the grant. Without
    // a new one, the earlier identity stays.
    if (localUser) _userInfo = std::move(localUser);
    EnterRoomServerRpc(skin.value_or(SkinData{}), reservedFlag, cash);
}

void PlayerNetwork::LeaveRoom(const std::string& reason) {
    if (!IsOwner()) return;
    // Cleared so that the next lobby spawn doesn't replace the local rating with the one from the
    // server.
    PlayerNetworkShooter::IsPenaltyOpen() = false;  // it is due
    LeaveRoomServerRpc(reason);
}

void PlayerNetwork::OnEnterRoom(std::optional<SkinData> skin, bool reservedFlag, int32_t cash) {
    if (!RoomEntry()) return ServerLog::Warn("enter_room_unhandled", {{"cid", OwnerClientId()}});
    RoomEntry()->OnEnterRoom(*this, skin, reservedFlag, cash);
}

void PlayerNetwork::OnLeaveRoom(const std::string& reason) {
    if (!RoomEntry()) {
        return ServerLog::Warn("leave_room_unhandled", {{"cid", OwnerClientId()}, {"reason", reason}});
    }
    RoomEntry()->OnLeaveRoom(*this, reason);
}

// Null for a mode without a player object, which ServerEnterRoom refuses.
const Template* PlayerNetwork::ModePrefab(GameModeType mode) const {
    switch (mode) {
        case GameModeType::Deathmatch:
        case GameModeType::Game1vs1: return _shooter;
        case GameModeType::Polygon: return _polygonShooter;
        case GameModeType::Lobby: return _lobby;
        default: return nullptr;
    }
}

// The room, mode and player object are stored only after the room has accepted the player. A
// refusal therefore leaves them unset, and the check for a repeated entry lets the next attempt
// through.
bool PlayerNetwork::ServerEnterRoom(const RoomEntryGrant& grant) {
    if (!IsServer()) return false;
    const ClientId client = OwnerClientId();
    // The room id isn't cleared after a success, so one connection object serves a single room,
    // and another room needs a new one.
    if (_currentModeInstance || !_roomID.empty()) {
        ServerLog::Warn("enter_room_repeated", {{"cid", client}, {"room", grant.RoomId}});
        return false;
    }
    const Template* prefab = ModePrefab(grant.Mode);
    if (!prefab) {
        ServerLog::Error("enter_room_mode_unknown", {{"cid", client}, {"mode", grant.Mode}});
        return false;
    }
    _userInfo = grant.ToUserInfo();
    const Ref<GameModePlayer> player = prefab->Instantiate().Get<GameModePlayer>();
    player->InitServer(*_userInfo, grant.Skin.value_or(SkinData{}), grant.Cash, grant.Rating, grant.RoomId,
                       grant.PlayerId);
    Manager()->Spawn(*player, client);
    player->Show(client);
    // The player object is already spawned at this point, so a refusal has to despawn it.
    if (!RoomManager::Instance().AddClientToRoom(*player, grant)) {
        player->Despawn();
        return false;
    }
    _currentModeInstance = player;
    _roomID = grant.RoomId;
    _currentGameMode = grant.Mode;
    ServerLog::Info("mode_switched",
                    {{"cid", client}, {"player", _userInfo->id}, {"state_new", grant.Mode}, {"room", grant.RoomId}});
    return true;
}

// Names

void PlayerNetwork::RefreshName(const std::string& name) {
    if (!IsOwner()) return;
    // The client shows the new name at once, without waiting for the server.
    if (_userInfo) _userInfo = _userInfo->WithName(name);
    UpdateNameServerRpc(name);
}

// The name sent by the client is ignored: the hook learns only which player asked, and the stored
// name changes through SetName.
void PlayerNetwork::OnUpdateName(const std::string&) {
    if (!_userInfo || _currentGameMode != GameModeType::Lobby || !RoomEntry()) {
        if (std::exchange(_wasRenameRejected, true)) return;  // a line for each would fill the log
        return ServerLog::Warn("name_update_rejected", {{"cid", OwnerClientId()}, {"mode", _currentGameMode}});
    }
    RoomEntry()->OnRenamed(*this);
}

void PlayerNetwork::SetName(const std::string& name) {
    if (!_userInfo) return;
    _userInfo = _userInfo->WithName(name);
    // The room sees the user info of the player object, so the new name has to be copied there.
    if (_currentModeInstance) _currentModeInstance->userInfo.Set(_userInfo);
}
