// Keeps the development server's list of testers' devices in step with this device's tester mode, so that a device that
// was wiped is recognised and needs no password. Main thread only.
#pragma once

#include <optional>
#include <string>

class TesterRegistry {
public:
    static constexpr const char* ServerKey = "TesterMode.Server";  ///< its last answer: 1 on the list, 0 not

    /// nullopt if the platform has no identifier; nothing is sent then.
    static std::optional<std::string> DeviceId();

    /// Registers or unregisters the device, as the tester mode demands.
    static void Sync();
    /// Looks an undecided device up in the list. A hit turns the tester mode on.
    static void CheckOnWindowOpen();
    static bool IsChecking();

    /// What the server knows of this device.
    static std::string ServerDescription();
    /// The line under the password prompt.
    static std::string CheckDescription();

    static void ResetOnLaunch();
    static void SyncAtLaunch();
};
