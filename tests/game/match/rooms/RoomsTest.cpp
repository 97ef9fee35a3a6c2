// The rooms of one game server, and who sees whom in them.
#include "engine/text/EnumNames.h"
#include "game/match/players/GameModePlayer.h"
#include "game/match/rooms/NetworkRoom.h"
#include "tests/game/match/support/ServerTest.h"

using namespace engine;
using Project::Contracts::RoomPhase;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

/// Records the rooms' callbacks.
struct Bridge : IServerRoomBridge {
    int64_t NowMs() const override { return 0; }
    // One line per callback, such as "Playing 0 locked": the phase, the end time with 0 for none,
    // and a suffix when the room accepts nobody.
    void RoomStateChanged(const std::string&, RoomPhase phase, std::optional<int64_t> endsAt, bool accepting) override {
        heard.push_back(fmt::format("{} {}{}", phase, endsAt.value_or(0), accepting ? "" : " locked"));
    }
    void MatchFinished(const std::string& roomId, const MatchScoreSheet* sheet, const Places& places) override {
        heard.push_back(fmt::format("{} ends with{} sheet, {} places", roomId, sheet ? "" : "out", places.size()));
    }
    std::vector<std::string> heard;
};

class Rooms : public ServerTest {
protected:
    Rooms() { StartServer(); }

    // Without a MatchId the grant is for an open lobby; tests that need a match set it afterwards.
    // All grants carry the same PlayerId, so the tests tell players apart by their client ids.
    static RoomEntryGrant Lobby(std::string room, int32_t capacity = 2) {
        return {.Mode = GameModeType::Lobby, .RoomId = std::move(room), .Capacity = capacity, .PlayerId = 7};
    }
    bool Enter(const Client& client, const RoomEntryGrant& grant) { return PlayerOf(client)->ServerEnterRoom(grant); }
    // Null as long as the client has not entered a room, which is how a refused entry is
    // recognized.
    static Ref<GameModePlayer> ModePlayer(const Client& client) {
        for (Ref<GameModePlayer> player : Scenes::FindAll<GameModePlayer>()) {
            if (player->OwnerClientId() == client.id) return player;
        }
        return nullptr;
    }

    RoomManager& rooms = RoomManager::Instance();
};

TEST_F(Rooms, ShowTheirPlayersToEachOtherAndToNobodyElse) {
    const Client ann = Connect(), ben = Connect(), cat = Connect();
    ASSERT_TRUE(Enter(ann, Lobby("a")));
    ASSERT_TRUE(Enter(ben, Lobby("a")));
    EXPECT_FALSE(Enter(cat, Lobby("a"))) << "there are two places";
    // A player that had wrongly been created would have appeared by the end of this frame.
    frames.Run(1);
    EXPECT_FALSE(ModePlayer(cat));
    ASSERT_TRUE(Enter(cat, Lobby("b"))) << "who was refused may try another";
    EXPECT_FALSE(Enter(cat, Lobby("c"))) << "but nobody is in two";

    // Asks for each connected client in turn. Ids are given in the order of connecting, so ann is
    // 1, ben 2 and cat 3.
    auto seenBy = [&](NetworkBehaviour& object) {
        std::vector<ClientId> clients;
        for (ClientId client : network.ConnectedClients()) {
            if (object.IsVisibleTo(client)) clients.push_back(client);
        }
        return clients;
    };
    EXPECT_THAT(seenBy(*ModePlayer(ann)), ElementsAre(1, 2));
    EXPECT_THAT(seenBy(*ModePlayer(ben)), ElementsAre(1, 2));
    EXPECT_THAT(seenBy(*ModePlayer(cat)), ElementsAre(3));
    EXPECT_THAT(seenBy(*rooms.FindRoom("a")->roomInstance()), ElementsAre(1, 2));
    // The connection's own player object stays private to its owner, even towards others in the
    // same room.
    EXPECT_THAT(seenBy(*PlayerOf(ann)), ElementsAre(1));

    network.DisconnectClient(ann.id);
    frames.Run(2);
    EXPECT_EQ(rooms.FindRoom("a")->CurrentPlayerCount(), 1);
    EXPECT_THAT(seenBy(*ModePlayer(ben)), ElementsAre(2));
    EXPECT_TRUE(rooms.CloseRoom("a"));
    // A closed room is forgotten at once, while its network object is gone only after the next
    // frame. The one that remains then is that of room "b".
    EXPECT_FALSE(rooms.CloseRoom("a"));
    frames.Run(1);
    EXPECT_EQ(Scenes::FindAll<NetworkRoom>().size(), 1u);
}

TEST_F(Rooms, AreWhatTheirFirstGrantSays) {
    Room* lobby = rooms.GetOrCreateRoom(Lobby("a"));
    ASSERT_TRUE(lobby);
    EXPECT_EQ(lobby->Phase(), RoomPhase::Open);
    EXPECT_FALSE(lobby->Sheet());
    // The later grant finds the room by its id, and its capacity of 9 is ignored.
    EXPECT_EQ(rooms.GetOrCreateRoom(Lobby("a", 9)), lobby);
    EXPECT_EQ(lobby->MaxPlayerCount, 2);

    RoomEntryGrant match = Lobby("b");
    // The MatchId alone makes the difference: with it the room starts in Waiting and keeps a score
    // sheet, without it the room is Open and has none.
    match.MatchId = "m";
    EXPECT_EQ(rooms.GetOrCreateRoom(match)->Phase(), RoomPhase::Waiting);
    EXPECT_TRUE(rooms.FindRoom("b")->Sheet());

    RoomEntryGrant other = Lobby("a");
    other.Mode = GameModeType::Polygon;
    // An existing room is not handed out for another mode. The next mode is refused even under an
    // unused id, so there the mode itself is the reason.
    EXPECT_FALSE(rooms.GetOrCreateRoom(other));
    other.Mode = GameModeType::Game1x1WithBet;
    other.RoomId = "c";
    EXPECT_FALSE(rooms.GetOrCreateRoom(other));
    EXPECT_FALSE(rooms.GetOrCreateRoom(Lobby(std::string(126, 'x')))) << "no client could be told this name";
    // Only "a" and "b" exist: a refused grant must not leave an empty room behind.
    EXPECT_EQ(rooms.RoomCount(), 2);
}

TEST_F(Rooms, ReportOnlyWhatChanges) {
    Bridge bridge;
    // Set before the room is created, so the empty list below also proves that creating a room
    // reports nothing.
    RoomManager::ServerBridge() = &bridge;
    RoomEntryGrant match = Lobby("a");
    match.MatchId = "m";
    Room& room = *rooms.GetOrCreateRoom(match);
    EXPECT_THAT(bridge.heard, IsEmpty());
    room.SetPhase(RoomPhase::Playing, 1000);
    room.SetPhase(RoomPhase::Playing, 1000);
    // The phase is the same, but losing the end time is a change and is reported as "Playing 0".
    room.SetPhase(RoomPhase::Playing, {});
    room.Lock();
    room.Lock();
    room.Unlock();
    // Locks the room as well, yet sends no separate change of state; the end of the match is the
    // only report.
    room.FinishMatch({{1, 1}});
    EXPECT_TRUE(room.IsLocked());
    EXPECT_THAT(bridge.heard, ElementsAre("Playing 1000", "Playing 0", "Playing 0 locked", "Playing 0",
                                          "a ends with sheet, 1 places"));
}

// The members are kept in places, and a freed place is filled before a new one is added at the
// end. The place freed last is taken first.
TEST_F(Rooms, GiveANewcomerThePlaceThatWasFreedLast) {
    RoomPlayers players;
    auto order = [&] {
        std::vector<ClientId> clients;
        for (const auto& member : players.All()) clients.push_back(member.client);
        return clients;
    };
    for (ClientId client : {1, 2, 3, 4}) players.Add(client, nullptr);
    players.Remove(1);
    players.Remove(3);
    // A second removal must not free the place again. Otherwise 5 and 6 would both be given the
    // place that 3 had.
    EXPECT_FALSE(players.Remove(3));
    EXPECT_THAT(order(), ElementsAre(2, 4));
    // 1 left the first place and 3 the third. 5 takes the third, 6 then takes the first, and 7
    // finds none free and goes to the end.
    players.Add(5, nullptr);
    EXPECT_THAT(order(), ElementsAre(2, 5, 4));
    players.Add(6, nullptr);
    players.Add(7, nullptr);
    EXPECT_THAT(order(), ElementsAre(6, 2, 5, 4, 7));
}

TEST_F(Rooms, LimitTheCallsOfEachPlayer) {
    const Client ann = Connect();
    ASSERT_TRUE(Enter(ann, Lobby("a")));
    NetworkRoom& room = *rooms.FindRoom("a")->roomInstance();
    using Kind = NetworkRoom::CallKind;
    // Counts the calls allowed in a row and uses them up by doing so. The bound of 200 ends the
    // loop if nothing limits it.
    auto allowed = [&](ClientId client, Kind kind = Kind::Object) {
        int count = 0;
        while (count < 200 && room.AllowWeaponRpc(client, kind)) ++count;
        return count;
    };
    EXPECT_EQ(allowed(99), 0) << "who is not in the room has no say in it";
    EXPECT_EQ(allowed(ann.id), 128);
    EXPECT_EQ(allowed(ann.id, Kind::Profile), 8) << "each kind counts for itself";
    // The allowance does not trickle back: 0.999 s after the calls there is still none, and just
    // after a full second all 128 are there again.
    frames.Skip(0.999);
    EXPECT_EQ(allowed(ann.id), 0);
    frames.Skip(0.002);
    EXPECT_EQ(allowed(ann.id), 128);
    room.roomVariantIndex.Set(1);
    EXPECT_EQ(allowed(ann.id), 128) << "another scene begins anew";
    // Shots are sent with this epoch, so it has to move on when the room's variant changes.
    EXPECT_EQ(room.WeaponObjectEpoch(), 2u);
}

}  // namespace
