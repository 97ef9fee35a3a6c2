// Logs network changes, so they appear next to the connection trouble they cause. Main thread only.
#pragma once

#include "engine/core/Event.h"

#include <string>

class NetworkStateWatcher {
public:
    /// Call every frame; polls every two seconds.
    static void Tick();
    /// Polls now; returns the connection type and local address.
    static std::string Refresh();
    /// The IPv4 address by which this device reaches the internet.
    static std::string LocalAddress();
    /// There is an address again, or another one. Connections opened before may have died unnoticed.
    static engine::Event<>& AddressChanged();
};
