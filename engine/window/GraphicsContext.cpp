#include "engine/window/GraphicsContext.h"

#include "engine/core/Log.h"

#include <SDL2/SDL.h>

namespace engine {

void GraphicsContext::Describe() {
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
    // As in offscreen targets; the default of 16 bits makes far walls flicker.
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
}

bool GraphicsContext::Open() {
    if (SDL_GL_GetCurrentContext()) return true;
    SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
    bool isReady = SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
    if (isReady) {
        Describe();
        // Rendering goes to offscreen targets, so the window's size doesn't matter.
        SDL_Window* window = SDL_CreateWindow("", 0, 0, 16, 16, SDL_WINDOW_OPENGL | SDL_WINDOW_HIDDEN);
        isReady = window && SDL_GL_CreateContext(window);
    }
    if (!isReady) Log::Error("There is nothing to draw pictures with: {}", SDL_GetError());
    return isReady;
}

}  // namespace engine
