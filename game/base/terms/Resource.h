// An amount of one currency: a price, a reward, or one side of an exchange.
#pragma once

#include "engine/text/EnumNames.h"

#include <boost/describe/class.hpp>

#include <cstdint>
#include <string>

/// What players earn by playing, and what they buy.
enum class ResourceType : int32_t { Obolin = 0, Gem = 1 };
BOOST_DESCRIBE_ENUM(ResourceType, Obolin, Gem)

struct Resource {
    ResourceType type = ResourceType::Obolin;
    int32_t amount = 0;

    /// For labels: the amount and its currency's sprite, drawn at that percentage of the text's size.
    std::string ToView(float size) const;
    std::string ToString() const;

    bool operator==(const Resource&) const = default;
};
BOOST_DESCRIBE_STRUCT(Resource, (), (type, amount))
