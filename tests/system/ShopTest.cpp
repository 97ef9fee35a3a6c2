// Purchases and lent weapons, as seen by another player and after a restart.
#include "tests/system/support/MatchSystemTest.h"

#include <gmock/gmock.h>

#include <csignal>

namespace engine::test {

using testing::IsEmpty;

// Neither helper goes anywhere by itself: the caller first brings the player to the scene or
// screen that is to be read.
class ShopSystemTest : public MatchSystemTest {
protected:
    /// Waits until the looks of an object with that component contain all of these.
    static void WaitToSee(Player& player, const char* component, const std::vector<std::string>& parts) {
        // The last part also names the wait, so the list must not be empty.
        player.WaitUntil(parts.back(), [&] {
            const Json found = player.client.Call("scene.find", {{"component", component}});
            return std::ranges::any_of(found["looks"], [&](const Json& look) {
                // One look has to contain all the parts. A colour on one object and a model's name
                // on another don't add up to a match.
                return std::ranges::all_of(parts, [&](auto& part) { return ToText(look).find(part) != part.npos; });
            });
        });
    }

    // Needs the loadout open and leaves "Gear" selected. It counts the texts on offer, slot by
    // slot, so the result is meant for comparison with another count of the same player.
    static int WeaponsInLoadout(Player& player) {
        int count = 0;
        for (const char* slot : {"Main weapon", "Second weapon", "Close combat", "Gear"}) {
            player.Click(slot);
            count += int(player.Texts("Loadout/Panel/Body/Offer").size());
        }
        return count;
    }
};

TEST_F(ShopSystemTest, PurchasesAreSeenByOthersAndOutlastARestart) {
    StartServers();
    Player &buyer = Enter("ann"), &ben = Enter("ben");
    buyer.client.Call("player.grant", {{"type", "Obolin"}, {"amount", 4200}});
    buyer.ClickObject("Shop.Title");
    buyer.Click("M16");
    buyer.Click("900");
    buyer.Click("Gold");
    buyer.ClickObject("Shop.Buy");  // without a gem
    // The skin could not be paid for, so a pack of gems is bought first. The next click returns to
    // the weapons for a second try.
    buyer.ClickObject("gems_large/Shop.Buy");
    buyer.ClickObject("Pages/World.Weapons");
    buyer.ClickObject("Action/Shop.Buy");
    buyer.ClickObject("Shop.Equip");
    buyer.ClickObject("Pages/Shop.Characters");
    buyer.Click("Crimson");
    buyer.ClickObject("Action/Shop.Buy");
    buyer.ClickObject("Shop.Wear");
    buyer.ClickObject("Shop.Back");
    // Ben has to see the new look before the restart, while both are still in the lobby.
    WaitToSee(ben, "RemoteLobbyController", {"#C62F3B"});

    Player& ann = Restart(buyer);
    // Of the 4200 granted, 900 went on the M16, and the later purchases took the remaining 3300
    // down to 50.
    EXPECT_EQ(ann.Read("/player/obolin"), 50);
    EXPECT_EQ(ann.Read("/player/gems"), 13);
    ann.ClickObject("Hud.Loadout");
    ann.Click("M16");
    ann.ClickObject("Hud.Loadout.Confirm");
    for (Player* player : {&ann, &ben}) player->Play("Deathmatch");
    for (Player* player : {&ann, &ben}) player->ConfirmLoadout();
    WaitToSee(ben, "RemoteShooterController", {"#C62F3B"});
    WaitToSee(ben, "WeaponSkinSetter", {"M16 TPS", "#FFE08C"});
    EXPECT_THAT(ErrorLines(), IsEmpty());
}

TEST_F(ShopSystemTest, APurchaseWithoutNetworkIsPaidOnceAndKept) {
    Process& backend = StartBackend();
    StartServer();
    Player& buyer = Enter("ann");
    buyer.client.Call("player.grant", {{"type", "Obolin"}, {"amount", 2000}});
    buyer.ClickObject("Shop.Title");
    buyer.Click("M16");
    // A stopped process keeps its connections but answers nothing, so the purchase below hangs
    // instead of failing at once.
    backend.Signal(SIGSTOP);
    buyer.Click("900");
    buyer.client.Signal(SIGKILL);
    buyer.client.WaitForEnd(30);
    backend.Signal(SIGCONT);

    // Enter would write a new preferences.json over whatever the killed client has left in its
    // folder.
    Player ann(StartClient("ann"));
    // 2000 - 900 = 1100. Paid twice it would be 200, and a lost purchase would leave 2000.
    EXPECT_EQ(ann.Read("/player/obolin"), 1100);
    ann.ClickObject("Hud.Loadout");
    ann.WaitForText("M16", "Loadout/Panel/Body/Offer");
}

TEST_F(ShopSystemTest, ALentWeaponIsGoneThoughTheClientIsKilledInItsMatch) {
    remoteConfig["pre_match_weapon_offer_count"] = 1;
    StartServers();
    Player ann(StartClient("ann", {"--ads"}));
    ann.ClickObject("Hud.Loadout");
    const int owned = WeaponsInLoadout(ann);
    ann.ClickObject("Hud.Loadout.Confirm");
    ann.client.Call("wait", {{"for", "ui"}, {"path", "Shop.Rewards"}, {"timeout", 50}});  // an ad has loaded
    ann.ClickObject("Lobby.Play");
    ann.ClickObject("Lobby.Deathmatch");
    ann.ClickObject("Offer/Shop.WatchAd");
    ann.WaitFor("/place", "match");
    ann.ClickObject("Change Weapons");
    EXPECT_EQ(WeaponsInLoadout(ann), owned + 1);
    ann.client.Signal(SIGKILL);
    ann.client.WaitForEnd(30);

    // A bare Client at first, because it comes back into the match. The Player is made from it
    // only after that match has been left.
    Client& restarted = StartClient("ann");
    restarted.Call("wait", {{"for", "flow"}, {"value", "Match"}, {"timeout", 50}});  // its place was kept
    restarted.Call("match.leave");
    Player again(restarted);
    again.ClickObject("Hud.Loadout");
    EXPECT_EQ(WeaponsInLoadout(again), owned);
}

}  // namespace engine::test
