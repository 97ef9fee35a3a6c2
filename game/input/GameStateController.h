// Blocks movement or looking while anything requests it: windows, the chat, an ad. Each scene has one, a
// LobbyStateController or a ShooterStateController. Callers hold a ControlStateRequest.
#pragma once

#include "engine/core/Event.h"
#include "engine/scene/SceneObject.h"

#include <vector>

/// Bit flags: one blocks movement, the other looking.
enum class ControlState { Free = 0, DontMove = 1, DontRotate = 2, DontMoveAndRotate = 3 };

constexpr bool CanMove(ControlState state) { return !(int(state) & int(ControlState::DontMove)); }
constexpr bool CanRotate(ControlState state) { return !(int(state) & int(ControlState::DontRotate)); }

class GameStateController : public engine::Component {
public:
    /// The newest one; none between scenes.
    static engine::Ref<GameStateController> Instance();

    /// The union of all requests.
    ControlState State() const;
    /// Whether a request that blocks looking has something to click on.
    bool NeedsCursor() const;
    /// Returns an id for releasing the request, valid only for this controller.
    int EnableState(ControlState state, bool hasCursor = true);
    void DisableState(int index);
    void ClearAllStates();
    /// Together with its scene object.
    void Destroy();

    /// Raised whenever a request is added or removed, even if the state is unchanged.
    engine::Event<ControlState> OnUpdateCurrentStateEvent;

    void OnCreate() override;
    void OnStart() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnLateUpdate() override;
    void OnFocus(bool focused) override;

protected:
    /// Switches the controls. Called from the first frame on, while the component is enabled.
    virtual void OnUpdateCurrentStateHandler(ControlState state) = 0;

    /// Shows the cursor, or captures the mouse for looking around. Touch input needs neither.
    void SetActiveCursor(bool visible);

private:
    struct StateItem {
        ControlState state;
        int index;
        bool hasCursor;
    };

    void Activate();
    void Announce();
    void ApplyCursor();

    std::vector<StateItem> _stateQueue;
    int _nextIndex = 0;
    bool _isInit = false;
    bool _isActive = false;
    bool _cursorVisible = true;
    bool _waitingForCursorClick = false;  ///< the game lost focus; a click recaptures the mouse
};
