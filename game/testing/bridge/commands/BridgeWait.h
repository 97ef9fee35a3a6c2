// Lets the agent wait until something is visible, logged or reported to analytics, instead of polling.
#pragma once

class BridgeWait {
public:
    static void Register();
};
