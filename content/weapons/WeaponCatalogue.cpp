/*
 * Turns the weapon designs into items and registers them as assets. Register makes an item per
 * design, with its templates, bullets and skins, then checks the names and fills in the numbers
 * from the balance file. Pictures are left until an item is loaded. The items stay in Registered
 * for the life of the process, and DataOf falls back on them while the catalogue asset isn't
 * loaded.
 */
#include "content/weapons/WeaponCatalogue.h"

#include "content/DataFiles.h"
#include "content/pictures/MeshPicture.h"
#include "content/weapons/WeaponFamilies.h"
#include "content/weapons/WeaponShapes.h"
#include "content/weapons/WeaponSkins.h"
#include "content/weapons/modelling/WeaponRig.h"
#include "game/weapons/core/WeaponStorege.h"
#include "game/weapons/core/balance/WeaponBalanceConfig.h"
#include "game/weapons/core/data/GunData.h"
#include "game/weapons/core/data/ProjectileData.h"

#include <list>
#include <map>

using namespace engine;

namespace {

constexpr const char* balanceTable = "weapons/Balance.json";

// Balance.json

/// Gives the record the blocks that the balance file has for it, still empty.
void AddBlocks(WeaponSettings& settings, const Json& blocks) {
    for (auto& [kind, block] : blocks.items()) {
        auto addIfMeant = [&]<class Block>(Block setting) {
            // The block's name in the file has to equal the short name of its type. A name that
            // fits no type adds nothing here.
            if (ShortTypeName<Block>() != kind) return;
            // Recharge gets an entry for each stage in the file, so the list has its full length
            // before the import.
            if constexpr (std::is_same_v<Block, WSettings::Recharge>) setting.times.resize(block.at("Times").size());
            settings.AddSetting(std::move(setting));
        };
        // Called on the spot, only to unpack the variant's types into Blocks. A type added to
        // WSettings::Setting is tried here without further changes.
        [&]<class... Blocks>(std::type_identity<std::variant<Blocks...>>) {
            (addIfMeant(Blocks()), ...);
        }(std::type_identity<WSettings::Setting>());
    }
}

/// Points of a curve, joined by straight lines, as the balance file has them.
Json CurveThrough(const Json& points) {
    auto slope = [&](size_t from) {
        const Json &a = points[from], &b = points[from + 1];
        // Neighbouring points need different times, as this divides by the gap between them.
        return (b[1].get<float>() - a[1].get<float>()) / (b[0].get<float>() - a[0].get<float>());
    };
    Json keys = Json::array();
    for (size_t i = 0; i < points.size(); ++i) {
        // Points (0, 10), (2, 20), (4, 10) have slopes 5 and -5, so the middle key comes in with 5
        // and leaves with -5. The first and last keys use their one slope on both sides; a single
        // point gets 0.
        float in = i > 0 ? slope(i - 1) : 0, out = i + 1 < points.size() ? slope(i) : 0;
        keys.push_back({{"Time", points[i][0]},
                        {"Value", points[i][1]},
                        {"InTangent", i > 0 ? in : out},
                        {"OutTangent", i + 1 < points.size() ? out : in},
                        {"InWeight", 0},
                        {"OutWeight", 0},
                        {"WeightedMode", "None"},
                        {"TangentMode", 0}});
    }
    return {{"Keys", std::move(keys)}, {"PreWrapMode", "Once"}, {"PostWrapMode", "Once"}};
}

void WriteOutCurves(Json& json) {
    // Ends the recursion at plain values.
    if (!json.is_structured()) return;
    for (auto& [name, value] : json.items()) {
        // Only arrays are converted; a curve already written as an object keeps its keys. The walk
        // then goes on into the new value, where no name ends in "Curve".
        if (name.ends_with("Curve") && value.is_array()) value = CurveThrough(value);
        WriteOutCurves(value);
    }
}

void ReadBalance(const WeaponItems& items) {
    Json balance = DataFiles::ReadTable(balanceTable);
    WriteOutCurves(balance);
    try {
        for (auto& item : items) {
            // Adds the blocks first, so that the import finds them in the settings. `at` throws if
            // a weapon is missing from the file.
            AddBlocks(item->weaponData->settings,
                      balance.at("Weapons").at(EnumName(item->key)).at("Settings").at("Settings"));
        }
        // PrepareImport returns a function; the second pair of brackets runs it.
        WeaponBalanceConfig::PrepareImport(items, ToText(balance))();
    } catch (const std::exception& error) {
        // Puts the file's name before the message, which otherwise wouldn't say which table was
        // being read.
        throw std::runtime_error(fmt::format("content/{}: {}", balanceTable, error.what()));
    }
}

// Items

/// A player would read the key.
void CheckNames(const std::vector<std::shared_ptr<WeaponItem>>& items) {
    constexpr const char* texts = "resources/Localisation/Weapons.json";
    const Json names = DataFiles::ReadTable(texts);
    for (const auto& item : items) {
        if (names.contains(EnumName(item->key))) continue;
        // Stops at the first weapon without a name, while the catalogue is being registered.
        throw std::runtime_error(fmt::format("{} has no name in content/{}", item->key, texts));
    }
}

/// Null where there is nothing to build. Pools and items keep the address, so a template lasts as long as the process.
const Template* Keep(std::string name, const Template::Build& build) {
    // A list, because its elements stay where they are as it grows; a vector would move them and
    // break the pointers given out.
    static auto& templates = *new std::list<Template>;
    return build ? &templates.emplace_back(std::move(name), build) : nullptr;
}

void AddBullets(WeaponData& data, const WeaponDesign& design) {
    const std::string name = EnumName(design.key);
    // For melee weapons the remote builder is empty, so that pointer is null.
    const BulletsSettings bullets{Keep(name + " Bullet", design.bullets.owner),
                                  Keep(name + " Bullet Remote", design.remote.bullet)};
    // Separate checks rather than a chain, so data that fits several of these types gets the
    // fields of each.
    if (auto* gun = dynamic_cast<GunData*>(&data)) gun->bullets = bullets;
    if (auto* thrown = dynamic_cast<ProjectileData*>(&data)) thrown->bullets = bullets;
    if (auto* molotov = dynamic_cast<MolotovData*>(&data)) {
        molotov->flameFragmentOwner = Keep(name + " Flame", design.bullets.flame);
        molotov->flameFragmentRemote = Keep(name + " Flame Remote", design.remote.flame);
    }
    if (auto* placer = dynamic_cast<JumpPadPlacerData*>(&data)) {
        placer->bullets = bullets;
        placer->jumpPadTemplate = Keep("Jump Pad", design.bullets.pad);
    }
}

/// Of all its stages together; 0 for a weapon without a reload.
float ReloadSeconds(const WeaponData& data) {
    float seconds = 0;
    if (const auto* reload = data.settings.GetSetting<WSettings::Recharge>()) {
        // Two stages of 0.5 + 1 and 0.25 + 0.25 seconds make 2.
        for (const auto& times : reload->times) seconds += times.preReload + times.postReload;
    }
    return seconds;
}

WeaponModelTemplates MakeModels(const WeaponDesign& design) {
    const WeaponKey key = design.key;
    const std::string name = EnumName(key);
    const auto firstPerson = [key](SceneObject& root) {
        // The data is looked up when the model is built, not when the template is made, so the
        // model follows the catalogue loaded by then.
        Modelling::BuildFirstPersonModel(root, key, WeaponCatalogue::DataOf(key));
    };
    const auto thirdPerson = [key, builtIn = design.data](SceneObject& root) {
        const float usual = ReloadSeconds(*builtIn);
        // If the built-in reload takes 2 seconds and the current one 3, the stretch is 1.5.
        // Without a built-in reload it is 1, which also avoids dividing by 0. While DataOf falls
        // back on the registered item, both sides are the same data and the stretch is 1 too.
        const float stretch = usual > 0 ? ReloadSeconds(WeaponCatalogue::DataOf(key)) / usual : 1;
        Modelling::BuildThirdPersonModel(root, key, stretch);
    };
    return {Keep(name + " FPS", firstPerson), Keep(name + " TPS", thirdPerson),
            Keep(name, [key](SceneObject& root) { Modelling::BuildPlainModel(root, key); })};
}

std::shared_ptr<WeaponItem> MakeItem(const WeaponDesign& design) {
    const std::string name = EnumName(design.key);
    // The name must lead back to a key, since items are addressed by name in the tables and asset
    // keys.
    if (!ParseEnum<WeaponKey>(name)) throw std::runtime_error("Weapon " + name + " has no name in WeaponKey.h");
    auto item = std::make_shared<WeaponItem>();
    item->key = design.key;
    item->showInShop = design.key != WeaponKey::Fists;
    // Shares the design's data rather than copying it: the sounds, bullets and balance written
    // later go into the same object.
    item->weaponData = design.data;
    item->weaponData->audioSetting = WeaponShapes::Looks(design.key).sounds;
    AddBullets(*item->weaponData, design);
    // Keep gives null for a builder the design leaves empty.
    item->weaponTemplates = {Keep(name, design.owner), Keep(name + " Remote", design.remote.weapon)};
    item->modelTemplates = MakeModels(design);
    item->skins = WeaponSkins::Of(design.key);
    if (item->skins.empty()) throw std::runtime_error(name + " has no colours in content/weapons/WeaponSkins.json");
    return item;
}

/// Drawn when the game loads the weapon.
std::shared_ptr<WeaponItem> WithPictures(std::shared_ptr<WeaponItem> item) {
    // Changes the registered item itself and returns it, so the item in Items() gets its pictures
    // at the same moment.
    const Mesh& shape = *WeaponShapes::Get(item->key);
    const std::string name = EnumName(item->key);
    const auto [body, details] = WeaponSkins::StandardColors(item->key);
    item->sprite = WeaponShapes::Icon(name, item->key, body, details);
    item->killFeedSprite = DrawMesh(name + " kill", shape, std::array{Color::White}, KillFeedView);
    return item;
}

}  // namespace

static WeaponItems& Registered() {
    // Never destroyed, so references from Items and DataOf stay good until the process ends.
    static auto& items = *new WeaponItems;
    return items;
}

const WeaponItems& WeaponCatalogue::Items() { return Registered(); }

const WeaponData& WeaponCatalogue::DataOf(WeaponKey weapon) {
    const auto catalogue = Assets::Find<WeaponStorege>("WeaponStorege");
    const auto item = catalogue->IsLoaded() ? catalogue->GetWeaponItem(weapon) : nullptr;
    // Prefers the loaded catalogue's item. The fallback isn't checked for a miss, so the weapon
    // must have been registered.
    return *(item ? item : *std::ranges::find(Registered(), weapon, &WeaponItem::key))->weaponData;
}

void WeaponCatalogue::Register() {
    // Comes before the loop, where MakeItem asks for the skins and throws if there are none.
    WeaponSkins::Register();
    WeaponItems& items = Registered();
    std::map<WeaponCategory, std::vector<WeaponStorege::ItemReferences>> references;
    for (auto* family : WeaponFamilies::all) {
        for (const WeaponDesign& design : family()) {
            AssetReference<WeaponItem> reference("Weapons/" + EnumName(design.key));
            // Copies the shared pointer, so the loader below doesn't depend on a place in `items`,
            // which may move as it grows.
            auto item = items.emplace_back(MakeItem(design));
            Assets::Register<WeaponItem>(reference.key, {"Weapon Default"}, [item] { return WithPictures(item); });
            references[design.category].push_back({design.key, reference});
        }
    }
    // Both passes need the full list, so they follow the loop.
    CheckNames(items);
    ReadBalance(items);
    // The loader keeps its own copy of the references, as the local map is gone by the time it
    // runs. Each category needs at least one weapon, or `at` throws on loading.
    Assets::Register<WeaponStorege>("WeaponStorege", {}, [references] {
        auto catalogue = std::make_shared<WeaponStorege>();
        catalogue->mainReferences = references.at(WeaponCategory::Main);
        catalogue->secondaryReferences = references.at(WeaponCategory::Secondary);
        catalogue->meleeReferences = references.at(WeaponCategory::CloseCombat);
        catalogue->utilityReferences = references.at(WeaponCategory::Utility);
        return catalogue;
    });
}
