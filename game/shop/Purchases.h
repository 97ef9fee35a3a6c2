// What the shop's pages and offers have in common: the profile that pays, and what the analytics hear of it.
#pragma once

#include "game/profile/DataBase.h"

namespace Shop {

/// What a page offers for the skin in focus.
enum class MeedleType : int32_t { None = 0, Select = 1, Buy = 2, Reward = 3, Locked = 4 };

inline constexpr float PriceSpriteSize = 150;  ///< in percent of the text's size
inline constexpr const char* NoFocusError = "Attempt to purchase a skin when no skin is highlighted for acquisition";

inline PlayerProgress& Progress() { return DataBase::PlayerData().progress; }

/// A price in gems can always be pressed: who is short is led to the exchange.
bool CanPressBuy(const Resource& price);
/// Pays, or else opens the currency page.
bool PayOrShowExchange(const Resource& price);
/// The first skin of a weapon is equipped as well. Does not save.
void GiveSkin(const WeaponId& skin);

/// As the analytics name a weapon's skin.
std::string ProductId(const WeaponId& skin);
void ReportPurchase(const Resource& price, const std::string& productId, const std::string& productName);
/// Once in a player's life; the profile keeps the mark "FIRST_" + what.
void ReportFirst(const std::string& what, void (*report)());

}  // namespace Shop
