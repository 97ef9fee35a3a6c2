// A duel and the range as their server runs them.
#include "game/match/modes/NetworkRoom1x1.h"
#include "tests/game/match/support/MatchTest.h"

using namespace engine;
using enum ShooterModeStatus;
using testing::ElementsAre;
using testing::IsEmpty;
using Row = NetworkRaitingValues;

namespace {

// Puts both players of a test into the same room, so the second to join is the opponent of the
// first. Tests script a round with Hit, Fall and Die, move the clock with RunTo or Pass, and read
// the score from the room's rows, each holding an id, rounds won and rounds lost.
class Duel : public MatchTest {
protected:
    Player& Join(int32_t rating = 1000) { return MatchTest::Join(GameModeType::Game1vs1, "room", rating); }
    static NetworkRoom1x1& RoomOf(const Player& player) { return MatchTest::RoomOf<NetworkRoom1x1>(player); }
    // Deals the damage first and then sends the dead player's own report. 150 is full health, so
    // one hit is enough; the same player given twice means a fall. Tests of unreported deaths call
    // Hit alone.
    void Die(Player& dead, Player& killer) {
        &dead == &killer ? Fall(dead) : Hit(killer, dead, 150);
        Send(dead, RoomOf(dead), RoomOf(dead).OnPlayerDieServerRpc.Id(), killer.Id(), dead.Id(), int32_t(8),
             int32_t(0));
    }
    // ASSERT_TRUE returns from this helper only, so the test goes on even after a wait that ran
    // into its limit.
    void RunTo(const NetworkRoom1x1& room, ShooterModeStatus status) {
        ASSERT_TRUE(frames.RunUntil([&] { return room.Status() == status; }, 120, 0.1));
    }
};

// Plays four rounds, each decided another way: a kill for ann, more health for ben (150 against
// 70) when time is up, equal health for ann, and ben's own fall for ann. That makes 3 to 1.
TEST_F(Duel, GivesRoundsForKillsFallsAndHealth) {
    Player &ann = Join(1000), &ben = Join(1400);
    NetworkRoom1x1& room = RoomOf(ann);
    Pass(15.2);
    EXPECT_EQ(std::pair(room.GetTeamByNetworkID(ann.Id()), room.GetTeamByNetworkID(ben.Id())), std::pair(1, 2));
    Die(ann, ben);  // before the round
    EXPECT_TRUE(ann.shooter->immortal.Value());

    RunTo(room, GameRun);
    Die(ben, ann);
    // Ben's death has already decided the round, so this one must not count for him. The rows
    // after the next round still show one win each.
    Die(ann, ben);  // too late
    EXPECT_TRUE(ann.shooter->immortal.Value());
    RunTo(room, GameStartPause);
    Respawn(ben);
    EXPECT_FALSE(ann.shooter->showHeader.Value());

    RunTo(room, GameRun);
    Hit(ben, ann, 80);
    RunTo(room, GameKillPause);
    EXPECT_EQ(ann.Health(), 70) << "nobody regenerates";
    EXPECT_THAT(All(room.raiting), ElementsAre(Row{ann.Id(), 1, 1}, Row{ben.Id(), 1, 1}));

    Respawn(ann);
    RunTo(room, GameRun);
    RunTo(room, GameKillPause);  // equal health: the first one wins
    RunTo(room, GameRun);
    Die(ben, ben);
    RunTo(room, GameFinish);
    EXPECT_THAT(All(room.raiting), ElementsAre(Row{ann.Id(), 3, 1}, Row{ben.Id(), 1, 3}));
    EXPECT_EQ(places, (Places{{ann.Id(), 1}, {ben.Id(), 2}}));
    // Ann gains 35 for beating a player rated 400 above her; between equals, as in the next test,
    // it is 25. Ben's 10 in cash is for a loser with one round won, against 0 for one with none.
    EXPECT_EQ(std::pair(ann.shooter->cashBuffer.Value(), ann.shooter->raitingBuffer.Value()),
              (std::pair<int16_t, int16_t>(230, 35)));
    EXPECT_EQ(std::pair(ben.shooter->cashBuffer.Value(), ben.shooter->raitingBuffer.Value()),
              (std::pair<int16_t, int16_t>(10, -5)));
    EXPECT_THAT(log.Errors(), IsEmpty());
}

TEST_F(Duel, IsSettledWithTheDecidingRound) {
    Configure({{"DeathmatchConfig", {{"respawnTime", 30}}}});  // doesn't hold for duels
    Player &ann = Join(), &ben = Join();
    NetworkRoom1x1& room = RoomOf(ann);
    for (int round = 0; round < 3; ++round) {
        Respawn(ben);
        RunTo(room, GameRun);
        EXPECT_TRUE(ben.shooter->IsAlive());
        Die(ben, ann);
    }
    // Read before any more time passes: the reward is booked as soon as the third round is won.
    EXPECT_EQ(std::pair(ann.shooter->cashBuffer.Value(), ann.shooter->raitingBuffer.Value()),
              (std::pair<int16_t, int16_t>(230, 25)));
    // Leaving changes nothing once the duel is decided: the pause runs its course and ann keeps
    // first place. Leaving during an undecided round finishes the room at once instead.
    Leave(ann);
    EXPECT_EQ(room.Status(), GameKillPause) << "the loser sees how it ended";
    RunTo(room, GameFinish);
    EXPECT_EQ(places, (Places{{ann.Id(), 1}, {ben.Id(), 2}}));
    EXPECT_THAT(All(room.raiting), ElementsAre(Row{ann.Id(), 3, 0}, Row{ben.Id(), 0, 3}));
    EXPECT_EQ(std::pair(ben.shooter->cashBuffer.Value(), ben.shooter->raitingBuffer.Value()),
              (std::pair<int16_t, int16_t>(0, -4)));
    EXPECT_THAT(log.Errors(), IsEmpty());
}

TEST_F(Duel, TakesNoWeaponObjectsIntoTheNextRound) {
    Player &ann = Join(), &ben = Join();
    NetworkRoom1x1& room = RoomOf(ann);
    Carry(ann, {WeaponKey::SubspaceTripmine, WeaponKey::Chainsaw});
    RunTo(room, GameRun);
    const uint32_t epoch = room.WeaponObjectEpoch();
    // Counts the objects the room sends ben on request. Heard(0) first drops what he received
    // earlier, and the request names the room's current epoch, so 0 means that the room holds none
    // and not that the request was stale.
    const auto replayed = [&] {
        ben.Heard(0);
        Send(ben, room, room.RequestWeaponObjectsServerRpc.Id(), room.roomVariantIndex.Value(),
             room.WeaponObjectEpoch());
        return ben.Heard(room.ReceiveWeaponObjectClientRpc.Id());
    };
    Attack(ann, WeaponKey::SubspaceTripmine);
    EXPECT_EQ(replayed(), 1);
    Die(ben, ann);
    RunTo(room, GameStartPause);
    EXPECT_EQ(replayed(), 0);
    EXPECT_NE(room.WeaponObjectEpoch(), epoch) << "on which the clients clear theirs";
    constexpr uint32_t shotShown = 780398913;
    // This shot carries the epoch of the round that has ended, yet it must be relayed, unlike a
    // weapon object from that round.
    Send(ann, *ann.shooter, ann.shooter->SendShotDataServerRpc.Id(), WeaponKey::Chainsaw, int32_t{2}, uint32_t{0},
         std::vector{Zero}, Ref<NetworkRoom>(room), epoch);
    EXPECT_EQ(ben.Heard(shotShown), 1) << "or he would never hear the saw stop";
    Attack(ann, WeaponKey::SubspaceTripmine);  // begun before she heard of it
    RunTo(room, GameRun);
    EXPECT_EQ(replayed(), 0);
    Send(ann, room, room.AddIndexToDestructibleListServerRpc.Id(), int32_t{3}, epoch);
    EXPECT_THAT(All(room.destructibleIndexes), ElementsAre(3)) << "what broke in the last moment is no cover for ben";
    EXPECT_THAT(log.Errors(), IsEmpty());
}

TEST_F(Duel, GoesToWhoKilledALeaver) {
    Player &ann = Join(), &ben = Join();
    RunTo(RoomOf(ann), GameRun);
    // Ben leaves without reporting his death, so the kill and the duel must count from the hit
    // alone.
    Hit(ann, ben, 150);
    Leave(ben);
    EXPECT_EQ(ann.shooter->ServerScore->Kills, 1);
    RunTo(RoomOf(ann), GameFinish);
    Pass(5);
    EXPECT_EQ(places, (Places{{ann.Id(), 1}}));
    EXPECT_THAT(log.Errors(), IsEmpty());
}

TEST_F(Duel, GivesTheRoundInWhichBothDieToWhoDiesLast) {
    Player &ann = Join(), &ben = Join();
    NetworkRoom1x1& room = RoomOf(ann);
    const auto rows = [&] { return All(room.raiting); };
    RunTo(room, GameRun);
    // Ben is dead first, but sends no report of it. Ann's later fall must not turn the round
    // against her.
    Hit(ann, ben, 150);
    Fall(ann);
    EXPECT_THAT(rows(), ElementsAre(Row{ann.Id(), 1, 0}, Row{ben.Id(), 0, 1})) << "whoever reports it first";
    RunTo(room, GameStartPause);
    RunTo(room, GameRun);
    Respawn(ann);
    EXPECT_THAT(rows(), ElementsAre(Row{ann.Id(), 1, 0}, Row{ben.Id(), 0, 1})) << "her death was in the last round";
    EXPECT_THAT(log.Errors(), IsEmpty());
}

TEST_F(Duel, IsNotSavedByHidingADeath) {
    Player &ann = Join(), &ben = Join();
    NetworkRoom1x1& room = RoomOf(ann);
    RunTo(room, GameRun);
    // Fired while ann lives, but reported as a hit only after ben has killed her. The order of the
    // deaths decides the round.
    Attack(ann, WeaponKey::RPG);
    Hit(ben, ann, 150);
    ReportHit(ann, ben, 150, WeaponKey::RPG);
    EXPECT_THAT(All(room.raiting), ElementsAre(Row{ann.Id(), 0, 1}, Row{ben.Id(), 1, 0})) << "who died first has lost";
    for (Player* player : {&ann, &ben}) Respawn(*player);

    RunTo(room, GameRun);
    Hit(ben, ann, 150);
    // No report of this death is sent; within 0.7 the server has to count it by itself.
    Pass(0.7);
    EXPECT_THAT(All(room.raiting), ElementsAre(Row{ann.Id(), 0, 2}, Row{ben.Id(), 2, 0}));
    EXPECT_THAT(log.Errors(), IsEmpty());
}

TEST_F(Duel, WaitsAgainOrEndsWhenOneLeaves) {
    Player& ann = Join();
    NetworkRoom1x1& room = RoomOf(ann);
    // This player is gone before a round has begun, so the room goes on waiting and names no
    // winner.
    Leave(Join());
    Pass(20);
    EXPECT_EQ(room.Status(), Voting);

    Player& ben = Join();
    RunTo(room, GameRun);
    Leave(ben);
    EXPECT_EQ(room.Status(), GameFinish);
    EXPECT_EQ(places, (Places{{ann.Id(), 1}}));
    EXPECT_EQ(ann.shooter->cashBuffer.Value(), 230);
    places.reset();
    Pass(100);
    EXPECT_EQ(room.Status(), GameFinish);
    EXPECT_FALSE(places) << "rewarded once";
    EXPECT_THAT(log.Errors(), IsEmpty());
}

TEST_F(Duel, HealsTheWinnerWhoseRespawnComesInTheNextRound) {
    constexpr uint32_t healthRestored = 783264492, respawned = 3329270972;
    // Without a start delay the next round begins before ann's respawn arrives, so the room itself
    // must bring her from 150 - 80 = 70 back to 150.
    Configure({{"Room1x1Config", {{"startDelayTime", 0}}}});
    Player &ann = Join(), &ben = Join();
    NetworkRoom1x1& room = RoomOf(ann);
    RunTo(room, GameRun);
    Hit(ben, ann, 80);
    Die(ben, ann);
    RunTo(room, GameRun);
    EXPECT_EQ(ann.Health(), 150);
    EXPECT_EQ(ann.Heard(healthRestored), 1) << "for the body, and none for the dead";
    Respawn(ann);
    EXPECT_EQ(ann.Heard(respawned), 1) << "at the start again";
    EXPECT_THAT(log.Errors(), IsEmpty());
}

TEST_F(Duel, RunsOneCountdownAtATimeWhenAllTimesAreZero) {
    Configure({{"Room1x1Config",
                {{"selectRoomTimeLimit", 0}, {"startDelayTime", 0}, {"limitRoundTime", 0}, {"deathDelayTime", 0}}}});
    Player &ann = Join(), &ben = Join();
    NetworkRoom1x1& room = RoomOf(ann);
    EXPECT_EQ(room.Status(), GameRun);
    Pass(0.5);
    Die(ann, ben);
    EXPECT_EQ(room.Status(), GameRun);
    // A countdown left over from the first round would be 0.5 + 0.7 = 1.2 old by now, that of the
    // second only 0.7. If the old one still ran, it could end the second round early and change
    // the rows.
    Pass(0.7);
    EXPECT_THAT(All(room.raiting), ElementsAre(Row{ann.Id(), 0, 1}, Row{ben.Id(), 1, 0}))
        << "the first clock has stopped";
    Pass(4);
    EXPECT_EQ(room.Status(), GameFinish);
    EXPECT_THAT(log.Errors(), IsEmpty());
}

TEST_F(MatchTest, TheRangeShowsNamesAndLetsNobodyBeHurt) {
    Player &ann = Join(GameModeType::Polygon), &ben = Join(GameModeType::Polygon);
    Hit(ann, ben, 40);
    EXPECT_EQ(ben.Health(), 150);
    EXPECT_TRUE(ben.shooter->showHeader.Value());
    Leave(ann);
    EXPECT_THAT(log.Errors(), IsEmpty());
}

}  // namespace
