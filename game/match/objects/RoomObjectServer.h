// The server's registry of a room's weapon objects. Validates what owners send, numbers each change, relays it, and
// replays everything to late joiners. Refused calls are logged.
#pragma once

#include "engine/net/NetworkCall.h"
#include "game/match/objects/RoomWeaponObjectState.h"

#include <map>

class NetworkRoom;

class RoomObjectServer {
public:
    using Vectors = std::vector<engine::Vector3>;

    explicit RoomObjectServer(NetworkRoom& room) : _room(room) {}

    // Server RPC handlers
    void RegisterProfile(engine::Sender sender, RoomWeaponProfile profile, int32_t variant);
    void RegisterObject(engine::Sender sender, uint32_t profileId, uint32_t index, int32_t attackId, Vectors creation,
                        engine::Color color, int32_t variant, uint32_t epoch, uint32_t group);
    /// Kept for the replay. The others simulate the flight themselves, and only hear of what has bounced.
    void UpdateObject(engine::Sender sender, uint32_t index, RoomWeaponObjectState snapshot, int32_t variant,
                      uint32_t epoch);
    void UpdateEvent(engine::Sender sender, uint32_t index, Vectors data, uint32_t version, int32_t variant,
                     uint32_t epoch);
    void ActivatePortal(engine::Sender sender, uint32_t index, int32_t variant, uint32_t epoch);
    /// Group 0 stands for any.
    void RemoveObject(engine::Sender sender, uint32_t index, WeaponKey weapon, int32_t variant, uint32_t epoch,
                      uint32_t group);
    void Replay(engine::Sender sender, int32_t variant, uint32_t epoch);

    void RemovePlayerWeaponObjects(engine::ClientId owner);
    /// Once per frame.
    void Update();
    void Clear();

private:
    using State = RoomWeaponObjectState;
    using Objects = std::map<State::Key, State>;
    using Binding = std::tuple<engine::ClientId, uint32_t, WeaponKey>;  ///< one weapon in one hand: owner, group, kind

    auto ObjectsOf(engine::ClientId owner);
    bool HasRoomFor(const RoomWeaponProfile& profile) const;
    /// Removes the oldest where there are more than such a weapon can have at once.
    void MakeRoomFor(engine::ClientId owner, WeaponKey weapon);
    bool NumberInteractable(State& state);
    /// Notifies the clients. Returns the next object.
    Objects::iterator Remove(Objects::iterator object);
    double Now() const;

    NetworkRoom& _room;
    Objects _weaponObjects;
    std::map<RoomWeaponProfile::Key, RoomWeaponProfile> _weaponProfiles;
    std::map<Binding, int32_t> _roomInteractableIndices;
    int32_t _nextRoomInteractableIndex = 1'000'000'000;
    uint64_t _weaponRevision = 0;
    double _nextWeaponPrune = 0;
};
