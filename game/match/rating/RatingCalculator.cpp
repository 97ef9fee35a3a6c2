/*
 * Turns match results into rating changes, score and money. The three rating functions hand their
 * own settings and loss table to Change, which computes the winner's gain from the rating gap and,
 * for a loser, scales it down by the loser's own rating. The settings live in one shared state and
 * have to be set first: without them Change logs an error and answers 0. Score and money use fixed
 * numbers and need no settings.
 */
#include "game/match/rating/RatingCalculator.h"

#include "engine/core/Log.h"
#include "engine/text/EnumNames.h"

#include <algorithm>
#include <cmath>
#include <span>

using engine::Log;

namespace {

/// The fraction of the winner's gain that the loser loses, for losers up to a given rating.
struct LossStep {
    // Exclusive: with deathmatchLosses a rating of 499 takes the share 0.1, and 500 already takes
    // 0.25.
    int64_t below;
    float share;
};

// Above any int32 rating, so the search in Change finds a step for each rating and its result can
// be dereferenced unchecked.
constexpr int64_t endless = std::numeric_limits<int64_t>::max();
constexpr LossStep deathmatchLosses[]{{500, 0.1f}, {3000, 0.25f}, {30000, 0.5f}, {endless, 0.7f}};
constexpr LossStep duelKillLosses[]{{1000, 0.5f}, {3000, 0.6f}, {20000, 0.8f}, {endless, 1.0f}};
constexpr LossStep duelLosses[]{{1000, 0.1f}, {3000, 0.15f}, {6500, 0.2f}, {endless, 0.25f}};

struct State {
    std::optional<JObjectRatingConfig> deathmatch, duelKill, duel;
    int32_t leavePenaltyFactor = RatingCalculator::DefaultLeavePenaltyFactor;
};

// Created on first use and never destroyed, so it also outlives other statics at shutdown.
State& Get() {
    static auto& state = *new State;
    return state;
}

// The change of own's rating. With spread 400, baseKill 20 and limits that allow a factor of 1.5,
// a player at 1000 who loses a deathmatch kill to one at 800 has a lead of 200: the factor is 1.5,
// the gain 30, the share 0.25, and -7.5 rounds to -8.
int32_t Change(const std::optional<JObjectRatingConfig>& config, std::span<const LossStep> losses, int32_t own,
               int32_t other, ResultMatch result) {
    if (!config || config->spread == 0) {
        Log::Error("The rating rules have no settings");
        return 0;
    }
    // A draw counts as 0.5 and so takes the winner's branch.
    const bool isWinner = RatingCalculator::GetSA(result) > 0;
    const double lead = isWinner ? double(other) - own : double(own) - other;  // of the loser over the winner
    double factor = 1 + lead / config->spread;
    factor = std::min<double>(std::max<double>(factor, config->minFactor), config->maxFactor);
    // A winner gets at least one point, but a loser may lose nothing: a gain of 1 at the share 0.1
    // rounds to 0.
    const int32_t gain = std::max(1, int32_t(std::round(factor * config->baseKill)));
    if (isWinner) return gain;
    const float share = std::ranges::find_if(losses, [&](const LossStep& step) { return own < step.below; })->share;
    return int32_t(std::round(double(share * float(-gain))));
}

}  // namespace

void RatingCalculator::SetConfig(std::optional<JObjectRatingConfig> deathmatch,
                                 std::optional<JObjectRatingConfig> _1vs1,
                                 std::optional<JObjectRatingConfig> victory1vs1) {
    Get().deathmatch = deathmatch;
    Get().duelKill = _1vs1;
    Get().duel = victory1vs1;
}

// No value means the default, and a negative one becomes 0, which switches the penalty off.
void RatingCalculator::SetLeavePenaltyFactor(std::optional<int32_t> factor) {
    Get().leavePenaltyFactor = std::max(0, factor.value_or(DefaultLeavePenaltyFactor));
}

// Looks at the deathmatch settings alone; the duel ones can still be absent.
bool RatingCalculator::IsConfigured() { return Get().deathmatch.has_value(); }

double RatingCalculator::GetSA(ResultMatch result) {
    switch (result) {
        case ResultMatch::Win: return 1;
        case ResultMatch::Lose: return 0;
        case ResultMatch::Draw: return 0.5;
        case ResultMatch::None: break;
    }
    Log::Error("Неизвестный результат матча - {}", result);
    return 0;
}

// Answers for deathmatch only. Duels get 0 here without an error, as their kills and victories
// have functions of their own.
int32_t RatingCalculator::GetRating(GameModeType mode, int32_t ratingA, int32_t ratingB, ResultMatch resultA) {
    switch (mode) {
        case GameModeType::Deathmatch: return GetDeathmatchRating(ratingA, ratingB, resultA);
        case GameModeType::Game1vs1:
        case GameModeType::Polygon: return 0;
        default: Log::Error("Не обработан тип для изменения рейтинга в режиме {}", mode); return 0;
    }
}

int32_t RatingCalculator::GetDeathmatchRating(int32_t ratingA, int32_t ratingB, ResultMatch resultA) {
    return Change(Get().deathmatch, deathmatchLosses, ratingA, ratingB, resultA);
}

int32_t RatingCalculator::Get1vs1Rating(int32_t ratingA, int32_t ratingB, ResultMatch resultA) {
    return Change(Get().duelKill, duelKillLosses, ratingA, ratingB, resultA);
}

int32_t RatingCalculator::Get1vs1VictoryRating(int32_t ratingA, int32_t ratingB, ResultMatch resultA) {
    return Change(Get().duel, duelLosses, ratingA, ratingB, resultA);
}

// Positive, unlike the losses above. Equal ratings make the factor one before its limits, so with
// baseKill 20 a player at 1000 loses 5 a death, and 50 at the penalty factor 10. A player at 15
// would owe 20 and pays 15, so the penalty doesn't push the rating below zero.
int32_t RatingCalculator::GetPinaltyRating(int32_t currentRating) {
    const int32_t factor = Get().leavePenaltyFactor;
    if (factor < 1) return 0;
    const int64_t loss = -int64_t(GetDeathmatchRating(currentRating, currentRating, ResultMatch::Lose));
    return int32_t(std::min<int64_t>(currentRating, factor * loss));
}

int16_t RatingCalculator::GetDeathmatchScore(int32_t kills, int32_t assists) {
    return int16_t(kills * 10 + assists * 5);
}

// Exactly 200 isn't high yet: third place gets 1 from a score of 201, and nothing at 200.
int16_t RatingCalculator::GetDeathmatchHardCurrency(uint8_t place, int16_t score) {
    if (score < 100) return 0;
    const bool isHigh = score > 200;
    switch (place) {
        case 1: return isHigh ? 3 : 1;
        case 2: return isHigh ? 2 : 1;
        case 3: return isHigh ? 1 : 0;
        default: Log::Info("Место = {}, хардвалюта не выдается", place); return 0;
    }
}

int16_t RatingCalculator::GetDeathmatchCash(uint8_t place, int16_t score) {
    switch (place) {
        case 1: return int16_t(150 + score);
        case 2: return int16_t(100 + score);
        case 3: return int16_t(50 + score);
        default: Log::Info("Место = {}, только очки", place); return score;
    }
}

// Takes a win with at least four kills.
int16_t RatingCalculator::Get1x1HardCurrency(bool isWinner, int16_t kills) { return isWinner && kills > 3 ? 2 : 0; }

int16_t RatingCalculator::Get1x1Cash(bool isWinner, int16_t kills) {
    return int16_t(kills * 10 + (isWinner ? 200 : 0));
}
