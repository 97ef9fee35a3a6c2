// A match over a link with latency and packet loss, with every program real.
#include "content/weapons/WeaponCatalogue.h"
#include "tests/support/UdpRelay.h"
#include "tests/system/support/MatchSystemTest.h"

#include <gmock/gmock.h>

namespace engine::test {

using namespace std::chrono_literals;

class BadLineSystemTest : public MatchSystemTest {
protected:
    // Leaves out the height, so distances are measured over the ground: [3, 1.5, 4] becomes (3, 0,
    // 4).
    static Vector3 PlaceOf(const Json& at) { return {float(at[0]), 0, float(at[2])}; }

    /// The other player's positions as the watcher sees them, from the start of a walk to its end.
    static std::vector<Vector3> WatchWalk(Player& watcher, Player& walker) {
        std::vector<Vector3> seen;
        // Each look is recorded as well, so waiting with isCaughtUp adds positions to seen.
        const auto look = [&] { return seen.emplace_back(PlaceOf(watcher.ViewOf(walker)["position"])); };
        const auto isCaughtUp = [&] { return Distance(look(), PlaceOf(walker.Read("/character/position"))) < 0.1f; };
        watcher.WaitUntil("the other to stand still", isCaughtUp);
        // The wait above has filled seen with positions from before the walk. The last of them is
        // kept as the starting point.
        seen = {seen.back()};
        walker.client.Call("input.move", {{"x", 1}, {"y", 0}, {"sec", 0}});
        while (Distance(look(), seen.front()) < 3 && seen.size() < 2000) continue;
        // The loop above ends once the walker is seen 3 units away, or at 2000 positions if that
        // doesn't happen. The stick is held until this call, and the wait that follows records the
        // rest of the glide.
        walker.client.Call("input.release");
        watcher.WaitUntil("the other to arrive", isCaughtUp);
        return seen;
    }
};

TEST_F(BadLineSystemTest, OpponentsGlideHitsCountAndNobodyIsDropped) {
    const UdpRelay relay(7777, 100ms, 0.02);
    Configure("GameSettings.json", {{"DeathmatchConfig", {{"dethmatchTime", 45}, {"immortalDelayMS", 500}}}});
    StartBackend();
    // The server is given the relay's host and port, so that the players' packets pass through the
    // relay.
    Process& server = StartServer("server", {"--host", UdpRelay::Host, "--port", "7777"});
    Player &ann = Enter("ann"), &ben = Enter("ben");
    for (Player* player : {&ann, &ben}) player->Play("Deathmatch");
    ann.WaitUntil("the opponent", [&] { return !ann.ViewOf(ben).is_null(); });
    ben.WaitFor("/character/grounded", true);
    // Read while the match is on, because they are needed for the server's log after it has ended.
    const std::array links{ann.Read("/match/me/clientId"), ben.Read("/match/me/clientId")};

    const std::vector<Vector3> seen = WatchWalk(ann, ben);
    // If the other hasn't moved, normalising a zero vector gives no number, and the checks below
    // fail instead of passing for nothing.
    const Vector3 way = glm::normalize(seen.back() - seen.front());
    int steps = 0;
    for (size_t index = 1; index < seen.size(); ++index) {
        // Measures progress along the way and ignores drift to the side. Looks that show the same
        // position twice give 0 and don't count as steps. A single leap of 3 units would count as
        // one step, so 10 of them mean a glide.
        const float step = glm::dot(seen[index] - seen[index - 1], way);
        EXPECT_GT(step, -0.03f) << "never back";
        steps += step > 0.01f;
    }
    EXPECT_GE(steps, 10) << "in small steps";

    for (Player* player : {&ann, &ben}) player->ConfirmLoadout();
    ann.StandBefore(ben);
    ann.ShootDown(ben);
    ann.WaitFor("/match/me/kills", 1);
    ben.WaitFor("/match/me/deaths", 1);
    ann.WaitForText("+160", "Final Screen");
    ben.WaitForText("+100", "Final Screen");
    for (const Json& link : links) {
        // The reason in the line matters: each must leave because the match is finished, not
        // because the link was lost.
        EXPECT_NO_THROW(server.WaitForLog(fmt::format("Client {} leaves: match_finished", ToText(link))));
    }
    // Shows that the line really was bad. At a loss of 0.02 it takes about 1000 packets to lose
    // 20.
    EXPECT_GT(relay.LostPackets(), 20);
    EXPECT_THAT(ErrorLines(), testing::IsEmpty());
}

static constexpr int weaponShares = 4;  ///< tested side by side

/// All that happens during a standstill reaches the server at once.
class StandstillSystemTest : public BadLineSystemTest, public testing::WithParamInterface<int> {
protected:
    /// With full health, at another place, and free to choose weapons once more.
    static void StartNewLife(Player& player) {
        // Falling is the way to die here. If the player is dead already, the refused teleport does
        // no harm, as the poll then sees it at once.
        const auto fall = [&] {
            player.client.Download("player.teleport", {{"x", 0}, {"y", -15}, {"z", 0}});  // refused to the dead
            return PollUntil([&] { return player.Read("/character/alive") == false; }, 3);
        };
        player.WaitUntil("the fall to end", fall);
        player.ConfirmLoadout();
        player.WaitFor("/character/alive", true);
        // Attack takes any health other than 150 for a hit, so it must be full before the shooting
        // starts.
        player.WaitFor("/match/me/health", 150);
    }

    /// With that weapon alone, while the line stands still and just after. Again if a weapon that hurts has missed.
    void Attack(Player& attacker, Player& victim, const WeaponItem& weapon) {
        // A weapon without damage can't be judged by the victim's health, so one round of presses
        // is enough for it.
        const bool hurts = weapon.weaponData->settings.GetSetting<WSettings::Damage>();
        const auto attack = [&] {
            for (Player* player : {&attacker, &victim}) StartNewLife(*player);
            attacker.StandBefore(victim);
            // Gives a list such as P226,Fists. The call without arguments further down just reads
            // the state.
            attacker.client.Call("player.equip", {{"weapons", fmt::format("{},Fists", weapon.key)}});
            attacker.WaitUntil("the weapon to be ready",
                               [&] { return attacker.client.Call("player.equip")["state"] == "ReadyToAttack"; });
            attacker.client.Call("input.face");
            // Comes after the weapon is ready and aimed, so that the shots and not the
            // preparations fall into the standstill. Three presses of 2 seconds make 6, one more
            // than the line is held.
            relay.StandStill(5s);
            for (int press = 0; press < 3; ++press) {
                attacker.client.Download("input.press", {{"name", "Attack"}, {"sec", 2}});
            }
            return !hurts || PollUntil([&] { return victim.Read("/match/me/health") != 150; }, 5);
        };
        attacker.WaitUntil(fmt::format("{} to hurt", weapon.key), attack, 180);
    }

    // A member, because Attack needs it too. It stands before the test starts its server.
    UdpRelay relay{7777, 150ms, 0.05};
};
INSTANTIATE_TEST_SUITE_P(, StandstillSystemTest, testing::Range(0, weaponShares));

TEST_P(StandstillSystemTest, NoHitIsRefusedAndNobodyIsDropped) {
    // A match of 1200 seconds leaves time for a whole share of weapons with their repeats, and a
    // respawn without delay keeps each new life short.
    Configure("GameSettings.json",
              {{"DeathmatchConfig", {{"dethmatchTime", 1200}, {"immortalDelayMS", 500}, {"respawnTime", 0}}}});
    StartBackend();
    StartServer("server", {"--host", UdpRelay::Host, "--port", "7777"});
    Player &ann = Enter("ann"), &ben = Enter("ben");
    for (Player* player : {&ann, &ben}) player->Play("Deathmatch");
    for (Player* player : {&ann, &ben}) player->ConfirmLoadout();
    WeaponCatalogue::Register();
    const WeaponItems& weapons = WeaponCatalogue::Items();
    // Share 1 takes the weapons 1, 5, 9 and so on. The shares 0 to 3 together cover each weapon
    // once.
    for (auto index = size_t(GetParam()); index < weapons.size(); index += weaponShares) {
        Attack(ann, ben, *weapons[index]);
    }
    // An empty list of refusals would also come from a log that records nothing, so an event that
    // must be there is checked first.
    EXPECT_THAT(ServerEvents("match_started"), testing::SizeIs(1)) << "the server's log is on";
    EXPECT_THAT(ServerEvents("call_refused"), testing::IsEmpty());
    // Two players with two switches each make 4. Someone dropped and let in again would add to
    // that.
    EXPECT_THAT(ServerEvents("mode_switched"), testing::SizeIs(4)) << "each enters the lobby and the match once";
    EXPECT_THAT(ErrorLines(), testing::IsEmpty());
}

}  // namespace engine::test
