// The main thread runs everything of the game. Other threads hand it work, which it does once per frame.
#pragma once

#include <functional>

namespace engine {

class MainThread {
public:
    static bool IsCurrent();

    /// Safe from any thread; runs in the next frame, in the order of posting.
    static void Post(std::function<void()> work);

    static void RunPosted();
};

}  // namespace engine
