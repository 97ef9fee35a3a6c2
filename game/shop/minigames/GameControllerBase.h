// A play of any mini-game: paying for the start, showing what was won and handing it over, each exactly once. The games
// add how the winning position comes about.
#pragma once

#include "game/shop/minigames/MiniGameWidgets.h"
#include "game/shop/minigames/MiniGamesSettings.h"

namespace MiniGames {

class GameControllerBase : public engine::Component {
public:
    // Set by the scene
    engine::Ref<PaidStartElement> _paidStartElement;
    engine::Ref<PanelLaunchFromAd> _panelLaunchFromAd;
    engine::Ref<PopupPanel> _popupPanel;
    engine::Ref<engine::ParticleSystem> _confetiEffect;  ///< a shower of the reward's icon, at the claim

    engine::Event<> OnStartingGame;
    engine::Event<> OnEndinggGame;  ///< claimed, lost or cut short

    void SetPaidStart(int32_t price) { _paidStartElement->SetPrice(price); }
    void SetCoinIcon(engine::SpriteRef icon);
    bool IsInit() const { return _isInit; }

    void ClaimReward() { GetReward(1); }
    /// Twice the reward, after an ad.
    void ClaimRewardAd();
    /// Does nothing unless a reward is on show.
    void GetReward(int32_t multiplier);

    void OnDisable() override;

protected:
    struct Prize {
        engine::SpriteRef icon;
        int32_t amount;
    };

    /// The game's start operation, which opens with BeginPlay.
    virtual void StartPlay() = 0;
    virtual void AfterHandOver() = 0;

    /// Takes the price and starts, or offers the start for an ad.
    void TryStart();
    /// False while a play runs, and with that error for a game without rewards.
    bool BeginPlay(const char* uninitialisedError);
    void ShowReward(int index);
    void EndPlay();
    /// Ends a play that is cut short: a reward on show is handed over, otherwise the price is given back.
    void Settle();

    /// Draws the amounts as well. The set must not be empty.
    void LineUp(const RewardSet& set, size_t positions, bool randomOrder, bool randomSelection);
    void LineUp(const std::vector<int32_t>& amounts, size_t positions, bool randomOrder, bool randomSelection);
    Prize PrizeAt(int index);

    engine::SpriteRef _coinIcon;
    bool _useOneCurrency = false;
    std::vector<int32_t> _amounts;  ///< one for each position, or
    std::vector<Reward> _rewards;
    bool _isInit = false;

private:
    void StartAfterAd();
    void HandOver(int index, int32_t multiplier);

    bool _isPlaying = false;
    uint32_t _playNumber = 0;
    int32_t _paid = 0;               ///< for the running play
    std::optional<int> _shownIndex;  ///< of the reward that waits for its claim
    bool _hasFreeStart = false;      ///< earned by an ad that ended when no play could start
};

/// A game with a fixed number of positions, each of which wins.
class LineUpController : public GameControllerBase {
public:
    void Init(const LineUpSettings& settings);
    void Init(const RewardSet& set, bool randomOrder, bool randomSelection);
    void Init(const std::vector<int32_t>& amounts, bool randomOrder, bool randomSelection);

protected:
    virtual size_t Positions() const = 0;
    /// Once the positions have their rewards.
    virtual void Build() = 0;
};

}  // namespace MiniGames
