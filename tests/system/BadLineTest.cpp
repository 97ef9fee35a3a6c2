// A match over a link with latency and packet loss, with every program real.
#include "content/weapons/WeaponCatalogue.h"
#include "tests/system/support/MatchSystemTest.h"
#include "tests/system/support/UdpRelay.h"

#include <gmock/gmock.h>

namespace engine::test {

using namespace std::chrono_literals;

class BadLineSystemTest : public MatchSystemTest {
protected:
    static Vector3 PlaceOf(const Json& at) { return {float(at[0]), 0, float(at[2])}; }

    /// The other player's positions as the watcher sees them, from the start of a walk to its end.
    static std::vector<Vector3> WatchWalk(Player& watcher, Player& walker) {
        std::vector<Vector3> seen;
        const auto look = [&] { return seen.emplace_back(PlaceOf(watcher.ViewOf(walker)["position"])); };
        const auto isCaughtUp = [&] { return Distance(look(), PlaceOf(walker.Read("/character/position"))) < 0.1f; };
        watcher.WaitUntil("the other to stand still", isCaughtUp);
        seen = {seen.back()};
        walker.client.Call("input.move", {{"x", 1}, {"y", 0}, {"sec", 0}});
        while (Distance(look(), seen.front()) < 3 && seen.size() < 2000) continue;
        walker.client.Call("input.release");
        watcher.WaitUntil("the other to arrive", isCaughtUp);
        return seen;
    }

    static void Revive(Player& player) {
        // After a standstill the player may have returned as a newcomer, who has to choose weapons first.
        if (player.Read("/character/alive") == true && player.Read("/match/entered") == true) return;
        player.ConfirmLoadout();
        player.WaitFor("/character/alive", true);
    }
    /// Out of the map. In each life a player may choose new weapons once.
    static void Fall(Player& player) {
        const auto fall = [&] {
            player.client.Call("player.teleport", {{"x", 0}, {"y", -15}, {"z", 0}});
            return PollUntil([&] { return player.Read("/character/alive") == false; }, 3);
        };
        player.WaitUntil("the fall to end", fall);  // who has just returned is immortal, and put back
    }

    /// Attacks with that weapon alone until it has cost the victim health.
    static void Hurt(Player& attacker, Player& victim, WeaponKey weapon) {
        const auto attack = [&] {
            Fall(attacker);
            for (Player* player : {&attacker, &victim}) Revive(*player);
            attacker.StandBefore(victim);
            const double before = victim.Read("/match/me/health");
            attacker.client.Call("player.equip", {{"weapons", fmt::format("{},Fists", weapon)}});
            attacker.WaitUntil("the weapon to be ready",
                               [&] { return attacker.client.Call("player.equip")["state"] == "ReadyToAttack"; });
            attacker.client.Download("input.face");
            attacker.client.Call("input.press", {{"name", "Attack"}, {"sec", 1.5}});
            return PollUntil([&] { return victim.Read("/match/me/health") < before; }, 5);
        };
        attacker.WaitUntil(fmt::format("{} to hurt", weapon), attack, 180);
    }

    void HurtWithEveryWeapon() {
        Configure("GameSettings.json",
                  {{"DeathmatchConfig", {{"dethmatchTime", 1200}, {"immortalDelayMS", 500}, {"respawnTime", 0}}}});
        StartBackend();
        StartServer("server", {"--host", UdpRelay::Host, "--port", "7777"});
        Player &ann = Enter("ann"), &ben = Enter("ben");
        for (Player* player : {&ann, &ben}) player->Play("Deathmatch");
        for (Player* player : {&ann, &ben}) player->ConfirmLoadout();
        WeaponCatalogue::Register();
        for (const auto& weapon : WeaponCatalogue::Items()) {
            if (weapon->weaponData->settings.GetSetting<WSettings::Damage>()) Hurt(ann, ben, weapon->key);
        }
        EXPECT_THAT(ServerEvents("match_started"), testing::SizeIs(1)) << "the server's log is on";
        EXPECT_THAT(ServerEvents("call_refused"), testing::IsEmpty());
        EXPECT_THAT(ErrorLines(), testing::IsEmpty());
    }
};

TEST_F(BadLineSystemTest, OpponentsGlideHitsCountAndNobodyIsDropped) {
    const UdpRelay relay(7777, 100ms, 0.02);
    Configure("GameSettings.json", {{"DeathmatchConfig", {{"dethmatchTime", 45}, {"immortalDelayMS", 500}}}});
    StartBackend();
    Process& server = StartServer("server", {"--host", UdpRelay::Host, "--port", "7777"});
    Player &ann = Enter("ann"), &ben = Enter("ben");
    for (Player* player : {&ann, &ben}) player->Play("Deathmatch");
    ann.WaitUntil("the opponent", [&] { return !ann.ViewOf(ben).is_null(); });
    ben.WaitFor("/character/grounded", true);
    const std::array links{ann.Read("/match/me/clientId"), ben.Read("/match/me/clientId")};

    const std::vector<Vector3> seen = WatchWalk(ann, ben);
    const Vector3 way = glm::normalize(seen.back() - seen.front());
    int steps = 0;
    for (size_t index = 1; index < seen.size(); ++index) {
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
        EXPECT_NO_THROW(server.WaitForLog(fmt::format("Client {} leaves: match_finished", ToText(link))));
    }
    EXPECT_GT(relay.LostPackets(), 20);
    EXPECT_THAT(ErrorLines(), testing::IsEmpty());
}

TEST_F(BadLineSystemTest, NoHitOfAnyWeaponIsRefused) {
    const UdpRelay relay(7777, 100ms, 0.02);
    HurtWithEveryWeapon();
}

// Takes many minutes: build/debug/tests/test_system --gtest_also_run_disabled_tests --gtest_filter=*Standstills
TEST_F(BadLineSystemTest, DISABLED_NoHitIsRefusedAfterStandstills) {
    const UdpRelay relay(7777, 150ms, 0.05, 5s);
    HurtWithEveryWeapon();
}

}  // namespace engine::test
