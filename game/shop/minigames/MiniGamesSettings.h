// What each mini-game costs and what it can pay out.
#pragma once

#include "engine/draw/Sprite.h"
#include "game/sdk/minigames/RewardEnum.h"

#include <vector>

namespace MiniGames {

struct Reward {
    RewardEnum Type = RewardEnum::None;
    engine::SpriteRef Icons;
    std::vector<int32_t> Amounts;  ///< one is picked at random
    int32_t _currentAmount = 0;    ///< 0 until picked

    void ResetCurrentAmount();
    int32_t CurrentAmount();
    Reward Clone() const { return *this; }
};

}  // namespace MiniGames

struct RewardSet {
    std::vector<MiniGames::Reward> _rewards;

    /// Returns copies, so that picking amounts never changes the asset.
    std::vector<MiniGames::Reward> Rewards() const { return _rewards; }
};

struct MiniGamesSettings {
    /// Holds exactly one asset for each game.
    static constexpr const char* Folder = "MiniGamesSettings";

    int32_t PaidStartPrice = 0;  ///< 0 or less: free
    engine::SpriteRef CurrencyIcon;
    bool IsUseOneCurrency = false;  ///< pays Amounts instead of the RewardSet
    ::RewardSet RewardSet;
    std::vector<int32_t> Amounts = std::vector<int32_t>(5);
};

struct SlotMachineSettings : MiniGamesSettings {
    bool IsRandomOrder = false;
    int32_t ChanceRatio = 50;                                       ///< percent of spins that win
    std::vector<int32_t> ItemChanceRate = std::vector<int32_t>(7);  ///< the weight of each symbol in a win
};

/// For games that spread their rewards over a fixed number of pieces or slots.
struct LineUpSettings : MiniGamesSettings {
    bool IsRandomSelection = false;  ///< each position is picked independently
    bool IsRandomOrder = false;      ///< without IsRandomSelection: shuffles each pass through the rewards
};

struct LuckyWheelSettings : LineUpSettings {};
struct HitRewardSettings : LineUpSettings {};
struct CoinDropSettings : LineUpSettings {};
