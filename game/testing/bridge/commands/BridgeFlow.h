// Lets the agent do what the player's buttons do: choose a match, leave it, try again, play with others. The app's own
// rules decide, and their refusals are the agent's answers.
#pragma once

class BridgeFlow {
public:
    static void Register();
};
