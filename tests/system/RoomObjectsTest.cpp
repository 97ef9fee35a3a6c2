// Room objects, with every program real: they are the same for present players and for late joiners.
#include "content/weapons/WeaponCatalogue.h"
#include "game/weapons/core/WeaponStorege.h"
#include "game/weapons/core/balance/WeaponBalanceConfig.h"
#include "tests/support/Frames.h"
#include "tests/system/support/MatchSystemTest.h"

namespace engine::test {

// Compares the room as different clients see it: Find lists the positions of a kind of object on
// one client, and the two waits repeat it until the number or the places agree. Objects have no
// identity here, only a kind and a position.
class RoomObjectsSystemTest : public MatchSystemTest {
protected:
    using Places = std::vector<Vector3>;

    static Places Find(Player& player, const std::string& component) {
        const Json answer = player.client.Call("scene.find", {{"component", component}});
        Places places;
        for (const Json& at : answer["positions"]) places.emplace_back(float(at[0]), float(at[1]), float(at[2]));
        return places;
    }
    static void WaitForCount(Player& player, const std::string& component, size_t count) {
        player.WaitUntil(fmt::format("{} of {}", count, component),
                         [&] { return Find(player, component).size() == count; });
    }
    // The order does not matter and each position may be off by less than 0.2, but the number must
    // agree. Pads at x 0 and 5 match pads at 5.1 and 0; a third pad on either side would not
    // match.
    static void WaitForSame(Player& player, const std::string& component, const Places& places) {
        player.WaitUntil("the same " + component, [&] {
            return std::ranges::is_permutation(Find(player, component), places, [](const Vector3& a, const Vector3& b) {
                return Distance(a, b) < 0.2f;
            });
        });
    }

    /// For longer than the test, so that nothing but the room can end it.
    void MakeSmokeLast() {
        // The order matters: the catalogue is registered before it is looked up, and its weapons
        // are loaded before they are exported.
        WeaponCatalogue::Register();
        const auto catalogue = Assets::Find<WeaponStorege>("WeaponStorege");
        const Task<> loading = catalogue->Init(std::nullopt);
        // The loading goes on from frame to frame, so frames have to be run here until it is done.
        Frames().RunUntil([&] { return loading.IsDone(); });
        // The full balance is exported and a single value changed, so that the other weapons keep
        // theirs. It must be written before the servers start, as the test does.
        Json balance = ParseJson(WeaponBalanceConfig::Export(catalogue->Weapons().All()));
        balance["Weapons"]["SmokeGrenade"]["SmokeTime"] = 1000;
        Configure("WeaponBalance.json", balance);
    }

    static void Teleport(Player& player, const Vector3& to, float yaw = 0) {
        player.client.Call("player.teleport", {{"x", to.x}, {"y", to.y}, {"z", to.z}, {"yaw", yaw}});
    }
    static void Use(Player& player, int slot, const std::string& button = "Attack") {
        player.client.Call("player.equip", {{"slot", slot}});
        // Equipping takes time, and a press before the weapon is ready could be lost. Without a
        // slot the same call serves to ask for the state.
        player.WaitUntil("the weapon", [&] { return player.client.Call("player.equip")["state"] == "ReadyToAttack"; });
        player.client.Call("input.press", {{"name", button}, {"sec", 0.6}});
    }

    /// On the floor before the player: a pad, and to its right two portals and smoke.
    static void PlaceAll(Player& player) {
        // The map may have pads of its own: if it has 4, the wait below is for 5.
        const size_t pads = Find(player, "JumpPad").size();
        player.WaitFor("/character/grounded", true);
        // The slots follow this list: 0 is the pad placer, 1 the portal gun and 2 the smoke.
        player.client.Call("player.equip", {{"weapons", "JumpPadPlacer,PortalGun,SmokeGrenade,P226"}});
        // Looking down makes things land on the floor close to the player.
        player.client.Call("input.look", {{"pitch", -50}});
        Use(player, 0);
        WaitForCount(player, "JumpPad", pads + 1);
        // One button for each of the two portals. The look is a turn from the present direction,
        // so the second portal is aimed another 90 degrees on and not at the first.
        for (const char* button : {"Attack", "Alt Action"}) {
            player.client.Call("input.look", {{"yaw", 90}});
            Use(player, 1, button);
        }
        WaitForCount(player, "PortalModel", 2);
        Use(player, 2);
        WaitForCount(player, "SmokeZone", 1);
    }
    // Smoke and portals have to vanish altogether, while pads must come back to exactly those of
    // the map.
    static void WaitForNothingPlaced(Player& player, const Places& padsOfTheMap) {
        WaitForCount(player, "SmokeZone", 0);
        WaitForCount(player, "PortalModel", 0);
        WaitForSame(player, "JumpPad", padsOfTheMap);
    }
};

TEST_F(RoomObjectsSystemTest, WhatAPlayerPlacesIsThereForALateJoinerUntilTheMapOrThePlayerGoes) {
    MakeSmokeLast();
    // With three players needed for the start, Ann and Ben can place and compare things on the
    // deck until Cat's arrival brings the real map.
    StartServers({{"DeathmatchConfig", {{"startPlayerCount", 3}}}});
    Player &ann = Enter("ann"), &ben = Enter("ben"), &cat = Enter("cat");
    ann.Play("Deathmatch");
    // Taken before Ann places anything, so that her pad can be told from these later.
    const Places padsOfTheDeck = Find(ann, "JumpPad");
    PlaceAll(ann);

    ben.Play("Deathmatch");
    for (const char* kind : {"JumpPad", "PortalModel", "SmokeZone"}) WaitForSame(ben, kind, Find(ann, kind));
    Places pads = Find(ben, "JumpPad");
    // What remains after the deck's own pads are taken out is the one that Ann placed, as Ben's
    // client has it.
    std::erase_if(pads, [&](const Vector3& pad) { return std::ranges::count(padsOfTheDeck, pad) > 0; });
    Teleport(ben, pads.at(0) + Up * 0.1f);
    // Element 1 is the height. Being more than 2 above the pad shows that it works for Ben and is
    // not just drawn.
    ben.WaitUntil("to be tossed", [&] { return ben.Read("/character/position/1") > pads[0].y + 2; });

    cat.Play("Deathmatch");
    for (Player* player : {&cat, &ann, &ben}) player->ConfirmLoadout();
    // Cat joined last and has placed nothing, so her list is taken as the map's own pads for the
    // checks that follow.
    const Places padsOfTheMap = Find(cat, "JumpPad");
    for (Player* player : {&ann, &ben}) WaitForNothingPlaced(*player, padsOfTheMap);

    // The same things again, now on the real map, where Ann's leaving and not a change of map has
    // to remove them.
    PlaceAll(ann);
    for (const char* kind : {"JumpPad", "PortalModel", "SmokeZone"}) WaitForSame(ben, kind, Find(ann, kind));
    ann.LeaveMatch();
    WaitForNothingPlaced(ben, padsOfTheMap);
    EXPECT_THAT(ErrorLines(), testing::IsEmpty());
}

TEST_F(RoomObjectsSystemTest, AMapLooksTheSameToEverybody) {
    StartServers();
    Player &ann = Enter("ann"), &ben = Enter("ben"), &cat = Enter("cat");
    ann.Play("Deathmatch");
    ann.ClickObject("Hud.Vote");
    ann.Click("Foundry");
    ann.ClickObject("Hud.Done");
    ben.Play("Deathmatch");
    for (Player* player : {&ann, &ben}) player->ConfirmLoadout();

    const Places whole = Find(ann, "Breakable");
    // Counts the attempts and wraps round: with 3 breakables the places are 0, 1, 2, 0 and so on,
    // so a stubborn one does not hold up the test.
    size_t tries = 0;
    ann.WaitUntil("something to break", [&] {
        // From above, one after the other: that works on a crate, wherever it stands.
        Teleport(ann, whole.at(tries++ % whole.size()) + Up * 1.4f);
        ann.client.Call("input.look", {{"pitch", -80}});
        ann.client.Call("input.press", {{"name", "Attack"}, {"sec", 1}});
        // Any loss will do; it does not matter which object broke.
        return Find(ann, "Breakable").size() < whole.size();
    });

    // Cat comes after the break and must get the reduced set, just as Ben, who was there, must
    // have it.
    cat.Play("Deathmatch");
    cat.ConfirmLoadout();
    for (const char* kind : {"Breakable", "JumpPad", "PlayerPortal"}) {
        const Places places = Find(ann, kind);
        // Two empty lists would count as the same, so there has to be something to compare.
        EXPECT_FALSE(places.empty()) << kind;
        for (Player* player : {&ben, &cat}) WaitForSame(*player, kind, places);
    }
    const Vector3 portal = Find(cat, "PlayerPortal").at(0);
    Teleport(cat, portal);
    // Being more than 10 away from the entrance shows that the portal carried her off and that she
    // did not just step aside.
    cat.WaitUntil("to come out elsewhere", [&] {
        const Json at = cat.Read("/character/position");
        return Distance(Vector3(float(at[0]), float(at[1]), float(at[2])), portal) > 10;
    });
    EXPECT_THAT(ErrorLines(), testing::IsEmpty());
}

}  // namespace engine::test
