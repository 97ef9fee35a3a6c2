// The networked objects of this folder's tests, and a server with its clients in one process.
#pragma once

#include "engine/scene/Scenes.h"
#include "tests/support/Frames.h"
#include "tests/support/Loopback.h"

namespace engine::test {

// Provides a networked room with variables and lists that the server or the owner writes and with
// calls in both directions, and a peer that sets up a manager on its own scene object. Rooms note
// spawns and received calls in a log, which tests compare. All peers share one process and its
// scenes, so a replica is told apart by the manager it belongs to.
struct Card {
    std::string name;
    int32_t skin = 8;
    bool operator==(const Card&) const = default;
    void NetworkSerialize(NetworkSerializer& wire) { wire.Fields(name, skin); }
};

class Room : public NetworkBehaviour {
public:
    void OnSpawn() override { log.push_back("spawn " + std::to_string(players.Value())); }
    void OnDespawn() override { log.push_back("despawn " + std::to_string(OwnerClientId())); }

    // Fields are numbered from 0 as declared, and tests write position as 4 and weapons as 5 into
    // raw messages. A field put in between would shift them.
    NetworkVariable<int32_t> players{*this, "players", 0};
    NetworkVariable<FixedText> roomId{*this, "roomId"};
    NetworkList<int32_t> destroyed{*this, "destroyed"};
    NetworkVariable<std::optional<Card>> card{*this, "card"};
    NetworkVariable<Vector3> position{*this, "position", Zero, WrittenBy::Owner};
    NetworkList<int32_t> weapons{*this, "weapons", WrittenBy::Owner};

    // The ids appear as plain numbers in tests, in raw messages and in expected log lines.
    ServerCall<int32_t, std::string> SayServerRpc{*this, 3683849172, &Room::OnSay};
    ServerCall<Ref<Room>> PointServerRpc{*this, 11, &Room::OnPoint};
    ServerCall<> OwnServerRpc{*this, 12, &Room::OnOwn, Callers::Owner};
    ClientCall<std::string> HearClientRpc{*this, 21, &Room::OnHear};

    std::vector<std::string> log;
    Ref<Room> pointed;

private:
    void OnSay(Sender sender, int32_t number, const std::string& text) {
        log.push_back(fmt::format("{} says {} {}", sender.client, number, text));
    }
    void OnPoint(Ref<Room> room) {
        pointed = room;
        log.push_back(room ? "pointed" : "pointed at nothing");
    }
    void OnOwn() { log.push_back("own"); }
    void OnHear(std::string text) { log.push_back("hears " + text); }
};

class DuelRoom : public Room {
public:
    NetworkVariable<uint8_t> round{*this, "round"};
    NetworkList<int32_t> rating{*this, "rating"};
};

inline const Template roomTemplate("Room", [](SceneObject& root) { root.Add<Room>(); });

/// One peer in the test: the server, or a real client.
struct Peer {
    explicit Peer(std::shared_ptr<LoopbackWire> wire) : Peer(std::make_unique<LoopbackTransport>(std::move(wire))) {}
    explicit Peer(std::unique_ptr<NetworkTransport> transport) {
        manager.transport = std::move(transport);
        manager.config.templates = {&roomTemplate};
    }

    /// The client's only replica, or null.
    Ref<Room> Copy() const {
        Ref<Room> copy;
        // Goes through the rooms of every peer. With several rooms of this manager the last one
        // found is returned.
        for (Ref<Room> room : Scenes::FindAll<Room>()) {
            if (room->Manager() == Ref<NetworkManager>(manager)) copy = room;
        }
        return copy;
    }

    // Owned by its scene object and not by the peer. The initializer runs before the constructor's
    // body, which already uses it.
    NetworkManager& manager = SceneObject::Create("Network").Add<NetworkManager>();
};

}  // namespace engine::test
