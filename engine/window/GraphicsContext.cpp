#include "engine/window/GraphicsContext.h"

#include "engine/core/Log.h"

#include <SDL2/SDL.h>
#include <malloc.h>

namespace engine {

void GraphicsContext::Describe() {
    // The software driver frees megabytes of bins after each frame. Handing them back to the kernel would cost
    // hundreds of page faults in the next one.
    mallopt(M_TRIM_THRESHOLD, 64 << 20);
    mallopt(M_MMAP_THRESHOLD, 16 << 20);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE,
                        24);  // as in offscreen targets; the default of 16 bits makes far walls flicker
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
