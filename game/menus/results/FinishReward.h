// The match reward: waits for the server's result, shows it, credits it to the profile, and moves on.
#pragma once

#include "engine/tasks/Task.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/controls/PushButton.h"
#include "game/base/terms/GameModeType.h"
#include "game/base/terms/MatchRows.h"

class FinalScreen1x1;
class FinishDeathmatchPartyMode;
class MonoRoomBattle;
class NextGameTimer;

class FinishRewardInfo : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::Label> _ratingText;
    engine::Ref<engine::Label> _cashText;
    engine::Ref<engine::Label> _hardCurrencyText;
    engine::Ref<engine::Picture> _ratingStarImage;
    engine::Ref<engine::SceneObject> _buttonClose;  ///< optional

    void SetData(int32_t oldRating, int16_t addedRating, int16_t addedCash, int16_t hardCurrency);
    void SetCash(int32_t addedCash);
    void SetActiveButtonClose(bool enabled);
};

/// Goes under the room, on an object that is active before the final screen is.
class FinishReward : public engine::Component {
public:
    using Scoreboard = std::vector<NetworkRaitingValues>;

    // Set by the scene
    engine::Ref<FinishRewardInfo> _finishRewardInfo;
    engine::Ref<NextGameTimer> _nextGameTimer;

    /// Pays the reward times `rewardCoeff` in total. Only once, and only after the reward has arrived.
    void ApplyReward(float rewardCoeff);
    /// Likewise, once an ad has been watched, even if the results are gone by then.
    void MultiplyForAd(float rewardCoeff);
    bool CanMultiply() const { return _rewardReceived && !_isMultiplied && _rewardCash > 0; }

protected:
    /// The name is for the error when there is no room.
    void Init(engine::Ref<MonoRoomBattle> room, const char* roomType);
    virtual void Finish(const Scoreboard& rows);
    virtual void PlayNext(GameModeType mode);

private:
    engine::Task<> Collect();
    engine::Task<> PlayNextWhenPaid(GameModeType mode);

    int16_t _rewardCash = 0;
    bool _isCollecting = false;
    bool _rewardReceived = false;
    bool _isMultiplied = false;
};

class FinishReward1x1 : public FinishReward {
public:
    // Set by the scene
    engine::Ref<FinalScreen1x1> _finalScreen;

    void OnStart() override;

private:
    void Finish(const Scoreboard& rows) override;
};

class FinishRewardDeathmatch : public FinishReward {
public:
    // Set by the scene
    engine::Ref<FinishDeathmatchPartyMode> _finishPartyMode;

    void OnStart() override;

private:
    void PlayNext(GameModeType mode) override;
};

/// Offers to multiply the reward for an ad, for as long as there is one to show.
class RewardAdOffer : public engine::Component {
public:
    // Set by the scene
    engine::Ref<FinishReward> _reward;
    engine::Ref<engine::PushButton> _button;  ///< on another object, which is switched on and off
    float _rewardCoeff = 2;

    void OnCreate() override;
    void OnEnable() override { OnUpdate(); }
    void OnUpdate() override;
};
