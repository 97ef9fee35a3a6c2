// A player's public profile.
#pragma once

#include <boost/describe/class.hpp>

#include <cstdint>
#include <optional>
#include <string>

namespace Project::Contracts {

// A new field must also be listed in the macro below, or reflection won't see it.
struct PlayerProfile {
    int64_t playerId = 0;
    std::string name;
    std::optional<double> rating;
};
BOOST_DESCRIBE_STRUCT(PlayerProfile, (), (playerId, name, rating))

}  // namespace Project::Contracts
