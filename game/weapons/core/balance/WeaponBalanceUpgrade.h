// Brings the entries of older balance files up to what the records hold today.
#pragma once

#include "game/weapons/core/WeaponItem.h"

#include <span>

namespace WeaponBalance {

/// Changes the document's "Weapons". What an old version could not say is filled in from the weapons as they are.
void Upgrade(engine::Json& weapons, int version, std::span<const std::shared_ptr<WeaponItem>> items);

}  // namespace WeaponBalance
