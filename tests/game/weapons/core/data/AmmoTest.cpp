/*
 * Runs a table of single operations on an ammo counter and checks magazine, reserve and the number
 * of notifications after each. A row gives the starting state, the operation and the expected
 * result, and a failure prints the row's index.
 */
#include "game/weapons/core/data/Ammo.h"

#include <gmock/gmock.h>

namespace {

TEST(Ammo, CountsMagazineAndReserve) {
    struct Case {
        int main, reserve;
        bool isInfinite;
        void (*act)(Ammo&);
        int newMain, newReserve;
        // Whether OnUpdate fires, exactly once if so. Set fires even when it repeats the present
        // counts, while adding 0 is silent.
        bool tells = true;
    };
    // The largest int as reserve: adding it to the magazine would overflow, yet a refill from 5 to
    // 30 has to take exactly 25 from it.
    constexpr int endless = std::numeric_limits<int>::max();
    // A refill moves what the reserve can give: 5 and 10 become 15 and 0. Infinite ammo leaves the
    // reserve alone, but the magazine still empties as long as the reserve is not 0.
    const Case cases[] = {
        {5, 10, false, [](Ammo& ammo) { ammo.RestoreMainToMax(30); }, 15, 0},
        {5, 100, false, [](Ammo& ammo) { ammo.RestoreMainToMax(30); }, 30, 75},
        {5, endless, false, [](Ammo& ammo) { ammo.RestoreMainToMax(30); }, 30, endless - 25},
        {5, 10, true, [](Ammo& ammo) { ammo.RestoreMainToMax(30); }, 30, 10},
        {3, 9, false, [](Ammo& ammo) { ammo.RemoveMain(5); }, 0, 9},
        {3, 9, true, [](Ammo& ammo) { ammo.RemoveMain(1); }, 2, 9},
        {3, 0, true, [](Ammo& ammo) { ammo.RemoveMain(1); }, 3, 0, false},
        {3, 9, false, [](Ammo& ammo) { ammo.AddMain(0); }, 3, 9, false},
        {3, 9, false, [](Ammo& ammo) { ammo.AddAdditional(2); }, 3, 11},
        {3, 9, false, [](Ammo& ammo) { ammo.RemoveAdditional(10); }, 3, 0},
        {3, 9, true, [](Ammo& ammo) { ammo.RemoveAdditional(1); }, 3, 9, false},
        {3, 9, true, [](Ammo& ammo) { ammo.SetActiveInfinite(true); }, 3, 9, false},
        {3, 9, false, [](Ammo& ammo) { ammo.Set(3, 9); }, 3, 9},
    };
    for (size_t i = 0; i < std::size(cases); ++i) {
        const Case& c = cases[i];
        Ammo ammo;
        ammo.Set(c.main, c.reserve);
        ammo.SetActiveInfinite(c.isInfinite);
        int told = 0;
        // Subscribed after the setup, so that only the operation under test is counted.
        auto subscription = ammo.OnUpdate.Subscribe([&](const Ammo&) { ++told; });
        c.act(ammo);
        EXPECT_EQ(ammo.Value(), c.newMain) << i;
        EXPECT_EQ(ammo.Reserve(), c.newReserve) << i;
        EXPECT_EQ(told, c.tells ? 1 : 0) << i;
    }
}

}  // namespace
