// What kills, duels and places are worth: rating, score and money.
#pragma once

#include "game/base/terms/GameModeType.h"

#include <boost/describe/class.hpp>

#include <cstdint>
#include <optional>

enum class ResultMatch { None, Win, Lose, Draw };
BOOST_DESCRIBE_ENUM(ResultMatch, None, Win, Lose, Draw)

struct JObjectRatingConfig {
    int32_t spread = 0;    ///< a difference of this much moves the factor by one
    int32_t baseKill = 0;  ///< points at the factor one
    float minFactor = 0;
    float maxFactor = 0;
};
BOOST_DESCRIBE_STRUCT(JObjectRatingConfig, (), (spread, baseKill, minFactor, maxFactor))

class RatingCalculator {
public:
    static constexpr int32_t DefaultLeavePenaltyFactor = 10;

    /// From the game settings, before any match.
    static void SetConfig(std::optional<JObjectRatingConfig> deathmatch, std::optional<JObjectRatingConfig> _1vs1,
                          std::optional<JObjectRatingConfig> victory1vs1);
    static void SetLeavePenaltyFactor(std::optional<int32_t> factor);
    static bool IsConfigured();

    static double GetSA(ResultMatch result);

    // Player A's rating change for this result against player B.
    static int32_t GetRating(GameModeType mode, int32_t ratingA, int32_t ratingB, ResultMatch resultA);
    static int32_t GetDeathmatchRating(int32_t ratingA, int32_t ratingB, ResultMatch resultA);
    static int32_t Get1vs1Rating(int32_t ratingA, int32_t ratingB, ResultMatch resultA);
    static int32_t Get1vs1VictoryRating(int32_t ratingA, int32_t ratingB, ResultMatch resultA);
    /// The rating penalty for leaving a match.
    static int32_t GetPinaltyRating(int32_t currentRating);

    static int16_t GetDeathmatchScore(int32_t kills, int32_t assists);
    // Places count from 1.
    static int16_t GetDeathmatchHardCurrency(uint8_t place, int16_t score);
    static int16_t GetDeathmatchCash(uint8_t place, int16_t score);
    static int16_t Get1x1HardCurrency(bool isWinner, int16_t kills);
    static int16_t Get1x1Cash(bool isWinner, int16_t kills);
};
