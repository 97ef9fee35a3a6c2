// Notes when the device changes its network. Nothing is noted yet.
#pragma once

#include "engine/device/DeviceProfile.h"

class NetworkStateWatcher {
public:
    static void Tick() {}

    /// The network of the moment, in a word.
    static std::string Refresh() {
        switch (engine::DeviceProfile::Current().GetReachability()) {
            case engine::Reachability::NotReachable: return "none";
            case engine::Reachability::MobileData: return "carrier";
            case engine::Reachability::LocalNetwork: return "wifi";
        }
        return "";
    }
};
