// Forwards the window's events to the input devices and to AppEvents.
#pragma once

union SDL_Event;
struct SDL_Window;

namespace engine {

void PassOn(const SDL_Event& event, SDL_Window* window);

}  // namespace engine
