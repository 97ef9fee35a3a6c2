// The flow of a play in all mini-games: charge the price, draw the reward, show it and credit it, each exactly once.
// Subclasses decide which position wins.
#pragma once

#include "engine/math/Random.h"
#include "game/shop/minigames/MiniGameWidgets.h"
#include "game/shop/minigames/MiniGamesSettings.h"

namespace MiniGames {

class GameControllerBase : public engine::Component {
public:
    // Set by the scene
    engine::Ref<PaidStartElement> _paidStartElement;
    engine::Ref<PanelLaunchFromAd> _panelLaunchFromAd;
    engine::Ref<PopupPanel> _popupPanel;
    engine::Ref<engine::ParticleSystem> _confetiEffect;  ///< a burst of the reward's icon, played on claim

    engine::Event<> OnStartingGame;
    /// What the running play pays, before the player sees it. Again when skill has changed it; None for a blank.
    engine::Event<RewardEnum, int32_t> OnPrizeDrawn;
    engine::Event<> OnEndinggGame;  ///< claimed, lost or interrupted

    void SetPaidStart(int32_t price) { _paidStartElement->SetPrice(price); }
    void SetCoinIcon(engine::SpriteRef icon);
    bool IsInit() const { return _isInit; }

    void ClaimReward() { GetReward(1); }
    /// Twice the reward, after an ad.
    void ClaimRewardAd();
    /// Does nothing unless the reward popup is showing.
    void GetReward(int32_t multiplier);

    void OnDisable() override;

protected:
    struct Prize {
        RewardEnum type;
        engine::SpriteRef icon;
        int32_t amount;
    };

    /// Starts a play. Must call BeginPlay first.
    virtual void StartPlay() = 0;
    virtual void AfterHandOver() = 0;

    /// Charges the price and starts. If the player cannot pay, offers a start for an ad.
    void TryStart();
    /// Returns false if a play is running or the game has no rewards; the latter logs the given error.
    bool BeginPlay(const char* uninitialisedError);
    /// Each play draws in the call that starts it, so that price and prize are saved together: nobody gets a bad one
    /// back by killing the app. Where skill decides, the smallest prize stands in until the outcome is certain.
    void Draw(std::optional<int> index);
    void ShowReward();
    void EndPlay();
    /// Ends an interrupted play, and credits what was drawn.
    void Settle();

    /// Assigns a reward to each position and rolls its amount. The set must not be empty.
    void LineUp(const RewardSet& set, size_t positions, bool randomOrder, bool randomSelection);
    void LineUp(const std::vector<int32_t>& amounts, size_t positions, bool randomOrder, bool randomSelection);
    Prize PrizeAt(int index);

    engine::SpriteRef _coinIcon;
    bool _useOneCurrency = false;
    std::vector<int32_t> _amounts;  ///< per position, in one-currency mode
    std::vector<Reward> _rewards;   ///< per position, otherwise
    bool _isInit = false;

private:
    void HandOver(int index, int32_t multiplier);

    bool _isPlaying = false;
    uint32_t _playNumber = 0;
    std::optional<int> _drawnIndex;  ///< of the running play's reward
    bool _isRewardShown = false;     ///< and waits for its claim
};

/// A game with a fixed number of positions, each of which wins.
class LineUpController : public GameControllerBase {
public:
    void Init(const LineUpSettings& settings);
    void Init(const RewardSet& set, bool randomOrder, bool randomSelection);
    void Init(const std::vector<int32_t>& amounts, bool randomOrder, bool randomSelection);

protected:
    void DrawSmallest();
    virtual size_t Positions() const = 0;
    /// Called after the rewards have been assigned to the positions.
    virtual void Build() = 0;
};

}  // namespace MiniGames
