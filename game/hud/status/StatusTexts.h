// Labels of the HUD that keep themselves up to date.
#pragma once

#include "engine/core/Event.h"
#include "engine/ui/Label.h"

/// The time that is left of the match, in red towards its end.
class GameTime : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::Label> _timerText;
    int32_t _alertTime = 15;  ///< in seconds

    void OnEnable() override;
    void OnDisable() override { _timeChanged.End(); }

private:
    void Show(int32_t time);

    engine::Subscription _timeChanged;
};

/// The round trip to the game server.
class PingText : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::Label> _text;
    float _updateTextInterval = 0.7f;  ///< in seconds

    void OnUpdate() override;

private:
    float _updateTimer = 0;
};
