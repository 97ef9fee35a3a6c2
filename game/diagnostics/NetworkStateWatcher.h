// Writes into the log when the device changes its network, next to the trouble with connections that follows. For the
// main thread.
#pragma once

#include <string>

class NetworkStateWatcher {
public:
    /// Once in every frame; it looks every two seconds.
    static void Tick();
    /// Looks at once: how the device is connected, and its own address there.
    static std::string Refresh();
    /// The IPv4 address by which this device reaches the internet.
    static std::string LocalAddress();
};
