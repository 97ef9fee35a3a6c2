/*
 * Collects requests to block moving or looking and applies their union to the controls. Each added
 * or removed request goes through Announce, which calls the subclass's handler while the
 * controller is active and raises the event in any case. The newest controller takes the shared
 * slot and shuts down the one before it. The cursor follows from what the subclass asks for, the
 * window's focus and the device.
 */
#include "game/input/GameStateController.h"

#include "engine/device/DeviceProfile.h"
#include "engine/frame/AppEvents.h"
#include "engine/input/Input.h"
#include "game/base/inhouse/InstanceSlot.h"
#include "game/diagnostics/DebugMode.h"

using namespace engine;

static constexpr auto& Registered = InstanceSlot<GameStateController>;

Ref<GameStateController> GameStateController::Instance() { return Registered(); }

ControlState GameStateController::State() const {
    int state = 0;
    // DontMove (1) and DontRotate (2) give 3. When one of them is released, the other still
    // blocks.
    for (const StateItem& item : _stateQueue) state |= int(item.state);
    return ControlState(state);
}

bool GameStateController::NeedsCursor() const {
    return std::ranges::any_of(_stateQueue,
                               [](const StateItem& item) { return item.hasCursor && !CanRotate(item.state); });
}

int GameStateController::EnableState(ControlState state, bool hasCursor) {
    const int index = _nextIndex++;
    _stateQueue.push_back({state, index, hasCursor});
    Announce();
    return index;
}

void GameStateController::DisableState(int index) {
    if (std::erase_if(_stateQueue, [&](const StateItem& item) { return item.index == index; }) == 0) {
        DebugMode::LogWarning("ControlState {0} not found", index);
        return;
    }
    Announce();
}

void GameStateController::ClearAllStates() {
    _stateQueue.clear();
    Announce();
}

void GameStateController::Destroy() {
    Object().Destroy();
    // A newer controller may hold the slot by now and must keep it.
    if (Registered() == this) Registered() = nullptr;
}

void GameStateController::Announce() {
    const ControlState state = State();
    if (_isActive) OnUpdateCurrentStateHandler(state);
    OnUpdateCurrentStateEvent.RaiseGuarded("[GameStateController]", state);
}

void GameStateController::OnCreate() {
    if (auto former = std::exchange(Registered(), this)) {
        // Immediately, or it would later switch off what this one has switched on.
        former->Object().SetActive(false);
        former->Object().Destroy();
    }
}

void GameStateController::OnStart() {
    _isInit = true;
    Activate();
}

void GameStateController::OnEnable() {
    // The first enable comes before OnStart, which then activates the controller. Later enables do
    // it here.
    if (_isInit) Activate();
}

void GameStateController::OnDisable() {
    // The requests stay in the queue, so the next Activate applies whatever is still held.
    _isActive = false;
    SetActiveCursor(true);
}

void GameStateController::Activate() {
    if (std::exchange(_isActive, true)) return;
    OnUpdateCurrentStateHandler(State());
}

void GameStateController::SetActiveCursor(bool visible) {
    if (std::exchange(_cursorVisible, visible) != visible) ApplyCursor();
}

void GameStateController::ApplyCursor() {
    // The mouse is captured only if nothing wants the cursor and the window has the focus.
    const bool isWanted = _cursorVisible || _waitingForCursorClick || DeviceProfile::Current().IsPhone();
    Input::LockCursor(!isWanted && AppEvents::IsFocused());
}

void GameStateController::OnFocus(bool focused) {
    if (focused) return;
    // Regaining the focus doesn't capture the mouse by itself. This flag keeps it free until
    // OnLateUpdate sees a click.
    _waitingForCursorClick = true;
    ApplyCursor();
}

void GameStateController::OnLateUpdate() {
    if (Input::IsCursorLocked()) return;
    constexpr Button clicks[] = {Button::MouseLeft, Button::MouseRight, Button::FocusClick};
    if (std::ranges::none_of(clicks, Input::WentDown)) return;
    // A click that arrives while the window is still unfocused leaves the flag set, so a later one
    // has to capture the mouse.
    _waitingForCursorClick = !AppEvents::IsFocused();
    ApplyCursor();
}
