// What is offered in return for ads, outside the shop's screen.
#pragma once

class PreMatchWeaponOffer;
class RewardSkinWindow;

namespace Content {

RewardSkinWindow& AddRewardSkinWindow();
/// Outlives its scene.
PreMatchWeaponOffer& AddPreMatchOffer();

}  // namespace Content
