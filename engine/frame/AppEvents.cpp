/*
 * Holds the app-wide events and passes each pause, focus change and quit first to the component
 * hooks, then to the listeners. Focus is worked out from two inputs, the app's own focus and a
 * count of covers, and is reported only when the result changes.
 */
#include "engine/frame/AppEvents.h"

#include "engine/scene/Hooks.h"

namespace engine {

namespace {

struct State {
    Event<bool> paused;
    Event<bool> focusChanged;
    Event<std::vector<Task<>>&> quitRequested;
    Event<> quitting;
    CancellationSource quit;
    bool hasFocus = true;  ///< but for what covers the app
    int covers = 0;
    bool isFocused = true;
};

State& Get() {
    static auto& state = *new State;
    return state;
}

}  // namespace

Event<bool>& AppEvents::Paused() { return Get().paused; }
Event<bool>& AppEvents::FocusChanged() { return Get().focusChanged; }
Event<std::vector<Task<>>&>& AppEvents::QuitRequested() { return Get().quitRequested; }
Event<>& AppEvents::Quitting() { return Get().quitting; }
CancellationToken AppEvents::QuitToken() { return Get().quit.Token(); }
bool AppEvents::IsFocused() { return Get().isFocused; }

void AppEvents::Pause(bool paused) {
    Hooks::RunPause(paused);
    Get().paused.RaiseGuarded("Paused", paused);
}

void AppEvents::ChangeFocus(bool focused) {
    Get().hasFocus = focused;
    UpdateFocus();
}

void AppEvents::Cover(bool covered) {
    // Counted, so with two covers focus returns only after both have ended. An end without a start
    // would leave -1, which also counts as unfocused.
    Get().covers += covered ? 1 : -1;
    UpdateFocus();
}

void AppEvents::UpdateFocus() {
    const bool focused = Get().hasFocus && Get().covers == 0;
    // Stored before anyone is told, so IsFocused already gives the new answer inside hooks and
    // listeners.
    if (std::exchange(Get().isFocused, focused) == focused) return;
    Hooks::RunFocus(focused);
    Get().focusChanged.RaiseGuarded("FocusChanged", focused);
}

void AppEvents::BeginQuit() {
    Hooks::RunQuit();
    Get().quitting.RaiseGuarded("Quitting");
    // Cancelled last, so quit hooks and listeners run while the token is still valid.
    Get().quit.Cancel();
}

}  // namespace engine
