// The mini-games in the real lobby, by buttons alone.
#include "tests/system/support/MatchSystemTest.h"

#include <gmock/gmock.h>

namespace engine::test {

using MiniGamesSystemTest = MatchSystemTest;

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
    EXPECT_EQ(after, shown == 1 ? paid : paid + shown) << "the only prize of 1 is a gem";

    Player& again = Restart(player);
    EXPECT_EQ(again.Read("/player/obolin"), after);

    const int gems = again.Read("/player/gems");
    for (const char* text : {"Games", "Lucky wheel", "Spin"}) again.Click(text);
    // Who quits during a spin gets the price back; on a slow machine the wheel may have stopped and pays.
    Player& last = Restart(again);
    EXPECT_TRUE(last.Read("/player/obolin") > after - (before - paid) || last.Read("/player/gems") > gems);
    EXPECT_THAT(ErrorLines(), testing::IsEmpty());
}

}  // namespace engine::test
