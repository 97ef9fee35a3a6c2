// Combat state for the agent: the players' status and every health change.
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
        float myDamageBuff = 1;  ///< the local player's damage multiplier
    };

    static void Register();

    /// Once per frame: looks for new shooters to watch, once a second.
    static void Tick();
    /// Stops watching. What was recorded stays.
    static void Uninstall();

    static void Add(HealthChange change);
    /// The local player; null without one.
    static engine::Json Me();
    /// The others, or the reason why they aren't shown.
    static engine::Json Players();
};
