// Players whose link to a running match breaks: their place, and what they have earned, is kept.
#include "engine/storage/Files.h"
#include "tests/system/support/MatchSystemTest.h"

#include <gmock/gmock.h>

#include <csignal>
#include <thread>

namespace engine::test {

class ReturnTest : public MatchSystemTest {
protected:
    /// Ann has killed Ben once.
    void StartMatch(int seconds) {
        StartServers({{"DeathmatchConfig", {{"dethmatchTime", seconds}, {"immortalDelayMS", 500}}}});
        ann = &Enter("ann");
        ben = &Enter("ben");
        // Read before the match, as the base for the expected pay. It is Ann's balance, but it
        // serves for Ben too, since both enter as new players with the same amount.
        cash = ann->Read("/player/obolin");
        ann->Play("Deathmatch");
        ben->Play("Deathmatch");
        ann->ConfirmLoadout();
        ben->ConfirmLoadout();
        ann->StandBefore(*ben);
        ann->ShootDown(*ben);
        ann->WaitFor("/match/me/kills", 1);
    }

    void StartDuel() {
        // With one win needed, the single kill in WinDuel decides the whole duel.
        StartServers({{"Room1x1Config", {{"selectRoomTimeLimit", 2}, {"deathDelayTime", 5}, {"maxWinCount", 1}}}});
        ann = &Enter("ann");
        ben = &Enter("ben");
        cash = ann->Read("/player/obolin");
        for (Player* player : {ann, ben}) player->client.Call("match.join", {{"mode", "Game1vs1"}});
        for (Player* player : {ann, ben}) player->ConfirmLoadout();
        ann->WaitFor("/match/status", "GameRun");
    }

    /// Ann has, and is shown it some seconds later.
    void WinDuel() {
        StartDuel();
        ann->StandBefore(*ben);
        ann->ShootDown(*ben);
        // Returns as soon as the round is won and before the final screen, which leaves the tests
        // a moment to take Ann away.
        ann->WaitForText("Round won");
    }

    // Null until StartMatch or StartDuel has run, so a test has to call one of them, or WinDuel,
    // first.
    Player *ann = nullptr, *ben = nullptr;
    int cash = 0;
};

TEST_F(ReturnTest, TheResultWaitsForWhoIsAwayAtTheEnd) {
    StartMatch(40);
    // The block begins with at most two seconds left and the sleep below lasts five, so the match
    // ends while both are away.
    ann->WaitUntil("the last seconds", [&] { return ann->Read("/match/timer") <= 2; });
    // Two ways to be away: Ann loses her whole network, Ben only his link to the game server.
    ann->client.Call("net.block", {{"target", "all"}});
    ben->client.Call("net.disconnect", {{"target", "gs"}});
    std::this_thread::sleep_for(std::chrono::seconds(5));
    ann->client.Call("net.block", {{"target", "all"}, {"on", 0}});

    ann->WaitForText("+160", "Final Screen");
    EXPECT_THAT(ann->Texts("Final Screen"), testing::Contains(ann->name));
    // From a balance of 500, Ben must come to 600 and Ann, who has the kill, to 660.
    ben->WaitFor("/player/obolin", cash + 100);
    EXPECT_EQ(ann->Read("/player/obolin"), cash + 160);
    EXPECT_EQ(ann->Read("/player/rating"), 10);
    // A fresh process has nothing in memory, so these values must come from what was saved.
    Player& again = Restart(*ann);
    EXPECT_EQ(again.Read("/player/obolin"), cash + 160);
    EXPECT_EQ(again.Read("/player/rating"), 10);
}

TEST_F(ReturnTest, AWonDuelIsPaidToWhoIsGoneBeforeItIsShown) {
    WinDuel();
    ann->client.Call("net.disconnect", {{"target", "gs"}});
    ann->WaitForLobby();
    ann->WaitFor("/player/rating", 25);
    EXPECT_EQ(ann->Read("/player/obolin"), cash + 210);
    ben->WaitForText("Defeat");
    ben->WaitForText("+0", "Final Screen");
    EXPECT_EQ(ben->Read("/player/rating"), 0);
}

TEST_F(ReturnTest, AWonDuelIsPaidToWhoseAppDiesBeforeItIsShown) {
    WinDuel();
    // The dead client cannot report its win, so the pay must reach the account without its help.
    ann->client.Signal(SIGKILL);
    Player& again = Restart(*ann);
    EXPECT_EQ(again.Read("/player/obolin"), cash + 210);
    EXPECT_EQ(again.Read("/player/rating"), 25);
}

TEST_F(ReturnTest, ADuelIsLostWithTheApp) {
    StartDuel();
    // Ben fires no shot here; Ann's death as a process must be enough to give him the win.
    ann->client.Signal(SIGKILL);
    Restart(*ann);
    ben->WaitForText("Victory");
}

TEST_F(ReturnTest, TheMatchGoesOnOnAnotherDevice) {
    StartMatch(60);
    create_directory(folder / "tablet");
    // The copied preferences make the tablet the same player, and without the InstanceId it counts
    // as another device.
    Json preferences = ParseJson(ReadFile(folder / "ann/preferences.json").value());
    preferences.erase("InstanceId");
    WriteFile(folder / "tablet/preferences.json", ToText(preferences));
    Client& tablet = StartClient("tablet");
    // Nobody presses Play on the tablet; it must find its way into the running match by itself.
    tablet.Call("wait", {{"for", "flow"}, {"value", "Match"}, {"timeout", 50}});
    EXPECT_EQ(tablet.Call("state")["player"]["name"], ann->name);
    // Still two, because the tablet takes over Ann's seat and does not join as a third player.
    EXPECT_EQ(ben->Read("/match/players"), 2);

    PollUntil([&] { return tablet.Call("state")["player"]["rating"] == 10; }, 90);
    EXPECT_EQ(tablet.Call("state")["player"]["rating"], 10);
}

}  // namespace engine::test
