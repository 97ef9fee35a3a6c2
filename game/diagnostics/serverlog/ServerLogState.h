// The state behind the server's health line. Thread-safe, except the providers, which are called on the main thread.
#pragma once

#include <atomic>
#include <functional>

namespace Project::ServerLogging {

struct RoomStats {
    int rooms = -1;
    int players = -1;
};

struct SendQueueStats {
    int peak = -1;
    double mean = -1;
    int capacity = -1;
};

struct ServerLogState {
    static ServerLogState& Current();

    std::atomic<bool> isConfigReady = false;  ///< set once the server's configuration is in place
    std::atomic<bool> isMasterLinkUp = false;
    std::atomic<int> heartbeatSkipStreak = 0;
    std::atomic<int> pendingJoins = 0;
    std::function<RoomStats()> roomStats;
    std::function<SendQueueStats()> sendQueueStats;
};

}  // namespace Project::ServerLogging
