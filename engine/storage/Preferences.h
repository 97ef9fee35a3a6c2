// Small values that stay on this device, by key. Changes are seen at once and reach the disk with Save(), and by
// themselves when the app pauses or the process ends in order. For the main thread.
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

namespace engine {

class Preferences {
public:
    /// A missing key gives the default, and so does a value of another kind.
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

    /// Writes the file in one step. Raises std::system_error when the disk refuses; the values stay in memory then.
    static void Save();
    /// Makes these changes and saves them. When that fails, everything stands as before, and the failure is raised.
    static void SaveTogether(const std::function<void()>& changes);
};

}  // namespace engine
