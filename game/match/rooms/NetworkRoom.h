// A room of a game server as its clients know it: the lobby, the range, and every match with its waiting room. The
// server spawns it and replicates it to the room's players. A client shows it as a scene of its own, which follows the
// room's variant: the waiting room, or the map that is played.
#pragma once

#include "engine/net/Network.h"
#include "engine/tasks/Task.h"
#include "game/loading/LoadStage.h"
#include "game/match/maps/MapVotingConfig.h"
#include "game/match/objects/RoomWeaponObjectState.h"
#include "game/match/players/ShooterRules.h"

#include <map>

class GameModePlayer;
class MonoRoom;
class Room;
class RoomObjectClient;
class RoomObjectServer;
class WeaponOwner;

class NetworkRoom : public engine::NetworkBehaviour {
    using Vectors = std::vector<engine::Vector3>;

    // The two sides of the room's weapon objects. They come first, because the calls below are bound to them.
    std::unique_ptr<RoomObjectServer> _objectServer;
    std::unique_ptr<RoomObjectClient> _objectClient;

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

    // Weapon objects. The parameters are named at the handlers, in RoomObjectServer.h and RoomObjectClient.h.
    engine::ServerCall<RoomWeaponProfile, int32_t> RegisterWeaponProfileServerRpc;
    engine::ClientCall<RoomWeaponProfile, int32_t> ReceiveWeaponProfileClientRpc;
    engine::ServerCall<uint32_t, uint32_t, int32_t, Vectors, engine::Color, int32_t, uint32_t, uint32_t>
        RegisterWeaponObjectServerRpc;
    engine::ClientCall<uint32_t, WeaponKey, int32_t, uint32_t> ConfirmRoomInteractableIndexClientRpc;
    engine::ServerCall<uint32_t, int32_t, uint32_t> ActivateRoomPortalServerRpc;
    engine::ServerCall<uint32_t, RoomWeaponObjectState, int32_t, uint32_t> UpdateWeaponObjectServerRpc;
    engine::ServerCall<uint32_t, Vectors, uint32_t, int32_t, uint32_t> UpdateWeaponEventServerRpc;
    engine::ClientCall<RoomWeaponObjectState> ReceiveWeaponEventClientRpc;
    engine::ServerCall<uint32_t, WeaponKey, int32_t, uint32_t, uint32_t> RemoveWeaponObjectServerRpc;
    engine::ClientCall<RoomWeaponObjectState> RemoveWeaponObjectClientRpc;
    engine::ServerCall<int32_t, uint32_t> RequestWeaponObjectsServerRpc;
    engine::ClientCall<RoomWeaponObjectState, bool> ReceiveWeaponObjectClientRpc;
    engine::ClientCall<uint64_t, int32_t, uint32_t> RemoveOwnerWeaponObjectsClientRpc;

    // Destructibles and interactables: index, then value and sender where there is one, then the epoch.
    engine::ServerCall<int32_t, uint32_t> AddIndexToDestructibleListServerRpc;
    engine::ServerCall<int32_t, uint32_t> TriggerInteractableVoidServerRpc;
    engine::ClientCall<int32_t, uint64_t, uint32_t> TriggerInteractableVoidClientRpc;
    engine::ServerCall<int32_t, int32_t, uint32_t> TriggerInteractableIntServerRpc;
    engine::ClientCall<int32_t, int32_t, uint64_t, uint32_t> TriggerInteractableIntClientRpc;

    NetworkRoom();
    ~NetworkRoom() override;

    /// Its attacks leave an object in the room.
    static bool IsRoomWeapon(WeaponKey weapon);
    /// The lifetime in the object's last snapshot has run out.
    bool WeaponObjectExpired(const RoomWeaponObjectState& state) const;

    /// Increments whenever the weapon objects are cleared; late messages from an older epoch are dropped.
    uint32_t WeaponObjectEpoch() const { return _weaponObjectEpoch.Value(); }
    /// Whether that is about the weapon objects of now: neither of another variant, nor of a duel's earlier round.
    bool IsCurrent(int32_t variant, uint32_t epoch) const {
        return variant == roomVariantIndex.Value() && epoch == WeaponObjectEpoch();
    }
    const std::shared_ptr<const ::MapVotingConfig>& MapVotingConfig() const { return _mapVotingConfig; }
    /// How many variants there are. The waiting room is one.
    int totalRoomCount() const {
        return _mapVotingConfig ? _mapVotingConfig->Count() + 1 : int(_roomSceneNames.size());
    }

    // On the server

    /// Before the object is spawned.
    void InitOnServer(Room& room);
    /// Called when a player joins or leaves the room.
    void UpdatePlayerCountServer(engine::ClientId client, bool leave, int32_t playerCount);
    engine::Event<engine::ClientId>& playerJoin() { return _playerJoin; }
    engine::Event<engine::ClientId>& playerLeave() { return _playerLeave; }
    engine::Event<int32_t>& updatePlayerCount() { return _updatePlayerCount; }

    bool IsWeaponObjectMember(engine::ClientId client) const;
    /// Each kind has its own rate limit.
    enum class CallKind {
        Profile,
        Object,
        Event,
        Snapshot,
        Removal,
        Replay,
        Trigger,
        IntTrigger,
        Destruction,
        Attack,
        Vote
    };
    /// Whether this client, who must be in the room, may make one more call of this kind.
    bool AllowWeaponRpc(engine::ClientId client, CallKind kind);
    bool MayAttack(engine::ClientId client, WeaponKey weapon) const;
    /// Logs a call that breaks RoomWeaponObjectRules, and returns false.
    static bool Refuse(engine::ClientId client, ShooterRules::Call call, WeaponKey weapon);
    /// Checked before relaying any of this player's attacks.
    bool CanRelayWeaponAttack(const GameModePlayer& player, WeaponKey weapon, int32_t attackId, uint32_t index,
                              const Vectors& data, uint32_t epoch);

    // On a client

    /// The room that this client is in.
    static engine::Ref<NetworkRoom> WeaponObjectRoom();
    /// The scene of the current variant is there and follows the room.
    bool IsClientSceneReady() const { return _isClientSceneReady; }

    /// Makes an attack of the local player an object of the room. Returns the profile's id; 0 when nothing was sent.
    uint32_t PublishWeaponObject(WeaponOwner& weapon, uint32_t index, int32_t attackId, Vectors creation);
    /// The epoch has changed or the room has ended: the local player's placed objects are gone.
    static engine::Event<>& RoomWeaponObjectsCleared();
    /// The server has numbered what a local weapon places: group, weapon, interactable index, epoch.
    static engine::Event<uint32_t, WeaponKey, int32_t, uint32_t>& OwnerRoomInteractableIndexChanged();

    // Notify the other players. The caller triggers its own object itself.
    void TriggerInteractableVoidRpc(int32_t index);
    void TriggerInteractableIntRpc(int32_t index, int32_t value);
    // What another player has triggered.
    engine::Event<int32_t> OnTriggerInteractableVoid;
    engine::Event<int32_t, int32_t> OnTriggerInteractableInt;

    engine::Task<> LoadClientRoom(int32_t index);
    /// True when that variant's scene has become the room's.
    engine::Task<bool> ChangeRoomVariant(int32_t index);
    /// The next room that ends keeps its scene loaded until released, so that the player keeps seeing it.
    static void KeepSceneOnNextDespawn();
    static engine::Task<> ReleaseDetachedScene();

    static engine::Event<>& ClientRoomSpawned();
    static engine::Event<>& ClientRoomReady();  ///< the first scene is ready; once per room
    static engine::Event<>& ClientRoomLeft();
    static engine::Event<>& ClientSceneLoadStarted();
    static engine::Event<LoadStage>& ClientSceneStep();
    static engine::Event<>& ClientSceneLoaded();
    static engine::Event<>& ClientSceneLoadFailed();

    void OnSpawn() override;
    void OnDespawn() override;
    void OnUpdate() override;  ///< overrides must call this
    void OnLateUpdate() override;

protected:
    virtual void StartServerSide() {}
    /// When the first scene is ready.
    virtual void StartClientSide() {}
    virtual void OnRoomFullyOccupied() = 0;
    /// For everybody. Whatever a client reports of them later has no effect.
    void ClearWeaponObjectsOnServer();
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

    void ListDestroyed(engine::Sender sender, int32_t index, uint32_t epoch);
    void RelayVoidTrigger(engine::Sender sender, int32_t index, uint32_t epoch);
    void RelayIntTrigger(engine::Sender sender, int32_t index, int32_t value, uint32_t epoch);
    void ReceiveVoidTrigger(int32_t index, uint64_t sender, uint32_t epoch);
    void ReceiveIntTrigger(int32_t index, int32_t value, uint64_t sender, uint32_t epoch);

    void ClearWeaponObjects();
    void RemovePlayerWeaponObjects(engine::ClientId owner);
    void ChangeVariantOnServer();
    /// Also true for those before the latest clearing. On the server.
    bool IsEpochOfVariant(uint32_t epoch) const { return epoch >= _variantEpoch && epoch <= WeaponObjectEpoch(); }
    void ChangeVariantOnClient(int32_t index);
    void LeaveOnClient();
    std::string SceneNameOf(int32_t variant) const;
    static engine::Task<> DestroyClientScene(engine::Ref<MonoRoom> scene);

    engine::Event<engine::ClientId> _playerJoin;
    engine::Event<engine::ClientId> _playerLeave;
    engine::Event<int32_t> _updatePlayerCount;
    std::map<std::pair<engine::ClientId, CallKind>, CallBudget> _weaponRpcBudgets;
    uint32_t _variantEpoch = 1;  ///< the variant's first, on the server

    bool _isClientSceneReady = false;
    bool _clientRoomReadyRaised = false;
    int32_t _loadedRoomVariantIndex = -1;
    std::optional<engine::CancellationSource> _sceneLoadCancellation;  ///< while a scene is being loaded
};
