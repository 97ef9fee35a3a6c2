/*
 * Puts one match result through RatingCalculator from each player's side and logs the old and new
 * ratings. The configs are handed over on every Play, so edited fields count from the next result
 * on.
 */
#include "game/testing/tools/TestRatingCalc.h"

#include "engine/text/EnumNames.h"

namespace {

std::string Describe(const char* player, ResultMatch result, int32_t rating, int32_t change) {
    const char* color = result == ResultMatch::Win ? "green" : result == ResultMatch::Lose ? "red" : "yellow";
    return fmt::format("<color={0}><b>{1}</b></color> изменится на <color={0}><b>{2} ({3} -> {4})</b></color>", color,
                       player, change, rating, rating + change);
}

}  // namespace

void TestRatingCalc::Play(ResultMatch resultA, ResultMatch resultB) {
    if (!_deathmatchConfig || !_1vs1Config) engine::Log::Error("_deathmatchConfig == null || _1vs1Config == null");
    RatingCalculator::SetConfig(_deathmatchConfig, _1vs1Config, _victory1vs1Config);
    const int32_t changeA = RatingCalculator::GetRating(_gameMode, _ratingA, _ratingB, resultA);
    // The ratings swap places, because the player's own comes first.
    const int32_t changeB = RatingCalculator::GetRating(_gameMode, _ratingB, _ratingA, resultB);
    engine::Log::Info("{} Рейтинг игрока {}, рейтинг игрока {}", _gameMode, Describe("А", resultA, _ratingA, changeA),
                      Describe("B", resultB, _ratingB, changeB));
    if (!_updateField) return;
    // Only the stored rating stops at zero: 10 with a change of -25 is logged as -15 and kept as
    // 0.
    _ratingA = std::max(_ratingA + changeA, 0);
    _ratingB = std::max(_ratingB + changeB, 0);
}
