/*
 * Turns game modes into wire names and compares them with the bet variant of the duel folded into
 * the plain one.
 */
#include "game/analytics/collector/MatchVocabulary.h"

#include "engine/text/Unicode.h"

std::string AnalyticsGameModes::ToWire(GameModeType mode) {
    // Lower-casing alone would give game1x1withbet.
    if (mode == GameModeType::Game1x1WithBet) return "game1vs1_with_bet";
    return engine::ToLower(engine::EnumName(mode));
}

bool AnalyticsGameModes::AreSame(GameModeType a, GameModeType b) {
    auto normalized = [](GameModeType mode) {
        return mode == GameModeType::Game1x1WithBet ? GameModeType::Game1vs1 : mode;
    };
    return normalized(a) == normalized(b);
}
