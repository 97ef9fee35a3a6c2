// The local player in a networked room with a real server, and a second player who mirrors them: what the server sends
// that player about the local one's objects comes back here as that player's own.
#pragma once

#include "game/match/rooms/NetworkRoom.h"
#include "game/match/rooms/Room.h"
#include "game/weapons/views/pools/BulletProjectileKeeper.h"
#include "game/weapons/views/remoteweapons/WeaponControllerRemote.h"
#include "tests/game/weapons/support/ArmedPlayer.h"
#include "tests/support/Loopback.h"

namespace engine::test {

class SharedRoom : public ArmedPlayer {
protected:
    SharedRoom();

    /// The server's object, and this client's replica.
    NetworkRoom& Served() const { return *room->roomInstance(); }
    static NetworkRoom& Copy() { return *NetworkRoom::WeaponObjectRoom(); }
    /// What the room's factories show.
    template <class T>
    static std::vector<Ref<T>> Shown() {
        return Copy().Object().GetAllInChildren<T>();
    }

    /// Both players take it in hand.
    void EquipBoth(WeaponKey key);
    /// The other player requests the room's objects, as a late joiner does, and mirroring starts.
    void JoinLate();
    void ChangeMap();

    std::shared_ptr<LoopbackWire> wire = std::make_shared<LoopbackWire>();
    NetworkManager& server = SceneObject::Create("Server").Add<NetworkManager>();
    NetworkManager& client = SceneObject::Create("Client").Add<NetworkManager>();
    std::optional<RecordingClient> other;
    std::optional<Room> room;
    BulletProjectileKeeper keeper;
    Ref<WeaponControllerRemote> replica;
    bool isMirrored = true;

private:
    void Mirror();
    void Relay(WeaponKey weapon, int attackId, uint32_t index, const std::vector<Vector3>& vectors);

    Ref<GameModePlayer> _localOnServer;
};

}  // namespace engine::test
