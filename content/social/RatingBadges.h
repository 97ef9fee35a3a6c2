// The badges of the ranks, from RatingBadges.json.
#pragma once

namespace RatingBadges {

/// Registers the asset "RatingSpriteCollection". Throws, naming the badge, when the table is wrong.
void Register();

}  // namespace RatingBadges
