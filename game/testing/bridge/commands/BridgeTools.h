// Tester tools, for the agent: another account, time or configuration, money, and a game that hangs.
#pragma once

class BridgeTools {
public:
    static void Register();
};
