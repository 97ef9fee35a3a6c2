/*
 * Finds a layout by the position of its id in Ids and returns a pointer into this object, which is
 * valid only while the object lives and its layouts stay in place.
 */
#include "game/input/layouts/MobileControlsLayoutDefaults.h"

#include <algorithm>

const ControlLayout* MobileControlsLayoutDefaults::Get(std::string_view id, bool autoShooting) const {
    auto place = std::ranges::find(Ids, id);
    if (place == Ids.end()) return nullptr;
    // Ids and layouts are parallel arrays: Fingers3Id is at position 1, so it gets layouts[1].
    // Reordering one means reordering the other.
    const Variants& variants = layouts[place - Ids.begin()];
    return autoShooting ? &variants.autoShooting : &variants.normal;
}
