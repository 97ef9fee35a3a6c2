// Keeps the player from moving or looking around for as long as somebody asks for it: windows, the chat, an ad. Each
// scene has one, a LobbyStateController or a ShooterStateController. Who holds the controls for a while keeps a
// ControlStateRequest.
#pragma once

#include "engine/core/Event.h"
#include "engine/scene/SceneObject.h"

#include <vector>

/// One bit keeps from moving, the other from looking around.
enum class ControlState { Free = 0, DontMove = 1, DontRotate = 2, DontMoveAndRotate = 3 };

constexpr bool CanMove(ControlState state) { return !(int(state) & int(ControlState::DontMove)); }
constexpr bool CanRotate(ControlState state) { return !(int(state) & int(ControlState::DontRotate)); }

class GameStateController : public engine::Component {
public:
    /// The newest one; none between scenes.
    static engine::Ref<GameStateController> Instance();

    /// What all requests together ask for.
    ControlState State() const;
    /// Returns the number to take the request back with, which only this controller knows.
    int EnableState(ControlState state);
    void DisableState(int index);
    void ClearAllStates();

    /// After each request that came or went, also when they come to the same as before.
    engine::Event<ControlState> OnUpdateCurrentStateEvent;

    void OnCreate() override;
    void OnStart() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnLateUpdate() override;
    void OnFocus(bool focused) override;

protected:
    /// Switches the controls. Comes from the first frame on, while the component is enabled.
    virtual void OnUpdateCurrentStateHandler(ControlState state) = 0;

    /// Shows the cursor, or captures the mouse for looking around. Fingers need neither.
    void SetActiveCursor(bool visible);

private:
    struct StateItem {
        ControlState state;
        int index;
    };

    void Activate();
    void Announce();
    void ApplyCursor();

    std::vector<StateItem> _stateQueue;
    int _nextIndex = 0;
    bool _isInit = false;
    bool _isActive = false;
    bool _cursorVisible = true;
    bool _waitingForCursorClick = false;  ///< the player left the game, and captures the mouse by a click
};
