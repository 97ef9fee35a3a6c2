// Lets the agent wait until something can be seen, has been logged or told to analytics, instead of asking again and
// again.
#pragma once

class BridgeWait {
public:
    static void Register();
};
