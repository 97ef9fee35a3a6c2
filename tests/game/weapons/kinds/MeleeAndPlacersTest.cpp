// Abilities, fuel, and the weapons that move the player.
#include "game/weapons/core/data/ProjectileData.h"
#include "game/weapons/kinds/melee/Chainsaw.h"
#include "game/weapons/views/effects/Portals.h"
#include "game/world/interaction/JumpPad.h"
#include "tests/game/weapons/support/ArmedPlayer.h"

using namespace engine;
using namespace engine::test;

namespace {

using enum WeaponKey;
using enum WeaponState;

using Melee = ArmedPlayer;

class Placers : public ArmedPlayer {
protected:
    // Where the body stands, from the same position data that Look keeps when it turns the player.
    Vector3 Feet() const { return Body().MotionIndicators().PositionData().position; }
};

// A row of small targets, 0.1 m apart and overlapping, runs from the eye to the attack distance
// plus its radius. Each of them must be hit, so a gap anywhere in the swing shows, even right at
// the player's face.
TEST_F(Melee, BladesReachWhoeverStandsBetweenThePlayerAndTheEndOfTheirReach) {
    AddWall({0, 1, -0.7f}, {4, 2, 0.2f});  // behind the player's back
    const std::pair<WeaponKey, bool> attacks[] = {
        {Knife, false}, {Knife, true}, {Scythe, false}, {Chainsaw, false}, {Chainsaw, true}};
    for (const auto& [blade, isAlternative] : attacks) {
        const MeleeSettings& settings = Equip(blade).DataAs<MeleeData>().meleeSettings;
        std::vector<Ref<Victim>> victims;
        for (float way = 0; way < settings.attackDistance + settings.attackRadius; way += 0.1f) {
            victims.push_back(AddVictim(Eye() + Forward * way, Vector3(0.3f)));
        }
        // The button stays down during the wait, since the chainsaw cuts for as long as it is
        // held.
        Hold(!isAlternative, isAlternative), Wait(0.7), Release();
        for (size_t i = 0; i < victims.size(); ++i) {
            EXPECT_FALSE(victims[i]->hits.empty()) << EnumName(blade) << isAlternative << " at " << float(i) / 10;
            // The row must go before the next blade, whose own row starts at the same place.
            victims[i]->Object().Destroy();
        }
    }
}

TEST_F(Melee, KnifeStabsCriticallyOnceInItsCooldown) {
    const auto damage = Equip(Knife).Setting<WSettings::Damage>();
    const Victim& victim = AddVictim(1.4f);
    // The second stab comes about a second after the first, still within the cooldown, and must be
    // lost rather than kept for later.
    Tap(true), Wait(1), Tap(true), Wait(1);
    ASSERT_EQ(victim.hits.size(), 1);
    EXPECT_TRUE(victim.hits[0].isCrit);
    EXPECT_NEAR(victim.Total(), damage.dmg * damage.dmgCritMultiplier, 1);
    EXPECT_EQ(sent.at(0).attackId, 2);

    // Once the cooldown has surely passed, a third press stabs again.
    Wait(Weapon().DataAs<KnifeData>().altAttack.timeCooldown);
    Tap(true), Wait(1);
    EXPECT_EQ(victim.hits.size(), 2);
}

TEST_F(Melee, ScytheDashesInMidSwingAndCoolsDownWhilePutAway) {
    const auto& data = Carry({Scythe, P226}).DataAs<ScytheData>();
    // Taken while the scythe is in hand, because Weapon() means the pistol after the switch below.
    auto& ability = dynamic_cast<WeaponSpace::IHaveAbility&>(Weapon()).Ability();
    // Tap keeps the attack button down, so the dash is asked for in the middle of a swing. The
    // second tap falls into the cooldown, and the distance below therefore fits a single dash.
    Hold(true), Tap(true), Release(), Wait(0.5);
    Tap(true), Wait(0.5);
    EXPECT_NEAR(Eye().z, data.distance, 1.5);

    weapons->SwitchWeaponToIndex(1);
    EXPECT_FALSE(ability.IsReady());
    // The whole cooldown passes with the scythe put away, so it cannot depend on the weapon being
    // in hand.
    Wait(data.abilityCooldownTime);
    EXPECT_TRUE(ability.IsReady());
}

TEST_F(Melee, ChainsawCutsUntilItsFuelIsGoneAndRefuelsAfterADelay) {
    const auto& data = Equip(Chainsaw).DataAs<ChainsawData>();
    const Victim& victim = AddVictim(1.5f);
    Ammo().Set(int(data.ammoConsumption), 0);  // for a second
    Hold(false, true);
    // Nobody releases the button: the chainsaw has to stop by itself when the fuel is out.
    ASSERT_TRUE(WaitFor(AfterAttack));
    EXPECT_EQ(Ammo().Value(), 0);
    // The tick rate is the time between two cuts, so a value of 0.1 would mean about ten hits in
    // the one second of fuel.
    EXPECT_NEAR(victim.hits.size(), 1 / data.damageTickRate, 1);
    ASSERT_EQ(sent.size(), 2);
    // The chainsaw sends one message when it starts, with x = 1, and one when it stops, with x =
    // 0.
    EXPECT_EQ(sent[0].vectors.at(0).x, 1);
    EXPECT_EQ(sent[1].vectors.at(0).x, 0);
    EXPECT_NEAR(sent[1].time - sent[0].time, data.attackRunDelay + 1, 3 * frame);

    Hold(true), Wait(data.ammoRecoveryDelay - 0.1), Release();
    EXPECT_EQ(sent.size(), 2) << "Without fuel it does not even swing";
    // 0.1 s ends the delay and one second of refuelling follows, so the gain is about
    // ammoRecovery. Holding the button in the meantime did not start the delay anew.
    Wait(1.1);
    EXPECT_NEAR(Ammo().Value(), data.ammoRecovery, 1);
    Wait(10);
    EXPECT_EQ(Ammo().Value(), Weapon().Setting<WSettings::Ammo>().capacity);
}

// The first press meets the front of a wall and places nothing. Then one pad is put to the right
// and one to the left, and the one on the left, at negative x, must be the one that remains.
TEST_F(Placers, OnePadStandsWhereItWasPutLastAndOnlyOnFlatGround) {
    Equip(JumpPadPlacer);
    AddWall({0, 2, 3}, {4, 4, 1});
    Tap(), Wait(1);
    EXPECT_THAT(Scenes::FindAll<JumpPad>(), testing::IsEmpty());

    for (float yaw : {90.0f, -90.0f}) Look(yaw, 25), Tap(), Wait(1);
    const auto pads = Scenes::FindAll<JumpPad>();
    ASSERT_EQ(pads.size(), 1);
    EXPECT_LT(pads[0]->Object().Position().x, -2);

    Body().ForceSetPosition(pads[0]->Object().Position(), 0, 0);
    EXPECT_TRUE(WaitUntil([&] { return Feet().y > Weapon().DataAs<JumpPadPlacerData>().tossHeight - 1; }, 2));
    pads[0]->Object().SetPosition({0, 20, 0});  // as a modified client could
    Wait(3);
    Body().ForceSetPosition({0, 20, 0}, 0, 0);
    // The pad has left the place it was put, and a player set onto it there is no longer tossed.
    EXPECT_FALSE(WaitUntil([&] { return Feet().y > 20.5f; }, 1));
    Equip(P226);
    EXPECT_FALSE(pads[0]) << "It goes with its weapon";
}

TEST_F(Placers, PortalsLeadToEachOtherOnceBothAreOpen) {
    Equip(PortalGun);
    AddWall({0, 2, 5.5f}, {6, 4, 1});
    AddWall({20.5f, 2, 0}, {1, 4, 6});
    // Half a metre before the wall with the first portal, whose face is at z 5.
    auto stepIntoFirst = [&] { Body().ForceSetPosition({0, 0, 4.5f}, 0, 0), Wait(0.3); };

    Tap(), Wait(0.5);
    Look(180, -45), Tap(true), Wait(1);  // into the sky
    ASSERT_EQ(Scenes::FindAll<PortalModel>().size(), 1);
    // The second shot found no wall, so the first portal leads nowhere and the player stays at x
    // 0.
    stepIntoFirst();
    EXPECT_NEAR(Feet().x, 0, 0.1);

    // Turns the player towards the second wall, whose face is at x 20. After the second portal
    // opens there, stepping into the first brings him out near x 19.
    Body().ForceSetPosition(Zero, 90, 0), Wait(0.1);
    Tap(true), Wait(0.5);
    stepIntoFirst();
    EXPECT_NEAR(Feet().x, 19, 1.5);
    Equip(P226);
    EXPECT_THAT(Scenes::FindAll<PortalModel>(true), testing::IsEmpty());
}

TEST_F(Placers, GemTakesItsLivingThrowerToWhereItLands) {
    Equip(PortalGem);
    Tap(), Wait(2.5);
    EXPECT_GT(Feet().z, 5);
    EXPECT_NEAR(Feet().y, 0, 0.2);

    const Vector3 place = Feet();
    Tap();
    // Waits until the second throw has left the hand. Dying earlier would prevent the throw, and
    // the test would pass without a gem in the air.
    WaitUntil([&] { return sent.size() == 2; });
    player->SI_Die();
    Wait(2);
    EXPECT_LT(Distance(Feet(), place), 1);
}

}  // namespace
