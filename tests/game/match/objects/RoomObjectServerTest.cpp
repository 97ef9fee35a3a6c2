// The server's side of room objects, against clients that also send invalid calls.
#include "content/weapons/WeaponCatalogue.h"
#include "game/match/players/PlayerNetworkShooter.h"
#include "game/match/players/WeaponLimits.h"
#include "game/match/rooms/NetworkRoom.h"
#include "tests/game/match/support/ServerTest.h"

using namespace engine;
using State = RoomWeaponObjectState;
using Vectors = std::vector<Vector3>;
using testing::ElementsAre;
using testing::IsEmpty;
using enum WeaponKey;

namespace {

// Runs a real server with ann and ben as clients in room "a". A test sends calls as a client
// would, then asks with Heard what another client received, or with Replay what the room still
// holds. The server drops an invalid call without an answer, so tests prove a refusal by an empty
// Heard or an unchanged Replay.
class RoomObjects : public ServerTest {
protected:
    RoomObjects() {
        WeaponCatalogue::Register();
        // The limits are built from the catalogue's items, so Register has to come first. Both run
        // again for each test, which also undoes the emptied limits that one test leaves behind.
        WeaponLimits::Apply(WeaponCatalogue::Items(), "");
        StartServer();
        for (auto* client : {&ann, &ben}) Join(*client, "a");
        room = RoomManager::Instance().FindRoom("a")->roomInstance();
    }

    void Join(std::optional<Client>& client, std::string roomId) {
        // Replaces whoever was in this optional, so the same variable can serve for one new joiner
        // after another. The frames that follow let the connection come about before the server's
        // player is looked up.
        client.emplace(wire, network.config);
        frames.Run(3);
        client->Update();
        PlayerOf(*client)->ServerEnterRoom({.Mode = GameModeType::Polygon, .RoomId = roomId, .Capacity = 9});
        Carry(*client, {Grenade, JumpPadPlacer, PortalGun, Bow});
    }
    // Rewrites the loadout as changes sent by the client: a clear, then one add for each slot. The
    // frame at the end lets the server apply them, because a launch with a weapon that isn't
    // carried is dropped.
    void Carry(Client& client, const std::vector<WeaponKey>& weapons) {
        constexpr uint8_t loadout = 9, one = 1;
        NetworkBehaviour& shooter = *MultiplayerManager::TryGetPlayerShooter(client.id);
        client.Change(shooter, loadout, one, ListChangeKind::Clear);
        for (uint8_t slot = 0; const WeaponKey weapon : weapons) {
            client.Change(shooter, loadout, one, ListChangeKind::Add, slot++, NetworkWeaponId{weapon});
        }
        frames.Run(1);
    }

    /// Its id is the weapon's number.
    RoomWeaponProfile Profile(WeaponKey weapon) const {
        // The owner is wrong on purpose: the server has to put the sender's id in its place. Needs
        // limits for the weapon, since their balance text becomes the config.
        return {.owner = 77,
                .id = uint32_t(weapon),
                .epoch = epoch,
                .weapon = weapon,
                .skin = "Standard",
                .config = WeaponLimits::Of(weapon)->balance};
    }
    // type_identity_t keeps the arguments out of deduction, so the types come from the call alone
    // and braced lists such as {One} convert to them.
    template <class... Args>
    void Send(Client& client, ServerCall<Args...>& call, std::type_identity_t<Args>... arguments) {
        client.Call(*room, call.Id(), arguments...);
    }
    // The profile goes first, because an object refers to it by id, here the weapon's number, and
    // is dropped without it. Launching again with the same profile is harmless: the others don't
    // receive it twice.
    void Launch(Client& client, WeaponKey weapon, uint32_t index, Vectors creation = {Zero, Up}, uint32_t group = 1) {
        Send(client, room->RegisterWeaponProfileServerRpc, Profile(weapon), variant);
        Send(client, room->RegisterWeaponObjectServerRpc, uint32_t(weapon), index, 1, creation, {}, variant, epoch,
             group);
    }
    // The slot, 0 or 1, travels in x of the fourth vector and tells which of the owner's two
    // portals this is.
    void OpenPortal(uint32_t index, float slot) {
        Launch(*ann, PortalGun, index, {Zero, One, Up, {slot, 10000002, 0}});
        Send(*ann, room->ActivateRoomPortalServerRpc, index, 0, 1);
    }

    /// The first argument of each such call that the client has received since the last query.
    template <class First, class... Args>
    std::vector<First> Heard(Client& client, ClientCall<First, Args...>& call) {
        frames.Run(3);
        client.Update();
        std::vector<First> heard;
        // The predicate both reads and selects, which works because it is applied exactly once to
        // each element. Calls of other kinds stay queued for a later query, so the order in which
        // a test asks for them doesn't matter.
        std::erase_if(client.calls, [&](const auto& received) {
            if (received.id == call.Id()) NetworkSerializer::Reading(received.arguments).Argument(heard.emplace_back());
            return received.id == call.Id();
        });
        return heard;
    }
    /// What a late joiner receives.
    std::vector<State> Replay() {
        // Each replay is asked for by a newly joined client, so nothing it heard earlier can mix
        // in.
        Join(late, "a");
        Send(*late, room->RequestWeaponObjectsServerRpc, room->roomVariantIndex.Value(), room->WeaponObjectEpoch());
        return Heard(*late, room->ReceiveWeaponObjectClientRpc);
    }
    static std::vector<uint32_t> Projectiles(const std::vector<State>& states) {
        std::vector<uint32_t> indices;
        for (const State& state : states) indices.push_back(state.projectileIndex);
        return indices;
    }

    std::optional<Client> ann, ben, late;
    Ref<NetworkRoom> room;
    // Of the place where they attack
    int32_t variant = 0;
    // Has to match the room's own count, or the launches are dropped as belonging to another map
    // or round. A test that changes the map must read it again.
    uint32_t epoch = 1;
};

TEST_F(RoomObjects, AreRelayedAndReplayedAsTheyStand) {
    Launch(*ann, Grenade, 5);
    const auto created = Heard(*ben, room->ReceiveWeaponObjectClientRpc);
    ASSERT_THAT(Projectiles(created), ElementsAre(5));
    EXPECT_EQ(created[0].owner, ann->id) << "whoever the profile names";

    // Only a version above the last one is relayed: the first 1 passes, the repeated 1 and the 0
    // are dropped.
    for (uint32_t version : {1, 1, 0}) Send(*ann, room->UpdateWeaponEventServerRpc, 5, {One}, version, 0, 1);
    EXPECT_EQ(Heard(*ben, room->ReceiveWeaponEventClientRpc).size(), 1u);
    // Has the same event version as the event already stored, so its position is taken but its
    // event {Zero} doesn't replace {One}.
    State snapshot{.eventVersion = 1, .weapon = Grenade, .event = {Zero}, .position = Up, .hasSnapshot = true};
    Send(*ann, room->UpdateWeaponObjectServerRpc, 5, snapshot, 0, 1);
    // Now the event version lies behind the stored one, so the whole snapshot is stale and the
    // position must stay Up.
    snapshot.eventVersion = 0, snapshot.event.clear(), snapshot.position = Right;
    Send(*ann, room->UpdateWeaponObjectServerRpc, 5, snapshot, 0, 1);

    const auto replayed = Replay();
    ASSERT_EQ(replayed.size(), 1u);
    EXPECT_EQ(replayed[0].position, Up);
    EXPECT_EQ(replayed[0].event, Vectors{One});
    EXPECT_GT(replayed[0].revision, created[0].revision);

    Send(*ann, room->RemoveWeaponObjectServerRpc, 5, Grenade, 0, 1, 0);
    EXPECT_THAT(Projectiles(Heard(*ben, room->RemoveWeaponObjectClientRpc)), ElementsAre(5));
    EXPECT_THAT(Replay(), IsEmpty());
    EXPECT_EQ(Heard(*late, room->ReceiveWeaponProfileClientRpc).size(), 1u) << "for the next throw";
}

TEST_F(RoomObjects, AreCorrectedWhenTheyHaveBounced) {
    Launch(*ann, Grenade, 5);
    Heard(*ben, room->ReceiveWeaponObjectClientRpc);
    State snapshot{.weapon = Grenade, .position = Up, .moving = true, .hasSnapshot = true};
    // Sends one snapshot of the flight and returns the corrections ben gets for it. Snapshots are
    // normally kept for late joiners without being relayed.
    const auto heard = [&](const Vector3& velocity, const Vector3& spin) {
        snapshot.velocity = velocity, snapshot.angularVelocity = spin;
        Send(*ann, room->UpdateWeaponObjectServerRpc, 5, snapshot, 0, 1);
        return Heard(*ben, room->ReceiveWeaponObjectClientRpc);
    };
    EXPECT_THAT(heard({0, 3, 15}, Zero), IsEmpty()) << "it flies";
    // Along z the velocity turns from 15 to -4, which free flight can't do. The next one changes y
    // by -11 but z by only 0.5, which is a fall and needs no correction.
    const auto bounced = heard({0, 2, -4}, Right);
    ASSERT_THAT(Projectiles(bounced), ElementsAre(5));
    EXPECT_EQ(bounced[0].position, Up);
    EXPECT_THAT(heard({0, -9, -3.5f}, Right), IsEmpty()) << "it falls";

    // Starts at 1 for the bounce above. The velocity is then reversed 50 times, but only 7 more
    // corrections go out, so a jittering object can't flood the others.
    size_t corrections = 1;
    for (int i = 0; i < 50; ++i) corrections += heard(i % 2 ? Forward : -Forward, Right).size();
    EXPECT_EQ(corrections, 8u);
    Launch(*ann, Grenade, 6);
    Send(*ann, room->UpdateWeaponEventServerRpc, 6, {One}, 1, 0, 1);
    Heard(*ben, room->ReceiveWeaponObjectClientRpc);
    snapshot.eventVersion = 1, snapshot.event = {One};
    Send(*ann, room->UpdateWeaponObjectServerRpc, 6, snapshot, 0, 1);
    EXPECT_THAT(Heard(*ben, room->ReceiveWeaponObjectClientRpc), IsEmpty()) << "it has exploded";
}

TEST_F(RoomObjects, NumberPadsAndPortalsAndKeepOneInEachPlace) {
    // Both pads share group 7, so the second replaces the first and the group is confirmed once.
    // Of the portals, 5 takes slot 0 from 3 while 4 keeps slot 1, which leaves 5, 4 and 2.
    Launch(*ann, JumpPadPlacer, 1, {Forward, Zero, Up, {100, 0, 0}}, 7);
    Launch(*ann, JumpPadPlacer, 2, {Forward, One, Up, {100, 0, 0}}, 7);
    OpenPortal(3, 0);
    OpenPortal(4, 1);
    OpenPortal(5, 0);
    EXPECT_THAT(Heard(*ann, room->ConfirmRoomInteractableIndexClientRpc), ElementsAre(7, 1)) << "once for each group";
    EXPECT_THAT(Heard(*ben, room->ConfirmRoomInteractableIndexClientRpc), IsEmpty());

    frames.Skip(60);
    const auto placed = Replay();
    ASSERT_THAT(Projectiles(placed), ElementsAre(5, 4, 2));
    // The server puts its own numbers in place of the 100 and 10000002 that the client sent. They
    // are floats, and near 1'000'000'000 neighbouring floats are 64 apart, so 128 is two steps and
    // is held exactly.
    EXPECT_EQ(placed[2].creation[3].x, 1'000'000'000.f);
    EXPECT_EQ(placed[0].creation[3].y, 1'000'000'128.f);

    // Index 0 with a group removes by group instead of by object. Group 1 holds the portals, so
    // both go, while the pad in group 7 stays.
    Send(*ann, room->RemoveWeaponObjectServerRpc, 0, JumpPadPlacer, 0, 1, 1);
    Send(*ann, room->RemoveWeaponObjectServerRpc, 0, PortalGun, 0, 1, 1);
    EXPECT_THAT(Projectiles(Replay()), ElementsAre(2)) << "the pad is of another group";
}

TEST_F(RoomObjects, EndWithTheirTimeTheirOwnerAndTheirMap) {
    for (uint32_t index : {1, 2, 3}) Launch(*ann, Grenade, index);
    Launch(*ben, Grenade, 4);
    const auto rest = [&](Client& client, uint32_t index, float lifetime) {
        Send(client, room->UpdateWeaponObjectServerRpc, index,
             {.weapon = Grenade, .hasSnapshot = true, .remainingLifetime = lifetime}, 0, 1);
    };
    // Object 1 may last 5 more, and -1 sets no end for 3 and 4. Object 2 gets no snapshot at all,
    // so it falls to the server's own time limit.
    rest(*ann, 1, 5), rest(*ann, 3, -1), rest(*ben, 4, -1);
    // The snapshots have to reach the server before the clock jumps, or the lifetime of 5 wouldn't
    // be known yet.
    frames.Run(2);
    frames.Skip(6);
    EXPECT_THAT(Projectiles(Heard(*ben, room->RemoveWeaponObjectClientRpc)), ElementsAre(1));
    frames.Skip(25);
    EXPECT_THAT(Projectiles(Heard(*ben, room->RemoveWeaponObjectClientRpc)), ElementsAre(2)) << "never heard of again";

    network.DisconnectClient(ann->id);
    EXPECT_THAT(Heard(*ben, room->RemoveOwnerWeaponObjectsClientRpc), ElementsAre(ann->id));
    EXPECT_THAT(Projectiles(Replay()), ElementsAre(4));
    room->roomVariantIndex.Set(1);
    // Still names variant 0 and epoch 1, so it is dropped. Object 4 went with the old map, which
    // leaves nothing to replay.
    Launch(*ben, Grenade, 5);
    EXPECT_THAT(Replay(), IsEmpty());
}

TEST_F(RoomObjects, DropWhatIsForgedAndTheOthersPlayOn) {
    std::optional<Client> stranger, cheat;
    Join(stranger, "b");
    Join(cheat, "a");
    Launch(*ann, Grenade, 1);
    // Empties what ben got from the valid launch, so that anything he hears below comes from a
    // call that should have been dropped.
    Heard(*ben, room->ReceiveWeaponObjectClientRpc);
    Heard(*ben, room->ReceiveWeaponProfileClientRpc);

    // The stranger is in room "b" but addresses the object of room "a", so membership has to be
    // checked for each call.
    Launch(*stranger, Grenade, 2);
    RoomWeaponProfile deep = Profile(Grenade);
    // Valid brackets nested 100'000 deep, which must be refused before a recursive parser runs out
    // of stack. The object after it names this refused profile and has to fail too.
    deep.config = std::string(100'000, '[');
    Send(*cheat, room->RegisterWeaponProfileServerRpc, deep, 0);
    Send(*cheat, room->RegisterWeaponObjectServerRpc, uint32_t(Grenade), 2, 1, {Zero, Up}, {}, 0, 1, 1);
    // Object 1 belongs to ann, so another player can neither raise its event nor remove it.
    Send(*cheat, room->UpdateWeaponEventServerRpc, 1, {One}, 1, 0, 1);
    Send(*cheat, room->RemoveWeaponObjectServerRpc, 1, Grenade, 0, 1, 0);
    // Three launches that ann herself may not make: an index already in use, a creation with one
    // vector too few, and group 0.
    Launch(*ann, Grenade, 1);
    Launch(*ann, Grenade, 2, {Zero});
    Launch(*ann, Grenade, 2, {Zero, Up}, 0);
    // Once the wrong variant with the right epoch, once the reverse: each has to match by itself.
    for (auto [variant, epoch] : {std::pair{1, 1u}, {0, 2u}}) {
        Send(*ann, room->RegisterWeaponObjectServerRpc, uint32_t(Grenade), 2, 1, {Zero, Up}, {}, variant, epoch, 1);
        Send(*ann, room->UpdateWeaponEventServerRpc, 1, {One}, 1, variant, epoch);
        Send(*ann, room->RemoveWeaponObjectServerRpc, 1, Grenade, variant, epoch, 0);
    }
    Send(*ann, room->UpdateWeaponEventServerRpc, 1, {}, 1, 0, 1);
    Send(*ann, room->ActivateRoomPortalServerRpc, 1, 0, 1);
    // An array that announces 2^31 - 1 vectors.
    cheat->Call(*room, room->UpdateWeaponEventServerRpc.Id(), 1u, true, std::bit_cast<float>(0x7FFFFFFF));

    EXPECT_THAT(Heard(*ben, room->ReceiveWeaponProfileClientRpc), IsEmpty());
    EXPECT_THAT(Heard(*ben, room->ReceiveWeaponObjectClientRpc), IsEmpty());
    EXPECT_THAT(Heard(*ben, room->ReceiveWeaponEventClientRpc), IsEmpty());
    EXPECT_THAT(Heard(*ben, room->RemoveWeaponObjectClientRpc), IsEmpty());
    // Index 2 is still free because the refused launches left nothing behind, and the room still
    // works after the malformed array.
    Launch(*ann, Grenade, 2);
    EXPECT_THAT(Projectiles(Replay()), ElementsAre(1, 2));
}

TEST_F(RoomObjects, BurstOnceWithTheFlamesOfTheBalanceAndComeFromTheHand) {
    // Neither weapon is in the loadout that Join gave her, so both launches are dropped. After
    // Carry the same indices are accepted.
    Launch(*ann, FlashGrenade, 1);
    Launch(*ann, Molotov, 2);
    EXPECT_THAT(Heard(*ben, room->ReceiveWeaponObjectClientRpc), IsEmpty());
    Carry(*ann, {FlashGrenade, Molotov, SubspaceTripmine});
    Launch(*ann, FlashGrenade, 1);
    Launch(*ann, Molotov, 2);
    Launch(*ann, SubspaceTripmine, 3, {Zero, Up, Zero});
    EXPECT_EQ(Heard(*ben, room->ReceiveWeaponObjectClientRpc).size(), 3u);

    // A Molotov profile may name up to 256 flames, but here the count comes from the balance: 256
    // are refused, while the 12 sent further down pass.
    Send(*ann, room->UpdateWeaponEventServerRpc, 2, Vectors(1 + 256, Up), 1, 0, 1);
    Send(*ann, room->UpdateWeaponObjectServerRpc, 2,
         {.weapon = Molotov, .hasSnapshot = true, .extra = Vectors(4 * 256, Up)}, 0, 1);
    EXPECT_THAT(Replay().back().extra, IsEmpty());
    EXPECT_THAT(Heard(*ben, room->ReceiveWeaponEventClientRpc), IsEmpty());
    // Eight rising versions, so none is dropped as stale. The grenade and the Molotov still burst
    // once each and the mine gets two events, 4 of 24 in all.
    for (uint32_t version = 1; version < 9; ++version) {
        Send(*ann, room->UpdateWeaponEventServerRpc, 1, {Zero}, version, 0, 1);
        Send(*ann, room->UpdateWeaponEventServerRpc, 2, Vectors(1 + 12, Up), version, 0, 1);
        Send(*ann, room->UpdateWeaponEventServerRpc, 3, {Zero, Zero}, version, 0, 1);
    }
    EXPECT_EQ(Heard(*ben, room->ReceiveWeaponEventClientRpc).size(), 1u + 1 + 2) << "a mine locks first";
}

TEST_F(RoomObjects, AreBoundedForEachOwner) {
    Carry(*ann, {Grenade, SubspaceTripmine});
    const auto launch = [&](WeaponKey weapon, uint32_t index, const Vectors& creation) {
        Launch(*ann, weapon, index, creation);
        Send(*ann, room->UpdateWeaponObjectServerRpc, index, {.weapon = weapon, .hasSnapshot = true}, variant, epoch);
        frames.Run(1, 0.5);
    };
    for (uint32_t index = 1; index <= 20; ++index) launch(Grenade, index, {Zero, Up});
    // Of 20 grenades the newest 16 are kept, so the oldest left is 20 - 16 + 1 = 5.
    const auto kept = Projectiles(Replay());
    EXPECT_TRUE(kept.size() == 16 && kept[0] == 5) << "the range has endless ammunition";
    // Sets the room's variant and the one the launches name in one step. The new epoch is read
    // afterwards, because the change of map raises it.
    room->roomVariantIndex.Set(variant = 1);
    epoch = room->WeaponObjectEpoch();
    for (uint32_t index = 1; index <= 6; ++index) launch(Grenade, index, {Zero, Up});
    EXPECT_THAT(Projectiles(Replay()), ElementsAre(3, 4, 5, 6)) << "twice as many as a player has";
    Heard(*ben, room->ReceiveWeaponObjectClientRpc);
    // 594 mines are launched but only 508 are relayed, so launches are also bounded in total and
    // not just by what is kept of each weapon.
    for (uint32_t index = 7; index <= 600; ++index) launch(SubspaceTripmine, index, {Zero, Up, Up});
    EXPECT_EQ(Heard(*ben, room->ReceiveWeaponObjectClientRpc).size(), 508u);

    Heard(*ben, room->ReceiveWeaponProfileClientRpc);
    // Has to be built before the limits are emptied below, as Profile reads its config from them.
    RoomWeaponProfile large = Profile(Bow);
    WeaponLimits::Apply({}, "");  // so that the owner's text is kept
    // Spaces after the JSON make it long without making it invalid. Of the ten only 8 are relayed,
    // 8 * 131072 characters or 1 MiB of text.
    large.config.resize(131072, ' ');
    for (large.id = 1; large.id <= 10; ++large.id) {
        Send(*ben, room->RegisterWeaponProfileServerRpc, large, variant);
        frames.Run(2, 0.6);
    }
    EXPECT_EQ(Heard(*ben, room->ReceiveWeaponProfileClientRpc).size(), 8u);
}

TEST_F(RoomObjects, RelayTriggersAndListWhatIsBroken) {
    // Index -1 and the epoch ahead of the room's are dropped everywhere. Index 3 is triggered
    // twice but listed once, and 1'000'000 is relayed as a trigger but is too large for the list.
    for (auto [index, epoch] : {std::pair{3, 1u}, {3, 1u}, {-1, 1u}, {4, 2u}, {1'000'000, 1u}}) {
        Send(*ann, room->AddIndexToDestructibleListServerRpc, index, epoch);
        Send(*ann, room->TriggerInteractableVoidServerRpc, index, epoch);
        Send(*ann, room->TriggerInteractableIntServerRpc, index, 9, epoch);
    }
    EXPECT_THAT(Heard(*ben, room->TriggerInteractableVoidClientRpc), ElementsAre(3, 3, 1'000'000));
    EXPECT_THAT(Heard(*ben, room->TriggerInteractableIntClientRpc), ElementsAre(3, 3, 1'000'000));
    EXPECT_THAT(std::vector(room->destructibleIndexes.begin(), room->destructibleIndexes.end()), ElementsAre(3));
}

}  // namespace
