// Identifies this installation of the app, whoever plays on it.
#pragma once

#include <string>

class InstanceId {
public:
    static constexpr const char* InstanceIdPrefsKey = "InstanceId";

    /// Created on first use. Empty when it cannot be stored.
    static std::string GetInstanceId();
    static bool ExistedBeforeLaunch();
    static bool WasCreatedThisLaunch();
};
