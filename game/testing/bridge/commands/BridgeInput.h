// The agent's input: walks, looks and shoots through the touch controls, so all game rules apply to it too.
#pragma once

class BridgeInput {
public:
    static void Register();
    /// Lifts the finger that holds the stick.
    static void Release();
};
