// What things cost, from Prices.json.
#pragma once

#include "game/skins/WeaponSkinData.h"

namespace Prices {

/// Also holds the exchange offers, the daily claim and the mini-games; their content reads those sections.
inline constexpr const char* Table = "shop/Prices.json";

/// How an item is unlocked. In the table: "900 Obolin", "12 Gem", "5 Ads", or "Given" followed by the localisation key
/// of a text that says where to get it.
struct Terms {
    SkinUnlockType unlockType = SkinUnlockType::Purchase;
    Resource price;
    int32_t rewardCount = 0;
    std::string inscription;

    static Terms Parse(std::string_view cell);
    std::string ToString() const;

    template <class Skin>
    void ApplyTo(Skin& skin) const {
        skin.unlockType = unlockType;
        skin.price = price;
        skin.rewardCount = rewardCount;
        skin.inscription = inscription;
    }
};

// These throw when the table has no such cell.
const Terms& OfWeaponSkin(const WeaponId& skin);
const Terms& OfCharacterSkin(const std::string& key);

}  // namespace Prices
