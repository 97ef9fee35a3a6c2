/*
 * Shows and pays the reward of a finished match, then leads into the next one. When the room
 * finishes, Finish starts Collect and the timer side by side: Collect waits for the player's
 * result, shows it and applies it, while the timer later asks for the next match. An ad can raise
 * the cash once, through MultiplyForAd and ApplyReward. The flags _isCollecting, _rewardReceived
 * and _isMultiplied tie these paths together, so that the room is not left too early and no reward
 * is multiplied twice.
 */
#include "game/menus/results/FinishReward.h"

#include "engine/frame/Stopwatch.h"
#include "engine/math/Rounding.h"
#include "game/ads/AdManager.h"
#include "game/analytics/MatchAnalytics.h"
#include "game/app/ClientApp.h"
#include "game/app/flow/AppCommand.h"
#include "game/match/players/MultiplayerManager.h"
#include "game/match/players/PlayerNetworkShooter.h"
#include "game/match/rating/RatingSpriteCollection.h"
#include "game/match/scenes/MonoRoom1x1.h"
#include "game/match/scenes/MonoRoomDeathmatch.h"
#include "game/menus/results/FinalScreens.h"
#include "game/menus/results/NextMatch.h"
#include "game/profile/DataBase.h"
#include "game/sdk/Analytics.h"

using namespace engine;
using Project::App::ClientApp;
using Project::Scripts::Analytics::Facades::MatchAnalytics;

void FinishRewardInfo::SetData(int32_t oldRating, int16_t addedRating, int16_t addedCash, int16_t hardCurrency) {
    // With a rating of 10 and a change of -25, the change becomes -10. Text and badge both use the
    // limited value, so the badge is that of 0.
    addedRating = int16_t(std::max<int32_t>(addedRating, -oldRating));  // no rating falls below 0
    const std::string change = addedRating < 0 ? fmt::format("<color=red> {}</color>", addedRating)
                                               : fmt::format("<color=green> +{}</color>", addedRating);
    _ratingText->SetText(fmt::format("{} <size=60%><voffset=28>{}</voffset></size>", oldRating, change));
    _ratingStarImage->sprite =
        DataBase::StaticData().ratingSpriteCollection->GetSpriteByRating(oldRating + addedRating);
    SetCash(addedCash);
    _hardCurrencyText->SetText(fmt::format("+{}", hardCurrency));
}

void FinishRewardInfo::SetCash(int32_t addedCash) { _cashText->SetText(fmt::format("+{}", addedCash)); }

void FinishRewardInfo::SetActiveButtonClose(bool enabled) {
    if (_buttonClose) _buttonClose->SetActive(enabled);
}

void FinishReward::Init(Ref<MonoRoomBattle> room, const char* roomType) {
    // Without a room nothing is subscribed, so neither the reward nor the next match would start
    // from here.
    if (!room) return Log::Error("Тип {} не найден, финиш работать не будет", roomType);
    room->finishGame.Subscribe(*this, [this](const Scoreboard& rows) { Finish(rows); });
    _nextGameTimer->OnStartNextRoom.Subscribe(*this, [this](GameModeType mode) { PlayNextWhenPaid(mode).Forget(); });
}

void FinishReward::Finish(const Scoreboard&) {
    // Not awaited, so the countdown runs even if the result is late. PlayNextWhenPaid holds the
    // next match back in that case.
    Collect().Forget();
    _nextGameTimer->StartNextRoom();
}

Task<> FinishReward::Collect() {
    const auto player = PlayerNetworkShooter::LocalOwnerNetworkShooter();
    if (!player) {
        Log::Error("PlayerNetworkShooter.LocalOwnerNetworkShooter == null, в конце игры ничего работать не будет");
        co_return;
    }
    _finishRewardInfo->SetActiveButtonClose(false);
    Stopwatch waited;
    waited.Restart();
    _isCollecting = true;
    // Also ends when the player object is gone, since its result could then never arrive. That is
    // why the player is tested again below.
    co_await WaitUntil([player] { return !player || player->HasResult(); }, LifetimeToken());
    // Cleared before the return for a lost player, or PlayNextWhenPaid would wait on.
    _isCollecting = false;
    _finishRewardInfo->SetActiveButtonClose(true);
    if (!player) co_return;

    const int32_t rating = player->userInfo.Value().value_or(UserInfo{}).rating;
    const int16_t ratingChange = player->raitingBuffer.Value(), hard = player->hardCurrencyBuffer.Value();
    // Kept for the ad, which may multiply it long after the player's buffers were read.
    _rewardCash = player->cashBuffer.Value();
    _finishRewardInfo->SetData(rating, ratingChange, _rewardCash, hard);
    MatchAnalytics::MatchReward(_rewardCash, hard, ratingChange, rating, waited.ElapsedMs());

    const bool isPaid = player->ApplyResult(1);
    // A result that was not paid here counts as multiplied already, so ApplyReward adds nothing to
    // it.
    _isMultiplied = !isPaid;  // or one match could be doubled twice
    _rewardReceived = true;
    if (const auto commands = ClientApp::Commands()) commands->ReportMatchRewarded();
}

/// Pays what a multiplied reward has more, and returns that.
static int32_t PayExtra(int32_t cash, float rewardCoeff) {
    PlayerProgress& progress = DataBase::PlayerData().progress;
    // Only the part beyond the first payment: 50 cash at 1.5 gives 25 more, and at 2 gives 50. A
    // coefficient below 1 gives 0 and takes nothing away.
    const int32_t extra = std::max(0, RoundToInt((rewardCoeff - 1) * float(cash)));
    if (extra > 0) progress.resource.Add(ResourceType::Obolin, extra);
    progress.Save();
    Analytics::SendEvent("Finish_Reward", "x2");
    return extra;
}

void FinishReward::ApplyReward(float rewardCoeff) {
    // The exchange comes last on purpose: a call that fails the first two tests must not use up
    // the one multiplication.
    if (rewardCoeff <= 1 || !_rewardReceived || std::exchange(_isMultiplied, true)) return;
    _finishRewardInfo->SetCash(_rewardCash + PayExtra(_rewardCash, rewardCoeff));
}

void FinishReward::MultiplyForAd(float rewardCoeff) {
    if (!CanMultiply()) return;
    // The cash is copied into the callback, because this component may be gone when the ad ends
    // and the player is still owed the extra.
    const auto multiply = [self = Ref(this), cash = _rewardCash, rewardCoeff] {
        if (self) return self->ApplyReward(rewardCoeff);
        PayExtra(cash, rewardCoeff);  // the results were left while the ad ran
    };
    AdManager::ShowRewardAd("finish_reward", multiply, {});
}

/// Leaving the room would lose a reward that is still on its way, from the server or from an ad.
Task<> FinishReward::PlayNextWhenPaid(GameModeType mode) {
    // Both conditions must hold at the same moment. An ad opened during the countdown therefore
    // delays the next match until it is over.
    co_await WaitUntil([this] { return !_isCollecting && !AdManager::IsShowed(); }, LifetimeToken());
    PlayNext(mode);
}

void FinishReward::PlayNext(GameModeType mode) { NextGameTimer::Play(mode); }

void FinishReward1x1::OnStart() { Init(Object().GetInParents<MonoRoom1x1>(), "MonoRoom1x1"); }

void FinishReward1x1::Finish(const Scoreboard& rows) {
    using enum FinalScreen1x1::FinishType;
    const auto own = std::ranges::find(rows, MultiplayerManager::GetMyNetworkID(), &NetworkRaitingValues::NetworkID);
    // More wins than losses is a win and equal numbers are a draw, so 2 to 1 wins and 1 to 1
    // draws. If the player has no row, the banners stay as they were.
    if (own != rows.end()) _finalScreen->SetFinalType(own->Win > own->Lose ? Win : own->Win == own->Lose ? Draw : Lose);
    FinishReward::Finish(rows);
    // Opened last, when its banner is already chosen.
    _finalScreen->Open();
}

void FinishRewardDeathmatch::OnStart() { Init(Object().GetInParents<MonoRoomDeathmatch>(), "MonoRoomDeathmatch"); }

void FinishRewardDeathmatch::PlayNext(GameModeType mode) {
    // A party goes on through its own step, while a solo player takes the plain way of the base
    // class.
    ClientApp::IsInParty() ? _finishPartyMode->Run(mode) : FinishReward::PlayNext(mode);
}

void RewardAdOffer::OnCreate() {
    _button->clicked.Subscribe(*this, [this] { _reward->MultiplyForAd(_rewardCoeff); });
}

// Asked on every update, since the reward and the ad can each become available, or stop being so,
// while the results are open.
void RewardAdOffer::OnUpdate() { _button->Object().SetActive(_reward->CanMultiply() && AdManager::CanShowRewardAd()); }
