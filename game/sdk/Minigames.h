// The wallet through which mini-games charge the player and pay rewards. The game installs it; until then nothing can
// be paid, and rewards are lost.
#pragma once

#include "game/sdk/minigames/RewardEnum.h"

#include <functional>

namespace Tessaro {

class Minigames {
public:
    using GetCurrency = std::function<void(int32_t count)>;
    using GetReward = std::function<void(MiniGames::RewardEnum type, int32_t count)>;
    using Buy = std::function<bool(int32_t price)>;

    void SetTakeReward(GetCurrency onGetCurrency) { _onGetCurrency = std::move(onGetCurrency); }
    void SetTakeReward(GetReward onGetReward) { _onGetReward = std::move(onGetReward); }
    void SetTryBuy(Buy onTryBuy) { _onTryBuy = std::move(onTryBuy); }

    void TakeReward(int32_t count) const {
        if (_onGetCurrency) _onGetCurrency(count);
    }
    void TakeReward(MiniGames::RewardEnum type, int32_t count) const {
        if (_onGetReward) _onGetReward(type, count);
    }
    /// Whether it was paid.
    bool TryBuy(int32_t price) const { return _onTryBuy && _onTryBuy(price); }

private:
    GetCurrency _onGetCurrency;
    GetReward _onGetReward;
    Buy _onTryBuy;
};

}  // namespace Tessaro
