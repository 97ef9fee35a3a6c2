// Decide when an ad break is due: never while a window, pop-up or ad blocks input, nor too soon after the last ad.
#pragma once

#include "engine/tasks/Task.h"
#include "game/input/GameStateController.h"

class AdBreakController : public engine::Component {
public:
    // Set by the scene
    float CycleInterval = 60;  ///< seconds from the last ad to a break

    void OnStart() override;

protected:
    explicit AdBreakController(const char* placement) : _placement(placement) {}

private:
    engine::Task<> Cycle();
    void OnUpdateCurrentStateHandler(ControlState state);

    const char* _placement;
    bool _isPaused = false;
    bool _showWithoutDelay = false;  ///< became due while the player was busy; play has not resumed yet
};

class AdBreakLobbyController : public AdBreakController {
public:
    // Set by the scene
    float LobbyEntryInterval = 60;  ///< the same for a break right at the entrance

    AdBreakLobbyController() : AdBreakController("lobby_cycle") {}
    void OnStart() override;
};

class AdBreakPolygonController : public AdBreakController {
public:
    AdBreakPolygonController() : AdBreakController("polygon_cycle") {}
};
