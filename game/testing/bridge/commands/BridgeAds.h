// Lets the agent watch ads, or have their rewards without them.
#pragma once

class BridgeAds {
public:
    static void Register();
    /// Called before each frame's commands: applies what was set before the profile loaded.
    static void ApplyPending();
};
