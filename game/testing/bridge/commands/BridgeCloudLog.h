// The journal that testers' devices send to their server, for the agent. No build writes it yet.
#pragma once

class BridgeCloudLog {
public:
    static void Register();
};
