// Hands the window's events on: to the input devices, and to the app what happens to it as a whole.
#pragma once

union SDL_Event;
struct SDL_Window;

namespace engine {

void PassOn(const SDL_Event& event, SDL_Window* window);

}  // namespace engine
