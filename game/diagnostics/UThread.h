// Hands work of other threads to the main thread.
#pragma once

#include <functional>

class UThread {
public:
    /// Before the first scene. Until then, work runs at once where it is posted.
    static void Init();
    static void Post(std::function<void()> work);
};
