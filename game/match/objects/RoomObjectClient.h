// A client's side of a room's weapon objects: it publishes the local player's, and shows everybody else's through one
// factory for each profile. An object is pending until its factory has loaded, and visible from then on.
#pragma once

#include "engine/tasks/Task.h"
#include "game/match/objects/RoomWeaponObjectState.h"

#include <map>
#include <set>

class NetworkRoom;
class RoomWeaponObjectFactory;
class WeaponOwner;
struct WeaponData;

class RoomObjectClient {
public:
    explicit RoomObjectClient(NetworkRoom& room);
    ~RoomObjectClient();

    uint32_t Publish(WeaponOwner& weapon, uint32_t index, int32_t attackId, std::vector<engine::Vector3> creation);

    // Client RPC handlers
    void ReceiveProfile(RoomWeaponProfile profile, int32_t variant);
    void ConfirmInteractableIndex(uint32_t group, WeaponKey weapon, int32_t index, uint32_t epoch);
    void ReceiveObject(RoomWeaponObjectState state, bool replay);
    void ReceiveEvent(RoomWeaponObjectState state);
    void RemoveObject(RoomWeaponObjectState state);
    void RemoveOwner(uint64_t owner, int32_t variant, uint32_t epoch);

    /// Once per frame.
    void Update();
    void Clear();

private:
    using State = RoomWeaponObjectState;
    using ProfileKey = RoomWeaponProfile::Key;

    struct Failure {
        int count = 0;
        double retryTime = 0;
    };

    bool IsClientsRoom() const;
    uint32_t ProfileIdOf(const WeaponOwner& weapon);
    bool IsLocal(uint64_t owner) const;
    bool IsNews(const State& state) const;
    RoomWeaponObjectFactory* FactoryOf(const State& state) const;
    void Forget(const State::Key& key);
    void ShowPending();
    void Show(RoomWeaponObjectFactory& factory, State state);
    void StartLoading(const ProfileKey& key);
    engine::Task<> LoadWeaponFactory(engine::Ref<NetworkRoom> room, RoomWeaponProfile profile, int generation);

    NetworkRoom& _room;

    /// Profile ids by weapon record and skin.
    std::map<std::pair<std::shared_ptr<WeaponData>, std::string>, uint32_t> _ownerWeaponProfiles;
    uint32_t _nextWeaponProfile = 0;
    uint32_t _nextWeaponGroup = 0;
    double _nextWeaponSnapshot = 0;

    std::map<State::Key, State> _pendingWeaponObjects;
    std::map<State::Key, State> _visibleWeaponObjects;
    std::map<ProfileKey, RoomWeaponProfile> _weaponProfiles;
    std::map<ProfileKey, std::unique_ptr<RoomWeaponObjectFactory>> _weaponFactories;
    std::set<ProfileKey> _loadingWeaponProfiles;
    std::map<ProfileKey, Failure> _failedWeaponProfiles;
    int _weaponObjectGeneration = 0;  ///< incremented by Clear, so that loads in flight are discarded
    bool _weaponObjectsRequested = false;
    double _nextClientFactoryPrune = 0;
};
