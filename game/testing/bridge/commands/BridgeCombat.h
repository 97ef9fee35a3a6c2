// The fight as an agent follows it: how the players stand, and each change of somebody's health.
#pragma once

#include "game/testing/bridge/BridgeArgs.h"

class BridgeCombat {
public:
    struct HealthChange {
        int64_t seq = 0;
        double time = 0;
        uint64_t clientId = 0;
        std::string playerId;  ///< empty while it is unknown
        bool isMe = false;
        float before = 0;
        float after = 0;
        float myDamageBuff = 1;  ///< what the hits of this device's player are multiplied with
    };

    static void Register();

    /// Once per frame: looks for new shooters to watch, once a second.
    static void Tick();
    /// Stops watching. What was recorded stays.
    static void Uninstall();

    static void Add(HealthChange change);
    /// This device's player; null without one.
    static engine::Json Me();
    /// The others, or the reason why they aren't shown.
    static engine::Json Players();
};
