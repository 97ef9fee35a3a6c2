// The header of the waiting room: how many players are there, then the countdown to the match.
#pragma once

#include "engine/ui/Label.h"

class WaitMatchPanel : public engine::Component {
public:
    enum class PanelState { Waiting = 0, Starting = 1 };

    // Set by the scene
    engine::Ref<engine::SceneObject> _timerPanel;
    engine::Ref<engine::Label> _textTime;
    engine::Ref<engine::Label> _textHeader;
    engine::Ref<engine::Label> _waitingHint;  ///< shown while players are missing; optional

    void SetState(PanelState state);
    void SetPlayersCount(int32_t current, int32_t max);
    void UpdateTextHeader();
    /// For the hint.
    void SetPlayersToStart(int32_t count);

    void SetActiveTimeToStart(bool enabled);
    /// The last seconds tick.
    void SetTimeToStart(float seconds);

    void OnCreate() override;
    void OnUpdate() override;

private:
    PanelState _state = PanelState::Waiting;
    int32_t _playersCurrent = 0;
    int32_t _playersMax = 0;
    int32_t _lastCountdownSecond = -1;
    float _headerAlpha = 1;
};
