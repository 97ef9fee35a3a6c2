/*
 * Parses the match settings and keeps what the modes read in one process-wide state. Both Apply
 * overloads share TakeOver, which hands the rating parts to the calculator and the sprites first
 * and replaces the state last, so an error on the way leaves the state as it was. Check parses
 * strictly, throws instead of logging and changes nothing. The getters read the state, whose
 * configs are empty until an Apply has got through.
 */
#include "game/match/modes/GameSettings.h"

#include "game/config/ConfigJson.h"
#include "game/match/rating/RatingCalculator.h"
#include "game/match/rating/RatingSpriteCollection.h"

using engine::Log;

namespace {

struct JObjectGameSettings {
    std::optional<JObjectRatingConfig> RatingCalculatorDeathmatch;
    std::optional<JObjectRatingConfig> RatingCalculator1x1;
    std::optional<JObjectRatingConfig> RatingCalculatorV1x1;
    std::optional<Room1x1Config> Room1x1Config;
    std::optional<DeathmatchConfig> DeathmatchConfig;
    std::optional<std::vector<RatingConfig>> RatingConfigs;
    std::optional<int32_t> LeavePenaltyFactor;
    float MaxNewPlayerDamage = 1.75f;
};
BOOST_DESCRIBE_STRUCT(JObjectGameSettings, (),
                      (RatingCalculatorDeathmatch, RatingCalculator1x1, RatingCalculatorV1x1, Room1x1Config,
                       DeathmatchConfig, RatingConfigs, LeavePenaltyFactor, MaxNewPlayerDamage))

struct State {
    std::optional<Room1x1Config> room1x1;
    std::optional<DeathmatchConfig> deathmatch;
    // A factor of 1 leaves damage as it is, so nobody gets a bonus before settings are applied.
    float maxNewPlayerDamage = 1;
};

// Never destroyed, so the references that the getters return stay valid until the process ends.
State& Get() {
    static auto& state = *new State;
    return state;
}

void TakeOver(const std::string& json, RatingSpriteCollection* ratingSprites) {
    try {
        const auto settings = ReadConfig<JObjectGameSettings>(json);
        RatingCalculator::SetConfig(settings.RatingCalculatorDeathmatch, settings.RatingCalculator1x1,
                                    settings.RatingCalculatorV1x1);
        RatingCalculator::SetLeavePenaltyFactor(settings.LeavePenaltyFactor);
        // By now the calculator has its new config and keeps it, while the sprites and the state
        // stay untouched.
        if (!settings.RatingConfigs) throw engine::JsonValueError("RatingConfigs is missing");
        if (ratingSprites) ratingSprites->InitCollections(*settings.RatingConfigs);
        Get() = {settings.Room1x1Config, settings.DeathmatchConfig, settings.MaxNewPlayerDamage};
    } catch (const engine::JsonSyntaxError& error) {
        Log::Error("Ошибка: некорректный JSON: \"{}\", {}", json, error.what());
    } catch (const std::exception& error) {
        Log::Error("Ошибка message: \"{}\", {}", json, error.what());
    }
}

}  // namespace

void GameSettings::Apply(const std::string& json, RatingSpriteCollection& ratingSprites) {
    TakeOver(json, &ratingSprites);
}
void GameSettings::Apply(const std::string& json) { TakeOver(json, nullptr); }

void GameSettings::Check(const std::string& json) {
    const auto settings = ReadConfig<JObjectGameSettings>(json, StrictConfigJson);
    if (!settings.RatingConfigs) throw engine::JsonValueError("RatingConfigs is missing");
    // A missing rating gives 0 and so fails the check below, just as a missing room config does
    // through its own zeros.
    const auto spread = [](const auto& rating) { return float(rating ? rating->spread : 0); };
    const auto& [match, duel] = std::pair(settings.DeathmatchConfig, settings.Room1x1Config);
    const std::pair<const char*, float> atLeastOne[]{
        {"DeathmatchConfig.dethmatchTime", match ? match->dethmatchTime : 0},
        {"Room1x1Config.limitRoundTime", duel ? duel->limitRoundTime : 0},
        {"Room1x1Config.maxWinCount", duel ? duel->maxWinCount : 0},
        {"RatingCalculatorDeathmatch.spread", spread(settings.RatingCalculatorDeathmatch)},
        {"RatingCalculator1x1.spread", spread(settings.RatingCalculator1x1)},
        {"RatingCalculatorV1x1.spread", spread(settings.RatingCalculatorV1x1)},
        {"MaxNewPlayerDamage", settings.MaxNewPlayerDamage}};
    // The first failing member in the order of the list is the one named: a limitRoundTime of 0
    // throws "Room1x1Config.limitRoundTime expects 1 or more, got 0".
    for (auto [member, value] : atLeastOne) {
        if (value < 1) throw engine::JsonValueError(fmt::format("{} expects 1 or more, got {}", member, value));
    }
}

const std::optional<Room1x1Config>& GameSettings::room1x1Config() { return Get().room1x1; }
const std::optional<DeathmatchConfig>& GameSettings::deathmatchConfig() { return Get().deathmatch; }
float GameSettings::maxNewPlayerDamage() { return Get().maxNewPlayerDamage; }
