// The scene in which a client shows its room.
#include "game/base/terms/GameShoteorStatus.h"
#include "game/match/rooms/NetworkRoom.h"
#include "game/match/scenes/MonoRoom.h"
#include "tests/support/Frames.h"
#include "tests/support/Loopback.h"

#include "engine/scene/Scenes.h"

using namespace engine;
using namespace engine::test;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// A stage with no shooters and no start position, which leaves only the loading and the
// initialization to be tested.
class StageRoom : public MonoRoom {
public:
    // Static because the registered scene creates its own StageRoom, which a test can't reach
    // before Init runs. Whoever sets it has to clear it again for the tests that follow.
    static inline bool fails = false;

protected:
    bool HasShooters() const override { return false; }
    Task<> Init() override {
        co_await MonoRoom::Init();
        // Thrown after the base has finished, so the failure comes from a scene that is already
        // loaded.
        if (fails) throw std::runtime_error("the stage is broken");
    }
    void SetStartPlayerPosition() override {}
};

// Counts how often the client applies the room's state and can be told to fail at it.
class PlayRoom : public NetworkRoom {
public:
    bool cannotApply = false;
    int applied = 0;

protected:
    void OnRoomFullyOccupied() override {}
    void ApplyClientRoomState() override {
        if (cannotApply) throw std::runtime_error("no");
        ++applied;
    }
};

const Template playRoom("PlayRoom", [](SceneObject& root) {
    // roomVariantIndex selects from this list: 0 is "Waiting", 1 and 2 are the maps, and 3 is a
    // scene that holds no stage.
    root.Add<PlayRoom>(
        [](NetworkRoom& room) { room._roomSceneNames = {"Waiting", "First map", "Second map", "Empty"}; });
});

// Server and client are two managers in one process, joined by a loopback wire. Scenes are shared
// between them, but the log records only the client's events.
class ClientRoom : public testing::Test {
protected:
    ClientRoom() {
        for (const char* name : {"Waiting", "First map", "Second map"}) {
            Scenes::Register(name, [] { SceneObject::Create("Stage").Add<StageRoom>(); });
        }
        Scenes::Register("Empty", [] {});
        auto note = [this](Event<>& event, const char* name) {
            event.SubscribeForever([this, name] { log.push_back(name); });
        };
        // Subscribed before anything starts, otherwise the first events would be missed.
        note(NetworkRoom::ClientRoomSpawned(), "spawned");
        note(NetworkRoom::ClientSceneLoadStarted(), "load");
        note(NetworkRoom::ClientSceneLoaded(), "loaded");
        note(NetworkRoom::ClientSceneLoadFailed(), "failed");
        note(NetworkRoom::ClientRoomReady(), "ready");
        note(NetworkRoom::ClientRoomLeft(), "left");
        for (NetworkManager* manager : {&server, &client}) {
            manager->transport = std::make_unique<LoopbackTransport>(wire);
            manager->config.templates = {&playRoom};
        }
        server.StartServer();
        client.StartClient();
        // The client has to be connected before the room can be shown to it as client 1.
        frames.Run(3);
        room = playRoom.Instantiate().Get<PlayRoom>();
        room->id.Set("a");
        server.Spawn(*room);
        room->Show(1);
    }

    static std::vector<std::string> Open() {
        std::vector<std::string> names;
        for (const auto& scene : Scenes::Loaded()) names.push_back(scene->name);
        return names;
    }
    // The client's replica of the room, whereas the member room is the server's. It may only be
    // called while the client has a room.
    PlayRoom& Copy() { return dynamic_cast<PlayRoom&>(*NetworkRoom::WeaponObjectRoom()); }

    Frames frames;
    std::vector<std::string> log;
    std::shared_ptr<LoopbackWire> wire = std::make_shared<LoopbackWire>();
    NetworkManager& server = SceneObject::Create("Server").Add<NetworkManager>();
    NetworkManager& client = SceneObject::Create("Client").Add<NetworkManager>();
    Ref<PlayRoom> room;
};

TEST_F(ClientRoom, FollowsItsVariant) {
    frames.Run(20);
    EXPECT_THAT(log, ElementsAre("spawned", "load", "loaded", "ready"));
    EXPECT_THAT(Open(), ElementsAre("Waiting"));
    EXPECT_GT(Copy().applied, 0);

    // The newer request wins, and only it is reported.
    log.clear();
    room->roomVariantIndex.Set(1);
    frames.Run(3);
    // Set while the first map is still loading, so that load is given up without "loaded" or
    // "failed". "ready" is not repeated, as it belongs to the entry into the room.
    room->roomVariantIndex.Set(2);
    frames.Run(20);
    EXPECT_THAT(log, ElementsAre("load", "load", "loaded"));
    EXPECT_THAT(Open(), ElementsAre("Second map"));
    EXPECT_TRUE(Copy().IsClientSceneReady());
}

TEST_F(ClientRoom, SaysWhenItCantBeShown) {
    frames.Run(20);
    // There is no scene for 4 and -1, so the old one stays open. 3 loads a scene without a stage
    // and 1 a stage that throws; by then the old scene is gone, the new one is closed again, and
    // nothing is left.
    for (auto [variant, open] : {std::pair{4, "Waiting"}, {-1, "Waiting"}, {3, ""}, {1, ""}}) {
        StageRoom::fails = variant == 1;
        log.clear();
        room->roomVariantIndex.Set(variant);
        frames.Run(20);
        EXPECT_THAT(log, ElementsAre("load", "failed"));
        // Both branches of the conditional need one type, hence the explicit Matcher.
        EXPECT_THAT(Open(), *open ? testing::Matcher<std::vector<std::string>>(ElementsAre(open)) : IsEmpty());
        EXPECT_FALSE(Copy().IsClientSceneReady());
    }
    StageRoom::fails = false;
    // A failure is not final: the next valid variant is shown as usual.
    room->roomVariantIndex.Set(2);
    frames.Run(20);
    log.clear();
    Copy().cannotApply = true;
    // Applying fails after the scene was loaded, so no "load" precedes the report. It comes once,
    // however many frames pass.
    frames.Run(5);
    EXPECT_THAT(log, ElementsAre("failed"));
}

TEST_F(ClientRoom, LeavesNothingBehindUnlessItShould) {
    frames.Run(3);  // in the middle of the load
    // Hidden before the scene is complete. The load that is under way must not leave a scene
    // behind when it ends.
    room->Hide(1);
    frames.Run(20);
    EXPECT_THAT(Open(), IsEmpty());
    EXPECT_EQ(log.back(), "left");
    EXPECT_FALSE(NetworkRoom::WeaponObjectRoom());

    room->Show(1);
    frames.Run(20);
    // Has to come before the shutdown. Without it the scene would be closed together with the
    // room, as in the first half of this test.
    NetworkRoom::KeepSceneOnNextDespawn();
    client.Shutdown();
    frames.Run(20);
    EXPECT_THAT(Open(), ElementsAre("Waiting"));
    // Any state but None, so that the reset by the release can be seen below.
    GameShoteorStatus::SetState(ShooterModeStatus::GameRun);
    // The task is kept in a variable because the release needs frames to finish.
    auto release = NetworkRoom::ReleaseDetachedScene();
    frames.Run(5);
    EXPECT_TRUE(release.IsDone());
    EXPECT_THAT(Open(), IsEmpty());
    EXPECT_EQ(GameShoteorStatus::State(), ShooterModeStatus::None);
}

}  // namespace
