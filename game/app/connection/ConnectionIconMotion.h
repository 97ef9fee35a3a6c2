// Keeps an icon gently moving, even while the game is paused.
#pragma once

#include "engine/ui/Graphic.h"

namespace Project::App {

class ConnectionIconMotion : public engine::Component {
public:
    enum class Motion {
        Fade,   ///< to the amount and back
        Steps,  ///< off for half a period, on for the other
        Bob,    ///< up by the amount and back
        Flip,   ///< rests, then turns over
    };

    // Set by the scene
    Motion _motion = Motion::Fade;
    float _period = 1.2f;  ///< seconds
    float _delay = 0;
    float _amount = 0.55f;
    engine::Ref<engine::Graphic> _graphic;  ///< only Fade and Steps need one

    void OnEnable() override;
    void OnUpdate() override;

private:
    std::optional<engine::Vector2> _rest;
};

}  // namespace Project::App
