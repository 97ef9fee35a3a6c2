/*
 * Checks the text form of a weapon id, a weapon and a skin parted by a bar, in both directions.
 * Reading accepts several spellings and writing yields a single one, which must read back as the
 * same id. The same text also serves as the key of a map in JSON.
 */
#include "game/base/terms/WeaponId.h"

#include "engine/json/Records.h"

#include <gmock/gmock.h>

#include <map>

using namespace engine;

namespace {

TEST(WeaponId, ReadsEveryFormOfItsText) {
    struct Case {
        std::string text;
        WeaponId id;
        std::string writtenAs;
    };
    // Space around the parts and the case of the weapon's name do not matter. A number works as
    // well: +8 is M16, while 99 and -1 have no name and are written as numbers again. The skin may
    // be empty, but the bar is required.
    const Case cases[] = {
        {"M16 | Standard", {WeaponKey::M16, "Standard"}, "M16 | Standard"},
        {"m16|Standard", {WeaponKey::M16, "Standard"}, "M16 | Standard"},
        {" +8 |\tStandard\n", {WeaponKey::M16, "Standard"}, "M16 | Standard"},
        {"99 | Red Dawn", {WeaponKey(99), "Red Dawn"}, "99 | Red Dawn"},
        {"-1 | Red", {WeaponKey(-1), "Red"}, "-1 | Red"},
        {"SubspaceTripmine |", {WeaponKey::SubspaceTripmine, ""}, "SubspaceTripmine | "},
    };
    for (const Case& c : cases) {
        EXPECT_EQ(WeaponId::Parse(c.text), c.id) << c.text;
        EXPECT_EQ(c.id.ToString(), c.writtenAs);
        EXPECT_EQ(WeaponId::Parse(c.writtenAs), c.id);
    }
    EXPECT_EQ((WeaponIdIndex{WeaponKey::M16, 3}.ToString()), "M16 | 3");
}

TEST(WeaponId, RefusesWhatNamesNoWeapon) {
    // Returns the message of the refusal, or the id read, so that a text wrongly accepted shows up
    // in the comparison. Other exceptions pass through and fail the test.
    auto errorOf = [](std::string_view text) -> std::string {
        try {
            return "read as " + WeaponId::Parse(text).ToString();
        } catch (const JsonValueError& error) {
            return error.what();
        }
    };
    EXPECT_EQ(errorOf("M16"), "Invalid WeaponId format: 'M16'. Expected 'WeaponKey | SkinKey'.");
    EXPECT_EQ(errorOf("M16 | a | b"), "Invalid WeaponId format: 'M16 | a | b'. Expected 'WeaponKey | SkinKey'.");
    EXPECT_EQ(errorOf("| Standard"), "Unknown WeaponKey ''.");
    EXPECT_EQ(errorOf(" M17 | Standard"), "Unknown WeaponKey 'M17'.");
    EXPECT_EQ(errorOf("+-8 | Standard"), "Unknown WeaponKey '+-8'.");
    // This is 2^32 + 8: cut down to 32 bits it would pass for 8, which is M16.
    EXPECT_EQ(errorOf("4294967304 | Standard"), "Unknown WeaponKey '4294967304'.");
}

TEST(WeaponId, TravelsAsTextAlsoAsTheKeyOfAMap) {
    // The case of a skin's name counts, so these are two keys.
    std::map<WeaponId, int32_t> rewards{{{WeaponKey::AWP, "Gold"}, 2}, {{WeaponKey::AWP, "gold"}, 3}};
    std::string text = WriteRecord(rewards, {});
    EXPECT_EQ(text, R"({"AWP | Gold":2,"AWP | gold":3})");
    EXPECT_EQ((ReadRecord<std::map<WeaponId, int32_t>>(text, {})), rewards);
}

}  // namespace
