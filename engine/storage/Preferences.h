// A small local key-value store. Changes are visible at once and are written by Save(), or automatically when the app
// pauses or exits normally. Main thread only.
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

namespace engine {

class Preferences {
public:
    /// A missing key gives the default, and so does a value of another type.
    static int32_t GetInt(std::string_view key, int32_t otherwise = 0);
    static float GetFloat(std::string_view key, float otherwise = 0);
    static std::string GetText(std::string_view key, std::string_view otherwise = {});

    static void SetInt(std::string_view key, int32_t value);
    static void SetFloat(std::string_view key, float value);
    static void SetText(std::string_view key, std::string_view value);

    static bool Has(std::string_view key);
    static void Delete(std::string_view key);
    static void DeleteAll();
    static void DeleteIf(const std::function<bool(std::string_view key)>& condition);

    /// Writes the file atomically. On a full disk, which is logged once, the values stay in memory and are written as
    /// soon as there is room. Any other failure throws std::system_error.
    static void Save();
    /// Applies these changes and saves them. On failure, rolls them back and rethrows.
    static void SaveTogether(const std::function<void()>& changes);
};

}  // namespace engine
