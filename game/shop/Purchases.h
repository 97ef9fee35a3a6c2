// Payment, unlocking and analytics helpers for the shop's pages and offers.
#pragma once

#include "game/profile/DataBase.h"

namespace Shop {

/// Which action panel a page shows for the focused skin.
enum class MeedleType : int32_t { None = 0, Select = 1, Buy = 2, Reward = 3, Locked = 4 };

inline constexpr float PriceSpriteSize = 150;  ///< in percent of the text's size
inline constexpr const char* NoFocusError = "Attempt to purchase a skin when no skin is highlighted for acquisition";

inline PlayerProgress& Progress() { return DataBase::PlayerData().progress; }

/// Always true for a gem price, so that a player who is short of gems is taken to the exchange.
bool CanPressBuy(const Resource& price);
/// Spends the price. If the player cannot afford it, opens the currency page and returns false.
bool PayOrShowExchange(const Resource& price);
/// Unlocks the skin, equips it if it is the weapon's first, and tells the player. Does not save.
void GiveSkin(const WeaponId& skin);
/// Shows a notice of the given text, with the names of the keys in it.
void Announce(const char* textKey, std::vector<std::string> nameKeys);

/// The skin's product id in analytics.
std::string ProductId(const WeaponId& skin);
void ReportPurchase(const Resource& price, const std::string& productId, const std::string& productName);
/// Reports at most once per player; the profile stores the marker "FIRST_" + what.
void ReportFirst(const std::string& what, void (*report)());

}  // namespace Shop
