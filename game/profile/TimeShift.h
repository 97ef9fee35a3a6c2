// Moves the game clock for testers, so that what comes once a day can be tested today.
#pragma once

#include "engine/frame/Time.h"

#include <string>

class TimeShift {
public:
    static engine::Ticks Offset();
    /// Loads the stored offset. Run before the first scene.
    static void Load();
    /// Keeps whole seconds, as many as the store can hold.
    static void Set(engine::Ticks offset);
    /// Such as "+1.5 ч".
    static std::string Format(engine::Ticks offset);
};
