// The pools of bullets, marks and flames, for every scene in which somebody shoots.
#pragma once

namespace Content {

void AddWeaponPools();

}  // namespace Content
