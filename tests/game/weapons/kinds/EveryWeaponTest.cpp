// What must hold for each weapon of the catalogue.
#include "content/weapons/WeaponCatalogue.h"
#include "engine/scene/Template.h"
#include "game/character/camera/PlayerCamera.h"
#include "game/character/view/ViewChanger.h"
#include "game/match/objects/RoomWeaponObjectRules.h"
#include "game/match/players/PlayerNetworkShooter.h"
#include "game/match/players/WeaponLimits.h"
#include "game/match/rooms/NetworkRoom.h"
#include "game/weapons/core/data/GunData.h"
#include "game/weapons/kinds/bullets/Bullet.h"
#include "tests/game/weapons/support/ArmedPlayer.h"
#include "tests/support/Loopback.h"

using namespace engine;
using namespace engine::test;

namespace {

using enum WeaponKey;

// What one attack must do to the victim, which also decides how the test aims. Dropped and
// Harmless weapons are used looking down at a body right in front of the player, the others
// straight ahead at the distance of the row. Hit demands exact damage; Blast and Dropped only a
// minimum.
enum class Effect {
    Hit,      ///< its damage, for each bullet
    Blast,    ///< some of its damage at least
    Dropped,  ///< the same, of something thrown at the player's feet
    Harmless,
    Nothing,  ///< not even an attack
};

// What the test expects of one weapon. Melee weapons have 0 cartridges but still make one attack,
// so the checks that count attacks use at least 1.
struct Row {
    WeaponKey key;
    Effect effect;
    int cartridges = 1;  ///< of one attack
    float distance = 3;
};

// Looked up by key, so the order is free, but each weapon of the catalogue needs a row.
const Row rows[] = {
    {SCAR, Effect::Hit},
    {M16, Effect::Hit, 3},
    {AWP, Effect::Hit},
    {Remington870, Effect::Hit},
    {Minigun, Effect::Hit},
    {Bow, Effect::Hit},
    {GrenadeLauncher, Effect::Blast, 1, 7},
    {RPG, Effect::Blast, 1, 7},
    {ExoGun, Effect::Blast},
    {EnergyRifle, Effect::Hit},
    {P226, Effect::Hit},
    {Revolver, Effect::Hit},
    {Uzi, Effect::Hit},
    {SawedOff, Effect::Hit},
    {Slingshot, Effect::Hit},
    {PaintballGun, Effect::Hit},
    {FreezeRay, Effect::Hit},
    {Fists, Effect::Nothing},
    {Knife, Effect::Hit, 0, 1.4f},
    {Scythe, Effect::Hit, 0, 2},
    {Chainsaw, Effect::Hit, 0, 1.5f},
    {Grenade, Effect::Dropped},
    {Molotov, Effect::Dropped},
    {SubspaceTripmine, Effect::Dropped},
    {SmokeGrenade, Effect::Harmless},
    {FlashGrenade, Effect::Harmless},
    {JumpPadPlacer, Effect::Harmless},
    {PortalGun, Effect::Harmless},
    {PortalGem, Effect::Harmless},
};

// Runs the tests once per weapon category, and each test loops over the weapons of its category.
// The scene is shared within a test, so a loop that needs a clean start has to call NewScene
// itself.
class EveryWeapon : public ArmedPlayer, public testing::WithParamInterface<WeaponCategory> {
protected:
    static std::vector<Row> Rows() {
        std::vector<Row> found;
        for (const auto& item : *DataBase::StaticData().weaponStorege->GetCategory(GetParam())) {
            const Row* row = std::ranges::find(rows, item->key, &Row::key);
            // A weapon added to the catalogue without a row fails here by name instead of going
            // untested.
            if (row == std::end(rows))
                throw std::logic_error(fmt::format("{} has no row in EveryWeaponTest.cpp", item->key));
            found.push_back(*row);
        }
        return found;
    }

    void ExpectDamage(const Row& row, const Victim& victim) {
        const WeaponSettings& settings = Weapon().Data().settings;
        if (row.effect == Effect::Harmless || row.effect == Effect::Nothing) {
            EXPECT_EQ(victim.Total(), 0);
            return;
        }
        // Read only after the early return, since GetSetting yields a pointer and a harmless
        // weapon need not have a damage block.
        const int dmg = settings.GetSetting<WSettings::Damage>()->dmg;
        if (row.effect != Effect::Hit) {
            // A blast may weaken with distance, so a quarter is enough, in whole numbers: 50 / 4
            // asks for at least 12.
            EXPECT_GE(victim.Total(), dmg / 4);
            return;
        }
        auto* pattern = settings.GetSetting<WSettings::PatternAttackCircle>();
        // A burst of 3 cartridges without a pattern gives 3 hits, one cartridge with an
        // attackCount of 8 gives 8, and a knife with 0 cartridges gives 1.
        const size_t bullets = std::max(row.cartridges, 1) * (pattern ? pattern->attackCount : 1);
        // Each bullet must arrive with full damage and none as a critical hit.
        EXPECT_EQ(victim.hits, std::vector<Damage>(bullets, {float(dmg), false}));
    }

    // Expects that exactly one attack has been made with a full weapon, then reloads and checks
    // what that took from the reserve.
    void ExpectAmmunition(const Row& row) {
        if (!weapons->CurrentWeapon().As<IHaveAmmo>()) return;
        const auto [capacity, reserve] = Weapon().Setting<WSettings::Ammo>();
        const int left = capacity - row.cartridges;
        // Compares the sum because a weapon emptied by the attack may already be reloading, which
        // moves cartridges from one number to the other but leaves their total.
        EXPECT_EQ(Ammo().Value() + Ammo().Reserve(), left + reserve);
        if (reserve == 0) return;

        if (row.key == Bow) {  // has no reload key: it refills when the last arrow is gone
            Ammo().Set(1, reserve);
            Tap();
        } else if (left > 0) {
            // Only for a weapon with cartridges left. One that is empty has to reload by itself,
            // so no key is pressed for it.
            PressReload();
            EXPECT_EQ(Weapon().State(), WeaponState::Recharge);
        }
        EXPECT_TRUE(WaitUntil([&] { return Ammo().Value() == capacity; }));
        // A reload takes just what was missing: after 1 shot from 30 with 90 in reserve, 89
        // remain. The bow was emptied by the tap above and so takes a whole capacity.
        EXPECT_EQ(Ammo().Reserve(), reserve - (row.key == Bow ? capacity : row.cartridges));
        EXPECT_TRUE(WaitFor(WeaponState::ReadyToAttack));
    }

    /// Nothing is left of whatever the weapon in hand was doing.
    void ExpectAtRest(float usualFov) {
        EXPECT_TRUE(WaitUntil([&] { return Weapon().State() == WeaponState::ReadyToAttack; }));
        EXPECT_TRUE(WaitUntil([&] { return PlayerCamera::Instance()->ViewController().FOV() == usualFov; }, 1));
        EXPECT_TRUE(WaitUntil([&] { return mayRun; }, 1));
        // Looks at all slots and not only the one in hand, since a weapon that was switched away
        // could be left aiming.
        for (const auto& slot : weapons->Weapons()) EXPECT_FALSE(slot.weapon->IsAiming());
    }
};

TEST_P(EveryWeapon, DoesWhatItsDataPromises) {
    // Fills the limits from the catalogue, which the damage check further down looks up by key.
    WeaponLimits::Apply(WeaponCatalogue::Items(), "");
    for (const Row& row : Rows()) {
        SCOPED_TRACE(EnumName(row.key));
        NewScene();
        Equip(row.key);
        weapons->OnChangeCurrentWeaponEvent.SubscribeForever([](auto) { ADD_FAILURE() << "It left the hand"; });
        const bool isAimedDown = row.effect == Effect::Dropped || row.effect == Effect::Harmless;
        const Victim& victim = isAimedDown ? AddVictim({0, 0.5f, 1.2f}, {1, 1, 1}) : AddVictim(row.distance);
        if (isAimedDown) Look(0, 80);

        AttackOnce();
        // Thrown things need time to land and burn down their fuse, while a shot or a blow ahead
        // is over in half a second.
        Wait(isAimedDown ? 4 : 0.5);
        ExpectDamage(row, victim);
        for (const Damage& hit : victim.hits) {
            EXPECT_LE(hit.value, WeaponLimits::Of(row.key)->damage) << "The server takes it for a cheat";
        }
        EXPECT_EQ(sent.size(), row.effect == Effect::Nothing ? 0 : std::max(row.cartridges, 1));
        for (const Output& attack : sent) {
            EXPECT_TRUE(RoomWeaponObjectRules::Attack(row.key, attack.index, attack.vectors)) << "The server drops it";
            // Weapons that leave an object in the room must send a nonzero index with each attack,
            // and the others must send 0.
            EXPECT_EQ(attack.index != 0, NetworkRoom::IsRoomWeapon(row.key));
        }

        ASSERT_TRUE(WaitFor(WeaponState::ReadyToAttack));
        ExpectAmmunition(row);
        // Comes last, so that it also covers the bullets fired while the ammunition was checked.
        EXPECT_TRUE(stage.frames.RunUntil([] { return Scenes::FindAll<WeaponSpace::Bullet>().empty(); }, 30, 0.1))
            << "A bullet never went back to its pool";
    }
}

// The address of this template goes into the server's config, so it lives at namespace scope,
// longer than any scene of the test.
const Template shooterOnServer("Shooter", [](SceneObject& root) { root.Add<PlayerNetworkShooter>(); });

/// As fast as a finger can, with reloads, at a head.
TEST_P(EveryWeapon, NeverMeetsTheLimitsOfTheServer) {
    WeaponLimits::Apply(WeaponCatalogue::Items(), "");
    for (const Row& row : Rows()) {
        // Main button alone, second button alone, and clicks of the main one with the second held
        // down.
        for (const auto [attack, alt] : {std::pair(true, false), {false, true}, {true, true}}) {
            SCOPED_TRACE(fmt::format("{} {} {}", row.key, attack, alt));
            NewScene();
            const auto wire = std::make_shared<LoopbackWire>();
            auto& server = SceneObject::Create("Server").Add<NetworkManager>();
            server.transport = std::make_unique<LoopbackTransport>(wire);
            server.config.templates = {&shooterOnServer};
            server.StartServer();
            RecordingClient owner(wire, server.config);
            Wait(0.1);
            owner.Update();
            // The shooter as the server knows it. The local weapon does not reach it over the
            // wire: the test hands each attack and hit to its rules directly.
            auto& shooter = *shooterOnServer.Instantiate().Get<PlayerNetworkShooter>();
            shooter._weaponSet.Add({row.key});
            server.Spawn(shooter, owner.id);
            shooter.SetImmortal(false);

            Equip(row.key);
            const Victim& victim = AddVictim(row.distance);
            // Makes the hits critical, so the limits are tried with the highest damage.
            victim.Object().GetInChildren<HitBox>()->type = WeaponSpace::HitType::Vulnerability;
            const WeaponLimits& limits = *WeaponLimits::Of(row.key);
            size_t hits = 0;
            // The counter outlives the call, so each hit is put to the rules once, however often
            // this runs.
            const auto judgeHits = [&] {
                for (; hits < victim.hits.size(); ++hits) {
                    EXPECT_TRUE(shooter.Rules().MayHit(2, row.key, victim.hits[hits].value, DamageType::Default));
                }
            };
            // The rules must see an attack before its hits. Where hits come after the attack,
            // those still waiting belong to earlier shots and are judged first. With hitsFirst
            // they belong to this very attack and have to wait until it has been counted.
            weapons->OnAttackEvent.SubscribeForever([&](auto...) {
                if (!limits.hitsFirst) judgeHits();
                EXPECT_TRUE(shooter.Rules().MayAttack(row.key));
                judgeHits();
            });
            // Clicks about 14 times a second, one cycle being 0.07 seconds, and gives up at the
            // first failure instead of repeating it for 15 seconds.
            for (const double start = Time::Now(); Time::Now() < start + 15 && !HasFailure();) {
                Hold(attack, alt), Wait(0.05), Hold(false, attack && alt), Wait(0.02);
                if (!limits.hitsFirst) judgeHits();
            }
            // The subscription above refers to locals of this pass, so the firing must be over
            // before they go.
            Release(), Wait(1);  // a last shot may be on its way
        }
    }
}

// Tries each of the four actions with each of the five interruptions, and expects the same state
// of rest after all of them.
TEST_P(EveryWeapon, CanBeInterruptedAtAnyPoint) {
    using Step = std::pair<const char*, std::function<void()>>;
    const Step actions[] = {
        {"the start of an attack", [&] { Hold(true); }},
        {"a held attack", [&] { Hold(true), Wait(0.4); }},
        {"the second action", [&] { Hold(false, true), Wait(0.6); }},
        {"a reload",
         [&] {
             // With one cartridge left the reload has something to do. A weapon without ammunition
             // skips this and just gets the key press.
             if (auto loaded = weapons->CurrentWeapon().As<IHaveAmmo>())
                 loaded->Ammo().Set(1, loaded->Ammo().Reserve());
             PressReload();
         }},
    };
    // Taken before anything aims, as the view to which each pass must return.
    const float usualFov = PlayerCamera::Instance()->ViewController().FOV();

    for (const Row& row : Rows()) {
        // Built anew for each weapon, because the new loadout refers to the row of the loop.
        const Step interruptions[] = {
            {"a switch", [&] { weapons->SwitchWeaponToIndex(1); }},
            {"a switch and back", [&] { weapons->SwitchWeaponToIndex(1), weapons->SwitchWeaponToIndex(0); }},
            {"death", [&] { player->SI_Die(), Wait(0.1), player->Respawn(Zero, 0, 0); }},
            {"the other view",
             [] { ViewChanger::SetView(ViewChanger::ViewType(1 - int(ViewChanger::SelectedViewType()))); }},
            {"a new loadout", [&] { weapons->SetNewWeapons({{row.key, "Standard"}, {P226, "Standard"}}); }},
        };
        // The second weapon is only there to be switched to.
        Carry({row.key, P226});
        for (const auto& [actionName, act] : actions) {
            for (const auto& [name, interrupt] : interruptions) {
                SCOPED_TRACE(fmt::format("{}: {} during {}", row.key, name, actionName));
                weapons->ResetWeapons();
                weapons->SwitchWeaponToIndex(0);
                WaitFor(WeaponState::ReadyToAttack);
                act();
                interrupt();
                // The buttons are let go only now, so the interruption has to cope with keys that
                // are still down.
                Release();
                weapons->ResetWeapons();
                ExpectAtRest(usualFov);
                // Ends the test at the first error, so that the trace names the combination that
                // caused it.
                ASSERT_THAT(log.Errors(), testing::IsEmpty());
            }
        }
    }
}

// The scene is replaced at the very start of an attack, and in a second pass 0.6 seconds into the
// second action. A tap beforehand leaves a bullet or a thrown object behind as well.
TEST_P(EveryWeapon, LeavesNothingRunningWhenTheSceneGoes) {
    for (const Row& row : Rows()) {
        for (bool alt : {false, true}) {
            SCOPED_TRACE(EnumName(row.key));
            NewScene();
            Equip(row.key);
            Look(0, 30);
            Tap();
            WaitFor(WeaponState::ReadyToAttack);
            Hold(!alt, alt);
            Wait(alt ? 0.6 : 0);
            stage.Load([] {});
            // 80 steps of 0.1 make 8 seconds in the empty scene, in which a leftover timer or
            // callback would run and log an error.
            stage.frames.Run(80, 0.1);  // longer than any fuse or cooldown
            ASSERT_THAT(log.Errors(), testing::IsEmpty());
        }
    }
}

// A category missing from these values would have its weapons go untried by all the tests above.
INSTANTIATE_TEST_SUITE_P(, EveryWeapon,
                         testing::Values(WeaponCategory::Main, WeaponCategory::Secondary, WeaponCategory::CloseCombat,
                                         WeaponCategory::Utility),
                         [](const auto& info) { return EnumName(info.param); });

}  // namespace
