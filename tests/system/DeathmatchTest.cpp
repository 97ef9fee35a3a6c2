// The main path, with every program real: from the lobby through a Deathmatch to its reward, and into the next one.
#include "tests/system/support/MatchSystemTest.h"

#include <gmock/gmock.h>

namespace engine::test {

using testing::Contains;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::IsSupersetOf;

class DeathmatchSystemTest : public MatchSystemTest {
protected:
    // Hides the base method of the same name, hence the qualified call. The match must be long
    // enough for the fighting in the test and short enough to wait for its end.
    void StartServers(int matchSeconds) {
        MatchSystemTest::StartServers(
            {{"DeathmatchConfig", {{"dethmatchTime", matchSeconds}, {"immortalDelayMS", 500}, {"respawnTime", 0.5}}}});
    }

    /// When the loadout opens by itself, the wait is over, so confirming it is the respawn.
    static void Respawn(Player& player) {
        player.ConfirmLoadout();
        player.WaitFor("/match/me/health", 150);
        player.WaitFor("/character/alive", true);
    }

    /// Each loss of health of that client, as reported to this player.
    static std::vector<double> Losses(Player& player, const Json& clientId) {
        // The answer covers all clients and also gains of health, so it is filtered by client and
        // by sign. A change of -18 is returned as 18.
        const Json answer = player.client.Call("health.events", {{"count", 300}});
        std::vector<double> losses;
        for (const Json& change : answer["events"]) {
            if (change["clientId"] == clientId && change["delta"] < 0) losses.push_back(-change["delta"].get<double>());
        }
        return losses;
    }
};

TEST_F(DeathmatchSystemTest, TwoFightToTheEndAndKeepTheReward) {
    StartServers(45);
    Player &ann = Enter("ann"), &ben = Enter("ben");
    // The account may hold something already, so the reward is checked as a difference from this.
    const int cash = ann.Read("/player/obolin");
    ann.Play("Deathmatch");
    ann.WaitUntil("a weapon in the waiting room", [&] { return ann.client.Call("player.equip").contains("weapon"); });
    ann.ClickObject("Hud.Vote");
    // ann votes while ben hasn't joined yet, so her one vote decides, and the match must then be
    // on Foundry.
    ann.ClickObject("Map Vote 2");
    ann.WaitForText("1", "Map Vote 2/Caption");
    ann.ClickObject("Hud.Done");
    ben.Play("Deathmatch");
    ann.WaitFor("/match/status", "GameRun");
    ann.ConfirmLoadout();
    ben.ConfirmLoadout();
    EXPECT_EQ(ben.Read("/match/map"), "Foundry");

    ann.StandBefore(ben);
    ann.ShootDown(ben);
    const Json victim = ben.Read("/match/me/clientId");
    ann.WaitFor("/match/me/kills", 1);
    for (Player* player : {&ann, &ben}) {
        player->WaitForText(ben.name, "Kill Feed");
        EXPECT_THAT(player->Texts("Kill Feed"), Contains(ann.name));
    }
    // Both clients must have heard of the same losses in the same order. The next check makes sure
    // that the two lists aren't just both empty.
    EXPECT_EQ(Losses(ann, victim), Losses(ben, victim));
    EXPECT_THAT(Losses(ben, victim), Contains(18)) << "the rifle's damage";
    ann.ClickObject("Hud/Table");
    ann.WaitForText(ben.name, "Match Table");
    EXPECT_THAT(ann.Texts("Match Table"), IsSupersetOf<std::string>({ann.name, "10", "1"}));
    Respawn(ben);
    ann.WaitUntil("the opponent to live", [&] { return ann.ViewOf(ben)["alive"] == true; });

    // Noted before the match ends, since the players are then taken to the next room and its id is
    // compared with this one.
    const Json firstRoom = ann.Read("/net/gameServer/room/roomId");
    ann.WaitForText("+160", "Final Screen");
    EXPECT_THAT(ann.Texts("Final Screen"), IsSupersetOf({ann.name, ben.name}));
    ben.WaitForText("+100", "Final Screen");
    EXPECT_EQ(ann.Read("/player/obolin"), cash + 160);
    EXPECT_EQ(ann.Read("/player/rating"), 10);

    ann.WaitUntil("the next room", [&] {
        // Between two rooms the id can be null, which doesn't count as the next one.
        const Json room = ann.Read("/net/gameServer/room/roomId");
        return !room.is_null() && room != firstRoom;
    });
    ann.ConfirmLoadout();
    ann.WaitUntil("the opponent", [&] { return !ann.ViewOf(ben).is_null(); });
    ben.ConfirmLoadout();
    EXPECT_EQ(ben.ViewOf(ann)["rating"], 10);
    // The count of kills starts anew with the match, while the rating of 10 has come along.
    ann.WaitFor("/match/me/kills", 0);

    ann.LeaveMatch();
    // The 10 points won before are lost again by leaving. The restarted client must show the same
    // rating and still have the cash, so both were kept outside the running game.
    const Json shown = ann.Read("/player/rating");
    EXPECT_EQ(shown, 0) << "leaving costs ten deaths";
    Player& again = Restart(ann);
    EXPECT_EQ(again.Read("/player/obolin"), cash + 160);
    EXPECT_EQ(again.Read("/player/rating"), shown);
    EXPECT_THAT(ErrorLines(), IsEmpty());
}

TEST_F(DeathmatchSystemTest, ThreeShareAKillAndOneComesBack) {
    StartServers(60);
    Player &ann = Enter("ann"), &ben = Enter("ben"), &cat = Enter("cat");
    ann.Play("Deathmatch");
    ben.Play("Deathmatch");
    ann.ConfirmLoadout();
    ben.ConfirmLoadout();
    cat.Play("Deathmatch");
    cat.ConfirmLoadout();
    EXPECT_EQ(cat.Read("/match/players"), 3);

    cat.StandBefore(ben);
    // cat only wounds ben and leaves the last shots to ann, so that one death gives an assist to
    // the first and a kill to the second.
    cat.ShootDown(ben, 100);
    // Steps back to clear the place in front of ben, where ann is to stand next.
    cat.client.Call("input.move", {{"x", 0}, {"y", -1}, {"sec", 0.7}});
    ann.StandBefore(ben);
    ann.ShootDown(ben);
    cat.WaitFor("/match/me/assists", 1);
    ann.WaitFor("/match/me/kills", 1);
    Respawn(ben);

    const Json oldClient = ann.Read("/match/me/clientId");
    ann.client.Call("net.disconnect", {{"target", "gs"}});
    ann.WaitUntil("a new link", [&] {
        // There is no client id while the link is down, and a new link brings another one. Waiting
        // for a different id proves that ann really was away.
        const Json client = ann.Read("/match/me/clientId");
        return !client.is_null() && client != oldClient;
    });
    ann.ConfirmLoadout();
    // The kill and the score belong to the player and not to the link, so they must outlast the
    // new client id.
    EXPECT_EQ(ann.Read("/match/me/kills"), 1);
    EXPECT_EQ(cat.ViewOf(ann)["score"], 10);
    ben.LeaveMatch();
    cat.WaitFor("/match/players", 2);

    // The winner has left the room by the time a slow client hears of the end.
    cat.WaitUntil("the last seconds", [&] { return cat.Read("/match/timer") <= 2; }, 120);
    // At most 2 seconds are left and the freeze lasts 3.5, so the match ends while cat can't take
    // notice.
    cat.client.Call("app.freeze", {{"sec", 3.5}});
    ann.WaitFor("/player/rating", 10);
    ann.ClickObject("Results.ToLobby");
    // ann is on her way to the lobby by now, yet her name must still be among the results.
    cat.WaitForText(ann.name, "Final Screen");
    cat.WaitFor("/player/rating", 5);
    cat.ClickObject("Results.ToLobby");
    // Read after a restart, so the ratings for a kill and for an assist come from what was saved,
    // not from the screen.
    EXPECT_EQ(Restart(ann).Read("/player/rating"), 10);
    EXPECT_EQ(Restart(cat).Read("/player/rating"), 5);
    EXPECT_THAT(ErrorLines(), IsEmpty());
}

TEST_F(DeathmatchSystemTest, OneAloneIsToldWhatTheRoomWaitsForAndCanLeave) {
    StartServers(60);
    Player& ann = Enter("ann");
    ann.Play("Deathmatch");
    ann.WaitForText("1/10", "Wait Panel");
    EXPECT_THAT(ann.Texts("Wait Panel"), Contains(HasSubstr("at least 2 players")));
    ann.WaitFor("/character/grounded", true);
    // Waiting for others doesn't tie the player down: she can walk about, once she stands on the
    // ground.
    EXPECT_GT(ann.client.Call("input.move", {{"x", 1}, {"y", 0}, {"sec", 1}})["distance"], 1.0);
    ann.LeaveMatch();
    EXPECT_THAT(ErrorLines(), IsEmpty());
}

}  // namespace engine::test
