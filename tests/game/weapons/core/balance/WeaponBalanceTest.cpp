/*
 * Checks that weapon records can be written to a JSON document and read back, including documents
 * of older schema versions. The fixture fills six records and holds them in items, the storage
 * that both export and import work on. Most tests export it, change the document, import it again
 * and compare the error text and the records. PrepareImport yields a step that is then run to
 * apply the document, and a refused document has to leave every record as it was.
 */
#include "game/weapons/core/balance/WeaponBalanceConfig.h"

#include "engine/json/Json.h"
#include "game/weapons/core/data/GunData.h"
#include "game/weapons/core/data/MeleeData.h"
#include "game/weapons/core/data/ProjectileData.h"

#include <gmock/gmock.h>

#include <limits>

using engine::Json;
using testing::ElementsAre;

namespace {

using Edit = std::function<void(Json& document)>;

// The order of the members matters: items has to come first, because the initialisers of the
// references below it call Add, which appends to items. The constructor body runs after them and
// fills in the values. The storage order, with Grenade first and AWP second, differs from the
// order in the document, and the last test relies on these two positions.
class WeaponBalance : public testing::Test {
protected:
    // An untouched export has to be accepted by the import, so fields with limits get valid
    // values, such as pool capacities above zero and a positive flame count.
    WeaponBalance() {
        awp.settings.AddSetting(WSettings::Damage{.dmg = 90, .dmgCritMultiplier = 2});
        // One recharge time; an import has to bring an array of the same length.
        awp.settings.AddSetting(WSettings::Recharge{{{.start = 1.1f}}});
        awp.poolCapacity = 4;
        flash.poolCapacity = 2;
        flash.blindingIntensityCurve = engine::Curve::Linear(0, 1, 20, 0);
        // JSON has no number for infinity, so this tangent exercises its spelling as a string.
        flash.blindingIntensityCurve.keys[0].outTangent = -std::numeric_limits<float>::infinity();
        grenade.settings.AddSetting(WSettings::Damage{.dmg = 120});
        grenade.explodeRadius = 6;
        grenade.timeToExplosion = 3;
        grenade.poolCapacity = 2;
        molotov.poolCapacity = 2;
        molotov.flameSettings = {.count = 8, .radius = 1, .damageTickTime = 0.5f, .lifetime = 5, .reflectAngle = 90};
        rocket.poolCapacity = 3;
        rocket.explodeRadius = 5;
        mine.poolCapacity = 3;
        mine.explodeRadius = 4;
    }

    // The item shares ownership of the record, so the returned reference survives the growth of
    // items, but only for as long as the item keeps this record.
    template <class Record>
    Record& Add(WeaponKey key) {
        auto record = std::make_shared<Record>();
        items.push_back(std::make_shared<WeaponItem>());
        items.back()->key = key;
        items.back()->weaponData = record;
        return *record;
    }

    // Parsed again, so that tests can compare and edit documents by member instead of as text.
    Json Exported() const { return engine::ParseJson(WeaponBalanceConfig::Export(items)); }

    /// The document's error; empty when it was accepted.
    std::string Import(const std::string& text) {
        try {
            // The first call examines the text and the trailing parentheses apply the result. Both
            // are inside the try, so an error from either is returned.
            WeaponBalanceConfig::PrepareImport(items, text)();
            return "";
        } catch (const std::exception& error) {
            return error.what();
        }
    }
    // Starts from the present state of the records, so what one accepted import changed is part of
    // the next document.
    std::string Import(const Edit& edit) {
        Json document = Exported();
        edit(document);
        return Import(engine::ToText(document));
    }

    std::vector<std::shared_ptr<WeaponItem>> items;
    GrenadeData& grenade = Add<GrenadeData>(WeaponKey::Grenade);
    GunAWPData& awp = Add<GunAWPData>(WeaponKey::AWP);
    RPGData& rocket = Add<RPGData>(WeaponKey::RPG);
    FlashGrenadeData& flash = Add<FlashGrenadeData>(WeaponKey::FlashGrenade);
    MolotovData& molotov = Add<MolotovData>(WeaponKey::Molotov);
    SubspaceTripmineData& mine = Add<SubspaceTripmineData>(WeaponKey::SubspaceTripmine);
};

// Names come in document order, which lets the tests check the order of writing.
std::vector<std::string> Names(const Json& object) {
    std::vector<std::string> names;
    for (auto& [name, value] : object.items()) names.push_back(name);
    return names;
}

TEST_F(WeaponBalance, IsWrittenInAFixedOrder) {
    Json document = Exported();
    EXPECT_EQ(document["SchemaVersion"], 4);
    Json& weapons = document["Weapons"];
    // Weapons are sorted by name, although the storage begins with Grenade.
    EXPECT_THAT(Names(weapons), ElementsAre("AWP", "FlashGrenade", "Grenade", "Molotov", "RPG", "SubspaceTripmine"));
    // Settings leads and the other members follow in character order, where capitals precede small
    // letters. That puts blindingIntensityCurve last.
    EXPECT_THAT(Names(weapons["FlashGrenade"]),
                ElementsAre("Settings", "AutoAttackProfile", "CameraShakeSettings", "CrosshairType", "ExplodeTime",
                            "PoolCapacity", "ThrowForce", "TimeThrowPreparation", "blindingIntensityCurve"));
    EXPECT_EQ(weapons["FlashGrenade"]["blindingIntensityCurve"]["Keys"][0]["OutTangent"], "-Infinity");
}

TEST_F(WeaponBalance, WritesOneWeaponWithoutABlank) {
    MeleeStandardData fists;
    fists.settings.timeBetweenAttack = 0.4f;
    fists.settings.AddSetting(WSettings::Aiming{.zoomScale = 2, .hideCrosshairOnAiming = true});
    fists.crosshairType = CrosshairType::Standard;
    fists.autoAttackProfile.SetSettings({{.distance = {0, 2.5f}, .isHoldMode = true}});
    // Compared as text to pin down what parsing would hide: no blanks, whole floats written with a
    // fraction as in 2.0, 0.4f written as 0.4, and enum values written by name. This overload
    // takes a single record and needs no storage.
    EXPECT_EQ(
        WeaponBalanceConfig::Export(WeaponKey::Fists, fists),
        R"({"SchemaVersion":4,"Weapons":{"Fists":{"Settings":{"Settings":{"Aiming":{"EnterTime":0.0,"ExitTime":0.0,)"
        R"("HideCrosshairOnAiming":true,"ZoomScale":2.0}},"TimeAttackDelay":0.0,"TimeBetweenAttack":0.4,)"
        R"("TimePreparation":0.0},"AutoAttackProfile":{"Settings":[{"ClickInterwal":0.0,"Distance":{"Max":2.5,"Min":0.0},)"
        R"("Duration":0.0,"IsHoldMode":true,"MagnetDistance":0.0}]},"CameraShakeSettings":{"FadeInTime":0.1,)"
        R"("FadeOutTime":0.5,"Magnitude":0.5,"Roughness":2.0},"CrosshairType":"Standard",)"
        R"("MeleeSettings":{"AttackDistance":0.0,"AttackRadius":0.0}}}})");
}

TEST_F(WeaponBalance, TakesItsOwnExportAndChangesNothing) {
    Json before = Exported();
    EXPECT_EQ(Import(engine::ToText(before)), "");
    // Equal documents before and after mean that no value is lost or rounded on the way through
    // the text.
    EXPECT_EQ(Exported(), before);
}

TEST_F(WeaponBalance, ChangesRecordsInPlace) {
    // Fetched before the import and compared after it: values are written into the existing block,
    // so pointers to it held elsewhere stay valid.
    const auto* damage = awp.settings.GetSetting<WSettings::Damage>();
    EXPECT_EQ(Import([](Json& document) {
                  Json& weapon = document["Weapons"]["AWP"];
                  weapon["Settings"]["Settings"]["Damage"]["Dmg"] = 75;
                  // A whole number is accepted for a float field, whereas an integer field refuses
                  // 3.0, as the error table further down shows.
                  weapon["Settings"]["TimePreparation"] = 1;
                  weapon["CrosshairType"] = "Borders";
                  // An empty list of profiles is allowed, unlike an array whose length has to be
                  // preserved.
                  weapon["AutoAttackProfile"]["Settings"] = Json::array();
              }),
              "");
    EXPECT_EQ(damage, awp.settings.GetSetting<WSettings::Damage>());
    EXPECT_EQ(damage->dmg, 75);
    EXPECT_EQ(awp.settings.timePreparation, 1);
    EXPECT_EQ(awp.crosshairType, CrosshairType::Borders);
}

TEST_F(WeaponBalance, UnderstandsEveryVersion) {
    struct Case {
        std::string name;
        Edit edit;
        // Left empty for documents that have to be accepted.
        std::string error = "";
    };
    // Rewrites the grouped flame settings as separate older members, but just four of the eight.
    // The group is returned so that a case can add the other four.
    auto flattenFlame = [](Json& weapons) {
        Json& weapon = weapons["Molotov"];
        // A copy, because the member is erased on the next line and its values are still needed.
        Json flame = weapon["FlameSettings"];
        weapon.erase("FlameSettings");
        // Differs from the 8 in the record, so the checks at the end can tell a value that was
        // read from one that was kept.
        weapon["FlameCount"] = 5;
        weapon["FlameRadius"] = flame["Radius"];
        weapon["BurningTime"] = flame["BurningTime"];
        weapon["FlameBallisticSettings"] = flame["Ballistic"];
        return flame;
    };
    auto dropOwnerSettings = [](Json& weapons) {
        // Erasing a member that a weapon does not have does nothing, so the loop needs no check
        // for the kind of weapon.
        for (auto& [name, weapon] : weapons.items()) {
            weapon.erase("OwnerActivationDelay");
            weapon.erase("OwnerDamageMultiplier");
        }
    };
    // Builds a document with the things that version 1 alone may do: leave out newer members, use
    // older names and carry members that no longer exist.
    auto version1 = [&](Json& document) {
        document["SchemaVersion"] = 1;
        Json& weapons = document["Weapons"];
        flattenFlame(weapons);
        dropOwnerSettings(weapons);
        for (auto& [name, weapon] : weapons.items()) {
            for (const char* member : {"CrosshairType", "CameraShakeSettings", "AutoAttackProfile", "ArmingDuration",
                                       "BlastKnockBackPower", "ActivateDistance", "SpeedMultiplier"}) {
                weapon.erase(member);
            }
        }
        // The grenade may lack its radius in version 1, and the record then keeps its 6.
        weapons["Grenade"].erase("ExplodeRadius");
        weapons["Grenade"].erase("TimeToExplosion");
        // Older name of TimeToExplosion; the 2 replaces the record's 3.
        weapons["Grenade"]["TimeToActivate"] = 2;
        // Text in place of real settings shows that these dropped members are skipped without
        // their values being examined.
        weapons["Grenade"]["AudioSetting"] = "gone";
        weapons["AWP"]["Settings"]["Settings"]["DamageFalloff"] = "gone";
        weapons["SubspaceTripmine"]["TimeThrowPreparation"] = 1;
        // Older name of ExplodeRadius. The new name has to go, since having both is an error of
        // its own.
        weapons["RPG"]["BlastRadius"] = weapons["RPG"]["ExplodeRadius"];
        weapons["RPG"].erase("ExplodeRadius");
    };
    const Case cases[] = {
        {"version 1", version1},
        {"version 1, mine without its radius",
         [&](Json& document) {
             version1(document);
             // Unlike the grenade's, the mine's radius is required even in version 1.
             document["Weapons"]["SubspaceTripmine"].erase("ExplodeRadius");
         },
         "SubspaceTripmine: missing fields [ExplodeRadius], unknown fields []."},
        {"version 2 without what only version 1 may lack",
         [&](Json& document) {
             // The same gap that version 1 is allowed is an error from version 2 on.
             document["SchemaVersion"] = 2;
             document["Weapons"]["AWP"].erase("CrosshairType");
         },
         "AWP: missing fields [CrosshairType], unknown fields []."},
        {"version 3",
         [&](Json& document) {
             // SpeedMultiplier may be missing up to version 3; the next case leaves it out of
             // version 4 and is refused.
             document["SchemaVersion"] = 3;
             document["Weapons"]["RPG"].erase("SpeedMultiplier");
         }},
        {"version 4 without what version 3 lacks",
         [&](Json& document) { document["Weapons"]["RPG"].erase("SpeedMultiplier"); },
         "RPG: missing fields [SpeedMultiplier], unknown fields []."},
        {"version 4 with all of the old flame members",
         [&](Json& document) {
             Json flame = flattenFlame(document["Weapons"]);
             Json& weapon = document["Weapons"]["Molotov"];
             // With these four the older form is complete, and a complete one is accepted even in
             // version 4.
             weapon["DamageTickTime"] = flame["DamageTickTime"];
             weapon["FlameLifetime"] = flame["Lifetime"];
             weapon["FlameMaxReflectCount"] = flame["MaxReflectCount"];
             weapon["FlameReflectAngle"] = flame["ReflectAngle"];
         }},
        {"version 2 with half of them",
         [&](Json& document) {
             // Version 1 may stop at four of the older flame members and keep the record's other
             // values. Version 2 may not, and the first one missing is named.
             document["SchemaVersion"] = 2;
             flattenFlame(document["Weapons"]);
         },
         "Molotov.DamageTickTime is missing."},
        {"both flame forms", [&](Json& document) { document["Weapons"]["Molotov"]["FlameCount"] = 3; },
         "Molotov: both grouped and legacy flame fields are present."},
        {"both radius names", [&](Json& document) { document["Weapons"]["RPG"]["BlastRadius"] = 3; },
         "RPG: both BlastRadius and ExplodeRadius are present."},
    };
    for (const Case& c : cases) {
        // Taken anew for every case, because accepted cases change the records.
        Json before = Exported();
        EXPECT_EQ(Import(c.edit), c.error) << c.name;
        if (!c.error.empty()) EXPECT_EQ(Exported(), before) << c.name;
    }
    // What remains after all the cases: 2 came from TimeToActivate and 5 from FlameCount, while
    // the radius and the lifetime still have the values of the fixture.
    EXPECT_EQ(grenade.timeToExplosion, 2);
    EXPECT_EQ(grenade.explodeRadius, 6);
    EXPECT_EQ(molotov.flameSettings.count, 5);
    EXPECT_EQ(molotov.flameSettings.lifetime, 5);
}

TEST_F(WeaponBalance, NamesTheFirstErrorAndChangesNothing) {
    struct Case {
        // Steps from the Weapons object down to the place that gets the value; a step into an
        // array is an index written as text.
        std::vector<std::string> path;
        Json value;
        std::string error;
    };
    const std::vector<std::string> damage{"AWP", "Settings", "Settings", "Damage"};
    const std::vector<std::string> curve{"FlashGrenade", "blindingIntensityCurve"};
    // Takes the path by value, so the shared prefixes damage and curve stay unchanged.
    auto under = [](std::vector<std::string> path, std::initializer_list<std::string> rest) {
        path.insert(path.end(), rest);
        return path;
    };
    // Integer fields refuse a fraction, 3.0 and 4294967296, which is 2 to the power of 32 and too
    // large for Int32. A float field refuses 1e39, which exceeds the float range of about 3.4e38
    // and would become infinite. Enum names are case-sensitive. Setting the second key's time to 0
    // repeats the time of the first key, and times have to increase strictly. An infinite time is
    // refused, although tangents may be infinite.
    const Case cases[] = {
        {{"Uzi"}, Json::object(), "Weapons: missing fields [], unknown fields [Uzi]."},
        {{"AWP"}, 3, "AWP must be an object."},
        {{"AWP", "Range"}, 3, "AWP: missing fields [], unknown fields [Range]."},
        {{"AWP", "PoolCapacity"}, 0, "AWP.PoolCapacity must be positive."},
        {{"AWP", "PoolCapacity"}, 5.5, "AWP.PoolCapacity has an invalid value for Int32."},
        {{"AWP", "PoolCapacity"}, 3.0, "AWP.PoolCapacity has an invalid value for Int32."},
        {{"AWP", "PoolCapacity"}, 4294967296, "AWP.PoolCapacity has an invalid value for Int32."},
        {{"AWP", "CrosshairType"}, "standard", "AWP.CrosshairType has an invalid value for CrosshairType."},
        {{"AWP", "CrosshairType"}, nullptr, "AWP.CrosshairType cannot be null."},
        {under(damage, {"Dmg"}), "90", "AWP.Settings.Settings.Damage.Dmg has an invalid value for Int32."},
        {under(damage, {"DmgCritMultiplier"}), "2", "AWP.Settings.Settings.Damage.DmgCritMultiplier must be a number."},
        {under(damage, {"DmgCritMultiplier"}), 1e39, "AWP.Settings.Settings.Damage.DmgCritMultiplier must be finite."},
        {{"AWP", "Settings", "Settings", "Recharge", "Times"},
         Json::array(),
         "AWP.Settings.Settings.Recharge.Times must preserve the source array length."},
        {{"AWP", "AutoAttackProfile", "Settings"},
         {1, 2, 3},
         "AWP.AutoAttackProfile.Settings must contain zero, one or two profiles."},
        {under(curve, {"Keys", "1", "Time"}), 0,
         "FlashGrenade.blindingIntensityCurve.Keys[1]: curve key times must increase strictly."},
        {under(curve, {"Keys", "0", "Time"}), "Infinity",
         "FlashGrenade.blindingIntensityCurve.Keys[0] must be a number."},
        {under(curve, {"PreWrapMode"}), "Ever",
         "FlashGrenade.blindingIntensityCurve has an invalid value for WrapMode."},
        {{"RPG", "SpeedMultiplier"}, 0, "RPG.SpeedMultiplier is out of range."},
        {{"RPG", "OwnerDamageMultiplier"}, -0.5, "RPG.OwnerDamageMultiplier is out of range."},
        {{"Molotov", "FlameSettings", "Count"}, 0, "Molotov.FlameSettings has invalid flame settings."},
    };
    // One snapshot serves all the cases, since none of them may change anything.
    const Json before = Exported();
    for (const Case& c : cases) {
        std::string error = Import([&](Json& document) {
            // Also asks for a change to another weapon, which would show up in the comparison
            // below if a refused document were applied in part.
            document["Weapons"]["SubspaceTripmine"]["TossPower"] = 99;
            Json* place = &document["Weapons"];
            // Indexing an object by a name it lacks creates the member, which is how Uzi and Range
            // get in as unknown fields.
            for (auto& step : c.path) place = place->is_array() ? &(*place)[std::stoul(step)] : &(*place)[step];
            *place = c.value;
        });
        EXPECT_EQ(error, c.error);
        EXPECT_EQ(Exported(), before) << c.error;
    }
    // The version has to be an integer from 1 to 4, so text and 4.0 are refused along with the
    // numbers just outside that range.
    for (Json version : {Json("4"), Json(4.0), Json(0), Json(5)}) {
        EXPECT_EQ(Import([&](Json& document) { document["SchemaVersion"] = version; }),
                  "Unsupported weapon config schema version.");
    }
    // Given as raw text, because a Json object cannot hold the same name twice.
    EXPECT_THAT(Import(R"({"SchemaVersion": 4, "SchemaVersion": 4})"), testing::HasSubstr("SchemaVersion"));
    EXPECT_EQ(Import("[]"), "Config must be an object.");
}

TEST_F(WeaponBalance, RefusesRecordsThatItCannotTellApart) {
    // Not a number is refused on export, whereas an infinite tangent can be written.
    awp.cameraShakeSettings.magnitude = std::numeric_limits<float>::quiet_NaN();
    EXPECT_THROW(WeaponBalanceConfig::Export(items), std::runtime_error);
    awp.cameraShakeSettings.magnitude = 1;
    // Pushed directly into the list, because AddSetting refuses a second block of the same kind.
    // Blocks are written under the name of their kind, so two of them could not be told apart.
    awp.settings.settings.push_back(WSettings::Damage{});
    EXPECT_THROW(WeaponBalanceConfig::Export(items), std::runtime_error);
    EXPECT_EQ(Import("{}"), "Config: missing fields [SchemaVersion, Weapons], unknown fields [].");

    // From here on the storage itself is at fault. Its message comes instead of the one about
    // missing fields, so the storage is examined before the document.
    items[0]->key = items[1]->key;
    EXPECT_EQ(Import("{}"), "Weapon storage contains duplicate weapon keys.");
    // Gives the first item a key of its own again, so that the shared record is what gets
    // reported.
    items[0]->key = WeaponKey::Bow;
    // The grenade's record loses its owner here, so the grenade reference must not be used after
    // this line.
    items[0]->weaponData = items[1]->weaponData;
    EXPECT_EQ(Import("{}"), "Multiple weapons reference the same WeaponData asset.");
    items[0]->weaponData = nullptr;
    EXPECT_EQ(Import("{}"), "Weapon storage contains no weapons or has invalid weapon references.");
}

}  // namespace
