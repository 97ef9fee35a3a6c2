// The range and the maps, with every program real.
#include "tests/system/support/MatchSystemTest.h"

#include <gmock/gmock.h>

namespace engine::test {

using testing::Contains;
using testing::IsEmpty;

class PlacesSystemTest : public MatchSystemTest {
protected:
    static void Walk(Player& player, double seconds) { player.client.Call("input.move", {{"y", 1}, {"sec", seconds}}); }
    static void Teleport(Player& player, double x, double z, double yaw) {
        player.client.Call("player.teleport", {{"x", x}, {"y", 0.1}, {"z", z}, {"yaw", yaw}});
    }
    static void Shoot(Player& player) { player.client.Call("input.press", {{"name", "Attack"}, {"sec", 0.05}}); }

    /// Step by step, until `isThere` within two metres.
    static void WalkUpTo(Player& player, double x, double z, const std::function<bool()>& isThere) {
        // The condition also does the walking: a round that has not arrived turns towards the
        // target, walks 0.2 seconds and returns false, so the course is corrected from a fresh
        // position in the next round.
        player.WaitUntil(fmt::format("the way to {}, {}", x, z), [&] {
            const Json at = player.Read("/character/position");
            const double dx = x - at[0].get<double>(), dz = z - at[2].get<double>();
            if (std::hypot(dx, dz) < 2 && isThere()) return true;
            // The x difference comes first, so yaw 0 looks along +z and 90 along +x: a target 3
            // metres away in x alone gives 90.
            const double yaw = glm::degrees(std::atan2(dx, dz));
            // The call turns by an amount, not to an angle. The remainder takes the short way
            // round: from a camera yaw of 170 to a target at -170 the difference is -340, which
            // becomes 20.
            player.client.Call("input.look",
                               {{"yaw", std::remainder(yaw - player.Read("/camera/yaw").get<double>(), 360)}});
            Walk(player, 0.2);
            return false;
        });
    }

    static void WalkUpAndUse(Player& player, double x, double z, const std::string& prompt) {
        // Being within two metres is not enough; the small steps go on until the prompt is on the
        // screen, because the click below needs it.
        WalkUpTo(player, x, z, [&] { return !player.Texts("Canvas/" + prompt).empty(); });
        player.ClickObject("Canvas/" + prompt);
    }

    /// What the meter shows after a first hit on the dummy that stands before the spawn point.
    static std::vector<std::string> Measure(Player& player) {
        Teleport(player, 1, -3, 0);
        player.client.Call("input.face");
        // Text left from earlier shots would pass for the new hit, so the meter has to be empty
        // before the first shot.
        player.WaitUntil("the meter to clear", [&] { return player.Texts("Damage Meter").empty(); });
        player.WaitUntil("a hit", [&] {
            player.client.Call("input.face");
            Shoot(player);
            return !player.Texts("Damage Meter").empty();
        });
        return player.Texts("Damage Meter");
    }
};

TEST_F(PlacesSystemTest, OneAloneWalksToTheRangeAndTriesTwoWeapons) {
    StartServers();
    Player& ann = Enter("ann");
    // Another gate is in the straight way from some places of arrival.
    WalkUpTo(ann, 8.5, -9, [] { return true; });
    WalkUpAndUse(ann, 7.8, -4.6, "Lobby.Range");
    ann.WaitFor("/place", "match");
    ann.ConfirmLoadout();
    const auto first = Measure(ann);
    EXPECT_THAT(first, Contains(testing::MatchesRegex("Total: [1-9].*")));

    WalkUpAndUse(ann, -1.8, -1.6, "World.Weapons");
    ann.Click("AWP");
    ann.ConfirmLoadout();
    // The second weapon must leave a different text on the meter, or the change of weapon had no
    // effect on the damage.
    EXPECT_NE(Measure(ann), first);

    ann.LeaveMatch();
    EXPECT_THAT(ErrorLines(), IsEmpty());
}

TEST_F(PlacesSystemTest, WhatOneBreaksIsGoneForTheOthersAndForWhoJoinsLater) {
    StartServers({{"DeathmatchConfig", {{"dethmatchTime", 300}}}});
    Player &ann = Enter("ann"), &ben = Enter("ben"), &cem = Enter("cem");
    ann.Play("Deathmatch");
    ann.ClickObject("Hud.Vote");
    ann.ClickObject("Map Vote 1");
    ann.ClickObject("Hud.Done");
    ben.Play("Deathmatch");
    for (Player* player : {&ann, &ben}) {
        player->WaitFor("/match/status", "GameRun");
        player->ConfirmLoadout();
    }

    // The boarded door in the west wall of Harbour's first warehouse.
    const auto getsThrough = [](Player& player) {
        // Starts outside, looking along +x at the door. One second of walking has to bring the
        // player from x -21.6 past -20.5, that is 1.1 metres, to count as inside.
        Teleport(player, -21.6, -16, 90);
        Walk(player, 1);
        const bool isInside = player.Read("/character/position")[0] > -20.5;
        // Whether it got in or not, the player is put outside again, so that the next try starts
        // from the same side.
        Teleport(player, -22.6, -26, 0);
        return isInside;
    };
    // The boards must stop a player first; otherwise the later passages would prove nothing.
    EXPECT_FALSE(getsThrough(ben));
    ann.WaitUntil("the boards to break", [&] {
        Teleport(ann, -23, -16, 90);
        ann.client.Call("input.press", {{"name", "Attack"}, {"sec", 0.6}});
        return getsThrough(ann);
    });
    // Ben has not attacked the boards, so his way opens only if Ann's breaking them reaches his
    // client too.
    ben.WaitUntil("the boards to go", [&] { return getsThrough(ben); }, 20);

    // Cem joins the match after the boards broke, so he must learn of it from the state of the
    // room and not from the event.
    cem.Play("Deathmatch");
    cem.ConfirmLoadout();
    cem.WaitUntil("the boards to be gone", [&] { return getsThrough(cem); }, 20);
    EXPECT_THAT(ErrorLines(), IsEmpty());
}

}  // namespace engine::test
