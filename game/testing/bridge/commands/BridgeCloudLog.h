// The journal that testers' devices send to their server, for the agent.
#pragma once

class BridgeCloudLog {
public:
    static void Register();
};
