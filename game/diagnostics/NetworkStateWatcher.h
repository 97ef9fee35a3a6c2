// Notes when the device changes its network. Nothing is noted yet.
#pragma once

class NetworkStateWatcher {
public:
    static void Tick() {}
};
