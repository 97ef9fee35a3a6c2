// The badge that a rating earns. The pictures are built in; which ratings earn them comes from the remote
// configuration.
#pragma once

#include "engine/draw/Sprite.h"

#include <boost/describe/class.hpp>

#include <cstdint>
#include <vector>

/// An inclusive rating range.
struct RatingConfig {
    int32_t min = 0;
    int32_t max = 0;
    int32_t key = 0;  ///< of the badge
};
BOOST_DESCRIBE_STRUCT(RatingConfig, (), (min, max, key))

class RatingSpriteCollection {
public:
    struct RatingKeySpritePair {
        int32_t key;
        engine::SpriteRef sprite;
    };

    // Set by the content
    std::vector<RatingKeySpritePair> spriteDictionary;

    void InitCollections(const std::vector<RatingConfig>& ratingConfigs);
    /// The nearest badge for a rating outside of all ranges; null when there are none.
    engine::SpriteRef GetSpriteByRating(int32_t rating) const;

private:
    struct RatingSpriteConfig {
        int32_t minRating;
        int32_t maxRating;
        engine::SpriteRef ratingSprite;
    };

    std::vector<RatingSpriteConfig> _ratingSprites;
};
