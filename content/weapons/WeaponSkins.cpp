/*
 * Reads the skin table and registers an asset for each pairing of a weapon with one of its skins.
 * Register goes through the rows; Add checks the key, looks up the terms and hands Assets a
 * function that calls Make, which builds the materials and the icon. References and standard
 * colours gather in All(), so Register has to run before Of and StandardColors have anything to
 * return.
 */
#include "content/weapons/WeaponSkins.h"

#include "content/TableRows.h"
#include "content/shop/Prices.h"
#include "content/weapons/PortalLooks.h"
#include "content/weapons/SkinPatterns.h"
#include "content/weapons/WeaponShapes.h"
#include "engine/assets/Assets.h"
#include "engine/text/Unicode.h"
#include "game/profile/PlayerProgress.h"

#include <map>

using namespace engine;

namespace {

struct SkinRow {
    DataFiles::ColorCell body;
    DataFiles::ColorCell details;
    DataFiles::ColorCell glow = Color::Black;
    std::string pattern;
};
BOOST_DESCRIBE_STRUCT(SkinRow, (), (body, details, glow, pattern))

struct WeaponRow {
    DataFiles::ColorCell body;
    DataFiles::ColorCell details;
    std::vector<std::string> skins;
};
BOOST_DESCRIBE_STRUCT(WeaponRow, (), (body, details, skins))

constexpr const char* skinTable = "weapons/WeaponSkins.json";

struct Wardrobe {
    std::array<Color, 2> standard;
    std::vector<WeaponSkinDataReferences> skins;
};

std::map<WeaponKey, Wardrobe>& All() {
    static auto& wardrobes = *new std::map<WeaponKey, Wardrobe>;
    return wardrobes;
}

std::shared_ptr<WeaponSkinData> Make(WeaponKey weapon, const std::string& key, const SkinRow& row,
                                     const Prices::Terms& terms) {
    // The portal gun gets a copy of its default skin, so that the fields set below don't change
    // the original.
    auto skin = weapon == WeaponKey::PortalGun ? std::make_shared<PortalGunSkinData>(*PortalLooks::DefaultSkin())
                                               : std::make_shared<WeaponSkinData>();
    skin->key = key;
    skin->weaponKey = weapon;
    const MaterialRef body = Material::Make(row.body, row.glow);
    if (const auto pattern = ParseEnum<SkinPattern>(row.pattern)) {
        body->SetMainTexture(PictureOf(*pattern));
        body->isPolished = pattern == SkinPattern::Sheen;
    }
    // Comes after the pattern is set, because the icon takes it from the body material.
    skin->sprite =
        WeaponShapes::Icon(EnumName(weapon) + " " + key, weapon, row.body, row.details, body->MainTexture().get());
    terms.ApplyTo(*skin);
    SkinMaterials look{{body, Material::Make(row.details)}};
    skin->skinRenderMaterials = {look};
    skin->bulletSkinRenderMaterials = {look};
    return skin;
}

void Add(WeaponKey weapon, const std::string& key, const SkinRow& row) {
    // Saves hold skins as "Weapon | Key", and could not be read again.
    if (IsBlank(key) || Trim(key) != key || key.find('|') != std::string::npos) {
        throw std::runtime_error("\"" + key + "\" can't be the key of a skin");
    }
    const Prices::Terms terms = Prices::OfWeaponSkin({weapon, key});
    AssetReference<WeaponSkinData> reference(fmt::format("WeaponSkins/{}/{}", weapon, key));
    // Captures copies, since key and row are references that may be gone when the skin is made.
    Assets::Register<WeaponSkinData>(reference.key, {"Weapon Skin"}, [=] { return Make(weapon, key, row, terms); });
    All()[weapon].skins.push_back({key, reference});
}

}  // namespace

void WeaponSkins::Register() {
    // Weapon rows name skins by key, so the Skins rows have to be read first. A skin that two
    // weapons list is one row here but becomes two assets.
    std::map<std::string, SkinRow> looks;
    DataFiles::ReadRows<SkinRow>(skinTable, "Skins", [&](auto& key, const SkinRow& row) {
        // Checked here because Make passes over a pattern it can't parse.
        if (!ParseEnum<SkinPattern>(row.pattern)) throw std::runtime_error("There is no pattern " + row.pattern);
        looks[key] = row;
    });
    DataFiles::ReadRows<WeaponRow>(skinTable, "Weapons", [&](auto& name, const WeaponRow& row) {
        auto weapon = ParseEnum<WeaponKey>(name);
        if (!weapon) throw std::runtime_error("There is no such weapon");
        All()[*weapon].standard = {row.body, row.details};
        // Of returns the skins in the order they are added, so this must stay ahead of the loop.
        Add(*weapon, PlayerProgress::StandardSkinKey, {.body = row.body, .details = row.details});
        for (auto& key : row.skins) {
            if (!looks.contains(key)) throw std::runtime_error("There is no skin " + key);
            Add(*weapon, key, looks[key]);
        }
    });
}

// For a weapon without a row, operator[] adds an empty wardrobe, so the list is empty and nothing
// is thrown.
std::vector<WeaponSkinDataReferences> WeaponSkins::Of(WeaponKey weapon) { return All()[weapon].skins; }
std::array<Color, 2> WeaponSkins::StandardColors(WeaponKey weapon) { return All()[weapon].standard; }
