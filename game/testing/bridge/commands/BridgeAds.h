// Lets the agent watch ads, or have their rewards without them.
#pragma once

class BridgeAds {
public:
    static void Register();
    /// Before the commands of each frame: what was set before the player's profile was there.
    static void ApplyPending();
};
