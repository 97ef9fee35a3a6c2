// All game code runs on the main thread. Other threads post work to it, which runs once per frame.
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
