// A game server's side of a match, with scripted clients.
#pragma once

#include "content/match/GameNetwork.h"
#include "engine/scene/Scenes.h"
#include "game/match/players/MultiplayerManager.h"
#include "game/match/players/PlayerNetwork.h"
#include "game/match/rooms/RoomManager.h"
#include "tests/support/Frames.h"
#include "tests/support/Loopback.h"

// Runs a real server network over an in-memory wire. The clients have to be built on the same wire
// to reach it.
class ServerTest : public testing::Test {
protected:
    using Client = engine::test::RecordingClient;

    ServerTest() { network.transport = std::make_unique<engine::test::LoopbackTransport>(wire); }

    /// Approves every connection, unless the test has set its own check.
    void StartServer() {
        if (!network.approve) {
            network.approve = [](engine::ClientId, engine::Bytes) -> engine::Task<std::optional<std::string>> {
                co_return std::nullopt;
            };
        }
        ASSERT_TRUE(network.StartServer());
    }

    Client Connect(engine::Bytes connectionData = {}) {
        // Three frames carry the connection request and its answer, and Update takes the answer
        // in. The caller can then read isConnected or goodbye at once.
        Client client(wire, network.config, std::move(connectionData));
        frames.Run(3);
        client.Update();
        return client;
    }

    // Null for a client that was refused, since no player object belongs to it.
    static engine::Ref<PlayerNetwork> PlayerOf(const Client& client) {
        for (engine::Ref<PlayerNetwork> player : engine::Scenes::FindAll<PlayerNetwork>()) {
            if (player->OwnerClientId() == client.id) return player;
        }
        return nullptr;
    }

    // Declared first, so the frames are in place before the network is made and outlast the
    // members below.
    engine::test::Frames frames;
    engine::test::LogRecorder log;
    std::shared_ptr<engine::test::LoopbackWire> wire = std::make_shared<engine::test::LoopbackWire>();
    MultiplayerManager& network = Content::AddGameServerNetwork();
};
