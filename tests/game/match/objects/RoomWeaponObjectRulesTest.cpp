// What the server accepts of attacks, profiles, events and snapshots.
#include "game/match/objects/RoomWeaponObjectRules.h"

#include "tests/support/Frames.h"

using namespace engine;
using Rules = RoomWeaponObjectRules;
using Vectors = std::vector<Vector3>;
using enum WeaponKey;

namespace {

// Comparisons with it are false, so a check that only asks whether a value is too large would let
// it through.
const float notANumber = std::nanf("");

// Goes through attacks weapon by weapon, with pairs of cases on both sides of a limit: a
// Remington870 may send 257 vectors but not 258, a Grenade needs a direction besides its position,
// and a pad's number must be whole and at least 100.
TEST(RoomWeaponObjectRules, CheckAttacks) {
    const Vector3 far{2e6f, 0, 0};
    // The index matters only for some weapons: Grenade and PortalGun need one above 0, while
    // JumpPadPlacer passes with 0. A portal's third vector must be a unit normal, so One is
    // refused, but a miss may leave the last two at Zero.
    const struct {
        bool isValid;
        WeaponKey weapon;
        uint32_t index;
        Vectors vectors;
    } cases[] = {
        {true, SCAR, 0, {Forward}},
        {false, SCAR, 0, {}},
        {false, SCAR, 0, {Forward, Forward}},
        {false, SCAR, 0, {{notANumber, 0, 0}}},
        {false, SCAR, 0, {far}},
        {false, None, 0, {Forward}},
        {false, WeaponKey(MembersOf<WeaponKey>().size()), 0, {Forward}},
        {true, SawedOff, 0, Vectors(9, Forward)},
        {true, Remington870, 0, Vectors(257, Forward)},
        {false, Remington870, 0, Vectors(258, Forward)},
        {false, EnergyRifle, 0, {}},
        {true, Knife, 0, {}},
        {false, Knife, 0, {Up, Up}},
        {true, Grenade, 1, {Zero, Up}},
        {false, Grenade, 0, {Zero, Up}},
        {false, Grenade, 1, {Zero}},
        {false, SubspaceTripmine, 1, {Zero, Up}},
        {true, JumpPadPlacer, 0, {Forward, Zero, Up, {100, 0, 0}}},
        {false, JumpPadPlacer, 0, {Forward, Zero, Up, {99, 0, 0}}},
        {false, JumpPadPlacer, 0, {Forward, Zero, Up, {100.5f, 0, 0}}},
        {false, JumpPadPlacer, 0, {Zero, Zero, Up, {100, 0, 0}}},
        {true, PortalGun, 1, {Zero, One, Up, {1, 10000002, 0}}},
        {false, PortalGun, 0, {Zero, One, Up, {1, 10000002, 0}}},
        {false, PortalGun, 1, {Zero, One, Up, {2, 10000002, 0}}},
        {false, PortalGun, 1, {Zero, One, One, {1, 10000002, 0}}},
        {true, PortalGun, 1, {Zero, One, Zero, Zero}},  // a miss
    };
    // Has to be a reference: the case number is the distance of its address from the start of the
    // array, which a copy would not give.
    for (const auto& each : cases) {
        EXPECT_EQ(Rules::Attack(each.weapon, each.index, each.vectors), each.isValid) << "case " << &each - cases;
    }
    // Colour channels may go far above 1, here 64, but alpha may not, so 1.01 in the last place
    // fails.
    EXPECT_TRUE(Rules::Creation(PaintballGun, 1, Vectors{Zero, Up}, {64, 0, 0, 1}));
    EXPECT_FALSE(Rules::Creation(PaintballGun, 1, Vectors{Zero, Up}, {1, 1, 1, 1.01f}));
    EXPECT_FALSE(Rules::Creation(PaintballGun, 1, Vectors{Zero, Up}, {notANumber, 1, 1, 1}));
}

TEST(RoomWeaponObjectRules, CheckProfiles) {
    // The version is pasted in as text, so that a case can write it as 4.0 or slip another member
    // in after it. Both must be refused: the number has to be a plain 4 and the object may hold
    // nothing else.
    const auto config = [](std::string version, std::string weapons) {
        return R"({"SchemaVersion":)" + version + R"(,"Weapons":{)" + weapons + "}}";
    };
    const auto grenade = [&](std::string settings) {
        return config("4", R"("Grenade":{"Settings":)" + settings + "}");
    };
    const auto molotov = [&](std::string count) {
        return config("4", R"("Molotov":{"Settings":{},"FlameSettings":{"Count":)" + count + "}}");
    };
    // The smallest text that passes for a Grenade. The length cases pad it with spaces, which keep
    // the JSON valid, so that length alone decides: exactly MaxConfigLength passes and one
    // character more fails.
    const std::string plain = grenade("{}");
    // The skin has a default, so only the cases about skins name one. Others change the config: a
    // member given twice, a second weapon, or a config for another weapon than the profile's. A
    // flame count must be a whole number from 1 to 256, and even 2.0 fails.
    const struct {
        bool isValid;
        WeaponKey weapon;
        std::string config;
        std::string skin = "Standard";
    } cases[] = {
        {true, Grenade, plain},
        {true, Grenade, grenade(R"({"a":1000000000000})")},
        {false, Grenade, grenade(R"({"a":[1e10]})")},
        {false, Grenade, grenade(R"({"a":1,"a":1})")},
        {false, Grenade, grenade("1")},
        {false, Grenade, config("3", R"("Grenade":{"Settings":{}})")},
        {false, Grenade, config("4.0", R"("Grenade":{"Settings":{}})")},
        {false, Grenade, config(R"(4,"More":1)", R"("Grenade":{"Settings":{}})")},
        {false, Grenade, config("4", R"("Grenade":{"Settings":{}},"Bow":{})")},
        {false, Bow, plain},
        {false, SCAR, config("4", R"("SCAR":{"Settings":{}})")},
        {false, Grenade, std::string(100'000, '[')},
        {false, Grenade, "[1,2]"},
        {true, Grenade, plain + std::string(Rules::MaxConfigLength - plain.size(), ' ')},
        {false, Grenade, plain + std::string(Rules::MaxConfigLength - plain.size() + 1, ' ')},
        {false, Grenade, plain, std::string(129, 'a')},
        {false, Grenade, plain, ""},
        {true, Molotov, molotov("256")},
        {false, Molotov, molotov("257")},
        {false, Molotov, molotov("0")},
        {false, Molotov, molotov("2.0")},
    };
    for (const auto& each : cases) {
        // Owner and epoch keep their defaults, so the verdict rests on the id, the weapon, the
        // skin and the config.
        const RoomWeaponProfile profile{.id = 1, .weapon = each.weapon, .skin = each.skin, .config = each.config};
        EXPECT_EQ(Rules::Profile(profile), each.isValid) << "case " << &each - cases;
    }
}

// Each case spoils or extends one valid snapshot, so a wrong verdict points to the field that was
// changed.
TEST(RoomWeaponObjectRules, CheckSnapshots) {
    using State = RoomWeaponObjectState;
    // Lambdas without captures convert to plain function pointers, which lets them stand in a
    // table. Some rules depend on the weapon: a Slingshot may have no event, an RPG may have 4
    // extra vectors but not 8, and a Molotov needs them in fours, so 6 fails.
    const std::pair<bool, void (*)(State&)> cases[] = {
        {true, [](State&) {}},
        {false, [](State& s) { s.hasSnapshot = false; }},
        {false, [](State& s) { s.velocity.x = notANumber; }},
        {false, [](State& s) { s.rotation = {0, 0, 0, 0}; }},
        {false, [](State& s) { s.remainingLifetime = -0.5f; }},
        {true, [](State& s) { s.remainingLifetime = 86400; }},
        {false, [](State& s) { s.hasView = true, s.viewRotation = {10, 0, 0, 0}; }},
        {false, [](State& s) { s.event = {Zero}; }},
        {true, [](State& s) { s.event = {Zero}, s.eventVersion = 1; }},
        {false, [](State& s) { s.event = {Zero}, s.eventVersion = 1, s.weapon = Slingshot; }},
        {false, [](State& s) { s.event = {Zero, {2, 0, 0}}, s.eventVersion = 1, s.weapon = SubspaceTripmine; }},
        {true, [](State& s) { s.extra.assign(4, Zero); }},
        {false, [](State& s) { s.extra.assign(8, Zero); }},
        {false, [](State& s) { s.extra.assign(6, Zero), s.weapon = Molotov; }},
    };
    for (const auto& each : cases) {
        // Built anew for each case, so that no change carries over to the next. The untouched
        // first case shows that this state passes by itself.
        State state{.weapon = RPG, .hasSnapshot = true};
        each.second(state);
        EXPECT_EQ(Rules::Snapshot(state), each.first) << "case " << &each - cases;
    }
}

}  // namespace
