// The rewarded-ad windows outside the shop screen: reward skins and the pre-match offer.
#pragma once

class PreMatchWeaponOffer;
class RewardSkinWindow;

namespace Content {

RewardSkinWindow& AddRewardSkinWindow();
/// Kept across scene loads.
PreMatchWeaponOffer& AddPreMatchOffer();

}  // namespace Content
