// The pages of the shop.
#pragma once

#include <boost/describe/enum.hpp>

enum class ShopPage { Weapons, Currency, CharacterSkins };
BOOST_DESCRIBE_ENUM(ShopPage, Weapons, Currency, CharacterSkins)
