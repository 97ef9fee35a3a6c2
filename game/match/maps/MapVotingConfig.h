// The maps that players vote on, in the order of the vote.
#pragma once

#include "engine/assets/AssetReference.h"
#include "engine/draw/Sprite.h"
#include "engine/math/Vector.h"

#include <fmt/format.h>

#include <limits>
#include <stdexcept>
#include <vector>

namespace engine {
class Scene;
}

struct MapVotingEntry {
    engine::AssetReference<engine::Scene> scene;
    engine::AssetReference<const engine::Sprite> icon;              ///< drawn on first use, so never on servers
    engine::Vector2 reach{std::numeric_limits<float>::infinity()};  ///< from the middle to the borders, in x and z
};

struct MapVotingConfig {
    std::vector<MapVotingEntry> maps;

    int Count() const { return int(maps.size()); }
    const MapVotingEntry& GetMapAt(int index) const {
        if (index >= 0 && index < Count()) return maps[size_t(index)];
        throw std::out_of_range(
            fmt::format("MapVotingConfig: map index {} is out of range. Maps count = {}", index, Count()));
    }
    /// Votes count from 1, as do the variants of a room, whose first is the one without a map.
    const MapVotingEntry& GetMapByVoteIndex(int voteIndex) const { return GetMapAt(voteIndex - 1); }
};
