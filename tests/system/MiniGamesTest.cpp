// The mini-games in the real lobby, by buttons alone.
#include "tests/system/support/MatchSystemTest.h"

#include <gmock/gmock.h>

#include <csignal>

namespace engine::test {

using MiniGamesSystemTest = MatchSystemTest;

// Two spins are tried: the first prize is claimed by button, the second is left unclaimed while
// the client is killed, and both must reach the balance.
TEST_F(MiniGamesSystemTest, APrizeIsCreditedAndKept) {
    StartServers();
    Player& player = Enter("player");
    player.client.Call("player.grant", {{"type", "Obolin"}, {"amount", 500}});
    const int before = player.Read("/player/obolin");
    for (const char* text : {"Games", "Let's play", "Lucky wheel", "Spin"}) player.Click(text);
    player.WaitForText("You win!");
    const int paid = player.Read("/player/obolin");
    EXPECT_EQ(paid, before - std::stoi(player.Texts("Panel/Price").at(0)));

    const int shown = std::stoi(player.Texts("Reward/Card/Amount").at(0));
    player.Click("Claim");
    const int after = player.Read("/player/obolin");
    // With 700 coins before and a price of 50, paid is 650; a shown prize of 30 must give 680, a
    // shown 1 leaves 650.
    EXPECT_EQ(after, shown == 1 ? paid : paid + shown) << "the only prize of 1 is a gem";

    player.ClickObject("Window/Panel/Close");
    for (const char* text : {"Lucky wheel", "Spin"}) player.Click(text);
    player.WaitForText("You win!");
    // Read after the price is taken and before any claim, so left plus seen is what the restarted
    // client owes.
    const int seen = std::stoi(player.Texts("Reward/Card/Amount").at(0)), left = player.Read("/player/obolin");
    // SIGKILL cannot be handled, so the client gets no chance to save on its way out.
    player.client.Signal(SIGKILL);
    Player& again = Restart(player);
    EXPECT_EQ(again.Read("/player/obolin"), seen == 1 ? left : left + seen) << "no other prize for the same coins";
    for (const char* text : {"Games", "Coin drop"}) again.Click(text);
    EXPECT_THAT(ErrorLines(), testing::IsEmpty());
}

}  // namespace engine::test
