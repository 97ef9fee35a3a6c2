// A room of a game server as its clients know it: the lobby, the range, and every match with its waiting room. The
// server makes it and shows it to who is in the room. A client shows it as a scene of its own, which follows the
// room's variant: the waiting room, or the map that is played.
#pragma once

#include "engine/net/Network.h"
#include "engine/tasks/Task.h"
#include "game/loading/LoadStage.h"
#include "game/match/maps/MapVotingConfig.h"

#include <map>

class MonoRoom;
class Room;

class NetworkRoom : public engine::NetworkBehaviour {
public:
    // Set by the scene
    std::vector<std::string> _roomSceneNames;                   ///< by variant
    std::shared_ptr<const ::MapVotingConfig> _mapVotingConfig;  ///< where players vote on the map

    engine::NetworkVariable<uint32_t> _weaponObjectEpoch{*this, "_weaponObjectEpoch", 1};
    engine::NetworkVariable<engine::FixedText> id{*this, "id"};
    engine::NetworkVariable<int32_t> maxPlayersCount{*this, "maxPlayersCount"};
    engine::NetworkVariable<int32_t> currentPlayersCount{*this, "currentPlayersCount"};
    engine::NetworkList<int32_t> destructibleIndexes{*this, "destructibleIndexes"};
    engine::NetworkVariable<int32_t> roomVariantIndex{*this, "roomVariantIndex"};  ///< 0: the waiting room

    /// Counts the variants there have been: what a late message says of an older one is dropped.
    uint32_t WeaponObjectEpoch() const { return _weaponObjectEpoch.Value(); }
    const std::shared_ptr<const ::MapVotingConfig>& MapVotingConfig() const { return _mapVotingConfig; }
    /// How many variants there are. The waiting room is one.
    int totalRoomCount() const {
        return _mapVotingConfig ? _mapVotingConfig->Count() + 1 : int(_roomSceneNames.size());
    }

    // On the server

    /// Before the object is spawned.
    void InitOnServer(Room& room);
    /// The room has let a player in, or lost one.
    void UpdatePlayerCountServer(engine::ClientId client, bool leave, int32_t playerCount);
    engine::Event<engine::ClientId>& playerJoin() { return _playerJoin; }
    engine::Event<engine::ClientId>& playerLeave() { return _playerLeave; }
    engine::Event<int32_t>& updatePlayerCount() { return _updatePlayerCount; }

    bool IsWeaponObjectMember(engine::ClientId client) const;
    /// Whether this client, who must be in the room, may make one more call of this kind: so many in so many seconds.
    bool AllowWeaponRpc(engine::ClientId client, int32_t kind, int32_t limit, double period);

    // On a client

    /// The room that this client is in.
    static engine::Ref<NetworkRoom> WeaponObjectRoom();
    /// The scene of the current variant is there and follows the room.
    bool IsClientSceneReady() const { return _isClientSceneReady; }

    engine::Task<> LoadClientRoom(int32_t index);
    /// True when that variant's scene has become the room's.
    engine::Task<bool> ChangeRoomVariant(int32_t index);
    /// The next room that ends leaves its scene standing until it is released, so that the player keeps seeing it.
    static void KeepSceneOnNextDespawn();
    static engine::Task<> ReleaseDetachedScene();

    static engine::Event<>& ClientRoomSpawned();
    static engine::Event<>& ClientRoomReady();  ///< the first scene is; once for each room
    static engine::Event<>& ClientRoomLeft();
    static engine::Event<>& ClientSceneLoadStarted();
    static engine::Event<LoadStage>& ClientSceneStep();
    static engine::Event<>& ClientSceneLoaded();
    static engine::Event<>& ClientSceneLoadFailed();

    void OnSpawn() override;
    void OnDespawn() override;
    void OnLateUpdate() override;

protected:
    virtual void StartServerSide() {}
    /// When the first scene is ready.
    virtual void StartClientSide() {}
    virtual void OnRoomFullyOccupied() = 0;
    /// The one scene in which every map is played; empty when each has its own.
    virtual std::string gameRoomSceneName() const { return ""; }
    virtual std::string waitingRoomSceneName() const { return _roomSceneNames.at(0); }
    /// Once per frame while the scene is ready.
    virtual void ApplyClientRoomState() {}

    Room* _serverRoom = nullptr;  ///< on the server
    engine::Ref<MonoRoom> _roomSceneInstance;

private:
    struct CallBudget {
        double since;
        int32_t count;
    };

    void ClearWeaponObjects();
    void ChangeVariantOnServer();
    void ChangeVariantOnClient(int32_t index);
    void LeaveOnClient();
    std::string SceneNameOf(int32_t variant) const;
    static engine::Task<> DestroyClientScene(engine::Ref<MonoRoom> scene);

    engine::Event<engine::ClientId> _playerJoin;
    engine::Event<engine::ClientId> _playerLeave;
    engine::Event<int32_t> _updatePlayerCount;
    std::map<std::pair<engine::ClientId, int32_t>, CallBudget> _weaponRpcBudgets;

    bool _isClientSceneReady = false;
    bool _clientRoomReadyRaised = false;
    int32_t _loadedRoomVariantIndex = -1;
    std::optional<engine::CancellationSource> _sceneLoadCancellation;  ///< while a scene is being loaded
};
