// A tester device's journal: the whole log, one file per run, uploaded to the development server in the background.
// Main thread only, but lines may come from any thread.
#pragma once

#include "engine/frame/Time.h"

#include <optional>
#include <string>
#include <string_view>

class CloudLog {
public:
    /// Of the development server, which also has the list of testers' devices.
    static std::string ServerUrl();

    /// On a tester's device this is the tester's setting.
    static bool IsEnabled();
    static void SetEnabled(bool isEnabled);
    static bool IsRunning();
    static std::string Status();

    /// Empty unless the tester has chosen one.
    static std::string Name();
    /// A blank name removes it. Returns the reason when it is refused.
    static std::optional<std::string> SetName(std::string_view name);
    /// Latin letters, digits and hyphens; none when it has anything else, or nothing is left.
    static std::optional<std::string> CleanName(std::string_view name);
    static std::string DeviceCode();
    /// The server folder for this device's runs.
    static std::string DeviceFolder();
    static std::string PlatformTag();

    // The current run, or the last one
    static const std::string& Run();
    static const std::string& RunDevice();

    /// Marks that something just went wrong, and uploads immediately. Returns the mark's number, which never resets.
    static int32_t Mark();
    static int32_t LastMark();
    static engine::UtcTime LastMarkTimeUtc();
    /// A line for the journal alone.
    static void Note(std::string_view text);

    static void BeginAtLaunch();
    /// Closes the last run's file with the reason why that run ended.
    static void ReportPreviousRun();
    /// The app quits.
    static void Shutdown();
};
