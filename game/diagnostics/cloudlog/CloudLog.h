// The journal of a tester's device: all that is logged, in a file for each run, sent to the development server in the
// background. For the main thread; lines are taken from any.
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
    /// A blank name removes it. Gives the reason when it is refused.
    static std::optional<std::string> SetName(std::string_view name);
    /// Latin letters, digits and hyphens; none when it has anything else, or nothing is left.
    static std::optional<std::string> CleanName(std::string_view name);
    static std::string DeviceCode();
    /// Under which the server keeps this device's runs.
    static std::string DeviceFolder();
    static std::string PlatformTag();

    // Of the run that is written, or was last
    static const std::string& Run();
    static const std::string& RunDevice();

    /// Notes that something went wrong just now, and sends at once. Gives the mark's number, which counts on for ever.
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
