// A bench for the rating formula: logs what a result would do to two players' ratings.
#pragma once

#include "engine/scene/Component.h"
#include "game/match/rating/RatingCalculator.h"

class TestRatingCalc : public engine::Component {
public:
    // Set by the scene
    bool _updateField = false;  ///< the ratings below follow the results
    GameModeType _gameMode = GameModeType::Deathmatch;
    std::optional<JObjectRatingConfig> _deathmatchConfig, _1vs1Config, _victory1vs1Config;
    int32_t _ratingA = 0, _ratingB = 0;

    void WinA() { Play(ResultMatch::Win, ResultMatch::Lose); }
    void WinB() { Play(ResultMatch::Lose, ResultMatch::Win); }
    void Draw() { Play(ResultMatch::Draw, ResultMatch::Draw); }

private:
    void Play(ResultMatch resultA, ResultMatch resultB);
};
