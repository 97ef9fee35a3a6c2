/*
 * Joins the built-in badges with the remote rating ranges by key, then looks up ratings in the
 * result. InitCollections needs spriteDictionary to be filled, and may run again, as it replaces
 * the earlier ranges.
 */
#include "game/match/rating/RatingSpriteCollection.h"

#include "engine/core/Log.h"

#include <map>

using engine::Log;

void RatingSpriteCollection::InitCollections(const std::vector<RatingConfig>& ratingConfigs) {
    const char* here = "RatingSpriteCollection.InitCollections";
    std::map<int32_t, engine::SpriteRef> sprites;
    for (const auto& [key, sprite] : spriteDictionary) {
        // The first sprite of a key wins.
        if (sprites.emplace(key, sprite).second) continue;
        Log::Error("{} (built in)\nDuplicate sprite key detected. The item will be ignored (key = {})", here, key);
    }
    _ratingSprites.clear();
    // Keeps the configuration's order, which matters twice below: of overlapping ranges the first
    // wins, and the fallback takes the list's ends. A range without a sprite is left out.
    for (const auto& [min, max, key] : ratingConfigs) {
        if (auto sprite = sprites.find(key); sprite != sprites.end()) {
            _ratingSprites.push_back({min, max, sprite->second});
        } else {
            Log::Error("{} (remote configuration)\nSprite by key = {} not found", here, key);
        }
    }
}

engine::SpriteRef RatingSpriteCollection::GetSpriteByRating(int32_t rating) const {
    if (_ratingSprites.empty()) {
        Log::Error("RatingSpriteCollection RatingSprites is empty");
        return nullptr;
    }
    for (const auto& range : _ratingSprites) {
        if (range.minRating <= rating && rating <= range.maxRating) return range.ratingSprite;
    }
    Log::Warning("NotFoundSprite for rating = {}", rating);
    // With ranges 0 to 99 and 100 to 499, a rating of 600 gets the second badge and -5 the first.
    return (rating > 0 ? _ratingSprites.back() : _ratingSprites.front()).ratingSprite;
}
