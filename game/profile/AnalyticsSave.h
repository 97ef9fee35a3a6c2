// Marks in the profile for what is reported once in a player's life, such as "FIRST_START".
#pragma once

#include <string_view>

class AnalyticsSave {
public:
    static bool HasEvent(std::string_view name);
    /// True when the mark is new. Does not save.
    static bool TryAddEvent(std::string_view name);
    /// True when the mark is new. Saves it.
    static bool SaveEvent(std::string_view name);
};
