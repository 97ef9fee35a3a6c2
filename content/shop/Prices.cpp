/*
 * Turns the price cells of weapon and character skins into Terms and finds them by name. The first
 * lookup reads both sections of the table into one map and later lookups reuse it, so a change to
 * the table shows only after a restart.
 */
#include "content/shop/Prices.h"

#include "content/TableRows.h"

#include <sstream>

namespace Prices {

using namespace engine;

Terms Terms::Parse(std::string_view cell) {
    std::string first, second;
    // Extraction stops at white space, so "Given A B" keeps just "A" as the inscription.
    std::istringstream(std::string(cell)) >> first >> second;
    if (first == "Given") return {.unlockType = SkinUnlockType::Other, .inscription = second};

    int32_t amount = 0;
    std::istringstream(first) >> amount;
    const auto currency = ParseEnum<ResourceType>(second);
    // "900 Obolin" becomes a purchase for 900. Zero, a negative amount or a first word that is not
    // a number fails both tests and ends in the throw.
    if (amount > 0 && currency) return {.price = {*currency, amount}};
    if (amount > 0 && second == "Ads") return {.unlockType = SkinUnlockType::Reward, .rewardCount = amount};
    throw std::runtime_error(fmt::format("\"{}\" is not a price", cell));
}

std::string Terms::ToString() const {
    if (unlockType == SkinUnlockType::Other) return "Given " + inscription;
    if (unlockType == SkinUnlockType::Reward) return fmt::format("{} Ads", rewardCount);
    return fmt::format("{} {}", price.amount, price.type);
}

namespace {

using Cells = std::map<std::string, Terms>;

/// Weapon skins are keyed by WeaponId::ToString.
Cells ReadCells() {
    Cells cells;
    DataFiles::ReadRows<Cells>(Table, "Weapons", [&](const std::string& weapon, const Cells& skins) {
        for (const auto& [skin, terms] : skins) cells[weapon + " | " + skin] = terms;
    });
    DataFiles::ReadRows<Terms>(Table, "Characters", [&](auto& key, const Terms& terms) { cells[key] = terms; });
    return cells;
}

const Terms& Find(const std::string& name) {
    // Built once and never freed, so the references handed to callers stay valid for the whole
    // run.
    static const auto& cells = *new Cells(ReadCells());
    const auto found = cells.find(name);
    if (found == cells.end()) throw std::runtime_error(fmt::format("content/{} has no price for {}", Table, name));
    return found->second;
}

}  // namespace

const Terms& OfWeaponSkin(const WeaponId& skin) { return Find(skin.ToString()); }
const Terms& OfCharacterSkin(const std::string& key) { return Find(key); }

}  // namespace Prices
