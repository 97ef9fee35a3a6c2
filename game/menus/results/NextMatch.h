// From the final screen into the next match.
#pragma once

#include "engine/core/Event.h"
#include "engine/tasks/Task.h"
#include "engine/ui/Label.h"
#include "game/base/terms/GameModeType.h"

/// Counts down to it.
class NextGameTimer : public engine::Component {
public:
    // Set by the scene
    GameModeType _nextRoom = GameModeType::None;
    int32_t _restartTime = 7;  ///< in seconds; counted down in place
    engine::Ref<engine::Label> _timerText;

    void StartNextRoom() { CountDown().Forget(); }
    engine::Event<GameModeType> OnStartNextRoom;

    /// Requests the next match from the app, as an expired timer.
    static void Play(GameModeType mode, std::string label = "next_timer");

private:
    engine::Task<> CountDown();
    void ShowTime();
};

/// On the label of the button to the lobby: a member who doesn't lead leaves the party by it.
class ToLobbyText : public engine::Component {
public:
    void OnEnable() override;
    void OnDisable() override { _partyChanged.End(); }

private:
    void Show();

    engine::Subscription _partyChanged;
};

/// In a party only the leader starts it. The others wait, and play on alone when the party is gone.
class FinishDeathmatchPartyMode : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::SceneObject> _windowObjectForEnable;  ///< shown while waiting

    /// Only the first call counts.
    void Run(GameModeType gameModeType);
    void Leave();

private:
    void OnPartyChanged();

    bool _enabled = false;
    GameModeType _mode = GameModeType::None;
    engine::Subscription _partyChanged;
};
