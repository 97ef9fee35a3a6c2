/*
 * Holds the surface's size, safe area and dpi, with defaults that answer until Set is first
 * called, and notifies listeners when one of them changes.
 */
#include "engine/draw/Screen.h"

namespace engine {

namespace {

struct State {
    Vector2 size{1280, 720};
    Area safeArea{{0, 0}, {1280, 720}};
    float dpi = 0;
    Event<> changed;
};

State& Get() {
    static auto& state = *new State;
    return state;
}

}  // namespace

Vector2 Screen::Size() { return Get().size; }
Area Screen::SafeArea() { return Get().safeArea; }
float Screen::Dpi() { return Get().dpi; }
Event<>& Screen::Changed() { return Get().changed; }

void Screen::Set(Vector2 size, Area safeArea, float dpi) {
    State& state = Get();
    // Filled in before the comparison, so that repeating a call without an area raises nothing.
    if (safeArea.IsEmpty()) safeArea = {{0, 0}, size};
    if (state.size == size && state.safeArea == safeArea && state.dpi == dpi) return;
    state.size = size;
    state.safeArea = safeArea;
    state.dpi = dpi;
    state.changed.Raise();
}

}  // namespace engine
