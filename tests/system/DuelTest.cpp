// Duels and the range, with every program real.
#include "tests/system/support/MatchSystemTest.h"

#include <gmock/gmock.h>

namespace engine::test {

using testing::Contains;
using testing::IsEmpty;

class DuelSystemTest : public MatchSystemTest {
protected:
    // Short times for each stage let several rounds pass within one test. A round that nobody wins
    // by a kill ends after 20 seconds.
    DuelSystemTest() {
        StartServers(
            {{"Room1x1Config",
              {{"selectRoomTimeLimit", 2}, {"startDelayTime", 6}, {"limitRoundTime", 20}, {"deathDelayTime", 3}}}});
    }

    // Throws when there is no stick on the screen, which one test uses to show that nobody can
    // walk before a round.
    static double Walk(Player& player) {
        return player.client.Call("input.move", {{"x", 0}, {"y", 1}, {"sec", 0.4}})["distance"];
    }
    // Asks that player's own scene, so a pad has to be counted on each client separately.
    static size_t CountPads(Player& player) {
        return player.client.Call("scene.find", {{"component", "JumpPad"}})["positions"].size();
    }
    static void WaitForNextRound(Player& player) {
        // The pause must be seen first. Without it, the GameRun of the round still being played
        // would end the wait at once.
        player.WaitFor("/match/status", "GameStartPause");
        player.WaitFor("/match/status", "GameRun");
    }
};

TEST_F(DuelSystemTest, OpensWithTheFirstDeathmatchAndIsWonRoundByRound) {
    Player &ann = Enter("ann"), &ben = Enter("ben");
    ann.Play("Deathmatch");
    ben.ClickObject("Lobby.Play");
    // The duel must be on show but blocked for a player who hasn't been in a Deathmatch. That is
    // why both play one first.
    ben.client.Call("wait", {{"for", "ui"}, {"path", "Lobby.Duel"}, {"blocked", 1}});
    ben.ClickObject("Lobby.Deathmatch");
    for (Player* player : {&ann, &ben}) player->ConfirmLoadout();
    for (Player* player : {&ann, &ben}) player->LeaveMatch();
    // Read after the Deathmatch, so that the 230 checked at the end come from the duel alone.
    const int cash = ann.Read("/player/obolin");

    for (Player* player : {&ann, &ben}) player->Play("Duel");
    for (Player* player : {&ann, &ben}) player->ConfirmLoadout();
    ann.WaitFor("/match/status", "GameRun");
    EXPECT_GT(ann.ViewOf(ben)["distance"], 20) << "each has an end of the map";
    ann.StandBefore(ben);
    ann.ShootDown(ben);
    ann.WaitForText("Round won");
    ben.WaitForText("Round lost");

    ben.WaitForText("Get ready");
    ben.WaitFor("/character/alive", true);
    EXPECT_THROW(Walk(ben), std::runtime_error) << "there is no stick to walk with before a round";
    ann.WaitFor("/match/status", "GameRun");
    ann.StandBefore(ben);
    // This time ben is hurt but left alive, so that the round runs to its time limit. ann must
    // still get it, which makes her score 2.
    ann.ShootDown(ben, 150);
    const size_t padsOfTheMap = CountPads(ben);
    ann.client.Call("player.equip", {{"weapons", "JumpPadPlacer,P226,Knife,Grenade"}});
    ann.client.Call("input.look", {{"pitch", -50}});
    // Presses again on each pass until both clients count more pads than the map has by itself.
    ann.WaitUntil("a pad for both", [&] {
        ann.client.Call("input.press", {{"name", "Attack"}});
        return CountPads(ann) > padsOfTheMap && CountPads(ben) > padsOfTheMap;
    });
    WaitForNextRound(ben);  // after the time-out
    // Pads placed by a player must be gone with the new round, on both sides, while those of the
    // map stay.
    for (Player* player : {&ann, &ben}) EXPECT_EQ(CountPads(*player), padsOfTheMap);
    EXPECT_THAT(ben.Texts("Other Side/Score"), Contains("2"));

    EXPECT_GT(Walk(ben), 0.5);
    // Takes ben far off the map, which costs him the round. It is the third for ann and ends the
    // duel.
    ben.client.Call("player.teleport", {{"x", 300}, {"y", 0}, {"z", 0}});
    ann.WaitForText("Victory");
    ben.WaitForText("Defeat");
    ann.WaitFor("/player/rating", 25);
    ann.ClickObject("Results.ToLobby");
    ann.WaitForLobby();
    Player& again = Restart(ann);
    EXPECT_EQ(again.Read("/player/obolin"), cash + 230);
    EXPECT_EQ(again.Read("/player/rating"), 25);
    EXPECT_THAT(ErrorLines(), IsEmpty());
}

TEST_F(DuelSystemTest, APartyDuelsAndWhoLeavesLoses) {
    Player &ann = Enter("ann"), &ben = Enter("ben");
    ann.client.Call("party.invite", {{"playerId", ben.Read("/player/id")}});
    // The invitation may not have reached ben yet, so he answers again until the answer is ok.
    // Download returns text, which has to be parsed here.
    ben.WaitUntil("the invitation",
                  [&] { return ParseJson(ben.client.Download("party.respond", {{"accept", 1}}))["ok"] == true; });
    // ann alone asks for the match, and ben has to be brought along by the party.
    ann.client.Call("match.join", {{"mode", "Game1vs1"}});
    for (Player* player : {&ann, &ben}) player->ConfirmLoadout();
    ben.WaitFor("/match/status", "GameRun");
    ben.LeaveMatch();
    ann.WaitForText("Victory");
    // A win because the other has left must pay as much as one that was fought out.
    ann.WaitForText("+230", "Final Screen");
    EXPECT_EQ(ann.Read("/player/rating"), 25);
    EXPECT_THAT(ErrorLines(), IsEmpty());
}

TEST_F(DuelSystemTest, OneAloneShootsOnTheRange) {
    Player& ann = Enter("ann");
    ann.Play("Range");
    ann.ConfirmLoadout();
    ann.WaitUntil("the damage meter", [&] {
        // Aims anew before each burst and goes on until the meter shows something, so a miss only
        // costs another pass.
        ann.client.Call("input.face");
        ann.client.Call("input.press", {{"name", "Attack"}, {"sec", 0.3}});
        return !ann.Texts("Damage Meter").empty();
    });
    ann.ClickObject("Change Weapons");
    ann.Click("M16");
    ann.ConfirmLoadout();
    ann.LeaveMatch();
    EXPECT_THAT(ErrorLines(), IsEmpty());
}

}  // namespace engine::test
