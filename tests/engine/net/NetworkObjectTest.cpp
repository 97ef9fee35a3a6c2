// Networked objects on a server and its clients, all in one process.
#include "tests/engine/net/Room.h"

using namespace engine;
using namespace engine::test;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Follows networked objects from spawn to despawn on a server with two clients, who connect in a
// fixed order and so have the ids 1 (Anna) and 2 (Boris). A test changes the server's room or a
// client's replica, lets frames pass, and compares logs and variables on the other sides. A
// spawned room is seen by no client until it is shown, so tests show it and settle before they
// touch a replica. The last two tests use no fixture: one reads the raw bytes of a change message,
// the other uses fields that belong to no object.
class NetworkObject : public testing::Test {
protected:
    NetworkObject() {
        server.manager.StartServer();
        // The order of these two starts decides the ids that the tests write as plain numbers.
        anna.manager.StartClient();
        boris.manager.StartClient();
        frames.Run(3);
    }

    // Spawns on the server only, with the server as owner unless told otherwise. The reference
    // turns null once the room is destroyed, which tests use to see it go.
    Ref<Room> Spawn(ClientId owner = ServerClientId) {
        Ref<Room> room = roomTemplate.Instantiate().Get<Room>();
        server.manager.Spawn(*room, owner);
        return room;
    }

    /// Long enough for a network tick and a round trip.
    void Settle() { frames.Run(6); }

    Frames frames;
    LogRecorder log;
    std::shared_ptr<LoopbackWire> wire = std::make_shared<LoopbackWire>();
    Peer server{wire}, anna{wire}, boris{wire};
};

TEST_F(NetworkObject, IsSeenByThoseWhoAreShownIt) {
    ASSERT_THAT(server.manager.ConnectedClients(), ElementsAre(1, 2));
    Ref<Room> room = roomTemplate.Instantiate().Get<Room>();
    room->players.Set(3);  // writable before the spawn
    server.manager.Spawn(*room);
    room->destroyed.Add(7);
    Settle();
    EXPECT_FALSE(anna.Copy()) << "spawned visible to nobody";

    // The second Show and the one for a client that does not exist change nothing: Anna's log
    // below holds a single spawn.
    room->Show(1);
    room->Show(1);
    room->Show(99);
    // Set after the Show but in the same frame. The replica still spawns with 3, as its log says,
    // and receives 4 as a change.
    room->players.Set(4);
    Settle();
    ASSERT_TRUE(anna.Copy());
    EXPECT_FALSE(boris.Copy());
    EXPECT_THAT(anna.Copy()->log, ElementsAre("spawn 3"));
    EXPECT_EQ(anna.Copy()->players.Value(), 4);

    room->Show(2);  // a late joiner gets the current values, and no events
    Settle();
    EXPECT_THAT(boris.Copy()->log, ElementsAre("spawn 4"));
    EXPECT_THAT(std::vector(boris.Copy()->destroyed.begin(), boris.Copy()->destroyed.end()), ElementsAre(7));

    // Held from before the Hide, so that the check below sees this very replica go.
    Ref<Room> annas = anna.Copy();
    room->Hide(1);
    room->Hide(1);
    room->players.Set(5);
    Settle();
    EXPECT_FALSE(annas);
    EXPECT_EQ(boris.Copy()->players.Value(), 5);

    // By default the server's own object is destroyed too, not just the replicas.
    room->Despawn();
    Settle();
    EXPECT_FALSE(boris.Copy());
    EXPECT_FALSE(room);
}

TEST_F(NetworkObject, MayOutliveItsDespawnButNotItsSceneObject) {
    Ref<Room> room = Spawn();
    room->Show(1);
    Settle();
    // With false only the replicas go, and the server's object is kept.
    room->Despawn(false);
    Settle();
    EXPECT_FALSE(anna.Copy());
    ASSERT_TRUE(room) << "it stays, and can be spawned again";
    server.manager.Spawn(*room);
    room->Show(1);
    Settle();
    EXPECT_TRUE(anna.Copy());

    // Destroyed without a Despawn, which must still take the replicas away.
    room->Object().Destroy();
    Settle();
    EXPECT_FALSE(anna.Copy());
}

TEST_F(NetworkObject, VariablesRaiseEventsAtTheWriterAndAtReaders) {
    Ref<Room> room = Spawn();
    room->Show(1);
    Settle();
    std::vector<std::string> heard;
    // The name is captured by value because the handlers outlive this call. The list is captured
    // by reference and belongs to the test.
    auto listen = [&](std::string who, Room& room) {
        room.players.Changed().SubscribeForever([&heard, who](int32_t previous, int32_t current) {
            heard.push_back(fmt::format("{} {}->{}", who, previous, current));
        });
        room.card.Changed().SubscribeForever([&heard, who](const auto& previous, const auto& current) {
            // Writes -1 for no card before the change. The new value is not checked for null, so a
            // test that clears the card cannot use this handler.
            heard.push_back(fmt::format("{} {}->{}", who, previous ? previous->skin : -1, current->skin));
        });
    };
    listen("server", *room);
    listen("anna", *anna.Copy());

    room->players.Set(0);
    EXPECT_THAT(heard, IsEmpty()) << "an equal value changes nothing";
    room->players.Set(1);
    // The writer's event is raised within Set, the reader's only after the change has travelled.
    EXPECT_THAT(heard, ElementsAre("server 0->1"));
    Settle();
    EXPECT_THAT(heard, ElementsAre("server 0->1", "anna 0->1"));

    heard.clear();
    room->card.Set(Card{"Anna", 1});
    Settle();
    // Edits the value in place, yet the event still has to report the old one, as in "server
    // 1->2".
    room->card.Edit([](auto& card) { card->skin = 2; });
    Settle();
    EXPECT_THAT(heard, ElementsAre("server -1->1", "anna -1->1", "server 1->2", "anna 1->2"));
    EXPECT_EQ(anna.Copy()->card.Value(), (Card{"Anna", 2}));

    // A handler may write again; every peer ends with the last value and is notified of each.
    heard.clear();
    // Subscribed after the recording handler, which therefore notes 1->5 before the inner Set
    // raises 5->6. The inner call comes back here with 6 and stops.
    room->players.Changed().SubscribeForever([&](int32_t, int32_t current) {
        if (current == 5) room->players.Set(6);
    });
    room->players.Set(5);
    EXPECT_THAT(heard, ElementsAre("server 1->5", "server 5->6"));
    Settle();
    EXPECT_EQ(anna.Copy()->players.Value(), 6);
}

TEST_F(NetworkObject, OwnersWriteTheirOwnVariablesAndNobodyElses) {
    Ref<Room> room = Spawn(1);
    room->Show(1);
    room->Show(2);
    Settle();
    ASSERT_TRUE(anna.Copy()->IsOwner());
    ASSERT_FALSE(boris.Copy()->IsOwner());

    int echoes = 0;
    anna.Copy()->position.Set({1, 2, 3});
    // Subscribed after the Set, so it would count only a change that the server sends back to its
    // writer.
    anna.Copy()->position.Changed().SubscribeForever([&](auto&, auto&) { ++echoes; });
    anna.Copy()->weapons.Add(41);
    anna.Copy()->weapons.Add(42);
    Settle();
    // The server and Boris must both have Anna's values: what an owner writes reaches the other
    // clients through the server.
    for (const Room* copy : {&*room, &*boris.Copy()}) {
        EXPECT_EQ(copy->position.Value(), Vector3(1, 2, 3));
        EXPECT_THAT(std::vector(copy->weapons.begin(), copy->weapons.end()), ElementsAre(41, 42));
    }
    EXPECT_EQ(echoes, 0);

    // Three writes that are refused: by a client that is not the owner, by the owner to a server
    // variable, and by the server to an owner variable. They leave a log line and no change.
    boris.Copy()->position.Set(One);
    anna.Copy()->players.Set(9);
    room->position.Set(One);
    EXPECT_TRUE(log.Contains("Room.position is written by the owner only"));
    EXPECT_TRUE(log.Contains("Room.players is written by the server only"));
    Settle();
    EXPECT_EQ(room->position.Value(), Vector3(1, 2, 3));
    EXPECT_EQ(room->players.Value(), 0);

    room->ChangeOwner(2);
    // Boris's replica has to learn of its new owner first, or his write would be refused like the
    // one before.
    Settle();
    boris.Copy()->position.Set(One);
    Settle();
    EXPECT_EQ(anna.Copy()->position.Value(), One);
}

TEST_F(NetworkObject, ListsReportEachChangeInOrder) {
    Ref<Room> room = Spawn();
    // Added before and after the Show, and both before the handlers below are subscribed, so
    // neither is among the recorded changes.
    room->destroyed.Add(1);
    room->Show(1);
    room->destroyed.Add(2);
    Settle();
    std::vector<std::string> heard;
    // Gives "kind:index:value:previous". From the expected list, the kinds are 0 for Add, 1 for
    // Insert, 2 for RemoveAt, 3 for Set and 4 for Clear.
    auto text = [](const ListChange<int32_t>& change) {
        return fmt::format("{}:{}:{}:{}", int(change.kind), change.index, change.value, change.previous);
    };
    std::vector<std::string> written;
    room->destroyed.Changed().SubscribeForever([&](auto& change) { written.push_back(text(change)); });
    anna.Copy()->destroyed.Changed().SubscribeForever([&](auto& change) { heard.push_back(text(change)); });

    // Traced from {1, 2}: the insert gives {5, 1, 2}, the Set gives {5, 6, 2}, the same Set again
    // reports nothing, and the removal leaves {5, 6}.
    room->destroyed.Insert(0, 5);
    room->destroyed.Set(1, 6);
    room->destroyed.Set(1, 6);
    room->destroyed.RemoveAt(2);
    // The list now has two elements, so index 2 is out of range. The call throws and reports no
    // change.
    EXPECT_THROW(room->destroyed.RemoveAt(2), std::out_of_range);
    Settle();
    EXPECT_THAT(std::vector(anna.Copy()->destroyed.begin(), anna.Copy()->destroyed.end()), ElementsAre(5, 6));
    room->destroyed.Clear();
    for (int i = 0; i < 4; ++i) room->destroyed.Add(i);
    Settle();
    EXPECT_THAT(heard,
                ElementsAre("1:0:5:0", "3:1:6:1", "2:2:2:0", "4:0:0:0", "0:0:0:0", "0:1:1:0", "0:2:2:0", "0:3:3:0"));
    // The reader must see the same steps as the writer, not just the same result.
    EXPECT_EQ(written, heard);

    heard.clear();
    // A hundred changes of one element cost more than the four elements, so the list is sent
    // whole. The reader sees a Clear and four Adds, the second with the last value, 10 + 99 = 109.
    for (int i = 0; i < 100; ++i) room->destroyed.Set(1, 10 + i);
    Settle();
    EXPECT_THAT(heard, ElementsAre("4:0:0:0", "0:0:0:0", "0:1:109:0", "0:2:2:0", "0:3:3:0")) << "all of it is shorter";
}

TEST_F(NetworkObject, CallsReachTheirTargets) {
    Ref<Room> room = Spawn(1), other = Spawn();
    room->Show(1);
    room->Show(2);
    other->Show(3);
    Settle();
    // A negative number and text outside ASCII, so that the encoding of both is covered on the
    // way.
    anna.Copy()->SayServerRpc(-70000, "Привет 🎈");
    // Boris is not the owner, so this call is refused while Anna's same call below goes through.
    boris.Copy()->OwnServerRpc();
    anna.Copy()->OwnServerRpc();
    // A call meant for clients, sent by a client: refused, and missing from the logs below.
    anna.Copy()->HearClientRpc("");
    // Passes her replica, which must arrive as the server's own room and not as the object of
    // another peer.
    anna.Copy()->PointServerRpc(anna.Copy());
    Settle();
    EXPECT_THAT(room->log, ElementsAre("spawn 0", "1 says -70000 Привет 🎈", "own", "pointed"));
    EXPECT_EQ(room->pointed, room);
    EXPECT_TRUE(log.Contains("Call 12 of Room is refused: only the owner may send it"));
    EXPECT_TRUE(log.Contains("Call 21 of Room is refused: only the server may send it"));

    // Anna owns the room, so she hears "all" and "owner"; Boris hears "all", the one addressed to
    // client 2, and "others".
    room->HearClientRpc("all");
    room->HearClientRpc.To(2, "one");
    room->HearClientRpc.ToOwner("owner");
    room->HearClientRpc.ToAllButOwner("others");
    Settle();
    EXPECT_THAT(anna.Copy()->log, ElementsAre("spawn 0", "hears all", "hears owner"));
    EXPECT_THAT(boris.Copy()->log, ElementsAre("spawn 0", "hears all", "hears one", "hears others"));

    Room& unspawned = *roomTemplate.Instantiate().Get<Room>();
    // Leaves a log line instead of throwing.
    unspawned.SayServerRpc(1, "");
    EXPECT_TRUE(log.Contains("is refused: the object is not spawned"));
}

TEST_F(NetworkObject, EverythingArrivesInTheOrderOfTheCode) {
    Ref<Room> room = Spawn();
    room->Show(1);
    Settle();
    std::vector<std::string> heard;
    // Writes into the replica's own log, where calls are noted too, so both kinds of message end
    // up in one sequence.
    anna.Copy()->players.Changed().SubscribeForever(
        [&, copy = anna.Copy()](int32_t, int32_t now) { copy->log.push_back(std::to_string(now)); });
    // The two values must not be merged into the last one: "a" has to find 1, and "b" has to find
    // 2.
    room->players.Set(1);
    room->HearClientRpc("a");
    room->players.Set(2);
    room->HearClientRpc("b");
    Settle();
    EXPECT_THAT(anna.Copy()->log, ElementsAre("spawn 0", "1", "hears a", "2", "hears b"));
}

TEST_F(NetworkObject, GoesWithItsOwner) {
    Ref<Room> annas = Spawn(1), boriss = Spawn(2);
    std::vector<std::string> seen;
    // The leaving client's objects are still spawned while the server's handlers run, so a handler
    // can read them one last time.
    server.manager.ClientDisconnected().SubscribeForever(
        [&](ClientId client) { seen.push_back(fmt::format("{} left, spawned {}", client, annas->IsSpawned())); });
    anna.manager.Shutdown();
    frames.Run(1);
    frames.Run(1);
    EXPECT_THAT(seen, ElementsAre("1 left, spawned true"));
    // The room was shown to nobody, so it goes because of its owner alone, and the one that Boris
    // owns stays.
    EXPECT_FALSE(annas);
    EXPECT_TRUE(boriss);
    EXPECT_THAT(server.manager.ConnectedClients(), ElementsAre(2));
}

TEST_F(NetworkObject, EndsAClientThatFloodsTheServer) {
    Ref<Room> room = Spawn();
    room->Show(1);
    room->Show(2);
    Settle();
    server.manager.mostMessagesPerSecond = 20;
    // Sends 45 messages, more than the limit of 20, but spread over three seconds with 15 in each.
    for (int second = 0; second < 3; ++second) {
        for (int i = 0; i < 15; ++i) anna.Copy()->SayServerRpc(i, "");
        frames.Run(1, 1);
    }
    EXPECT_THAT(server.manager.ConnectedClients(), ElementsAre(1, 2)) << "so much is allowed in each second";
    room->log.clear();
    // All in one frame, so the limit is passed by far. At most 20 * 10 = 200 of them may reach the
    // room.
    for (int i = 0; i < 1000; ++i) anna.Copy()->SayServerRpc(i, "");
    boris.Copy()->SayServerRpc(7, "still here");
    frames.Run(2);
    EXPECT_THAT(server.manager.ConnectedClients(), ElementsAre(2));
    EXPECT_LE(room->log.size(), 200u) << "those of ten seconds, as after a standstill";
    // Boris's call was sent after the flood and is still carried out.
    EXPECT_EQ(room->log.back(), "2 says 7 still here");
}

// The fields of a derived class come before those of its bases on the wire, each class' own as declared.
TEST(NetworkFields, AreOrderedFromTheDerivedClassDown) {
    auto wire = std::make_shared<LoopbackWire>();
    Frames frames;
    Peer server{wire};
    static const Template duelTemplate("Duel", [](SceneObject& root) { root.Add<DuelRoom>(); });
    // Replaces the list that the peer starts with. It must happen before the start and before the
    // recording client copies the configuration.
    server.manager.config.templates = {&duelTemplate};
    server.manager.StartServer();
    RecordingClient client(wire, server.manager.config);
    frames.Run(2);
    Ref<DuelRoom> duel = duelTemplate.Instantiate().Get<DuelRoom>();
    server.manager.Spawn(*duel);
    duel->Show(1);
    frames.Run(3);
    client.Update();
    // Drops what came with joining and spawning, so that only the three writes below are compared.
    client.changes.clear();
    // Written in the reverse of the wire order, which shows that the fields' order counts and not
    // that of the writes.
    duel->players.Set(3);
    duel->rating.Add(5);
    duel->round.Set(7);
    frames.Run(3);
    client.Update();
    // Object, field 0: round; field 1: rating with one change; field 2: players.
    EXPECT_THAT(client.changes, ElementsAre(ElementsAre(1, 0, 7, 1, 1, 0, 0, 5, 0, 0, 0, 2, 3, 0, 0, 0)));
}

TEST(NetworkFields, WorkWithoutANetwork) {
    NetworkVariable<std::optional<Card>> card;
    NetworkList<int32_t> list;
    int changes = 0;
    card.Changed().SubscribeForever([&](auto&, auto&) { ++changes; });
    EXPECT_FALSE(card.Value());
    card.Set(Card{"Anna"});
    // Equal to the value already set, compared by content, so the count stays at 1.
    card.Set(Card{"Anna"});
    list.Add(1);
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(list.Count(), 1u);
}

}  // namespace
