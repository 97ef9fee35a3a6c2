// PlayerNetworkShooter: what a match earns. The server adds it up, and the owner's client pays it into the profile.
#include "engine/math/Rounding.h"
#include "game/analytics/FirstTimeAnalytics.h"
#include "game/analytics/collector/AnalyticsContext.h"
#include "game/match/players/PlayerNetworkShooter.h"
#include "game/match/rating/RatingCalculator.h"
#include "game/profile/AnalyticsSave.h"
#include "game/profile/DataBase.h"
#include "game/profile/records/CustomValues.h"

using namespace engine;
using Project::Scripts::Analytics::Facades::FirstTimeAnalytics;

// Counted from 1, and the last one is included: matches 1, 2 and 3.
static constexpr int32_t newcomerMatches = 3;
static constexpr const char* paidRoomKey = "PaidRoom";

/// Truncated, and never the Undecided sentinel.
static int16_t ToResult(double value) { return std::max<int16_t>(ToWhole<int16_t>(value), -32767); }

// Both sums grow together. SaveFinishResult takes the one on the sheet, and this object's own only
// when there is no sheet.
void PlayerNetworkShooter::AddRaitingBuffer(float value) {
    _ratingBufferServer += value;
    if (ServerScore) ServerScore->AddRating(value);
}

void PlayerNetworkShooter::SaveFinishResult() {
    // Cash and gems lose their fraction, so 12.7 is paid as 12, while the rating below is rounded
    // first.
    cashBuffer.Set(ToResult(_cashBufferServer));
    hardCurrencyBuffer.Set(ToResult(_hardCurrencyBufferServer));
    // The sheet also knows what the player earned on an earlier connection.
    raitingBuffer.Set(ToResult(RoundToEven(ServerScore ? ServerScore->RatingDelta : _ratingBufferServer)));
}

// One flag for the whole process, not for each player. It is returned by reference, so that
// callers can set it: SetPinaltyRating opens it, and the first ApplyResult closes it.
bool& PlayerNetworkShooter::IsPenaltyOpen() {
    static bool isOpen = false;
    return isOpen;
}

void PlayerNetworkShooter::SetPinaltyRating() {
    IsPenaltyOpen() = true;
    const int32_t rating = userInfo.Value().value_or(UserInfo{}).rating;
    _pinaltyRatingClient = RatingCalculator::GetPinaltyRating(rating);
    PlayerProgress& progress = DataBase::PlayerData().progress;
    // The loss is charged in advance and saved, so it stays if no result is ever applied. From
    // 1000 with a penalty of 30 the profile holds 970; a result of +12 later makes it 970 + 12 +
    // 30 = 1012.
    progress.playerRating = rating - _pinaltyRatingClient;
    progress.Save();
}

bool PlayerNetworkShooter::HasResult() const {
    // ToResult can't produce the sentinel, so a value that differs from it is a real result, even
    // when it is zero.
    return raitingBuffer.Value() != Undecided && hardCurrencyBuffer.Value() != Undecided &&
           cashBuffer.Value() != Undecided;
}

bool PlayerNetworkShooter::AwaitsResult() const {
    const GameModeType mode = currentShooterMode.Value();
    return _firstApply && (mode == GameModeType::Deathmatch || mode == GameModeType::Game1vs1);
}

bool PlayerNetworkShooter::ApplyResult(float coff) {
    if (coff < -0.01f) Log::Error("Откуда-то взялся коэффициент награды меньше нуля");
    // This returns before _firstApply is used up, so a later call with a real coefficient still
    // counts as the first.
    if (coff < 0.01f) return false;
    PlayerProgress& progress = DataBase::PlayerData().progress;
    // The amount is returned also when it is zero or negative, though nothing is added then.
    const auto pay = [&](ResourceType currency, int16_t reward) {
        const int32_t amount = RoundToInt(float(reward) * coff);
        if (amount > 0) progress.resource.Add(currency, amount);
        return amount;
    };
    // Later calls pay only cash again: the rating, the gems and the newcomer's reward belong to
    // the first.
    const bool isFirst = std::exchange(_firstApply, false);
    if (isFirst) {
        IsPenaltyOpen() = false;
        progress.unseenPrize.reset();
        progress.playerRating = std::max(0, progress.playerRating + raitingBuffer.Value() + _pinaltyRatingClient);
        // One save holds the payout and the room that it came from.
        const std::string room(roomID.Value().View());
        // _firstApply lives only as long as this object. The saved room id also stops a second
        // payout when the player has a new object in the same room.
        if (progress.simpleStorage.TryGet<std::string>(paidRoomKey) == room) return false;
        progress.simpleStorage.Set(paidRoomKey, room);
    }
    const int32_t cash = pay(ResourceType::Obolin, cashBuffer.Value());
    const int32_t gems = isFirst ? pay(ResourceType::Gem, hardCurrencyBuffer.Value()) : 0;
    const int32_t match = AnalyticsContext::Instance().lastFinishedMatch.matchNumber;
    // TryAddEvent stands last, so that it is reached only by a first payout of a newcomer's match
    // and no other call uses up the event.
    const bool isNewcomerReward = isFirst && match >= 1 && match <= newcomerMatches &&
                                  AnalyticsSave::TryAddEvent(fmt::format("NEWCOMER_TARGET_REWARD_APPLIED_{}", match));
    progress.Save();
    if (isNewcomerReward) {
        FirstTimeAnalytics::NewcomerCurrencyGranted(ResourceType::Obolin, cash);
        FirstTimeAnalytics::NewcomerCurrencyGranted(ResourceType::Gem, gems);
    }
    return true;
}
