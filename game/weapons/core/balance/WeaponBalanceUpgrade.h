// Upgrades entries from older balance files to the current records.
#pragma once

#include "game/weapons/core/WeaponItem.h"

#include <span>

namespace WeaponBalance {

/// Changes the document's "Weapons". Fields that an old version lacked are filled in from the current weapons.
void Upgrade(engine::Json& weapons, int version, std::span<const std::shared_ptr<WeaponItem>> items);

}  // namespace WeaponBalance
