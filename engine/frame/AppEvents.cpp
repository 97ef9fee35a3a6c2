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
    if (Get().isFocused == focused) return;
    Get().isFocused = focused;
    Hooks::RunFocus(focused);
    Get().focusChanged.RaiseGuarded("FocusChanged", focused);
}

void AppEvents::BeginQuit() {
    Hooks::RunQuit();
    Get().quitting.RaiseGuarded("Quitting");
    Get().quit.Cancel();
}

}  // namespace engine
