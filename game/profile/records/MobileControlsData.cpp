/*
 * Finds the item of a control by a linear search over the layout.
 */
#include "game/profile/records/MobileControlsData.h"

#include <algorithm>

const ControlLayoutItem* ControlLayout::Find(ControlId control) const {
    auto place = std::ranges::find(items, control, &ControlLayoutItem::id);
    return place == items.end() ? nullptr : &*place;
}

ControlLayoutItem* ControlLayout::Find(ControlId control) {
    // Without as_const this overload would call itself forever.
    return const_cast<ControlLayoutItem*>(std::as_const(*this).Find(control));
}
