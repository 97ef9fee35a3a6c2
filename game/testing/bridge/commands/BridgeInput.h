// The agent's hands: it walks, looks and shoots with the controls on the touch screen, so that all rules of the game
// hold for it as well.
#pragma once

class BridgeInput {
public:
    static void Register();
    /// Lifts the finger that holds the stick.
    static void Release();
};
