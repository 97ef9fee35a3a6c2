#include "content/weapons/WeaponCatalogue.h"

#include "content/DataFiles.h"
#include "content/pictures/MeshPicture.h"
#include "content/weapons/WeaponModels.h"
#include "content/weapons/WeaponShapes.h"
#include "content/weapons/WeaponSkins.h"
#include "content/weapons/WeaponSounds.h"
#include "game/weapons/core/WeaponStorege.h"
#include "game/weapons/core/balance/WeaponBalanceConfig.h"
#include "game/weapons/core/data/GunData.h"
#include "game/weapons/core/data/MeleeData.h"
#include "game/weapons/core/data/ProjectileData.h"

using namespace engine;

namespace {

constexpr const char* table = "weapons/Balance.json";

// Buttons on touch screens. Dragging the attack button turns the view.
const WeaponMobileButtonInfo dragged{.useJoystick = true};
const WeaponMobileButtonsInfo aims{.attack = dragged};
const WeaponMobileButtonsInfo aimsWithoutReload{.attack = dragged, .haveRecharge = false};
const WeaponMobileButtonsInfo draws{.attack = dragged, .haveAim = false, .haveAltAction = true, .altAction = dragged};
const WeaponMobileButtonsInfo twoAttacks{
    .attack = dragged, .haveAim = false, .haveAltAction = true, .altAction = dragged, .haveRecharge = false};
const WeaponMobileButtonsInfo oneAttack{.attack = dragged, .haveAim = false, .haveRecharge = false};

template <class Record>
std::shared_ptr<WeaponData> Make() {
    return std::make_shared<Record>();
}

struct Entry {
    WeaponKey key;
    std::shared_ptr<WeaponData> (*makeRecord)();
    const WeaponMobileButtonsInfo& buttons;
};

const Entry mainWeapons[] = {
    {WeaponKey::SCAR, Make<GunData>, aims},
    {WeaponKey::M16, Make<GunRifleData>, aims},
    {WeaponKey::AWP, Make<GunAWPData>, aims},
    {WeaponKey::Remington870, Make<GunData>, aims},
    {WeaponKey::Minigun, Make<GunMinigunData>, aims},
    {WeaponKey::Bow, Make<GunBowData>, twoAttacks},
    {WeaponKey::GrenadeLauncher, Make<GrenadeLauncherData>, aims},
    {WeaponKey::RPG, Make<RPGData>, aims},
    {WeaponKey::ExoGun, Make<ExogunData>, aims},
    {WeaponKey::EnergyRifle, Make<GunData>, aimsWithoutReload},
};
const Entry secondaryWeapons[] = {
    {WeaponKey::P226, Make<GunData>, aims},
    {WeaponKey::Revolver, Make<GunRevolverData>, aims},
    {WeaponKey::Uzi, Make<GunData>, aims},
    {WeaponKey::SawedOff, Make<GunData>, aims},
    {WeaponKey::Slingshot, Make<GunSlingshotData>, draws},
    {WeaponKey::PaintballGun, Make<GunPaintballData>, aims},
    {WeaponKey::FreezeRay, Make<FreezeRayData>, aims},
};
const Entry closeCombatWeapons[] = {
    {WeaponKey::Fists, Make<MeleeStandardData>, oneAttack},
    {WeaponKey::Knife, Make<KnifeData>, twoAttacks},
    {WeaponKey::Scythe, Make<ScytheData>, twoAttacks},
    {WeaponKey::Chainsaw, Make<ChainsawData>, twoAttacks},
};
const Entry utilityWeapons[] = {
    {WeaponKey::Grenade, Make<GrenadeData>, twoAttacks},
    {WeaponKey::SmokeGrenade, Make<SmokeGrenadeData>, twoAttacks},
    {WeaponKey::FlashGrenade, Make<FlashGrenadeData>, twoAttacks},
    {WeaponKey::Molotov, Make<MolotovData>, twoAttacks},
    {WeaponKey::SubspaceTripmine, Make<SubspaceTripmineData>, oneAttack},
    {WeaponKey::JumpPadPlacer, Make<JumpPadPlacerData>, oneAttack},
    {WeaponKey::PortalGun, Make<GunData>, twoAttacks},
    {WeaponKey::PortalGem, Make<ThrowableProjectileData>, twoAttacks},
};

// Balance.json

/// Gives the record the blocks that the table has for it, still empty.
void AddBlocks(WeaponSettings& settings, const Json& blocks) {
    for (auto& [kind, block] : blocks.items()) {
        auto addIfMeant = [&]<class Block>(Block setting) {
            if (ShortTypeName<Block>() != kind) return;
            if constexpr (std::is_same_v<Block, WSettings::Recharge>) setting.times.resize(block.at("Times").size());
            settings.AddSetting(std::move(setting));
        };
        [&]<class... Blocks>(std::type_identity<std::variant<Blocks...>>) {
            (addIfMeant(Blocks()), ...);
        }(std::type_identity<WSettings::Setting>());
    }
}

/// Points of a curve, joined by straight lines, as the balance file has them.
Json CurveThrough(const Json& points) {
    auto slope = [&](size_t from) {
        const Json &a = points[from], &b = points[from + 1];
        return (b[1].get<float>() - a[1].get<float>()) / (b[0].get<float>() - a[0].get<float>());
    };
    Json keys = Json::array();
    for (size_t i = 0; i < points.size(); ++i) {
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
    if (!json.is_structured()) return;
    for (auto& [name, value] : json.items()) {
        if (name.ends_with("Curve") && value.is_array()) value = CurveThrough(value);
        WriteOutCurves(value);
    }
}

void ReadBalance(const std::vector<std::shared_ptr<WeaponItem>>& items) {
    Json balance = DataFiles::ReadTable(table);
    WriteOutCurves(balance);
    try {
        for (auto& item : items) {
            AddBlocks(item->weaponData->settings,
                      balance.at("Weapons").at(EnumName(item->key)).at("Settings").at("Settings"));
        }
        WeaponBalanceConfig::PrepareImport(items, ToText(balance))();
    } catch (const std::exception& error) {
        throw std::runtime_error(fmt::format("content/{}: {}", table, error.what()));
    }
}

// Items

/// From one end of the rainbow to the other.
Gradient PaintColors() {
    std::vector<Gradient::ColorKey> colors;
    for (int i = 0; i <= 6; ++i) {
        Color color = Color::Hsv(float(i) / 7, 0.85f, 1);
        colors.push_back({float(i) / 6, {color.r, color.g, color.b}});
    }
    return {std::move(colors), {{0, 1}}};
}

std::shared_ptr<WeaponItem> MakeItem(const Entry& entry) {
    auto item = std::make_shared<WeaponItem>();
    item->key = entry.key;
    item->showInShop = entry.key != WeaponKey::Fists;
    item->weaponData = entry.makeRecord();
    item->weaponData->mobileButtons = entry.buttons;
    item->weaponData->audioSetting = WeaponSounds::Of(entry.key);
    if (auto* paint = dynamic_cast<GunPaintballData*>(item->weaponData.get())) paint->color = PaintColors();
    item->modelTemplates.base = &WeaponModels::Base(entry.key);
    item->skins = WeaponSkins::Of(entry.key);
    if (item->skins.empty()) throw std::runtime_error(fmt::format("{} has no skins", entry.key));
    return item;
}

/// Drawn when the game loads the weapon.
std::shared_ptr<WeaponItem> WithPictures(std::shared_ptr<WeaponItem> item) {
    const Mesh& shape = *WeaponShapes::Get(item->key);
    const std::string name = EnumName(item->key);
    item->sprite = DrawMesh(name, shape, WeaponSkins::StandardColors(item->key), WeaponIconView);
    item->killFeedSprite = DrawMesh(name + " kill", shape, std::array{Color::White}, KillFeedView);
    return item;
}

std::vector<WeaponStorege::ItemReferences> References(std::span<const Entry> entries) {
    std::vector<WeaponStorege::ItemReferences> references;
    for (const Entry& entry : entries) {
        references.push_back({entry.key, AssetReference<WeaponItem>("Weapons/" + EnumName(entry.key))});
    }
    return references;
}

}  // namespace

void WeaponCatalogue::Register() {
    WeaponSkins::Register();
    std::vector<std::shared_ptr<WeaponItem>> items;
    for (std::span<const Entry> entries :
         {std::span<const Entry>(mainWeapons), std::span<const Entry>(secondaryWeapons),
          std::span<const Entry>(closeCombatWeapons), std::span<const Entry>(utilityWeapons)}) {
        for (const Entry& entry : entries) items.push_back(MakeItem(entry));
    }
    ReadBalance(items);
    for (auto& item : items) {
        Assets::Register<WeaponItem>("Weapons/" + EnumName(item->key), {"Weapon Default"},
                                     [item] { return WithPictures(item); });
    }
    Assets::Register<WeaponStorege>("WeaponStorege", {}, [] {
        auto catalogue = std::make_shared<WeaponStorege>();
        catalogue->mainReferences = References(mainWeapons);
        catalogue->secondaryReferences = References(secondaryWeapons);
        catalogue->meleeReferences = References(closeCombatWeapons);
        catalogue->utilityReferences = References(utilityWeapons);
        return catalogue;
    });
}
