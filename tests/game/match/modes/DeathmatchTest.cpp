// A Deathmatch as its server runs it.
#include "game/match/modes/NetworkRoomDeathmatch.h"
#include "tests/game/match/support/MatchTest.h"

using namespace engine;
using enum ShooterModeStatus;
using testing::ElementsAre;
using testing::IsEmpty;
using Row = NetworkRaitingValues;

namespace {

// Plays whole matches through the messages that clients would send and the time that passes.
// Unless told otherwise, everyone joins the same room, and a match begins after a countdown of 15
// s once two players are there.
class Deathmatch : public MatchTest {
protected:
    // For a player who comes back, playerId is the Id held before leaving; 0 stands for somebody
    // new.
    Player& Join(const std::string& room = "room", int64_t playerId = 0) {
        return MatchTest::Join(GameModeType::Deathmatch, room, 1000, playerId);
    }
    static NetworkRoomDeathmatch& RoomOf(const Player& player) {
        return MatchTest::RoomOf<NetworkRoomDeathmatch>(player);
    }
    // The voter sends both the message and its own Id in it. Tests that vote in another's name
    // call Send directly.
    void Vote(Player& voter, int32_t variant) {
        Send(voter, RoomOf(voter), RoomOf(voter).AddVoteServerRpc.Id(), voter.Id(), variant);
    }
    /// A killer and an assist may be named, but only what the server knows counts.
    void Report(Player& sender, NetworkRoomDeathmatch& room, ClientId killer = 0, ClientId assist = 0) {
        Send(sender, room, room.OnPlayerDieServerRpc.Id(), killer, sender.Id(), assist, int32_t(8), int32_t(0));
    }
    void Kill(Player& killer, Player& victim) {
        // One hit of 150 kills. The report goes out before the respawn, as in ordinary play; a
        // respawn without a report is a case of its own in CountsEachDeathOnceAsTheServerSawIt.
        Hit(killer, victim, 150);
        Report(victim, RoomOf(victim));
        Respawn(victim);
        Pass(0.7);  // no weapon kills faster for long
    }
};

TEST_F(Deathmatch, MayBeCutOffByTheEndOfTheServer) {
    Player &ann = Join(), &ben = Join();
    Pass(15.1);
    ASSERT_EQ(RoomOf(ann).Status(), GameRun);
    Kill(ann, ben);
    network.Shutdown(true);
    frames.Run(2);
    EXPECT_EQ(RoomManager::Instance().FindRoom("room")->CurrentPlayerCount(), 0);
    EXPECT_THAT(log.Errors(), IsEmpty());
}

TEST_F(Deathmatch, CountsDownOnlyWhileTwoAreThere) {
    // Both settings are too low to be taken as they are: one player alone does not start the
    // countdown, and it lasts 15 s, not 5.
    Configure({{"DeathmatchConfig", {{"startPlayerCount", 1}, {"preTimerSeconds", 5}}}});
    Player& ann = Join();
    NetworkRoomDeathmatch& room = RoomOf(ann);
    Pass(20);
    EXPECT_EQ(room.Status(), Voting);
    EXPECT_EQ(ann.shooter->currentShooterMode.Value(), GameModeType::Polygon);
    EXPECT_TRUE(ann.shooter->showHeader.Value());

    Player& ben = Join();
    Pass(3.1);
    EXPECT_EQ(room.timer.Value(), 12);
    // With one player left the countdown is dropped, not paused. The next player starts it from
    // the full 15 s, which is why "Starting 15s" is reported twice.
    Leave(ben);
    Pass(20);
    EXPECT_EQ(std::tuple(room.Status(), room.timer.Value(), room.timerMode.Value()),
              std::tuple(Voting, 0, TimerType::None));

    Join();
    Pass(15.1);
    EXPECT_EQ(room.Status(), GameRun);
    EXPECT_EQ(ann.shooter->currentShooterMode.Value(), GameModeType::Deathmatch);
    EXPECT_FALSE(ann.shooter->showHeader.Value());
    EXPECT_TRUE(ann.shooter->immortal.Value());
    // The protection at the start of a match ends after about three seconds.
    Pass(3.1);
    EXPECT_FALSE(ann.shooter->immortal.Value());
    Pass(300);
    EXPECT_TRUE(ann.shooter->immortal.Value());
    // The match is reported once more, as locked, when 60 s are left, and it stays locked after
    // the end.
    EXPECT_THAT(reports, ElementsAre("Starting 15s", "Waiting", "Starting 15s", "Playing 300s", "Playing 60s locked",
                                     "Finished locked"));
    EXPECT_THAT(log.Errors(), IsEmpty());
}

TEST_F(Deathmatch, StartsInAFullRoomHoweverManyPlayersItWants) {
    Configure({{"DeathmatchConfig", {{"startPlayerCount", 99}}}});
    const NetworkRoomDeathmatch& room = RoomOf(Join());
    // One player is in already, so the loop stops one short of a full room. The last Join then
    // starts the match at once, without any countdown.
    for (int count = 2; count < room.maxPlayersCount.Value(); ++count) Join();
    EXPECT_EQ(room.Status(), Voting);
    Join();
    EXPECT_EQ(room.Status(), GameStartPause);
}

TEST_F(Deathmatch, PlaysTheMapWithTheMostVotesOfItsOwnPlayers) {
    Player &ann = Join(), &ben = Join(), &cat = Join(), &stranger = Join("other");
    NetworkRoomDeathmatch& room = RoomOf(ann);
    Vote(ann, 1);
    // A second vote moves the first, and repeating it adds nothing: Ann counts once for 3 and Cat
    // once for 1.
    Vote(ann, 3);
    Vote(ann, 3);
    Vote(cat, 1);
    EXPECT_THAT(All(room.voteListByIndex), ElementsAre(0, 1, 0, 1));

    // None of these may change the votes: taking back a vote not held, acting in another player's
    // name, voting from another room, and naming a variant outside 0 to 3.
    Send(ann, room, room.RemoveVoteServerRpc.Id(), ann.Id(), int32_t(1));
    Send(ben, room, room.RemoveVoteServerRpc.Id(), ann.Id(), int32_t(3));
    Send(ann, room, room.AddVoteServerRpc.Id(), ben.Id(), int32_t(2));
    Send(stranger, room, room.AddVoteServerRpc.Id(), stranger.Id(), int32_t(2));
    Vote(ben, 4);
    Vote(ben, -1);
    EXPECT_THAT(All(room.voteListByIndex), ElementsAre(0, 1, 0, 1));

    Leave(cat);
    // Ben's vote for 0 draws level with Ann's for 3, and the room still has to play 3.
    Vote(ben, 0);
    Pass(15);
    EXPECT_EQ(room.roomVariantIndex.Value(), 3);
}

TEST_F(Deathmatch, PaysByPlaceAndGivesWhoComesBackTheOldRow) {
    Player &ann = Join(), &ben = Join(), &cat = Join(), &dan = Join();
    NetworkRoomDeathmatch& room = RoomOf(ann);
    // 15 s of countdown and the three seconds of protection have to pass before hits count.
    Pass(18.5);
    // This damage makes Ben the assist in the first of Cat's kills, which is where his 5 points
    // come from.
    Hit(ben, ann, 60);
    for (int i = 0; i < 10; ++i) Kill(cat, ann), Pass(3);
    Kill(dan, ann);
    // A fall has no killer, so it adds a death to Ben and a kill to nobody.
    Fall(ben);
    Report(ben, room);
    Respawn(ben);
    Leave(cat);
    // Dan leaves between his hit and Ben's report. The kill still goes to his entry on the sheet,
    // though his row has left the table.
    Hit(dan, ben, 150);
    Leave(dan);
    Report(ben, room);
    EXPECT_EQ(RoomManager::Instance().FindRoom("room")->Sheet()->Entries().at(int64_t(dan.Id())).Kills, 2);
    EXPECT_THAT(All(room.raiting), ElementsAre(Row{ann.Id(), 0, 11, 0, 0}, Row{ben.Id(), 0, 2, 1, 5}));

    Player &catAgain = Join("room", int64_t(cat.Id())), &late = Join();
    // The old numbers return in a new row at the end of the table: ten kills at 10 points each.
    EXPECT_EQ(room.raiting[2], (Row{catAgain.Id(), 10, 0, 0, 100}));
    EXPECT_TRUE(late.shooter->immortal.Value());
    Pass(3.2);
    EXPECT_FALSE(late.shooter->immortal.Value());
    EXPECT_EQ(ann.shooter->cashBuffer.Value(), PlayerNetworkShooter::Undecided);

    Pass(300);
    // Ann and the late player both have 0 points, and the one higher in the table is placed first.
    EXPECT_EQ(places, (Places{{catAgain.Id(), 1}, {ben.Id(), 2}, {ann.Id(), 3}, {late.Id(), 4}}));
    const auto result = [](const Player& player) {
        const PlayerNetworkShooter& shooter = *player.shooter;
        return std::vector{shooter.cashBuffer.Value(), shooter.hardCurrencyBuffer.Value(),
                           shooter.raitingBuffer.Value()};
    };
    // Cash is a sum for the place plus the score: 150 + 100 for the first, 50 + 0 for the third.
    EXPECT_THAT(result(catAgain), ElementsAre(250, 1, 100));
    EXPECT_THAT(result(ann), ElementsAre(50, 0, -33));
    Leave(ben);
    EXPECT_EQ(room.raiting.Count(), 4u) << "the final table stays";

    constexpr uint32_t gameFinished = 2494761297;
    // The result is kept for a player who is gone at the end. On her return she gets the same sums
    // and her old place, and the table gains no row.
    Leave(ann);
    Player& annAgain = Join("room", int64_t(ann.Id()));
    Pass(0.2);
    EXPECT_THAT(result(annAgain), ElementsAre(50, 0, -33)) << "her link had broken before the result came";
    EXPECT_EQ(places, (Places{{annAgain.Id(), 3}}));
    EXPECT_EQ(room.raiting.Count(), 4u);
    EXPECT_EQ(annAgain.Heard(gameFinished), 1);
    EXPECT_THAT(log.Errors(), IsEmpty());
}

TEST_F(Deathmatch, KeepsItsTableForWhoComesBackAfterTheEnd) {
    constexpr uint32_t introduced = 1630481957;
    Player &ann = Join(), &ben = Join(), &cat = Join(), &dan = Join();
    const NetworkRoomDeathmatch& room = RoomOf(ann);
    Pass(300);
    // Dan leaves while the match still runs, so he is missing from the three places given at its
    // end.
    Leave(dan);
    Pass(20);
    ASSERT_EQ(places, (Places{{ann.Id(), 1}, {ben.Id(), 2}, {cat.Id(), 3}}));
    const auto comeBack = [&](const Player& player) -> Player& {
        Player& again = Join("room", int64_t(player.Id()));
        Pass(0.2);
        return again;
    };
    for (Player* player : {&ben, &cat}) Leave(*player);
    const Player& benAgain = comeBack(ben);
    EXPECT_EQ(places, (Places{{benAgain.Id(), 2}}));
    // Second place pays 100, and Ben scored nothing to add to it.
    EXPECT_EQ(benAgain.shooter->cashBuffer.Value(), 100);
    Player& danAgain = comeBack(dan);
    EXPECT_EQ(places, (Places{{danAgain.Id(), 4}})) << "behind those with the same score who were there";
    EXPECT_EQ(danAgain.Heard(introduced), 1) << "only Cat is gone";
    // Ben takes over his old row where it stood, Cat keeps hers while away, and Dan's is added at
    // the end.
    EXPECT_THAT(All(room.raiting), ElementsAre(Row{ann.Id()}, Row{benAgain.Id()}, Row{cat.Id()}, Row{danAgain.Id()}));
    EXPECT_THAT(log.Errors(), IsEmpty());
}

TEST_F(Deathmatch, CountsEachDeathOnceAsTheServerSawIt) {
    Player &ann = Join(), &ben = Join(), &cat = Join(), &stranger = Join("other");
    NetworkRoomDeathmatch& room = RoomOf(ann);
    Pass(18.5);
    const auto rows = [&] { return All(room.raiting); };
    // Ben has not been hit yet, so his report counts for nothing. Ann's and the stranger's are
    // ignored as well, because neither of them has died in this room.
    Report(ben, room, ann.Id(), cat.Id());
    Hit(ann, ben, 150);
    Report(ann, room, cat.Id());
    Report(stranger, room, cat.Id());
    EXPECT_THAT(rows(), ElementsAre(Row{ann.Id()}, Row{ben.Id()}, Row{cat.Id()})) << "nobody has reported it yet";
    // Three reports make one death, and it goes to Ann, who dealt the hit, not to Cat, whom Ben
    // names.
    for (int i = 0; i < 3; ++i) Report(ben, room, cat.Id(), cat.Id());
    EXPECT_THAT(rows(), ElementsAre(Row{ann.Id(), 1, 0, 0, 10}, Row{ben.Id(), 0, 1}, Row{cat.Id()}));

    Respawn(ben);
    Pass(1);
    Hit(ann, ben, 150);
    Respawn(ben);
    EXPECT_EQ(room.raiting[0], (Row{ann.Id(), 2, 0, 0, 20})) << "the dead went on without a report";
    Pass(1);
    Hit(ann, ben, 150);
    Leave(ben);
    EXPECT_THAT(rows(), ElementsAre(Row{ann.Id(), 3, 0, 0, 30}, Row{cat.Id()})) << "or left";
    // About 310 s have passed since the start, so the match ends within the next 20. Cat's death
    // is not reported before that and still gives Ann her fourth kill, hence the 40.
    Pass(290);
    Hit(ann, cat, 150);
    Pass(20);
    EXPECT_EQ(places, (Places{{ann.Id(), 1}, {cat.Id(), 2}}));
    EXPECT_EQ(ann.shooter->cashBuffer.Value(), 150 + 40) << "or the match was over first";
}

TEST_F(Deathmatch, EndsEvenWithoutAnyTime) {
    Configure({{"DeathmatchConfig", {{"dethmatchTime", 0}}}});
    Player& ann = Join();
    Join();
    // The 15 s countdown and a match of no length both fit into 17 s.
    Pass(17);
    EXPECT_EQ(RoomOf(ann).Status(), GameFinish);
}

TEST_F(Deathmatch, IsNotHostedWithoutItsSettings) {
    // Without its settings a mode is not offered at all, while the other modes stay available.
    Configure({{"DeathmatchConfig", nullptr}});
    EXPECT_FALSE(RoomManager::Instance().HasPrefab(GameModeType::Deathmatch));
    EXPECT_TRUE(RoomManager::Instance().HasPrefab(GameModeType::Game1vs1));
}

}  // namespace
