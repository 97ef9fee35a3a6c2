/*
 * Writes a resource as rich text with a sprite, or as plain text.
 */
#include "game/base/terms/Resource.h"

std::string Resource::ToView(float size) const {
    return fmt::format("{}<size={}%><sprite name={}></size>", amount, size, type);
}

std::string Resource::ToString() const { return fmt::format("Type {} | Amount {}", type, amount); }
