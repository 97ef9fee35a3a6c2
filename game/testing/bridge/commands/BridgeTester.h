// Tester mode and the log on the screen, for the agent: the same switches as in the testers' window.
#pragma once

class BridgeTester {
public:
    static void Register();
};
