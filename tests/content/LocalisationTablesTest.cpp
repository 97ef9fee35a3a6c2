/*
 * Checks that the keys of all tables are unique whatever their case, that weapons have a text, and
 * that the reader refuses a row whose translations are missing or don't match.
 */
#include "content/LocalisationTables.h"

#include "content/Content.h"
#include "engine/assets/Assets.h"
#include "engine/text/EnumNames.h"
#include "engine/text/Unicode.h"
#include "game/base/terms/WeaponKey.h"

#include <gmock/gmock.h>

#include <set>

namespace {

std::set<std::string> AllKeys() {
    Content::Register();
    std::set<std::string> keys;
    for (const auto& table : engine::Assets::FindAll<Tessaro::LocalisationDataSO>("Localisation")) {
        for (const auto& row : table->LocalisationList) {
            // The second member tells whether the key was new. In capitals, "Step" and "STEP"
            // count as one key.
            EXPECT_TRUE(keys.insert(engine::ToUpper(row.Key)).second) << row.Key << " is there twice";
        }
    }
    return keys;
}

TEST(LocalisationTables, HaveEachKeyOnceAndANameForEveryWeapon) {
    const auto keys = AllKeys();
    for (const auto& weapon : engine::MembersOf<WeaponKey>()) {
        // The member with value 0 is the only one that may go without a name.
        if (weapon.value != 0) EXPECT_TRUE(keys.contains(engine::ToUpper(weapon.name))) << weapon.name;
    }
}

TEST(LocalisationTables, RefuseARowThatATranslatorLeftUnfinished) {
    engine::Json row = {{"en", "{T0} of {T1}"}, {"ru", "{T0} из {T1}"}, {"de", "{T1} {T0}"},
                        {"es", "{T0} {T1}"},    {"tr", "{T0}/{T1}"},    {"ja", "{T0}/{T1}"}};
    EXPECT_EQ(LocalisationTables::Read({{"Step", row}}).LocalisationList.at(0).GermanText, "{T1} {T0}");

    // Among these are a lost {T1}, a small {t1}, an additional {T2} and an unclosed brace. Order
    // is free, as the German text shows.
    for (const char* wrong : {"", "{T0}", "{T0} {t1}", "{T0} {T1} {T2}", "{T0} {T1"}) {
        row["tr"] = wrong;
        EXPECT_THROW(LocalisationTables::Read({{"Step", row}}), engine::JsonError) << wrong;
    }
    row.erase("tr");
    EXPECT_THROW(LocalisationTables::Read({{"Step", row}}), engine::JsonError);
}

}  // namespace
